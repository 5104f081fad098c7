/*
 * Joins the delete mutation for a subject to a confirmation that names what is lost with it. `||`
 * turns an empty code into a dash, and a subject without a grade is shown as 'Semua', one of grade
 * 10 as 'Kelas 10'.
 */
import { Facts } from '@/ui/cards/Facts'
import { useRowAction } from '@/ui/dialog/useRowAction'

import type { Mapel } from './rules'
import { useDeleteMapel } from './writes'

export const useMapelDeletion = () =>
  useRowAction(useDeleteMapel(), ({ nama_mapel, kode_mapel, tingkat }: Mapel) => ({
    title: 'Konfirmasi Hapus Mata Pelajaran',
    description: (
      <>
        <p className="font-medium text-danger-ink">Tindakan Tidak Dapat Dibatalkan</p>
        <p>
          Menghapus mata pelajaran <strong className="font-semibold text-ink">{nama_mapel}</strong> akan menghapus
          seluruh data kurikulum dan riwayat absensi terkait mata pelajaran ini.
        </p>
        <Facts facts={{ 'Kode Mapel': kode_mapel || '-', Tingkat: tingkat ? `Kelas ${tingkat}` : 'Semua' }} />
      </>
    ),
    confirmText: 'Ya, Hapus Mapel',
    progressLabel: 'Menghapus mata pelajaran...',
  }))
