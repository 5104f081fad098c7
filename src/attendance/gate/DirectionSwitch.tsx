/*
 * Shows two tabs, arriving and leaving, and reports the chosen one to its owner, which keeps the
 * direction. Labels and counts can be replaced from outside.
 */
import { LogIn, LogOut } from 'lucide-react'

import { TabSwitcher } from '@/ui/controls/Tabs'

import type { GateDirection, GateMiniStats } from './rules'

type Props = {
  direction: GateDirection
  onChange: (direction: GateDirection) => void
  /**
   * The order matters: the first label belongs to GERBANG_DATANG, the second to GERBANG_PULANG.
   */
  labels?: [arriving: string, leaving: string]
  counts?: Pick<GateMiniStats, 'masuk' | 'keluar'> | null
}

/** Whether the next taps are arrivals or departures. */
export default function DirectionSwitch({ direction, onChange, labels = ['MASUK', 'PULANG'], counts }: Props) {
  // An unknown count leaves the span empty and thereby hidden, while a count of 0 is shown.
  const count = (value?: number) => <span className="font-normal empty:hidden">{value?.toLocaleString('id-ID')}</span>
  return (
    <TabSwitcher
      aria-label="Arah"
      activeTab={direction}
      onChange={onChange}
      options={[
        { id: 'GERBANG_DATANG', label: labels[0], icon: LogIn, badge: count(counts?.masuk) },
        { id: 'GERBANG_PULANG', label: labels[1], icon: LogOut, badge: count(counts?.keluar) },
      ]}
    />
  )
}
