/*
 * Holds the actions on a class that need a check or a question first. Switching asks `mayClose`
 * before an active class is closed, and deletion goes through `useRowAction` with a text that
 * names the class.
 */
import toast from 'react-hot-toast'

import { Facts } from '@/ui/cards/Facts'
import { useRowAction } from '@/ui/dialog/useRowAction'

import type { Kelas } from './rules'
import { useDeleteKelas, useSwitchKelas } from './writes'

/** Only an empty class is closed: its students would vanish from the daily work. */
export function mayClose({ nama_kelas, _count }: Kelas) {
  // A count of 0 is falsy and passes. From one student on, the refusal also shows a toast, so
  // don't call this merely to ask.
  if (!_count.Siswa) return true
  toast.error(`Kelas ${nama_kelas} tidak dapat dinonaktifkan karena masih memiliki siswa terdaftar.`)
  return false
}

/** Switches classes on and off, one at a time. */
export function useKelasSwitch() {
  const change = useSwitchKelas()
  return {
    togglingId: change.isPending ? change.variables.id : undefined,
    onToggleActive: (kelas: Kelas) => {
      // An inactive class skips the check, since opening it has no condition on students.
      if (!kelas.is_active || mayClose(kelas)) change.mutate(kelas)
    },
  }
}

export const useKelasDeletion = () =>
  useRowAction(useDeleteKelas(), (kelas: Kelas) => ({
    title: 'Konfirmasi Hapus Kelas',
    description: (
      <>
        <p className="font-medium text-danger-ink">Tindakan Tidak Dapat Dibatalkan</p>
        <p>
          Menghapus kelas <strong className="font-semibold text-ink">{kelas.nama_kelas}</strong> akan menghapus seluruh
          keterkaitan data siswa, jadwal, dan absensi di kelas tersebut.
        </p>
        <Facts facts={{ Tingkat: `Kelas ${kelas.tingkat}`, Jurusan: kelas.Jurusan?.nama || 'Umum' }} />
      </>
    ),
    confirmText: 'Ya, Hapus Kelas',
    progressLabel: 'Menghapus kelas...',
  }))
