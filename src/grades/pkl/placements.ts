import { groupsOf } from '@/core/groups'
import { getTenantToday } from '@/core/time'
import { MISSING, type ListedStudent } from '@/grades/papers/rules'
import { batchesOf } from '@/internship/batches/rules'
import { currentPerStudent, shownStatusOf, type PenempatanFields } from '@/internship/placements/rules'

export const knownNis = ({ nis }: ListedStudent) => (nis === MISSING ? '' : (nis ?? ''))

export const studentIdOf = ({ siswa_id, Siswa }: PenempatanFields) => siswa_id || Siswa?.id || ''

const isGraded = ({ nilai_akhir_pkl }: PenempatanFields) =>
  Number(nilai_akhir_pkl !== null && nilai_akhir_pkl !== undefined)
const changedAt = ({ updated_at }: PenempatanFields) => Date.parse(updated_at ?? '') || 0
const yearOf = ({ tahun_pelajaran_id }: PenempatanFields) => tahun_pelajaran_id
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

/** Of the batches of one year those whose papers are made: who left after others came back waits for the grades. */
function settledOf<Placement extends PenempatanFields>(begun: Placement[]) {
  const ended = new Set(begun.filter((one) => ['SELESAI', 'PERIODE_BERAKHIR'].includes(shownStatusOf(one))))
  // A transfer ends one placement, and its student goes on at the next.
  const back = new Set(currentPerStudent(begun, getTenantToday()).filter((one) => ended.has(one)))
  const transferred = new Set([...ended].map(studentIdOf))
  const batches = batchesOf(begun)
  const firstBack = batches.findIndex((batch) => batch.some((one) => back.has(one)))
  const next = new Set(firstBack < 0 ? [] : batches.slice(firstBack + 1).flat())
  const isWaiting = (one: Placement) =>
    next.has(one) && shownStatusOf(one) === 'AKTIF' && !isGraded(one) && !transferred.has(studentIdOf(one))
  return begun.filter((one) => !isWaiting(one))
}

/**
 * Whose papers are due: of each student those of the last year that has any. Who is still to leave has none yet. Where that
 * leaves nobody, they are made ahead.
 */
export function dueOf<Placement extends PenempatanFields>(placements: Placement[]) {
  const begun = placements.filter((one) => !['TERJADWAL', 'BATAL'].includes(shownStatusOf(one)))
  const settled = groupsOf(begun, yearOf).flatMap(([, ofYear]) => settledOf(ofYear))
  const inTime = settled.toSorted((a, b) => begunAt(a) - begunAt(b))
  const lastYear = new Map(inTime.map((one) => [studentIdOf(one), yearOf(one)]))
  const due = new Set(settled.filter((one) => lastYear.get(studentIdOf(one)) === yearOf(one)))
  return due.size ? placements.filter((one) => due.has(one)) : placements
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
