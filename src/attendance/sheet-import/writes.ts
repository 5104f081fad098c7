/*
 * Holds the writes of the staging desk as React Query mutations. Each exported hook hands an API
 * call, the kinds of data it changes and its texts to one shared helper, which shows the toast and
 * reports the changed kinds to the cache. Screens therefore need no success or error handling of
 * their own for these.
 */
import { useMutation } from '@tanstack/react-query'
import toast from 'react-hot-toast'

import { dataChanged, type Kind } from '@/core/cache'
import { errorText, isRefusal } from '@/core/request'

import { attendanceStagingApi as api } from './api'
import type { ManualBackfill, StagedRow } from './rules'

/**
 * The texts get the mutation's input, so they can name or count what was written. Where refused is
 * absent, a refusal reads like any other failure.
 */
type Texts<Input> = {
  done: (input: Input) => string
  failed: string
  refused?: (input: Input) => string
  isFixed?: boolean
}

/** The server's own words come first. Without them, a refusal reads otherwise than a request that failed. */
function useStagingWrite<Input>(
  write: (input: Input) => Promise<{ message?: string }>,
  changes: Kind[],
  texts: Texts<Input>,
) {
  return useMutation({
    mutationFn: write,
    onSuccess: ({ message }, input) => {
      toast.success(message || texts.done(input))
      // Returned and not just called, so that React Query waits for a promise given here before
      // the mutation stops being pending.
      return dataChanged(...changes)
    },
    onError: (error, input) => {
      const fallback = (isRefusal(error) && texts.refused?.(input)) || texts.failed
      // With isFixed the server's explanation is left out and the prepared text stands alone.
      toast.error(texts.isFixed ? fallback : errorText(error, fallback))
    },
  })
}

const staged: Kind[] = ['attendance-staging']
/**
 * Syncing and manual backfill also change the recap; the other sheet writes touch the staging data
 * alone.
 */
const synced: Kind[] = ['attendance-staging', 'attendance-recap']

export const useSetGuard = () =>
  useStagingWrite(api.updateGuardStatus, ['attendance-staging-guard', 'my-tenant'], {
    done: () => 'Status Guard diperbarui.',
    failed: 'Gagal memperbarui status Guard.',
  })

export const useFetchSheet = () =>
  useStagingWrite(api.fetchSheet, staged, {
    done: () => 'Berhasil menampung data seluruh sheet rombel!',
    refused: () => 'Gagal mengekstrak data spreadsheet.',
    failed: 'Terjadi kesalahan saat memproses URL.',
  })

/**
 * Takes a list even for a single sheet: one id uses the single call, two or more the bulk call.
 * The list must not be empty, because ids[0] is taken as present.
 */
export const useSync = () =>
  useStagingWrite((ids: string[]) => (ids.length > 1 ? api.bulkSync(ids) : api.syncSheet(ids[0]!)), synced, {
    done: ({ length }) =>
      length > 1 ? `Berhasil menyinkronkan ${length} rombel.` : 'Berhasil menyinkronkan data presensi.',
    refused: ({ length }) => (length > 1 ? 'Gagal melakukan sinkronisasi massal.' : 'Gagal menyinkronkan data.'),
    failed: 'Gagal melakukan sinkronisasi.',
  })

export const useDeleteSheet = () =>
  useStagingWrite(api.deleteSheet, staged, {
    done: () => 'Data lembar berhasil dihapus.',
    failed: 'Gagal menghapus lembar penampung.',
    isFixed: true,
  })

export const useDeleteSheets = () =>
  useStagingWrite(api.bulkDelete, staged, {
    done: () => 'Data lembar terpilih berhasil dihapus.',
    failed: 'Gagal menghapus lembar terpilih.',
    isFixed: true,
  })

const mapping = {
  done: () => 'Pemetaan kelas berhasil diperbarui!',
  refused: () => 'Gagal menyimpan pemetaan kelas.',
  failed: 'Gagal menyimpan pemetaan.',
}

/**
 * The sheet is fixed when the hook is called, so mutate needs just the class id.
 */
export const useRemapClass = (id: string) =>
  useStagingWrite((kelasId: string) => api.remapClass(id, kelasId), staged, mapping)
export const useRemapClasses = () => useStagingWrite(api.bulkRemapClasses, staged, mapping)

/**
 * The input carries the whole row so that the success text can name the student; the request uses
 * only its number.
 */
export const useMapStudent = (id: string) =>
  useStagingWrite(
    ({ row, siswaId }: { row: StagedRow; siswaId: string }) => api.mapStudents(id, [{ sheetNo: row.no, siswaId }]),
    staged,
    {
      done: ({ row }) => `Siswa ${row.nama} berhasil dipetakan.`,
      failed: 'Gagal memetakan siswa.',
    },
  )

export const useManualBackfill = () =>
  useStagingWrite<ManualBackfill>(api.createManualBackfill, synced, {
    done: () => 'Backfill presensi manual berhasil dibuat!',
    refused: () => 'Gagal memproses backfill.',
    failed: 'Gagal membuat backfill presensi.',
  })
