/*
 * Lists the weekdays of DAY_OPTIONS with the number of lesson hours their bells leave room for and
 * the maximum that may be set beside it. The configuration comes in whole and goes back whole
 * through onShiftConfigChange, so nothing is kept here. With readOnly the maximum is plain text
 * instead of a field.
 */
import { DAY_OPTIONS } from '@/core/dates'

import { MOST_SLOTS } from './bells'
import { CountInput } from './inputs'
import type { PanelProps } from './JamKBMView'
import { hoursOn } from './rules'

const usualMaximum = { SENIN: 10, SELASA: 12, RABU: 12, KAMIS: 12, JUMAT: 6, SABTU: 6, MINGGU: 6 }

/** The most lesson hours of each weekday, beside how many its bells make room for. */
export default function JamKBMDailyMaxJpPanel({ shiftConfig: config, onShiftConfigChange, readOnly }: PanelProps) {
  return (
    <ul aria-label="Batas jam pelajaran per hari" className="divide-y">
      {DAY_OPTIONS.map(({ id: code, label }) => {
        // The usual figure stands in where none is stored; a stored 0 stays 0, since ?? passes
        // over null and undefined alone. Showing it stores nothing: a change writes that one day's
        // count beside those already kept.
        const max = config.daily_max_jp?.[code] ?? usualMaximum[code]
        const slots = hoursOn(config, code)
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
