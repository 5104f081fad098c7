import { DAILY_MAX_JP_DEFAULTS, getShiftSlotsForDay } from '@/schedule/rules'

import { MOST_SLOTS } from './bells'
import { CountInput } from './inputs'
import type { PanelProps } from './JamKBMView'

/** The most lesson hours of each weekday, beside how many its bells make room for. */
export default function JamKBMDailyMaxJpPanel({ shiftConfig: config, onShiftConfigChange, readOnly }: PanelProps) {
  return (
    <ul aria-label="Batas jam pelajaran per hari" className="divide-y">
      {DAILY_MAX_JP_DEFAULTS.map(({ code, label, max: usual }) => {
        const max = config.daily_max_jp?.[code] ?? usual
        const slots = Math.max(...config.shifts.map((shift) => getShiftSlotsForDay(shift, code).length))
        return (
          <li key={code} className="flex min-h-row items-center gap-3 px-gutter py-1.5 lg:px-3">
            <div className="w-48">
              <p className="font-medium">{label}</p>
              <p className="text-sm text-muted">{slots} JP tersedia pada bel</p>
            </div>
            <span className="flex items-center gap-2 whitespace-nowrap">
              Maks.
              {readOnly ? (
                ` ${max}`
              ) : (
                <CountInput
                  aria-label={`Maksimum JP hari ${label}`}
                  className="w-18"
                  min={0}
                  max={MOST_SLOTS}
                  value={max}
                  onChange={(count) =>
                    onShiftConfigChange({ ...config, daily_max_jp: { ...config.daily_max_jp, [code]: count } })
                  }
                />
              )}{' '}
              JP
            </span>
          </li>
        )
      })}
    </ul>
  )
}
