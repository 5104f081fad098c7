import { Badge } from '@/ui/feedback/Badge'

import { Switch } from './Switch'

type Props = {
  isActive: boolean
  /** Offers the change where the state stands. `name` says whose it is. */
  onSwitch?: false | (() => void)
  name?: string
  isSwitching?: boolean
}

/** Whether a record is in use. That it is goes without a badge. */
export const ActiveState = ({ isActive, onSwitch, name, isSwitching }: Props) => (
  <span className="inline-flex items-center gap-2">
    {onSwitch && (
      <Switch
        aria-label={`Toggle status ${name}`}
        checked={isActive}
        disabled={isSwitching}
        onCheckedChange={onSwitch}
      />
    )}
    {isActive ? <span className="text-muted">Aktif</span> : <Badge>Nonaktif</Badge>}
  </span>
)
