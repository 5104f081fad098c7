import { MISSING, type ListedStudent } from '@/grades/papers/rules'
import { shownStatusOf, type PenempatanFields } from '@/internship/placements/rules'

export const knownNis = ({ nis }: ListedStudent) => (nis === MISSING ? '' : (nis ?? ''))

export const studentIdOf = ({ siswa_id, Siswa }: PenempatanFields) => siswa_id || Siswa?.id || ''

const isGraded = ({ nilai_akhir_pkl }: PenempatanFields) =>
  Number(nilai_akhir_pkl !== null && nilai_akhir_pkl !== undefined)
const changedAt = ({ updated_at }: PenempatanFields) => Date.parse(updated_at ?? '') || 0
const begunAt = ({ tanggal_mulai }: PenempatanFields) => Date.parse(tanggal_mulai ?? '') || 0

/** Of a student who has changed companies the graded placement counts, else the latest. */
const bestFirst = (placements: PenempatanFields[]) =>
  placements
    .filter(({ status }) => status !== 'BATAL')
    // A transfer changes both placements at one moment.
    .toSorted((a, b) => isGraded(b) - isGraded(a) || changedAt(b) - changedAt(a) || begunAt(b) - begunAt(a))

export const placementOf = (student: ListedStudent, placements: PenempatanFields[]) =>
  bestFirst(placements).find(
    (one) => studentIdOf(one) === student.id || (!!knownNis(student) && one.Siswa?.nis === student.nis),
  )

const lastDayOf = ({ tanggal_selesai }: PenempatanFields) => tanggal_selesai?.slice(0, 10) || '9'

/**
 * Whose papers are due. A second batch has none while it is still to leave, nor until it is graded if another has come back
 * before it left. Where that leaves nobody, they are made ahead.
 */
export function dueOf<Placement extends PenempatanFields>(placements: Placement[]) {
  const listed = placements.map((one) => ({ one, student: studentIdOf(one), status: shownStatusOf(one) }))
  const ended = listed.filter(({ status }) => ['SELESAI', 'PERIODE_BERAKHIR'].includes(status))
  // A transfer ends one placement, and its student goes on at the next.
  const away = new Set(listed.flatMap(({ student, status }) => (status === 'AKTIF' ? student : [])))
  const back = ended.filter(({ student }) => !away.has(student))
  const isNextBatch = ({ one, student }: (typeof listed)[number]) =>
    !ended.some((other) => other.student === student) &&
    back.some((other) => lastDayOf(other.one) <= (one.tanggal_mulai ?? ''))
  const due = listed.filter(
    (entry) =>
      !['TERJADWAL', 'BATAL'].includes(entry.status) &&
      !(entry.status === 'AKTIF' && !isGraded(entry.one) && isNextBatch(entry)),
  )
  return due.length ? due.map(({ one }) => one) : placements
}

/** In the order in which they came. */
export function onePerStudent(placements: PenempatanFields[]) {
  const best = bestFirst(placements)
  return placements.filter(
    (one) => studentIdOf(one) && best.find((other) => studentIdOf(other) === studentIdOf(one)) === one,
  )
}

export const noPlacementText = ({ nama_siswa }: ListedStudent) =>
  `Siswa ${nama_siswa} belum memiliki data penempatan PKL di modul Hubin.`

export const NO_PLACEMENTS = 'Tidak ada siswa di kelas ini yang memiliki data penempatan PKL.'

export function majorOf(student: PenempatanFields['Siswa']) {
  const [ofClass, own] = [student?.Kelas?.Jurusan, student?.Jurusan]
  return {
    programme: ofClass?.ProgramKeahlian?.nama || own?.ProgramKeahlian?.nama,
    name: ofClass?.nama || ofClass?.nama_jurusan || own?.nama || own?.nama_jurusan,
  }
}
