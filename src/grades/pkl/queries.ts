/*
 * Chooses the placements whose papers are printed, for one student or for a class, and pairs each
 * with the class and period it belongs to. Placements that have begun go first, then those found
 * without regard to class or year, and planned ones are used only when neither gives anything.
 * Where that leaves nothing, NothingToPrint is thrown. `withObjective` separately completes a
 * placement with the objective its major has written.
 */
import { cache } from '@/core/cache'
import { orNone } from '@/core/request'
import { NothingToPrint, type ListedStudent } from '@/grades/papers/rules'
import { hubinApi } from '@/internship/api'
import { toGradeRow } from '@/internship/grading/rules'
import { shownStatusOf, type PenempatanFields } from '@/internship/placements/rules'
import { hubinQueries } from '@/internship/queries'

import { inItsYear } from './earlier'
import {
  dueOf,
  knownNis,
  NO_PLACEMENTS,
  noPlacementText,
  onePerStudent,
  placementOf,
  type PklClass,
  type PklStudent,
  type Placed,
} from './rules'

export { withClassThen } from './earlier'

/** The next one may have been planned already. */
const hasBegun = (one: PenempatanFields) => shownStatusOf(one) !== 'TERJADWAL'

const filterOf = (of: PklClass) => ({ kelas_id: of.kelasId, tahun_pelajaran_id: of.tahunPelajaranId })

async function findEarlier(student: ListedStudent, of: PklClass) {
  const search = knownNis(student) || student.nama_siswa
  // No class or year is sent, so a placement from another class is found too; `inItsYear` then
  // gives it its own period.
  const placements = await hubinApi.getPenempatan({ search, limit: 20 })
  const placement = placementOf(student, placements.filter(hasBegun))
  return placement ? inItsYear(placement, of) : null
}

export async function findPklPlacement(student: ListedStudent, of: PklClass) {
  const search = knownNis(student) || student.nama_siswa
  const placements = await hubinApi.getPenempatan({ search, ...filterOf(of), limit: 20 })
  const begun = placements.filter(hasBegun)
  // `dueOf` may leave out a student who is still waiting for grades. Asked for by name, that
  // student still gets the placement that has begun.
  const now = placementOf(student, dueOf(begun)) ?? placementOf(student, begun)
  const planned = placementOf(student, placements)
  const found =
    (await (now ? inItsYear(now, of) : findEarlier(student, of))) ?? (planned && (await inItsYear(planned, of)))
  if (!found?.placement.id) throw new NothingToPrint(noPlacementText(student))
  return { ...found, id: found.placement.id }
}

/** Each with the class and period of its papers. `students` are those of the class. */
export async function getClassPlacements(of: PklClass, students: PklStudent[]): Promise<Placed[]> {
  // `others` is matched against all that have begun, not just those due, so a student who is
  // waiting is not given the papers of an earlier year. Only an explicit `eligible: false`
  // excludes a student; a missing value does not.
  const listed = await hubinApi.getPenempatan({ ...filterOf(of), limit: 200 })
  const begun = listed.filter(hasBegun)
  const others = students.filter(
    (one) => one.dokumen_eligibility?.rapor_pkl?.eligible !== false && !placementOf(one, begun),
  )
  const inYear = (placements: PenempatanFields[]) =>
    Promise.all(onePerStudent(dueOf(placements)).map((placement) => inItsYear(placement, of)))
  // Each of the others costs a search of its own, so they run side by side with the class's.
  const [now, earlier] = await Promise.all([
    inYear(begun),
    Promise.all(others.map((student) => findEarlier(student, of))),
  ])
  const due = [...now, ...earlier.flatMap((one) => one ?? [])]
  // Where nobody has any yet, they are made ahead.
  const all = due.length ? due : await inYear(listed)
  if (!all.length) throw new NothingToPrint(NO_PLACEMENTS)
  return all
}

/** A placement without an objective of its own has what its major has written for the partner that year. */
export async function withObjective<Placement extends PenempatanFields>(placement: Placement) {
  if (placement.deskripsi_tp) return placement
  const { mitra_id, jurusan_id, tahun_pelajaran_id } = toGradeRow(placement)
  const written = await cache.fetchQuery(hubinQueries.descriptions({ jurusan_id, tahun_pelajaran_id })).catch(orNone)
  // Stays undefined if nothing is written for this partner, and the report then turns to the
  // partner's own objective.
  return { ...placement, deskripsi_tp: written.find((one) => one.mitra_id === mitra_id)?.deskripsi_tp }
}
