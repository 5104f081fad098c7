const hour = 60 * 60 * 1000
const day = 24 * hour
const ahead = { 'Asia/Jakarta': 7, 'Asia/Makassar': 8, 'Asia/Jayapura': 9 }
const hoursAhead = (zone: unknown) => ahead[zone as keyof typeof ahead] ?? 7

/** What a clock on the wall of a school shows, as `2026-12-26T06:45`. */
export const clockIn = (zone: unknown, at: number | string = Date.now()) =>
  new Date(new Date(at).getTime() + hoursAhead(zone) * hour).toISOString().slice(0, 16)

let zoneAtHand: unknown

/** Does synchronous work by one school's clock. Outside such work, and without a zone, the clock is Jakarta's. */
export function inZone<T>(zone: unknown, work: () => T) {
  const before = zoneAtHand
  zoneAtHand = zone
  try {
    return work()
  } finally {
    zoneAtHand = before
  }
}

/** `clockIn` the zone of the school that is being answered. */
export const clockHere = (at?: number | string) => clockIn(zoneAtHand, at)

const labels: Record<number, string> = { 7: 'WIB', 8: 'WITA', 9: 'WIT' }
/** What stands behind a time of that school. */
export const zoneLabel = () => labels[hoursAhead(zoneAtHand)]!

let opened: number | undefined
/** When somebody first looked at the school on this day. What runs "now" stands relative to that moment until midnight. */
export const openedAt = () => (opened ??= Date.now())
export const openDay = () => void (opened = Date.now())

/** `2026-12-26`, at that school. */
export const dayHere = (at?: number | string) => clockHere(at).slice(0, 10)
export const today = () => dayHere()

/** The date so many days later, or earlier. */
export const addDays = (date: string, days: number) =>
  new Date(Date.parse(date) + days * day).toISOString().slice(0, 10)

const weekdays = ['MINGGU', 'SENIN', 'SELASA', 'RABU', 'KAMIS', 'JUMAT', 'SABTU'] as const
export const weekdayOf = (date: string) => weekdays[new Date(date).getUTCDay()]!

/** A moment of that school's day, as records keep it. */
export const momentOf = (date: string, time: string) => `${date}T${time}:00+0${hoursAhead(zoneAtHand)}:00`

/** The first day of each semester of the school year that starts in this year. */
export const firstDaysOf = (start: number) => ({ Ganjil: `${start}-07-14`, Genap: `${start + 1}-01-05` })

/** The school year and semester of a date. Holidays count to the semester before them: the next has not begun. */
export function schoolYearOf(date: string) {
  const year = Number(date.slice(0, 4))
  const start = date < firstDaysOf(year).Ganjil ? year - 1 : year
  const semester = date < firstDaysOf(start).Genap ? 'Ganjil' : 'Genap'
  return { start, name: `${start}/${start + 1}`, semester } as const
}

let opening: ReturnType<typeof schoolYearOf> | undefined
/** In which year and semester the school began. Its seeds stay there: somebody begins the next, and no calendar. */
export const openingPeriod = () => opening ?? schoolYearOf(today())
export const openPeriod = (date: string) => void (opening = schoolYearOf(date))

/** The name of the school year to which a whole month counts, `2026-07` to `2026/2027`. */
export const schoolYearOfMonth = (month: string) => schoolYearOf(`${month}-28`).name

export const toMinutes = (time: string) => Number(time.slice(0, 2)) * 60 + Number(time.slice(3, 5))
export const toTime = (minutes: number) =>
  `${String(Math.floor(minutes / 60)).padStart(2, '0')}:${String(minutes % 60).padStart(2, '0')}`
