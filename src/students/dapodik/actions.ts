/*
 * Holds the three actions on Dapodik data as hooks around React Query mutations: pulling a fresh
 * comparison, purging the staged snapshot, and sending updates or imports. Each hook has one fixed
 * toast id, so an outcome takes the place of the progress toast instead of standing beside it.
 * After a success the hooks report the changed kinds of data through `dataChanged`, and pull and
 * sync also call back to their owner.
 */
import { useMutation } from '@tanstack/react-query'
import toast from 'react-hot-toast'

import { cache, dataChanged } from '@/core/cache'
import { errorText } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { useConfirm } from '@/ui/dialog/Confirm'

import { compareDapodikStudents, purgeDapodikStaging, syncDapodikStudents } from './api'
import { dapodikQueries } from './queries'
import { buildDapodikUpdateRecords, type DapodikCompareOptions, type DapodikComparisonRow } from './rules'

export function usePull(onPulled: () => void) {
  const id = 'dapodik-pull'
  const { mutate, isPending } = useMutation({
    // Forces a refresh from the live source, whatever the cache or the staged snapshot holds.
    mutationFn: (options: DapodikCompareOptions) => compareDapodikStudents(options, true, 'LIVE'),
    onMutate: () => void toast.loading('Sedang menghubungi Web Service Dapodik port 5774...', { id }),
    onSuccess: (comparison, options) => {
      // What was compared under other options is of the snapshot before.
      void cache.invalidateQueries({ queryKey: ['dapodik-student-comparison'], refetchType: 'none' })
      // One pull serves both modes, as the snapshot now equals the live answer. This has to follow
      // the invalidation above, which would otherwise mark these new entries stale too.
      for (const mode of ['LIVE', 'STAGING'] as const)
        cache.setQueryData(dapodikQueries.comparison(options, mode).queryKey, comparison)
      onPulled()
      void dataChanged('dapodik-config', 'dapodik-staging-meta')
      // An answer without a summary is counted by its rows.
      const count = comparison.summary?.totalDapodik ?? comparison.rows.length
      if (count > 0)
        return void toast.success(`Berhasil menarik ${count} data siswa dari Dapodik & disimpan ke Staging Platform!`, {
          id,
        })
      // The warning below carries no id and so cannot replace the loading toast, which would stay
      // on screen unless removed here.
      toast.remove(id)
      toastWarning(
        'Web Service Dapodik merespons 0 data siswa. Periksa NPSN, semester aktif, atau status data di aplikasi Dapodik.',
      )
    },
    onError: (error) => void toast.error(errorText(error, 'Gagal menarik data dari Web Service Dapodik'), { id }),
  })
  return { pullFreshFromDapodik: mutate, isPulling: isPending }
}

export function usePurge() {
  const id = 'dapodik-purge'
  const confirm = useConfirm()
  const { mutate, isPending } = useMutation({
    mutationFn: purgeDapodikStaging,
    onMutate: () => void toast.loading('Sedang menghancurkan snapshot staging...', { id }),
    onSuccess: () => {
      void dataChanged('dapodik-student-comparison', 'dapodik-staging-meta')
      toast.success('Snapshot staging dan cache memori berhasil dihancurkan.', { id })
    },
    onError: (error) => void toast.error(errorText(error, 'Gagal menghancurkan snapshot staging'), { id }),
  })
  // Nothing is sent unless the user agrees in the dialog.
  async function confirmPurgeStaging() {
    const isAgreed = await confirm({
      title: 'Hancurkan Snapshot Staging?',
      description:
        'Tindakan ini akan menghapus file snapshot staging lokal dan cache di memori server secara permanen. Snapshot baru akan dibuat saat Anda menarik data fresh dari Dapodik.',
      confirmText: 'Ya, Hancurkan Snapshot',
      style: 'danger',
    })
    if (isAgreed) mutate()
  }
  return { confirmPurgeStaging, isPurging: isPending }
}

/** Updates and imports. The server takes each student alone and names those that it refused. */
export function useSync(onDone: () => void) {
  const id = 'dapodik-sync'
  const sync = useMutation({
    mutationFn: syncDapodikStudents,
    onMutate: ({ students }) =>
      void toast(`Memproses sinkronisasi data Dapodik untuk ${students.length} siswa...`, { id }),
    onSuccess: ({ message = 'Sinkronisasi Dapodik selesai.', data }) => {
      // A request that succeeds can still carry refusals. The first three are shown under the
      // message, for longer than usual reading time needs, and `onDone` runs in this case too.
      const errors = data?.errors ?? []
      if (errors.length) toastWarning([message, ...errors.slice(0, 3)].join('\n'), { id, duration: 10_000 })
      else toast.success(message, { id })
      onDone()
      // Returned and not voided, since React Query waits for a promise returned here before it
      // settles the mutation.
      return dataChanged('siswa')
    },
    onError: (error) => void toast.error(errorText(error, 'Gagal menyinkronkan data Dapodik.'), { id }),
  })
  /** Says whether anything was sent. */
  function updateSelectedFromDapodik(rows: DapodikComparisonRow[], fields: string[]) {
    // Rows known to Dapodik alone drop out here. Of three ticked rows with one such newcomer, two
    // are sent; if all three are newcomers, the last warning appears. The result is known before
    // the server answers, so true does not mean that the update succeeded.
    const students = buildDapodikUpdateRecords(rows)
    if (!rows.length) toastWarning('Tidak ada siswa yang dipilih.')
    else if (!fields.length) toastWarning('Pilih setidaknya satu kolom data yang ingin diperbarui.')
    else if (!students.length) toastWarning('Tidak ada siswa valid yang dapat diperbarui.')
    else sync.mutate({ action: 'UPDATE_SELECTED', fields_to_update: fields, students })
    return fields.length > 0 && students.length > 0
  }
  // Imports go through the plain `mutate` that is spread here.
  return { ...sync, updateSelectedFromDapodik }
}
