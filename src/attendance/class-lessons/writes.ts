/*
 * Loads the lesson sessions of one day and offers the writes that open, create, end or delete one.
 * The list comes from React Query and is sorted by byStart on its way to the component. The writes
 * leave that list alone: they hand useWrite the names of the data they touch, and 'sesi' is among
 * them in all four.
 */
import { useQuery } from '@tanstack/react-query'

import { sesiApi } from '@/attendance/lesson/api'
import { sesiListQuery, useSessionEvents } from '@/attendance/lesson/queries'
import type { NewSesi } from '@/attendance/lesson/rules'
import { finishSesi, thisMinute } from '@/attendance/lesson/writes'
import { useWrite } from '@/core/cache'
import { useToday } from '@/core/useToday'

import { byStart, type PetugasForm } from './rules'

type Day = { tanggal?: string; kelas_id?: string; guru_id?: string; allowedKelasIds?: string[]; enabled?: boolean }

type Assignment = Partial<
  Pick<
    NewSesi,
    'kelas_id' | 'mapel_id' | 'guru_id' | 'jadwal_kbm_id' | 'waktu_mulai' | 'waktu_selesai' | 'catatan_inval'
  >
>

/** A day's sessions and the lessons that have none yet, kept current. */
export function useUnifiedKbmSessions({ enabled = true, ...filter }: Day = {}) {
  const today = useToday()
  // Only an undefined tanggal becomes today. The same value goes into the query and into any
  // assignment opened below.
  const { tanggal = today } = filter
  // Today's list is read again every 30 seconds; for another date refetchInterval is false, so
  // nothing polls.
  const query = useQuery({
    ...sesiListQuery({ ...filter, tanggal, include_scheduled: true }),
    select: byStart,
    enabled,
    refetchInterval: tanggal === today && 30_000,
  })
  useSessionEvents()
  // The date is the hook's, not the caller's. With `||` an empty waktu_mulai or catatan_inval also
  // takes its default.
  const assignment = useWrite(
    ({ kelas_id, mapel_id, guru_id, jadwal_kbm_id, waktu_mulai, waktu_selesai, catatan_inval }: Assignment) =>
      sesiApi.createSesiAbsensi({
        kelas_id,
        mapel_id,
        guru_id,
        jadwal_kbm_id,
        tanggal,
        waktu_selesai,
        jenis_kegiatan: 'KBM_PENUGASAN',
        waktu_mulai: waktu_mulai || thisMinute(),
        mode_penugasan: true,
        catatan_inval: catatan_inval || 'Sesi Pembelajaran Mandiri / Penugasan (Guru Berhalangan)',
      }),
    ['sesi'],
  )
  const { data: sessions = [], isLoading, isError, error, refetch } = query
  return {
    query,
    sessions,
    isLoading,
    isError,
    error,
    refetch,
    /** Lets a class work by itself, since its teacher cannot come. */
    bukaSesiPenugasan: assignment.mutateAsync,
    isBukaSesiPenugasanLoading: assignment.isPending,
  }
}

/**
 * A teacher or subject left at '' is sent as undefined, not as an empty id.
 */
export const useCreateSesi = () =>
  useWrite(
    ({ guru_id, mapel_id, ...form }: PetugasForm) =>
      sesiApi.createSesiAbsensi({ ...form, guru_id: guru_id || undefined, mapel_id: mapel_id || undefined }),
    ['sesi'],
    { done: 'Sesi berhasil dibuat.' },
  )

export const useEndSesi = () =>
  useWrite(({ id }: { id: string }) => finishSesi(id), ['sesi', 'sesi-attendance'], {
    done: 'Sesi KBM telah diselesaikan.',
    failed: 'Gagal menyelesaikan sesi KBM',
  })

/**
 * Names attendance data besides the sessions, as the recaps may count what is deleted here.
 */
export const useDeleteSesi = () =>
  useWrite(({ id }: { id: string }) => sesiApi.deleteSesi(id), ['sesi', 'guru-attendance', 'attendance-recap'], {
    done: 'Sesi berhasil dihapus.',
    failed: 'Gagal menghapus sesi',
  })
