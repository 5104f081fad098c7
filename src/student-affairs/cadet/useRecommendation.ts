/*
 * Asks for consent, fetches the attendance recap of the class, and lays the recommended disiplin
 * and mental scores over the sheet as edits. The request starts only after the question is
 * accepted, and its result goes through the sheet's own set function, like typed values.
 */
import { useMutation } from '@tanstack/react-query'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { useConfirm } from '@/ui/dialog/Confirm'

import { getKetarunaanPresensiSync, type ClassPeriod } from './api'
import type { CadetSheet, Change } from './useCadetSheet'

const question = {
  title: 'Tarik nilai kehadiran 5 siklus ketarunaan (Upacara, Ketarunaan Pagi, Pembiasaan Dhuha, Apel Sore)?',
  description:
    'Sistem akan otomatis menghitung persentase kehadiran nyata di lapangan dan mengisi rekomendasi nilai DISIPLIN dan MENTAL untuk seluruh taruna di rombel ini.',
  confirmText: 'Tarik Nilai',
  style: 'info',
} as const

/** Fills two of the pillars from the cadets' real attendance. Saving stays a step of its own. */
export function useRecommendation(ids: ClassPeriod, sheet: CadetSheet) {
  const confirm = useConfirm()
  const { mutate, isPending } = useMutation({
    mutationFn: () => getKetarunaanPresensiSync(ids),
    onSuccess: ({ rekap, totalSesiTerlaksana = 0 }) => {
      // Cadets without an entry in the recap are left out and keep their values. The filter is
      // also what makes the non-null assertions below hold.
      const known = sheet.rows.map(({ siswa_id }) => siswa_id).filter((id) => rekap[id])
      // All changes go in one call, two for each cadet: 30 known cadets make 60 changes.
      sheet.set(
        known.flatMap((row): Change[] => [
          { row, column: 'disiplin', value: String(rekap[row]!.rekomendasi_disiplin) },
          { row, column: 'mental', value: String(rekap[row]!.rekomendasi_mental) },
        ]),
      )
      toast.success(
        `Berhasil menyinkronkan kehadiran 5 siklus (${totalSesiTerlaksana} sesi) untuk ${known.length} taruna! Klik 'Simpan' untuk menyimpan.`,
      )
    },
    onError: (error) => toast.error(`Gagal menyinkronkan presensi: ${errorText(error, 'Terjadi kendala jaringan')}`),
  })
  // isPending covers the request, not the time during which the question is open.
  return { isPending, pull: () => void confirm(question).then((isAgreed) => isAgreed && mutate()) }
}
