/*
 * Supplies a function that asks for confirmation, deletes the class and then ends the dialog's
 * loading state.
 */
import { Facts } from '@/ui/cards/Facts'
import { useConfirm } from '@/ui/dialog/Confirm'

import type { Kelas } from './rules'
import { useDeleteKelas } from './writes'

/** Deletes a class once the user has confirmed it. */
export function useKelasDeletion() {
  const confirm = useConfirm()
  const remove = useDeleteKelas()
  return async (kelas: Kelas) => {
    const agreed = await confirm({
      title: 'Konfirmasi Hapus Kelas',
      description: <Consequences kelas={kelas} />,
      confirmText: 'Ya, Hapus Kelas',
      withProgress: true,
      progressLabel: 'Menghapus kelas...',
    })
    // Declining ends here, before anything is sent.
    if (!agreed) return
    // The rejection is swallowed so that the next line also runs after a failure; otherwise the
    // dialog would stay in its loading state.
    await remove.mutateAsync(kelas.id).catch(() => {}) // a toast has told why
    confirm.setLoading(false)
  }
}

const Consequences = ({ kelas }: { kelas: Kelas }) => (
  <>
    <p className="font-medium text-danger-ink">Tindakan Tidak Dapat Dibatalkan</p>
    <p>
      Menghapus kelas <strong className="font-semibold text-ink">{kelas.nama_kelas}</strong> akan menghapus seluruh
      keterkaitan data siswa, jadwal, dan absensi di kelas tersebut.
    </p>
    <Facts facts={{ Tingkat: `Kelas ${kelas.tingkat}`, Jurusan: kelas.Jurusan?.nama ?? 'Umum' }} />
  </>
)
