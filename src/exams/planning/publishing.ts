/*
 * Reads from sessions how their timetable was published, and words the outcome of a publishing for
 * the user.
 */
import { MANY_ROOMS, type BulkCreated, type JadwalUjian } from '@/exams/rules'

import { waitingIn } from './eventSessions'

/** How a timetable is published whose sessions these are. What waits tells it better than what has begun. */
export function publishedMode(sessions: JadwalUjian[]) {
  const waiting = waitingIn(sessions)
  // When nothing waits, all sessions are judged instead; with no session at all the mode is
  // undefined.
  const [first, ...others] = waiting.length ? waiting : sessions
  if (!first) return undefined
  // One session marked for many rooms is enough to make it by grade.
  const isByGrade = [first, ...others].some(({ setting_keamanan }) => setting_keamanan.ruang_ujian === MANY_ROOMS)
  return isByGrade ? 'per_tingkat' : 'per_rombel_ruang'
}

export function publishedText({ created_count, updated_count, skipped_count, message }: Partial<BulkCreated> = {}) {
  const parts = [
    created_count && `${created_count} jadwal baru`,
    updated_count && `${updated_count} jadwal diperbarui`,
  ].filter(Boolean)
  if (parts.length)
    return `Berhasil memproses: ${parts.join(', ')}!${skipped_count ? ` (${skipped_count} jadwal sudah sesuai)` : ''}`
  // The server's message is used only when sessions were skipped and none was created or updated.
  return skipped_count
    ? message || 'Semua jadwal yang dipilih sudah sesuai di database (aman & idempoten).'
    : 'Jadwal ujian berhasil diproses'
}
