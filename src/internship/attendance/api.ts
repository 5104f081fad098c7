/*
 * Uploads intern photos and changes single entries of a day's journal. Each journal change goes
 * through one path: read the days anew, apply the change to the fresh text, send the whole back,
 * and only then drop a photo that nothing shows any more. A supervisor's note takes the same path
 * as an entry without a predecessor.
 */
import { readLatest } from '@/core/live'
import { logger } from '@/core/logger'
import { apiRequest, errorText, Failure } from '@/core/request'
import { formatTenantTime, getTenantNow } from '@/core/time'
import { placementsApi } from '@/internship/api'
import { type Penempatan } from '@/internship/placements/rules'

import { changeJournal, feedbackEntry, type JournalChange } from './journal'

export * from './position'

type PhotoUpload = { name?: string; folder?: string; onProgress?: (percent: number) => void }

/** The stored photo's link; empty when the server names none. */
export async function uploadInternPhoto(file: File, { name = file.name, folder, onProgress }: PhotoUpload) {
  const data = new FormData()
  if (folder) data.append('folder_name', folder)
  data.append('file', file, name)
  const answer: { url?: string; data?: string | { url?: string } | null } = await apiRequest('post', '/hubin/upload', {
    data,
    bare: true,
    timeout: 300_000,
    onUploadProgress: onProgress,
  })
  // An object's `url` goes first, then the top-level `url`, then `data` itself. An object without
  // a link falls through to the end, where the type check turns it into an empty string.
  const link = (typeof answer.data === 'object' && answer.data?.url) || answer.url || answer.data
  return typeof link === 'string' ? link : ''
}

type DayChange = JournalChange & { placementId: string; dayId: string }

/** The server takes a day's journal only as a whole, and intern and supervisor both write in it: it is read anew first. */
export async function saveJournalChange({ placementId, dayId, ...change }: DayChange) {
  // Nothing has been written at this point, which is what the message promises.
  const days = await readLatest(() => placementsApi.getAbsensi(placementId)).catch((error: unknown) => {
    throw new Failure(`Jurnal terbaru gagal dibaca, jadi belum ada yang disimpan. ${errorText(error, '')}`.trim())
  })
  const day = days.find(({ id }) => id === dayId)
  if (!day) throw new Failure('Catatan presensi hari itu sudah tidak ada.')
  const kegiatan = changeJournal(day.kegiatan, change)
  // Awaited before the photo is touched: if this throws, the old entry still stands and needs its
  // picture.
  const answer = await placementsApi.updateLogbook(placementId, kegiatan, dayId)
  // Set only when an entry with a photo is replaced by another. An added entry has no `from`, and
  // a removal has no `to`.
  const photo = change.to && change.from?.image_url
  // Its owner has taken it out, so it is not left in the storage either.
  if (photo && !JSON.stringify([kegiatan, days.filter((other) => other !== day)]).includes(photo)) {
    // Not awaited, and a failure is only logged, since the journal is already saved.
    placementsApi.deletePhoto(photo).catch((error: unknown) => logger.error('Failed to delete file:', error))
  }
  return answer
}

/**
 * The given list may be outdated: it only tells which placement the day belongs to.
 */
export async function appendSupervisorFeedback(placements: Penempatan[], dayId: string, note: string) {
  const placement = placements.find(({ AbsensiPkl }) => AbsensiPkl.some(({ id }) => id === dayId))
  if (!placement) throw new Failure('Penempatan tidak ditemukan')
  // Turns 14:05 into 14.05.
  const time = formatTenantTime(getTenantNow()).replace(':', '.')
  return saveJournalChange({ placementId: placement.id, dayId, to: feedbackEntry(note, time) })
}
