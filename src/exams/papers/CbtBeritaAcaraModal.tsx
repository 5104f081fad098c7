/*
 * Prints the minutes of one session: how many students were registered, present, absent and
 * disqualified, followed by the notes on special events. The shared session paper supplies
 * students, notes and session to the function passed as its child, which lays out the body. Before
 * anyone has come, dotted blanks replace the figures.
 */
import { getServerNow } from '@/core/time'
import { isPresent } from '@/exams/integrity/rules'
import type { ExamParticipant, JadwalUjian } from '@/exams/rules'
import { isSessionLive } from '@/exams/sessions/rules'
import { PaperFacts } from '@/print/preview/PaperTables'

import { SessionPaper, type PaperProps } from './SessionPaper'

const texts = {
  loading: 'Menyiapkan dokumen PDF Berita Acara CBT...',
  done: 'PDF Berita Acara CBT berhasil diunduh (True WYSIWYG)',
  logged: '[CBT Berita Acara PDF Error]',
  // An empty message also falls back to the advice to print.
  failed: (message?: string) => message || 'Gagal mengunduh PDF, silakan gunakan tombol Cetak Dokumen',
}

/**
 * Two students give "2 siswa: A, B"; an empty list gives "0 siswa" without a colon.
 */
const named = (students: ExamParticipant[]) =>
  `${students.length} siswa${students.length ? `: ${students.map(({ Siswa }) => Siswa.nama_lengkap).join(', ')}` : ''}`

/** Printed before anybody has come, the minutes are filled in by hand. */
const toFillIn = {
  Hadir: '........ siswa',
  'Tidak hadir': `........ siswa: ${'. '.repeat(150)}`,
  Didiskualifikasi: '........ siswa',
}

/**
 * Present and absent add up to the registered number. A disqualified student is also among the
 * present, since that status is not STANDBY. The return type keeps the rows the same as in the
 * blank form.
 */
const attendanceOf = (students: ExamParticipant[]): typeof toFillIn => ({
  Hadir: `${students.filter(isPresent).length} siswa`,
  'Tidak hadir': named(students.filter((one) => !isPresent(one))),
  Didiskualifikasi: named(students.filter(({ status }) => status === 'DISQUALIFIED')),
})

/**
 * One present student is enough to switch to real figures. A session that is neither a draft nor
 * live gets them too, so an exam nobody attended lists everyone as absent.
 */
const isAhead = (jadwal: JadwalUjian, students: ExamParticipant[]) =>
  !students.some(isPresent) && (jadwal.status === 'DRAFT' || isSessionLive(jadwal, Number(getServerNow())))

/** The minutes of one session. */
export default function CbtBeritaAcaraModal(props: PaperProps) {
  return (
    <SessionPaper {...props} title="Berita Acara Pelaksanaan Ujian" kind="BERITA_ACARA" texts={texts}>
      {(students, notes, jadwal) => (
        <>
          <p>Ujian berbasis komputer tersebut di atas diselenggarakan dengan peserta sebagai berikut:</p>
          <PaperFacts
            rows={[
              ['Terdaftar', `${students.length} siswa`],
              ...Object.entries(isAhead(jadwal, students) ? toFillIn : attendanceOf(students)),
            ]}
          />
          <div className="min-h-[35mm] border border-black p-2 whitespace-pre-line">
            <b className="block">Catatan kejadian khusus:</b>
            {notes}
          </div>
          <p>Demikian berita acara ini dibuat dengan sesungguhnya.</p>
        </>
      )}
    </SessionPaper>
  )
}
