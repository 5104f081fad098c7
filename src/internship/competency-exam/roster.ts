import { percentOf } from '@/core/percent'
import { dayOf } from '@/core/records'
import { mentionsAsTyped } from '@/core/search'
import { sitsInClass } from '@/students/rules'

import { isPassed } from './editions'
import { studentsOf, type Participant, type UkkSession } from './sessions'

type Text = string | null | undefined

export type Examinee = Partial<Record<'nama_siswa' | 'nis' | 'nisn' | 'nama_kelas' | 'tahun_ajaran', Text>> & {
  Kelas?: { nama_kelas?: Text; tingkat?: number | null } | null
  kelas?: unknown
  TahunPelajaran?: { tahun?: Text } | null
}

const classOf = ({ Kelas, nama_kelas, kelas }: Examinee) =>
  Kelas?.nama_kelas || nama_kelas || (typeof kelas === 'string' ? kelas : '')

export const participantOf = (student: Examinee & { id: string }): Participant => ({
  id: student.id,
  nis: student.nis,
  nama_siswa: student.nama_siswa || 'Siswa',
  kelas: classOf(student),
})

export type UkkResult = Record<'siswa_id' | 'asesor_eksternal' | 'predikat' | 'nomor_sertifikat', string> & {
  id?: string
  asesor_internal?: Text
  mitra_industri_id?: Text
  nilai_praktik: number | null
  nilai_teori?: number | null
  nilai_akhir?: number | null
  /** It also says to which school year the result belongs. */
  tanggal_terbit: string
  Siswa?: Examinee | null
  MitraIndustri?: { nama_mitra?: Text; nama?: Text } | null
}

/** A period's students are also those who have left in it. Graduates have sat the exam, and who is away for a while will. */
export const isExaminee = (student: { status: string }) =>
  sitsInClass(student) || ['TIDAK_AKTIF', 'LULUS'].includes(student.status.toUpperCase())

/** From 1 July to 30 June. What cannot be judged is let through. */
export function isWithinSchoolYear(date: Text, year: Text) {
  const [, first, second] = /^(\d+)\/(\d+)$/.exec(year?.trim() ?? '') ?? []
  if (!date || !first) return true
  const moment = Date.parse(date)
  return moment >= Date.UTC(Number(first), 6) && moment < Date.UTC(Number(second), 6)
}

/** What the roster shows of a result; before there is one, what its session says. */
export const resultFields = (result?: UkkResult, session?: UkkSession) => ({
  asesor_internal: result?.asesor_internal || session?.asesor_internal || null,
  asesor_eksternal: result?.asesor_eksternal || session?.asesor_eksternal || '',
  mitra_industri_id: result?.mitra_industri_id || null,
  mitra_nama: result?.MitraIndustri?.nama_mitra || result?.MitraIndustri?.nama || session?.mitra_nama || '',
  nilai_praktik: result?.nilai_praktik ?? null,
  nilai_teori: result?.nilai_teori ?? null,
  predikat: result?.predikat || '',
  nomor_sertifikat: result?.nomor_sertifikat || '',
  tanggal_terbit: result?.tanggal_terbit || '',
})

function rowOf(siswa_id: string, student: Examinee, year: string, result?: UkkResult, session?: UkkSession) {
  // Result and session know the class of that year. Who has graduated since is in none today.
  const classThen = result?.Siswa?.Kelas?.nama_kelas || session?.siswa_list?.find(({ id }) => id === siswa_id)?.kelas
  return {
    id: result?.id,
    siswa_id,
    nama_siswa: student.nama_siswa || 'Siswa',
    nis: student.nis || '-',
    nisn: student.nisn || result?.Siswa?.nisn || '-',
    kelas: classThen || classOf(student) || '-',
    tingkat: student.Kelas?.tingkat || 12,
    tahun_ajaran: student.TahunPelajaran?.tahun || student.tahun_ajaran || year,
    ...resultFields(result, session),
    isCompleted: !!result,
    sesi_id: session?.id,
    sesi_nama: session?.nama_sesi,
    sesi_tanggal: session?.tanggal,
    sesi_ruang: session?.ruang,
  }
}

export type UkkRosterRow = ReturnType<typeof rowOf>

/** Every final-year student with result and session. Those who have left stay in it by their results. */
export function rosterOf(
  students: (Examinee & { id: string })[],
  results: UkkResult[],
  sessions: UkkSession[],
  year: string,
): UkkRosterRow[] {
  const ofYear = results.filter(({ siswa_id, tanggal_terbit }) => siswa_id && isWithinSchoolYear(tanggal_terbit, year))
  const resultOf = new Map(ofYear.map((result) => [result.siswa_id, result]))
  const sessionOf = new Map(sessions.flatMap((session) => studentsOf(session).map((id) => [id, session] as const)))
  const listed = new Set(students.map(({ id }) => id))
  const gone = [...resultOf.values()].filter(({ siswa_id }) => !listed.has(siswa_id))
  return [...students, ...gone.map(({ siswa_id, Siswa }) => ({ ...Siswa, id: siswa_id }))].map((one) =>
    rowOf(one.id, one, year, resultOf.get(one.id), sessionOf.get(one.id)),
  )
}

/** The session in which somebody who has failed sits again, whether or not that of the first time still lists him. */
export function retakeOf({ siswa_id, isCompleted, predikat, tanggal_terbit }: UkkRosterRow, sessions: UkkSession[]) {
  const own = sessions.filter((session) => studentsOf(session).includes(siswa_id))
  const last = own.at(-1)
  const isAgain = own.length > 1 || dayOf(last?.tanggal) > dayOf(tanggal_terbit)
  return isCompleted && !isPassed(predikat) && isAgain ? last : undefined
}

export const wholeRoster = { search: '', status: 'ALL', predikat: 'ALL', kelas: 'ALL', sesi: 'ALL' }

export function isRowShown(row: UkkRosterRow, { search, status, predikat, kelas, sesi }: typeof wholeRoster) {
  const searched = [row.nama_siswa, row.nis, row.kelas, row.nomor_sertifikat, row.asesor_eksternal, row.sesi_nama]
  return (
    mentionsAsTyped(search, ...searched) &&
    ['ALL', row.isCompleted ? 'DONE' : 'PENDING'].includes(status) &&
    (predikat === 'ALL' || predikat.toLowerCase() === row.predikat.toLowerCase()) &&
    ['ALL', row.kelas].includes(kelas) &&
    ['ALL', row.sesi_id ?? 'UNPLOTTED'].includes(sesi)
  )
}

export const classesOf = (roster: UkkRosterRow[]) =>
  [...new Set(roster.map(({ kelas }) => kelas))].filter((name) => name !== '-').sort()

export function countersOf(roster: UkkRosterRow[]) {
  const total = roster.length
  const scores = roster.filter(({ isCompleted }) => isCompleted).map(({ nilai_praktik }) => nilai_praktik ?? 0)
  const completed = scores.length
  return {
    total,
    completed,
    pending: total - completed,
    percent: percentOf(completed, total),
    average: completed && Math.round((scores.reduce((sum, score) => sum + score) / completed) * 10) / 10,
  }
}
