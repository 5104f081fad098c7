import { fileWord } from '@/core/fileNames'
import { isSafeLink } from '@/core/links'
import { resolveMediaUrl } from '@/core/request'
import { driveHost, driveThumbnailHost, photoPlaceholder } from '@/core/settings'
import { getTenantToday } from '@/core/time'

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
