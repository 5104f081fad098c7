import { getTenantToday } from '@/core/time'
import { MISSING, type ListedStudent } from '@/grades/papers/rules'
import { batchesOf } from '@/internship/batches/rules'
import { currentPerStudent, shownStatusOf, type PenempatanFields } from '@/internship/placements/rules'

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

/**
 * Whose papers are due. A second batch has none while it is still to leave, nor until it is graded if one before it is back.
 * Where that leaves nobody, they are made ahead.
 */
export function dueOf<Placement extends PenempatanFields>(placements: Placement[]) {
  const statusOf = new Map(placements.map((one) => [one, shownStatusOf(one)]))
  const begun = placements.filter((one) => !['TERJADWAL', 'BATAL'].includes(statusOf.get(one)!))
  const ended = new Set(begun.filter((one) => ['SELESAI', 'PERIODE_BERAKHIR'].includes(statusOf.get(one)!)))
  // A transfer ends one placement, and its student goes on at the next.
  const back = new Set(currentPerStudent(begun, getTenantToday()).filter((one) => ended.has(one)))
  const transferred = new Set([...ended].map(studentIdOf))
  const batches = batchesOf(begun)
  const firstBack = batches.findIndex((batch) => batch.some((one) => back.has(one)))
  const next = new Set(firstBack < 0 ? [] : batches.slice(firstBack + 1).flat())
  const isWaiting = (one: Placement) =>
    next.has(one) && statusOf.get(one) === 'AKTIF' && !isGraded(one) && !transferred.has(studentIdOf(one))
  const due = begun.filter((one) => !isWaiting(one))
  return due.length ? due : placements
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
