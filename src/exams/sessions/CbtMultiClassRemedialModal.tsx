import { useQuery } from '@tanstack/react-query'

import type { BankSoal } from '@/exams/rules'
import { useExamViewer } from '@/exams/viewer'

import { bankSittingsQuery } from './queries'
import { RemedialForm } from './RemedialForm'

/** One remedial and make-up session for all classes that have sat a bank. */
export default function CbtMultiClassRemedialModal({ bank, onClose }: { bank: BankSoal; onClose: () => void }) {
  const { guruId, isManager } = useExamViewer()
  const sittings = bankSittingsQuery(bank, isManager ? '' : guruId)
  const first = useQuery(sittings).data?.sessions[0]
  const students = useQuery({ ...sittings, select: (read) => read.students })
  return (
    <RemedialForm
      title="Remedial Akbar (Multi-Rombel)"
      name={`[REMEDIAL] ${bank.judul}`}
      minutes={bank.alokasi_menit}
      bank={bank}
      students={students}
      onClose={onClose}
      base={(chosen) => ({
        tahun_pelajaran_id: bank.tahun_pelajaran_id ?? first?.tahun_pelajaran_id,
        semester_id: bank.semester_id ?? first?.semester_id,
        target_kelas_ids: [...new Set(chosen.flatMap(({ Siswa }) => Siswa.Kelas?.id ?? []))],
        bypass_overlap_guard: true,
        setting_keamanan: {
          parent_bank_soal_id: bank.id,
          ruang_ujian: 'Ruang Remedial & Susulan Akbar',
          ruang_ujian_nama: 'Ruang Remedial & Susulan Akbar (Multi-Rombel)',
          lock_device: true,
          block_tab_switching: true,
        },
      })}
    />
  )
}
