import { queryOptions, skipToken } from '@tanstack/react-query'

import { useLiveRefresh } from '@/core/events'

import { sesiApi, type SesiFilter } from './api'
import { inOrder, isTeacherRow, normalizeKbmSession, type SesiAttendance } from './rules'

/** Lessons as cards read them. */
export const readLessons = async (filter: SesiFilter) =>
  inOrder((await sesiApi.getSesiAbsensiList(filter)).map(normalizeKbmSession))

/** The lessons of a day or a period, with their counts, as cards read them. */
export const sesiListQuery = (filter: SesiFilter) =>
  queryOptions({
    queryKey: ['sesi', 'list', filter],
    meta: { shows: ['sesi-attendance', 'guru-izin', 'kejadian-khusus'] },
    queryFn: async () => {
      const all = await readLessons({ summary: true, limit: 1000, ...filter })
      // A teacher's ceremonies have neither a roll nor a journal. They stand in his own day alone.
      return all.filter((one) => !one.is_guru_kegiatan_selfie_card)
    },
    staleTime: 10_000,
  })

export const sessionEvents = [
  'SESI_CREATED',
  'SESI_UPDATED',
  'SESSION_ATTENDANCE_UPDATE',
  'session_attendance_update',
  'attendance_feed_update',
  'absen_guru_update',
  'sesi_status_update',
]

/** When all classes take their attendance at once, no list is read more often than this. */
export const sessionPace = { shortestPause: 1000 }

/** Keeps the lessons and rolls on screen as they are at the school. */
export function useSessionEvents() {
  useLiveRefresh(['sesi'], ...sessionEvents, sessionPace)
  useLiveRefresh(['sesi-attendance'], ...sessionEvents, sessionPace)
}

/** Who is in a lesson. */
export const sesiAttendanceQuery = (sesiId?: string) =>
  queryOptions({
    queryKey: ['sesi-attendance', sesiId],
    queryFn: sesiId ? () => sesiApi.getSesiAttendanceDetail(sesiId) : skipToken,
    staleTime: 10_000,
  })

const withoutTeacher = (rows: SesiAttendance[]) => rows.filter((row) => !isTeacherRow(row))

/** The class alone, without its teacher, kept current. */
export const classRollQuery = (sesiId?: string) => ({
  ...sesiAttendanceQuery(sesiId),
  select: withoutTeacher,
  refetchInterval: 15_000,
})

/** One lesson, for whoever has only its id. */
export const sesiQuery = (sesiId?: string) =>
  queryOptions({
    queryKey: ['sesi', 'detail', sesiId],
    queryFn: sesiId ? () => sesiApi.getSesi(sesiId) : skipToken,
    staleTime: 0,
  })
