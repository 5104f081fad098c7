/*
 * Guards the deletion of one student and of the whole register behind questions. For one student
 * the related records are counted first and shown in the question; for all of them the total is
 * fetched, two questions follow, and only then does the deletion run. Both hooks take a callback
 * that is called after success alone.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText, Failure } from '@/core/request'
import { getSiswaDeletionImpact } from '@/students/api'
import { fetchSiswaList } from '@/students/identity/api'
import type { Siswa } from '@/students/rules'
import { Facts } from '@/ui/cards/Facts'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { logged, useDeleteAllSiswa, useDeleteSiswa } from './writes'

/**
 * The order of the two catches matters: the first logs the original error and throws it on, the
 * second replaces it with a Failure that carries a readable text. Swapped, the log would hold only
 * the replacement.
 */
const impactOf = (id: string) =>
  getSiswaDeletionImpact(id)
    .catch(logged('Error deleting siswa:'))
    .catch((error: unknown) => {
      throw new Failure(errorText(error, 'Terjadi kesalahan saat menghapus siswa'))
    })

/** Shows what goes with a student before it asks. */
export function useSiswaDeletion(onDeleted: () => void) {
  const { mutateAsync } = useDeleteSiswa()
  // The first argument does the deletion, the second builds the question from the student. When
  // the counts cannot be read the builder rejects, so there is no question without them.
  return useRowAction(
    { mutateAsync: (siswa: Siswa) => mutateAsync(siswa).then(onDeleted) },
    async ({ id, nama_siswa }) => {
      const { _count } = await impactOf(id)
      // Zero counts are listed too, but a single one above zero is enough for the warning: 0, 0,
      // 1, 0 brings it up.
      const facts = {
        'Absen Kelas': _count.AbsenSiswa,
        'Absen Gerbang': _count.AbsenGerbangSiswa,
        Akademik: _count.SiswaAkademik,
        'Face ID': _count.SiswaFaceTemplate,
      }
      return {
        title: 'Konfirmasi Hapus Siswa',
        description: (
          <>
            <Facts facts={facts} />
            <p>
              Apakah Anda yakin ingin menghapus siswa <strong className="font-semibold">{nama_siswa}</strong>?
            </p>
            {Object.values(facts).some((count) => count > 0) && (
              <AppAlert variant="warning">
                Peringatan: Siswa ini memiliki data terkait yang akan ikut terhapus.
              </AppAlert>
            )}
            <p>Tindakan ini tidak dapat dibatalkan.</p>
          </>
        ),
        confirmText: 'Hapus Siswa',
        cancelText: 'Batal',
        style: 'danger',
        progressLabel: 'Menghapus data siswa...',
      }
    },
  )
}

/**
 * A function, unlike the last question, because the total is known only once run has fetched it.
 */
const firstQuestion = (total: number) =>
  ({
    title: 'Hapus SEMUA Data Siswa?',
    description: (
      <>
        <AppAlert variant="destructive">PERINGATAN: Tindakan ini tidak dapat dibatalkan!</AppAlert>
        <p>Anda akan menghapus SELURUH ({total}) data siswa di sistem ini, termasuk:</p>
        <ul className="list-disc pl-5">
          <li>Data Profil Siswa & Orang Tua</li>
          <li>Akun User Siswa</li>
          <li>Riwayat Akademik, Absensi, & Pelanggaran</li>
          <li>Template Wajah (Face ID)</li>
        </ul>
        <p>Gunakan fitur ini hanya jika Anda ingin mereset data siswa sepenuhnya.</p>
      </>
    ),
    confirmText: 'Hapus Semua Data',
    cancelText: 'Batal',
    style: 'danger',
  }) as const

const lastQuestion = {
  title: 'Konfirmasi Terakhir',
  description: 'Apakah Anda benar-benar yakin? Data yang dihapus tidak dapat dikembalikan.',
  confirmText: 'YA, HAPUS SEMUANYA',
  cancelText: 'Batalkan',
  style: 'danger',
  withProgress: true,
  progressLabel: 'Menghapus seluruh data siswa...',
} as const

/** Empties the register, after asking twice. */
export function useDeleteAll(onDeleted: () => void) {
  const confirm = useConfirm()
  const { mutateAsync } = useDeleteAllSiswa()
  const [isLoading, setLoading] = useState(false)

  async function run() {
    // Set before the total is fetched, so the button stays busy through both questions as well as
    // the deletion.
    setLoading(true)
    try {
      // Everybody goes, whatever the list is narrowed to: its own total would understate that.
      const { total } = await fetchSiswaList({ limit: 1 })
      // A no to the first question skips the second, and a no to either ends the run with nothing
      // deleted.
      if (!(await confirm(firstQuestion(total))) || !(await confirm(lastQuestion))) return
      toast('Sedang menghapus seluruh data siswa...', { icon: 'ℹ️' })
      await mutateAsync(undefined).then(onDeleted, () => {}) // its toast has told why
      // Reached after a failed deletion too, since its rejection is swallowed above. The last
      // question was asked with progress, which has to be ended here.
      confirm.setLoading(false)
    } catch (error) {
      toast.error(errorText(error, 'Gagal menghapus data'))
    } finally {
      // Runs on the early return as well, so declining a question frees the button.
      setLoading(false)
    }
  }
  return { isLoading, onClick: () => void run() }
}
