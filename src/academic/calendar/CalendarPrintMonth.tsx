/*
 * Draws one month as a seven-column grid for paper, with a colour for each day. The days and the
 * events on them come from the shared rules, and `inkOf` turns them into a background, a text
 * colour and a weight. The inks are exported because the print desk uses them for its legend and
 * agenda, so a colour changed here changes there too.
 */
import { DAY_OPTIONS } from '@/core/dates'

import { daysOf, eventsOn, isSunday, kindsAmong, type CalendarEvent, type CalendarEventKind } from './rules'

// Paper has no themes: these are inks.
const blue = { background: '#2563eb', color: '#ffffff', fontWeight: 700 }

/**
 * Typed by kind, so a new kind of event does not compile until it has an ink.
 */
export const dayInks: Record<CalendarEventKind, { background: string; color: string; fontWeight: number }> = {
  LIBUR_NASIONAL: { background: '#dc2626', color: '#ffffff', fontWeight: 700 },
  LIBUR_SEKOLAH: { background: '#fbbf24', color: '#1c1917', fontWeight: 700 },
  PTS: blue,
  PAS: blue,
  KEGIATAN: { background: '#059669', color: '#ffffff', fontWeight: 700 },
  MINGGU_EFEKTIF: { background: '#64748b', color: '#ffffff', fontWeight: 600 },
  LAINNYA: { background: '#64748b', color: '#ffffff', fontWeight: 600 },
}
const sunday = { background: '#fee2e2', color: '#dc2626', fontWeight: 600 }
const plain = { background: '#ffffff', color: '#1e293b', fontWeight: 400 }

export function inkOf(day: string, events: CalendarEvent[]) {
  // Only the first kind is used, so kindsAmong has to put the weightiest first. Events go before
  // the weekday: a national holiday on a Sunday gets the full red, not the pale one.
  const [weightiest] = kindsAmong(eventsOn(events, day))
  return weightiest ? dayInks[weightiest] : isSunday(day) ? sunday : plain
}

const weekdayInks: Record<string, string> = { MINGGU: '#dc2626', SABTU: '#b45309' }

type Props = {
  month: { name: string; year: number; monthIndex: number }
  events: CalendarEvent[]
  /** Smaller, for a year on one sheet. */
  compact?: boolean
}

/** One month of the printed calendar, each day in the colour of its weightiest event. */
export function CalendarPrintMonth({ month: { name, year, monthIndex }, events, compact }: Props) {
  // `before` counts the empty cells ahead of day 1. With 2 of them, day 1 starts in column 3 and
  // the others follow by themselves.
  const { days, before } = daysOf({ year, month: monthIndex })
  const [size, height] = compact ? [8.5, 15] : [12, 27]
  return (
    <div
      className="rounded-xs break-inside-avoid overflow-hidden border font-sans"
      style={{ borderColor: '#334155', fontSize: size, lineHeight: `${height}px` }}
    >
      <div className="text-center font-bold uppercase" style={{ background: '#1e293b', color: '#ffffff' }}>
        {name} {year}
      </div>
      <div className="grid grid-cols-7 gap-px p-0.5 text-center">
        {DAY_OPTIONS.map(({ id, shortLabel }) => (
          <span key={id} className="font-semibold" style={{ color: weekdayInks[id] ?? '#64748b' }}>
            {shortLabel}
          </span>
        ))}
        {days.map((day, i) => (
          <span
            key={day}
            className="rounded-xs"
            style={{ ...inkOf(day, events), gridColumnStart: i === 0 ? before + 1 : undefined }}
          >
            {i + 1}
          </span>
        ))}
      </div>
    </div>
  )
}
