import { getActiveTimezone, getTimezoneLabel, inSchoolZone } from '@/core/time'

// A parent's phone has never read the school's settings, so the zone comes with the child.
type Zoned = { timezone: string } | undefined
type Moment = string | number | null | undefined

function format(child: Zoned, at: Moment, options: Intl.DateTimeFormatOptions, locale?: string) {
  const date = new Date(at ?? NaN)
  const timeZone = child?.timezone ?? getActiveTimezone()
  return Number.isNaN(date.getTime()) ? '-' : inSchoolZone({ ...options, timeZone }, locale).format(date)
}

/** `2026-12-26` at the child's school. */
export const dayAt = (child: Zoned, at: Moment = Date.now()) => format(child, at, { dateStyle: 'short' }, 'sv-SE')

export const dateAt = (child: Zoned, at: Moment, options?: Intl.DateTimeFormatOptions) =>
  format(child, at, { day: 'numeric', month: 'long', year: 'numeric', ...options })

/** `06.45 WIB`, also from a plain `06:45:10`. */
export function timeAt(child: Zoned, at: Moment) {
  const clock = /^(\d\d):(\d\d)/.exec(String(at))?.slice(1).join('.')
  return `${clock ?? format(child, at, { hour: '2-digit', minute: '2-digit' })} ${getTimezoneLabel(child?.timezone)}`
}
