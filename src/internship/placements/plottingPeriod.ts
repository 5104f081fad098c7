import { MONTH_NAMES } from '@/core/dates'
import { daysOfMonth } from '@/core/days'
import { getTenantToday } from '@/core/time'

/** Many people write the older spellings. */
const months = new Map([
  ...MONTH_NAMES.map((name, place) => [name.toLowerCase(), place + 1] as const),
  ['pebruari', 2],
  ['nopember', 11],
  ['agts', 8],
  ['agst', 8],
])

/** A month in full or shortened, as `sept` and `agust` are. */
const monthIn = (word: string) =>
  word.length > 2 ? [...months].find(([name]) => name.startsWith(word))?.[1] : undefined

type Written = { day?: number; month?: number; year?: number }

/** `1 juli 2026`, `1 juli 26`, `juli 2026`. What stands behind it, as `(6 (enam) bulan)`, is no day. */
function readDate(part: string) {
  const date: Written = {}
  const isShort = !/\d{4}/.test(part)
  const thisYear = Number(getTenantToday().slice(2, 4))
  for (const token of part.split(/[^a-z\d]+/)) {
    if (/^\d{1,2}$/.test(token)) {
      const isYear = isShort && Math.abs(Number(token) - thisYear) < 3
      if (date.month && isYear) date.year ??= 2000 + Number(token)
      else if (!date.month || !date.day) date.day = Number(token)
    } else if (/^\d{4}$/.test(token)) date.year = Number(token)
    else date.month = monthIn(token) ?? date.month
  }
  return date
}

/** A day that its month lacks is the month's last. */
function dayOf({ day = 1, month = 7 }: Written, year: number) {
  const days = daysOfMonth(`${String(year).padStart(4, '0')}-${String(month).padStart(2, '0')}`)
  return days[Math.max(1, day) - 1] ?? days.at(-1)!
}

const inWords = (day: string, month: string, year: string) => ` ${day} ${MONTH_NAMES[Number(month) - 1] ?? ''} ${year} `

const endsOf = (text: unknown) =>
  (typeof text === 'string' ? text : '')
    .replace(
      /\b(?:(\d{4})-(\d\d)-(\d\d)|(\d\d?)[/.-](\d\d?)[/.-](\d{4}|\d\d))\b/g,
      (_, isoYear, isoMonth, isoDay, day, month, year) =>
        isoYear ? inWords(isoDay, isoMonth, isoYear) : inWords(day, month, year.padStart(4, '20')),
    )
    .replace(/\b(\d\d?)\/(\d{4})\b/g, (_, month, year) => inWords('', month, year))
    .replace(/\b(\d\d?)\/(\d\d?)\b/g, (_, day, month) => inWords(day, month, ''))
    .toLowerCase()
    .replace(/\b\d+ ?(bulan|minggu|hari)\b/g, '')
    .split(/[-–—~]|\s(?:s ?\/ ?d\.?|s\.?d\.?|sampai|hingga)(?=[\s\d])/)

/** Where only the last month is written, its first day is taken, and for `3 bulan` the usual end. */
export const namesLastDay = (text: unknown) => readDate(endsOf(text)[1] ?? '').day !== undefined

/** What a row tells of its period: `1 Juli - 31 Oktober` names no year, and `3 bulan` not even its months. */
export function namedIn(text: unknown) {
  const [first, second] = endsOf(text)
  const isPeriod = first !== undefined && second !== undefined
  return { isPeriod, isYear: isPeriod && [first, second].some((part) => readDate(part).year) }
}

/** A period as people write it: `1 Juli - 31 Oktober 2025`, `01/07/2025 s/d 31/10/2025`. Otherwise July to October. */
export function parseDurasiPkl(text: unknown) {
  const thisYear = Number(getTenantToday().slice(0, 4))
  const [first, second] = endsOf(text)
  if (first === undefined || second === undefined) {
    return { tanggal_mulai: `${thisYear}-07-01`, tanggal_selesai: `${thisYear}-10-31` }
  }
  const end = readDate(second)
  const usualYear = Number(/\b20\d\d\b/.exec(second)?.[0] ?? end.year ?? thisYear)
  // "1 - 31 Oktober" names its month once.
  const start = {
    month: end.month,
    ...Object.fromEntries(Object.entries(readDate(first)).filter(([, value]) => value)),
  } as Written
  const tanggal_selesai = dayOf(end, end.year ?? usualYear)
  const year = start.year ?? usualYear - Number(dayOf(start, usualYear) > tanggal_selesai)
  return { tanggal_mulai: dayOf(start, year), tanggal_selesai }
}
