/*
 * Prints the attendance list of one session, a line per student with class, time, status and
 * signature. The shared session paper supplies the students; they are sorted by class and then
 * turned into table rows.
 */
import { naturalCompare } from '@/core/order'
import { resolveMediaUrl } from '@/core/request'
import { formatTenantTime, getTimezoneLabel } from '@/core/time'
import { isPresent } from '@/exams/integrity/rules'
import type { ExamParticipant } from '@/exams/rules'
import { PaperList } from '@/print/preview/PaperTables'

import { SessionPaper, type PaperProps } from './SessionPaper'

const texts = {
  loading: 'Menyiapkan dokumen PDF Daftar Hadir CBT (True WYSIWYG)...',
  done: 'Daftar Hadir CBT berhasil diunduh (True WYSIWYG)',
  logged: '[PDF Export Error]:',
  // An empty message also falls back to the advice to print.
  failed: (message?: string) => message || 'Gagal mengekspor PDF, silakan gunakan tombol Cetak Dokumen',
}

/**
 * Statuses not listed here are worded by presence instead: a signed student on STANDBY reads
 * HADIR, an unsigned one BELUM.
 */
const states: Partial<Record<string, string>> = {
  FINISHED: 'SELESAI',
  IN_PROGRESS: 'MENGERJAKAN',
  DISQUALIFIED: 'DISKUALIFIKASI',
}

/** Several classes may sit it, each in its own room. */
const byClass = ({ Siswa: a }: ExamParticipant, { Siswa: b }: ExamParticipant) =>
  naturalCompare(a.Kelas?.nama_kelas ?? '', b.Kelas?.nama_kelas ?? '')

/**
 * The cells follow the order of the table's head, and the styling picks the class and time columns
 * by position, so a new column must be added in all three places.
 */
function lineOf(peserta: ExamParticipant, n: number) {
  const { Siswa, metadata_perangkat: signed } = peserta
  // The time of signing goes before the start of work. With neither, the time cell stays empty.
  const [name, moment] = [Siswa.nama_lengkap || 'Peserta Didik', signed.waktu_ttd || peserta.waktu_mulai]
  return [
    n + 1,
    Siswa.nisn || Siswa.nis,
    name,
    Siswa.Kelas?.nama_kelas,
    moment && `${formatTenantTime(moment)} ${getTimezoneLabel()}`,
    states[peserta.status] ?? (isPresent(peserta) ? 'HADIR' : 'BELUM'),
    signed.tanda_tangan ? (
      <img src={resolveMediaUrl(signed.tanda_tangan)} alt={`TTD ${name}`} className="mx-auto h-[6mm]" />
    ) : (
      '.'.repeat(24)
    ),
  ]
}

/** Who sat a session, with the signatures given at its start. */
export default function CbtDaftarHadirModal(props: PaperProps) {
  // toSorted works on a copy and leaves the supplied list untouched. It is stable, so students of
  // one class keep their given order, and numbering after the sort runs on across classes.
  return (
    <SessionPaper {...props} title="Daftar Hadir Peserta Ujian" kind="DAFTAR_HADIR" texts={texts}>
      {(students) => (
        <PaperList
          className="text-[8.5pt] [&_td]:h-[6.5mm] [&_td:is(:nth-child(4),:nth-child(5))]:whitespace-nowrap"
          head={['No', 'NISN / NIS', 'Nama Peserta', 'Kelas', 'Waktu', 'Status', 'Tanda Tangan']}
          body={students.toSorted(byClass).map(lineOf)}
        />
      )}
    </SessionPaper>
  )
}
