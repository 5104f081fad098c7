/*
 * Wraps the backup writes as hooks that report their outcome in toasts. Export and restore run as
 * jobs on the server: the start returns an id, the job is polled by that id until it is done, and
 * only then does the hook go on. Restore and purge finally mark the whole cache as outdated,
 * whereas an export names only `backups`.
 */
import { useMutation } from '@tanstack/react-query'
import toast from 'react-hot-toast'

import { cache } from '@/core/cache'
import { saveFile } from '@/core/files'
import { declinedText, errorText, Failure } from '@/core/request'
import { useLongWrite } from '@/platform/writes'

import { purgeTenantData, readManifest, superadminBackupsApi as api } from './api'
import { backupFileName, type BackupJob, type BundleManifest, type ExportOptions, type RestoreTarget } from './rules'

export const useExportJob = () =>
  useLongWrite(
    async ({ tenantId, ...options }: ExportOptions & { tenantId: string }, tell) => {
      const id = (await api.startExportJob(tenantId, options)).data?.id
      // Without an id there is nothing to poll, so the write fails here.
      if (!id) throw new Failure('Gagal mendapatkan ID Pekerjaan Pencadangan.')
      // Has to finish before the download, since the result exists only once the job is done. A
      // failed job rejects, which skips the saving.
      const { result } = await api.pollJobUntilDone(id, ({ message, progress = 0 }) =>
        tell(`${message || 'Mengemas data...'} (${progress}%)`),
      )
      await saveFile(await api.downloadJobResult(id), result?.filename || backupFileName())
    },
    ['backups'],
    {
      working: 'Memulai pekerjaan pencadangan di latar belakang...',
      done: 'Paket cadangan .kelvora berhasil diunduh!',
      failed: 'Gagal mengunduh paket cadangan',
    },
  )

type InspectionTexts = { done: (manifest: BundleManifest) => string; declined: string; failed: string }

/** Has the server look into a bundle. The file is the write's `variables`, the manifest its `data`. */
export const useInspection = ({ done, declined, failed }: InspectionTexts) =>
  useMutation({
    mutationFn: readManifest,
    onSuccess: (manifest) => void toast.success(done(manifest)),
    // `declinedText` gets both texts, so a declined file can be told apart from another failure.
    onError: (error) => void toast.error(declinedText(error, declined, failed)),
  })

/** After a restore or a purge any screen may show something else. */
const everythingChanged = () => void cache.invalidateQueries()

/**
 * `onProgress` receives the job while it is polled, so the caller can show how far it is.
 */
export const useRestoreJob = (onProgress: (job: BackupJob) => void) =>
  useMutation({
    mutationFn: async ({ file, ...target }: RestoreTarget & { file: File }) => {
      const id = (await api.startRestoreJob(file, target)).data?.id
      if (!id) throw new Failure('Gagal mendapatkan ID Pekerjaan Pemulihan.')
      // The finished job becomes the mutation's result, and its `message` the success toast.
      return api.pollJobUntilDone(id, onProgress)
    },
    onSuccess: ({ message }) => {
      toast.success(message || 'Sistem sekolah berhasil dipulihkan!')
      everythingChanged()
    },
    onError: (error) => void toast.error(errorText(error, 'Gagal memulihkan sistem')),
  })

export const usePurge = () =>
  useMutation({
    mutationFn: purgeTenantData,
    onSuccess: ({ message }) => {
      toast.success(message || 'Data sekolah berhasil dikosongkan!')
      everythingChanged()
    },
    // The prefix always stands, followed by the error's own text or "Error server".
    onError: (error) => void toast.error(`Gagal mengosongkan data: ${errorText(error, 'Error server')}`),
  })
