/*
 * Prepares a follow-up session from an existing one: it reads who was to sit it, lets another bank
 * of the same subject be chosen, and gives RemedialForm the fields to copy. Where a teacher shares
 * the session with colleagues, their assignments decide which classes count as their own. The
 * settings are carried over, less what belongs to the original sitting.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'

import { cbtQueries } from '@/exams/queries'
import type { JadwalUjian } from '@/exams/rules'
import { useExamViewer } from '@/exams/viewer'
import { guruMapelQueries } from '@/teachers/assignments/queries'
import { FieldFrame } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'

import { sittingsQuery } from './queries'
import { RemedialForm } from './RemedialForm'

/**
 * Builds six null fields, a signature and its time for each of three posts, such as
 * tanda_tangan_proktor and waktu_ttd_proktor. Spread after the copied settings, they blank the
 * signatures of the first session.
 */
const unsigned = Object.fromEntries(
  ['pengawas_1', 'pengawas_2', 'proktor'].flatMap((post) =>
    [`tanda_tangan_${post}`, `waktu_ttd_${post}`].map((key) => [key, null]),
  ),
)

/** The remedial and make-up session of one session. */
export default function CbtRemedialModal({ jadwal, onClose }: { jadwal: JadwalUjian; onClose: () => void }) {
  const viewer = useExamViewer()
  const { guruId, isManager } = viewer
  const source = jadwal.BankSoal
  const period = {
    tahun_pelajaran_id: jadwal.tahun_pelajaran_id ?? undefined,
    semester_id: jadwal.semester_id ?? undefined,
  }
  // With a single target class, or for a manager, there is nothing to divide and the assignments
  // are not read.
  const isShared = !isManager && jadwal.target_kelas_ids.length > 1
  const taught = useQuery({
    ...guruMapelQueries.list({
      ...period,
      guru_id: guruId,
      mapel_id: source?.mapel_id,
    }),
    enabled: isShared,
  })
  const students = useQuery(sittingsQuery(jadwal, period, viewer))
  // A whole grade may have sat it. A colleague's students come along only where they are chosen.
  const own = jadwal.target_kelas_ids.filter((id) => taught.data?.some(({ kelas_id }) => kelas_id === id))
  const { data = [] } = useQuery(cbtQueries.banks({ guru_id: isManager ? '' : guruId }))
  // A bank without questions is left out.
  const others = data.filter((bank) => bank.id !== source?.id && bank.mapel_id === source?.mapel_id && bank.jumlah_soal)
  const [bankId, choose] = useState('')
  // The first three are pulled out just to keep them from the copy in settings.
  const {
    kelas_room_map: _map,
    room_mappings: _rooms,
    tanda_tangan_pengawas_1_at: _at,
    ...settings
  } = jadwal.setting_keamanan
  // A shared session waits for the assignments, and a failed read shows as the form's own, with
  // its retry. Target classes are the teacher's own plus those of picked students: from 7A, 7B and
  // 7C, owning 7A and picking someone in 7C gives 7A and 7C. Owning none keeps all three.
  return (
    <RemedialForm
      title="Remedial & Susulan"
      name={`[REMEDIAL] ${jadwal.nama_sesi}`}
      minutes={jadwal.durasi_menit}
      bank={others.find(({ id }) => id === bankId) ?? source}
      students={isShared && !taught.data ? { ...taught, data: undefined, refetch: taught.refetch as never } : students}
      isOwn={({ Siswa }) => !own.length || own.includes(Siswa.Kelas?.id ?? '')}
      onClose={onClose}
      base={(picked) => ({
        tahun_pelajaran_id: jadwal.tahun_pelajaran_id,
        semester_id: jadwal.semester_id,
        target_kelas_ids: jadwal.target_kelas_ids.filter(
          (id) => !own.length || own.includes(id) || picked.some(({ Siswa }) => Siswa.Kelas?.id === id),
        ),
        setting_keamanan: {
          ...settings,
          ...unsigned,
          parent_jadwal_id: jadwal.id,
          ruang_ujian: 'Ruang Remedial & Susulan',
          ruang_ujian_nama: 'Ruang Remedial & Susulan / Mandiri',
          catatan_kejadian_khusus: '',
        },
      })}
    >
      <FieldFrame label="Bank Soal">
        <Select
          value={bankId}
          onChange={choose}
          options={[
            { value: '', label: 'Sama dengan sesi asal' },
            ...others.map(({ id, judul }) => ({ value: id, label: judul })),
          ]}
        />
      </FieldFrame>
    </RemedialForm>
  )
}
