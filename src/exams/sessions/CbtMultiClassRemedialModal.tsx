import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { naturalCompare } from '@/core/order'
import type { BankSoal } from '@/exams/rules'
import { useExamViewer } from '@/exams/viewer'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { Chip, toggled } from '@/ui/controls/Chip'

import { bankSittingsQuery } from './queries'
import { RemedialForm } from './RemedialForm'

/** One remedial and make-up session for the classes that have sat a bank. A teacher begins with their own. */
export default function CbtMultiClassRemedialModal({ bank, onClose }: { bank: BankSoal; onClose: () => void }) {
  const { guruId, isManager } = useExamViewer()
  const sittings = bankSittingsQuery(bank, isManager ? '' : guruId)
  const sat = useQuery(sittings).data
  const period = { tahun_pelajaran_id: bank.tahun_pelajaran_id ?? undefined }
  const taught = useQuery({
    ...guruMapelQueries.list({ ...period, guru_id: guruId, mapel_id: bank.mapel_id }),
    enabled: !isManager,
  })
  const classes = [...new Map(sat?.students.map(({ Siswa: { Kelas } }) => [Kelas?.id ?? '', Kelas?.nama_kelas ?? '-']))]
  const own = classes.filter(([id]) => taught.data?.some(({ kelas_id }) => kelas_id === id))
  const [chosen, choose] = useState<string[]>()
  const ids = chosen ?? (own.length ? own : classes).map(([id]) => id)
  const students = useQuery({
    ...sittings,
    select: (read) => read.students.filter(({ Siswa }) => ids.includes(Siswa.Kelas?.id ?? '')),
  })
  const first = sat?.sessions[0]
  return (
    <RemedialForm
      title="Remedial Akbar (Multi-Rombel)"
      name={`[REMEDIAL] ${bank.judul}`}
      minutes={bank.alokasi_menit}
      bank={bank}
      students={students}
      onClose={onClose}
      base={(picked) => ({
        tahun_pelajaran_id: bank.tahun_pelajaran_id ?? first?.tahun_pelajaran_id,
        semester_id: bank.semester_id ?? first?.semester_id,
        target_kelas_ids: [...new Set(picked.flatMap(({ Siswa }) => Siswa.Kelas?.id ?? []))],
        bypass_overlap_guard: true,
        setting_keamanan: {
          parent_bank_soal_id: bank.id,
          ruang_ujian: 'Ruang Remedial & Susulan Akbar',
          ruang_ujian_nama: 'Ruang Remedial & Susulan Akbar (Multi-Rombel)',
          lock_device: true,
          block_tab_switching: true,
        },
      })}
    >
      <fieldset className="flex flex-wrap gap-2 sm:col-span-2">
        <legend className="mb-1 text-sm font-medium">Kelas</legend>
        {classes
          .sort(([, a], [, b]) => naturalCompare(a, b))
          .map(([id, name]) => (
            <Chip key={id} isOn={ids.includes(id)} onClick={() => choose(toggled(ids, id))}>
              {name}
            </Chip>
          ))}
      </fieldset>
    </RemedialForm>
  )
}
