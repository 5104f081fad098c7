/*
 * Turns stored times and dates into display text, and sorts moments. A value with a `T` is read as
 * a moment and shown in the school's zone; a bare time is handled as a string.
 */
import { formatTanggal, formatTenantDateTime } from '@/core/dates'
import { formatTenantTime, inSchoolZone } from '@/core/time'

type Text = string | null | undefined

/** `07:05`, from a time or a moment as records keep it. */
export function formatTimeHHmm(value: Text) {
  if (!value) return ''
  const moment = value.includes('T') && formatTenantTime(value)
  if (moment) return moment
  // "7:5" becomes "07:05" and seconds are dropped; text without a colon comes back unchanged.
  const [hours = '', minutes] = value.split(':')
  return minutes === undefined ? value : `${hours.padStart(2, '0')}:${minutes.padStart(2, '0')}`
}

/** `07:05:09` */
export function formatTimeWithSeconds(value: Text) {
  if (!value) return '--:--:--'
  // Checked first, because `format` throws on an invalid date.
  const isMoment = value.includes('T') && !Number.isNaN(Date.parse(value))
  return isMoment ? inSchoolZone({ timeStyle: 'medium' }, 'sv-SE').format(new Date(value)) : value
}

/** `5 Januari 2026, 08:30` */
export function formatMoment(value: Text) {
  const time = formatTenantTime(value)
  return time ? `${formatTenantDateTime(value)}, ${time}` : '-'
}

/** `05 Januari 2026` */
export const formatLongDate = (value: Text | Date) => formatTanggal(value, { month: 'long' })

/** Orders moments, the newest first and those without a date last. */
export const newestFirst = (a: Text, b: Text) => (Date.parse(b ?? '') || 0) - (Date.parse(a ?? '') || 0)
