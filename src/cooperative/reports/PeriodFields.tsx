/*
 * Offers a start and an end date side by side. Either picker reports its own field alone, so the
 * caller's onChange has to merge the change into the period it holds.
 */
import { DatePicker } from '@/ui/controls/DatePicker'

import type { Period } from './rules'

export const PeriodFields = ({ period, onChange }: { period: Period; onChange: (change: Partial<Period>) => void }) => (
  <div className="grid grid-cols-2 gap-2 max-lg:w-full lg:w-96">
    <DatePicker
      aria-label="Tanggal mulai"
      placeholder="Mulai"
      value={period.startDate}
      onChange={(startDate) => onChange({ startDate })}
    />
    <DatePicker
      aria-label="Tanggal selesai"
      placeholder="Selesai"
      value={period.endDate}
      onChange={(endDate) => onChange({ endDate })}
    />
  </div>
)
