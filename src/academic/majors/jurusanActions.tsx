/*
 * Asks before majors or programmes are deleted and reports how it went. A major goes through the
 * shared row action, one at a time. Programmes go as a batch, which is checked for linked majors
 * first, then confirmed, then run.
 */
import toast from 'react-hot-toast'

import { runBatch } from '@/core/bulk'
import { dataChanged } from '@/core/cache'
import { toastWarning } from '@/core/toasts'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useRowAction } from '@/ui/dialog/useRowAction'

import { programKeahlianApi } from './api'
import type { Jurusan, ProgramKeahlian } from './rules'
import { useDeleteJurusan } from './writes'

export const useJurusanDeletion = () =>
  useRowAction(useDeleteJurusan(), ({ nama }: Jurusan) => ({
    title: 'Hapus Jurusan',
    description: `Jurusan ${nama} akan dihapus. Tindakan ini tidak dapat dibatalkan.`,
    confirmText: 'Hapus Jurusan',
    progressLabel: 'Menghapus jurusan...',
  }))

/** Deletes programmes that no major belongs to, and tells why some had to stay. Answers whether any was tried. */
export function useProgramDeletion() {
  const confirm = useConfirm()
  return async (programs: ProgramKeahlian[]) => {
    // One linked programme stops the whole selection: of five with two linked, the toast says 2
    // and nothing is deleted.
    const linked = programs.filter(({ _count }) => _count.Jurusan > 0).length
    if (linked) {
      toast.error(
        `Tidak bisa menghapus: ada ${linked} Program Keahlian yang masih memiliki Konsentrasi/Jurusan terhubung.`,
      )
      return false
    }
    const isAgreed = await confirm({
      title: 'Hapus Program Keahlian',
      description: (
        <>
          <p>Hapus {programs.length} Program Keahlian terpilih?</p>
          <p>{programs.map(({ nama }) => nama).join(', ')}</p>
        </>
      ),
      confirmText: 'Hapus',
      withProgress: true,
      progressLabel: 'Menghapus program keahlian...',
    })
    if (!isAgreed) return false

    const { done, failed } = await runBatch(programs, ({ id }) => programKeahlianApi.remove(id), { inTurn: true })
    // Needed after failures too, since part of the batch may be gone. The dialog's progress ends
    // only once this has settled.
    await dataChanged('jurusan')
    confirm.setLoading(false)
    if (failed.length) toastWarning(`Berhasil menghapus ${done.length} program, ${failed.length} gagal.`)
    else toast.success(`Berhasil menghapus ${done.length} Program Keahlian`)
    for (const { item, reason } of failed) toast.error(`${item.nama}: ${reason}`, { duration: 8000 })
    // Also the answer when every deletion failed: it tells that the batch ran, not that it
    // succeeded.
    return true
  }
}
