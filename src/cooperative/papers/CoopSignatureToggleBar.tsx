/*
 * Renders one button per entry of `items`, pressed or not as `visibility` says, and reports a
 * click through `onToggle`. It keeps no state, so a button changes only when the caller passes the
 * new visibility back.
 */
import clsx from 'clsx'
import { Circle, CircleCheck, PenLine } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'

import type { CoopSignatureSlot, CoopSignatureSlotItem, CoopSignatureVisibility } from './signatures'

type Props = {
  /**
   * Slots must differ: each is a React key, and two alike would switch together.
   */
  items: readonly CoopSignatureSlotItem[]
  visibility: CoopSignatureVisibility
  onToggle: (slot: CoopSignatureSlot) => void
  className?: string
}

/** Above a document: switches its signatures on and off. */
export const CoopSignatureToggleBar = ({ items, visibility, onToggle, className }: Props) => (
  <div className={clsx('flex flex-wrap items-center gap-2 print:hidden', className)}>
    <span className="flex items-center gap-1.5 text-sm font-medium text-muted">
      <PenLine size={16} aria-hidden />
      Tampilkan TTD:
    </span>
    {items.map(({ slot, label, isKepsek }) => {
      const isOn = visibility[slot]
      // Applied only while the signature is on; a button that is off is muted, whoever signs.
      const filled = isKepsek ? 'bg-green-soft text-green-ink' : 'bg-blue-soft text-blue-ink'
      return (
        <AppButton
          key={slot}
          size="sm"
          variant="outline"
          aria-pressed={isOn}
          className={isOn ? filled : 'text-muted'}
          onClick={() => onToggle(slot)}
        >
          {isOn ? <CircleCheck aria-hidden /> : <Circle aria-hidden />}
          {label}
        </AppButton>
      )
    })}
  </div>
)
