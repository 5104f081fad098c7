import toast from 'react-hot-toast'

import { runBatch } from '@/core/bulk'
import { useWrite } from '@/core/cache'
import { toastWarning } from '@/core/toasts'
import { siswaApi } from '@/students/api'

import { changesToFollow, type SiswaCompareResult } from './rules'

async function follow(results: SiswaCompareResult[]) {
  const edits = results
    .flatMap((result) => (result.siswa ? { ...result.siswa, changes: changesToFollow(result) } : []))
    .filter(({ changes }) => Object.keys(changes).length > 0)
  if (!edits.length)
    return void toastWarning('Tidak ada yang diubah: Excel hanya menghilangkan nol di depan NIS atau NISN.')
  const { done, failed } = await runBatch(edits, ({ id, changes }) => siswaApi.update(id, changes), { inTurn: true })
  if (done.length) toast.success(`Data ${done.length} siswa kini mengikuti Excel.`)
  // Each reason once: a lost connection would otherwise be told for the whole class.
  for (const reason of new Set(failed.map((one) => one.reason))) {
    const names = failed.filter((one) => one.reason === reason).map(({ item }) => item.nama_siswa)
    toast.error(`${names.length > 3 ? `${names.length} siswa` : names.join(', ')}: ${reason}`)
  }
}

/** Makes records follow their pasted rows. Toasts tell what became of them. */
export const useFollowExcel = () => useWrite(follow, ['siswa'])
