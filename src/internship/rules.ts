// What the internship's folders share: addresses, times and photos.
import { formatTanggal, formatTenantDateTime } from '@/core/dates'
import { fileWord } from '@/core/fileNames'
import { driveHost, driveThumbnailHost, photoPlaceholder } from '@/core/installation'
import { isSafeLink } from '@/core/links'
import { resolveMediaUrl } from '@/core/request'
import { formatTenantTime, inSchoolZone, getTenantToday } from '@/core/time'

/** An address below `/hubin`, with the ids in it encoded. */
export const hubin = (parts: TemplateStringsArray, ...ids: (string | number)[]) =>
  `/hubin/${String.raw(parts, ...ids.map(encodeURIComponent))}`

type Text = string | null | undefined

/** `07:05`, from a time or a moment as records keep it. */
export function formatTimeHHmm(value: Text) {
  if (!value) return ''
  const moment = value.includes('T') && formatTenantTime(value)
  if (moment) return moment
  const [hours = '', minutes] = value.split(':')
  return minutes === undefined ? value : `${hours.padStart(2, '0')}:${minutes.padStart(2, '0')}`
}

/** `07:05:09` */
export function formatTimeWithSeconds(value: Text) {
  if (!value) return '--:--:--'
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

type Link = string | null | undefined

/** Where a link that an intern or teacher has stored may be opened; empty for one that may not. */
export const resolvePhotoUrl = (link: Link) => (isSafeLink(link) ? resolveMediaUrl(link) : '')

const driveIds = [/\/file\/d\/([\w-]+)/, /[?&]id=([\w-]+)/, /\/d\/([\w-]+)/]

/** A small rendition of a photo that lies in a cloud drive, or in the school's storage under a link of that form. */
export function getDriveThumbnailUrl(link: Link) {
  if (!isSafeLink(link)) return undefined
  const id = driveIds.map((pattern) => pattern.exec(link)?.[1]).find(Boolean)
  if (!id) return undefined
  if (id.startsWith('1_gdrive_')) return photoPlaceholder
  return link.includes('kelvora-storage/')
    ? resolveMediaUrl(`kelvora-storage/d/${id}=s300`)
    : `https://${driveThumbnailHost}/d/${id}=s300`
}

/** A drive's link is a page about the photo, not the picture. */
export const isDriveLink = (link: string) => link.includes(driveHost)

/** What an `<img>` shows of a stored link. */
export const previewOf = (link: Link) => getDriveThumbnailUrl(link) ?? resolvePhotoUrl(link)

export function buildPklPhotoFileName(student: Link, kelas: Link, suffix: string) {
  const date = getTenantToday().split('-').toReversed().join('-')
  return `${fileWord(kelas || 'Kelas')}_${fileWord(student || 'Siswa')}_${suffix}_${date}.jpg`
}

export const underscored = (name: string) => name.replace(/\s+/g, '_')
