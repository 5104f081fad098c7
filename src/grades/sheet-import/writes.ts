/*
 * Wraps the staging requests in useWrite hooks, each with a list of data names and the messages
 * for its outcome. Scanning and analysing pass an empty list, while fetching, syncing, deleting
 * and backfilling all name the staged sheets. A change to what a request alters on the server
 * should be matched in its list.
 */
import { useWrite } from '@/core/cache'

import { stagingApi } from './api'
import type { RaporStagingSheet } from './records'

export const useScanFolder = () =>
  useWrite(stagingApi.scanGoogleDriveFolder, [], { failed: 'Gagal memindai folder Google Drive' })

export const useIngestSheets = () =>
  useWrite(stagingApi.fetchStagingSheets, ['rapor-staging'], { failed: 'Gagal mengambil berkas Google Sheet' })

/** A sync may also register students and set the year's signers and homeroom teachers. */
export const useSyncSheet = () =>
  useWrite(
    stagingApi.syncStagingSheet,
    ['rapor-staging', 'nilai', 'rapor-summary', 'rapor-settings', 'sekolah', 'siswa', 'kelas', 'struktur'],
    { failed: 'Gagal menyinkronkan data ke e-Rapor' },
  )

/**
 * Takes the whole record, so a caller can pass a row as it is, but sends only its id.
 */
export const useDeleteSheet = () =>
  useWrite(({ id }: RaporStagingSheet) => stagingApi.deleteStagingSheet(id), ['rapor-staging'], {
    done: 'Lembar dihapus dari wadah.',
    failed: 'Gagal menghapus lembar penampung',
  })

export const useAnalyseMaster = () =>
  useWrite(stagingApi.previewMasterBackfill, [], {
    done: ({ tabName, summary }) => `Sheet '${tabName}' berhasil dianalisis! Ditemukan ${summary.totalWalas} rombel.`,
    failed: 'Gagal menganalisis berkas Google Sheet',
  })

export const useApplyMaster = () =>
  useWrite(
    stagingApi.executeMasterBackfill,
    ['rapor-staging', 'rapor-settings', 'sekolah', 'struktur', 'kelas', 'guru', 'users'],
    {
      // An absent or empty message from the server falls back to the fixed text.
      done: (answer) => answer?.message || 'Backfill data master berhasil diterapkan secara idempotent!',
      failed: 'Gagal mengeksekusi backfill data master',
    },
  )
