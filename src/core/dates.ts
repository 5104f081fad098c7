import { inSchoolZone } from './time'

type Moment = Date | string | number | null | undefined
type Options = Intl.DateTimeFormatOptions

function readDate(value: Moment) {
  const date = new Date(value || NaN)
  return Number.isNaN(date.getTime()) ? undefined : date
}

function atSchool(value: Moment, options: Options) {
  const date = readDate(value)
  return date ? inSchoolZone(options).format(date) : '-'
}

const short: Options = { day: '2-digit', month: 'short', year: 'numeric' }
const clock: Options = { hour: '2-digit', minute: '2-digit' }

/** `26 Des 2026` at the school; `-` without a date. */
export const formatTanggal = (value: Moment, options?: Options) => atSchool(value, { ...short, ...options })

/** `Sab, 26 Des 2026` */
export const formatHariTanggal = (value: Moment) => formatTanggal(value, { weekday: 'short' })

/** `26 Des 2026, 06.45` */
export const formatTanggalJam = (value: Moment, options?: Options) => formatTanggal(value, { ...clock, ...options })

/** `06.45` */
export const formatJam = (value: Moment) => atSchool(value, clock)

/** A recorded hour, `07:45:00`, as it is read: `07.45`, or with its end `07.45–08.30`. */
export const formatPukul = (from: string | null | undefined, until?: string | null) =>
  [from, until]
    .filter((hour) => !!hour)
    .map((hour) => hour!.slice(0, 5).replace(':', '.'))
    .join('–') || '-'

/** `5 Desember 2026`; the options add parts or replace them. */
export const formatTenantDateTime = (value: Moment, options?: Options) =>
  atSchool(value, { year: 'numeric', month: 'long', day: 'numeric', ...options })

/** `05 Desember 2026` by the device's own clock. A text that is no date is returned as it stands. */
export function formatTanggalPanjang(value: Moment) {
  const date = readDate(value)
  const options: Options = { day: '2-digit', month: 'long', year: 'numeric', timeZone: undefined }
  return date ? inSchoolZone(options).format(date) : String(value || '-')
}

export const MONTH_NAMES = [
  'Januari',
  'Februari',
  'Maret',
  'April',
  'Mei',
  'Juni',
  'Juli',
  'Agustus',
  'September',
  'Oktober',
  'November',
  'Desember',
]

const leadingNumber = (text: string) => Number.parseInt(text, 10)

/** `5 Desember 2026`. A calendar date is taken as written: nobody's birthday depends on a time zone. */
export function formatTanggalIndonesia(value: Moment): string {
  if (!value) return ''
  if (typeof value === 'string' && value.includes('-')) {
    const [year, month = 0, day, ...rest] = value.replace(/T.*/s, '').split('-').map(leadingNumber)
    const name = MONTH_NAMES[month - 1]
    if (year && name && day && !rest.length) return `${day} ${name} ${year}`
  }
  const date = readDate(value)
  return date ? `${date.getDate()} ${MONTH_NAMES[date.getMonth()]} ${date.getFullYear()}` : String(value)
}

/** Place and date of birth: `Klaten, 5 Desember 2009`, or the one that is known. */
export const formatTtl = (place: string | null | undefined, date: Moment) =>
  [place, formatTanggalIndonesia(date)].filter((part) => part && part !== '-').join(', ') || '-'

const day = <Code extends string>(id: Code, label: string, short: string, isWeekend = false) => ({
  id,
  value: id,
  label,
  shortLabel: short,
  short,
  isWeekend,
})

/** Saturday is a school day and belongs to the weekend. */
export const DAY_OPTIONS = [
  day('SENIN', 'Senin', 'Sen'),
  day('SELASA', 'Selasa', 'Sel'),
  day('RABU', 'Rabu', 'Rab'),
  day('KAMIS', 'Kamis', 'Kam'),
  day('JUMAT', 'Jumat', 'Jum'),
  day('SABTU', 'Sabtu', 'Sab', true),
  day('MINGGU', 'Minggu', 'Min', true),
]

export type WeekdayCode = (typeof DAY_OPTIONS)[number]['id']

export const ALL_DAY_CODES = DAY_OPTIONS.map(({ id }) => id)
export const SCHOOL_DAY_CODES = ALL_DAY_CODES.slice(0, 6)

export const findDayOption = (code: string | null | undefined) =>
  DAY_OPTIONS.find(({ id }) => id === code?.trim().toUpperCase())

export const getDayLabel = (code: string | null | undefined, fallback = '') =>
  findDayOption(code)?.label ?? (fallback || code || '')

export const getDayShortLabel = (code: string | null | undefined, fallback = '') =>
  findDayOption(code)?.shortLabel ?? (fallback || code || '')
