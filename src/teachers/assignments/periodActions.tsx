/*
 * Offers two actions on a whole period: adding assignments found in the timetable, and clearing
 * those that exist. Both go through useRowAction with a small object in place of a row, which
 * carries the ids to send and is also given to the function that builds the confirmation. The
 * caller only picks the action and, for clearing, its extent.
 */
import toast from 'react-hot-toast'

import { useRowAction } from '@/ui/dialog/useRowAction'

import { useClearGuruMapel, useSyncFromJadwal } from './writes'

export type Period = {
  tahun_pelajaran_id: string
  semester_id: string
  tahun: string
  semester: string
  /** It is the one at work. */
  isActive: boolean
}

/** What is done with all the assignments of a period. */
export function usePeriodActions(period: Period) {
  // The id doubles as the extent: "year" or "semester", as set in clear below, picks the wording
  // of the question.
  const { run: clear } = useRowAction(useClearGuruMapel(), ({ id }: { id: string }) =>
    askToClear(period, id === 'year'),
  )
  const { run: sync } = useRowAction(useSyncFromJadwal(), () => ({
    title: 'Ambil Penugasan dari Jadwal',
    description: 'Guru yang sudah mengajar di jadwal, tetapi belum ditugaskan, ditambahkan ke daftar penugasan.',
    confirmText: 'Ambil dari Jadwal',
    style: 'primary',
    progressLabel: 'Mengambil penugasan dari jadwal...',
  }))
  const { tahun_pelajaran_id, semester_id } = period
  return {
    sync: () => sync({ id: 'sync', tahun_pelajaran_id, semester_id }),
    clear(what: 'semester' | 'year') {
      // Stops before the confirmation opens, because without a year the request would name no
      // period.
      if (!tahun_pelajaran_id) return void toast.error('Pilih Tahun Pelajaran terlebih dahulu pada filter.')
      // semester_id is added only for "semester" and only if one is selected; spreading false or
      // an empty string adds nothing. So "semester" with none selected sends the year alone, and
      // askToClear then speaks of all semesters in it.
      clear({ id: what, tahun_pelajaran_id, ...(what === 'semester' && semester_id && { semester_id }) })
    },
  }
}

function askToClear({ tahun, semester, semester_id, isActive }: Period, isYear: boolean) {
  // Has to match what clear sends, as this is where the user learns how much will go. An active
  // year is called "aktif" here, while its name still stands in the Periode line.
  const context = isYear
    ? `tahun pelajaran ${isActive ? 'aktif' : tahun}`
    : `ini (${semester_id ? 'Semester Terpilih' : 'Semua Semester dalam Tahun Pelajaran'})`
  const lost = isYear
    ? 'Seluruh penugasan guru-mapel dan konfigurasi unit pengajaran terkait pada tahun pelajaran ini akan dihapus.'
    : 'Seluruh data penugasan guru-mapel dan konfigurasi unit pengajaran terkait pada konteks ini akan dihapus bersih.'
  return {
    title: 'Konfirmasi Kosongkan Ploting Guru Mapel',
    description: (
      <>
        <p className="font-medium text-danger-ink">Tindakan Destruktif: Reset Ploting Mengajar</p>
        <p>
          Apakah Anda yakin ingin mengosongkan seluruh ploting penugasan guru mapel untuk konteks akademik {context}?
        </p>
        <p>{lost} Yang unitnya sudah memiliki riwayat jadwal, sesi, atau soal dipertahankan.</p>
        <p className="font-medium text-ink">
          Periode: {tahun}
          {!isYear && semester && ` • ${semester}`}
        </p>
      </>
    ),
    confirmText: 'Ya, Kosongkan Ploting',
    progressLabel: 'Mengosongkan ploting guru mapel...',
  }
}
