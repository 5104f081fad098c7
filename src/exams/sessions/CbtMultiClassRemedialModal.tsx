/*
 * Derives the classes from the sittings of one bank in a period and hands the students of the
 * ticked classes to RemedialForm. Until a chip is clicked, the ticks follow a teacher's own
 * assignments, or cover each class found when none match or the viewer is a manager. The form
 * calls base with the picked students to get the fields of the new session.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { naturalCompare } from '@/core/order'
import type { BankSoal, JadwalUjian } from '@/exams/rules'
import { useExamViewer } from '@/exams/viewer'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { Chip, toggled } from '@/ui/controls/Chip'

import { bankSittingsQuery } from './queries'
import { RemedialForm } from './RemedialForm'

type Props = {
  bank: BankSoal
  /** In which the bank was sat. It may have been written earlier, and the scores go into this one's sheets. */
  period: Pick<JadwalUjian, 'tahun_pelajaran_id' | 'semester_id'>
  onClose: () => void
}

/** One remedial and make-up session for the classes that have sat a bank. A teacher begins with their own. */
export default function CbtMultiClassRemedialModal({ bank, period: given, onClose }: Props) {
  const viewer = useExamViewer()
  const { guruId, isManager } = viewer
  const period = {
    tahun_pelajaran_id: given.tahun_pelajaran_id ?? undefined,
    semester_id: given.semester_id ?? undefined,
  }
  const sittings = bankSittingsQuery(bank, period, viewer)
  const sat = useQuery(sittings).data
  const taught = useQuery({
    ...guruMapelQueries.list({ ...period, guru_id: guruId, mapel_id: bank.mapel_id }),
    enabled: !isManager,
  })
  // The Map keeps one entry per class id, so rows from 7A, 7A and 7B give two chips. Students
  // without a class share one chip named '-'.
  const classes = [...new Map(sat?.map(({ Siswa: { Kelas } }) => [Kelas?.id ?? '', Kelas?.nama_kelas ?? '-']))]
  const own = classes.filter(([id]) => taught.data?.some(({ kelas_id }) => kelas_id === id))
  const [chosen, choose] = useState<string[]>()
  // Undefined means untouched, so the default still follows the reads as they arrive. An empty
  // array is a real choice and stays empty.
  const ids = chosen ?? (own.length ? own : classes).map(([id]) => id)
  const students = useQuery({
    ...sittings,
    // Narrows the cache entry that sat reads too, so a chip needs no query key of its own.
    select: (read) => read.filter(({ Siswa }) => ids.includes(Siswa.Kelas?.id ?? '')),
  })
  // Students are held back while the assignments load, or a teacher would briefly see colleagues'
  // classes. The target classes come from the picked students, not from the chips.
  return (
    <RemedialForm
      title="Remedial Akbar (Multi-Rombel)"
      name={`[REMEDIAL] ${bank.judul}`}
      minutes={bank.alokasi_menit}
      bank={bank}
      students={taught.isLoading ? { ...students, data: undefined } : students}
      onClose={onClose}
      base={(picked) => ({
        ...period,
        target_kelas_ids: [...new Set(picked.flatMap(({ Siswa }) => Siswa.Kelas?.id ?? []))],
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
