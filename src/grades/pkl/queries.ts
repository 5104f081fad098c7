import { orNone } from '@/core/request'
import { NothingToPrint, type ListedStudent } from '@/grades/papers/rules'
import { hubinApi } from '@/internship/api'
import { shownStatusOf } from '@/internship/placements/rules'

import { homeroomsThen, inItsYear } from './earlier'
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

export { withClassesThen } from './earlier'

const filterOf = (of: PklClass) => ({ kelas_id: of.kelasId, tahun_pelajaran_id: of.tahunPelajaranId })

async function findEarlier(student: ListedStudent, of: PklClass, leaderIn?: ReturnType<typeof homeroomsThen>) {
  const search = knownNis(student) || student.nama_siswa
  // Most of a class may never have been placed: a server that refuses to search for one must not stop the others' papers.
  const placements = await hubinApi.getPenempatan({ search, limit: 20 }).catch(orNone)
  // Next year's may have been planned already.
  const begun = placements.filter((one) => shownStatusOf(one) !== 'TERJADWAL')
  const placement = placementOf(student, begun)
  return placement ? inItsYear(placement, of, leaderIn) : null
}

export async function findPklPlacement(student: ListedStudent, of: PklClass) {
  const search = knownNis(student) || student.nama_siswa
  const placements = await hubinApi.getPenempatan({ search, ...filterOf(of), limit: 20 })
  const now = placementOf(student, dueOf(placements)) ?? placementOf(student, placements)
  const found = await (now ? inItsYear(now, of) : findEarlier(student, of))
  if (!found?.placement.id) throw new NothingToPrint(noPlacementText(student))
  return { ...found, id: found.placement.id }
}

/** Each with the class and period of its papers. `students` are those of the class. */
export async function getClassPlacements(of: PklClass, students: PklStudent[]): Promise<Placed[]> {
  const listed = await hubinApi.getPenempatan({ ...filterOf(of), limit: 200 })
  const placements = onePerStudent(dueOf(listed))
  const others = students.filter(
    (one) => one.dokumen_eligibility?.rapor_pkl?.eligible !== false && !placementOf(one, listed),
  )
  const leaderIn = homeroomsThen()
  const found = await Promise.all([
    ...placements.map((placement) => inItsYear(placement, of, leaderIn)),
    ...others.map((student) => findEarlier(student, of, leaderIn)),
  ])
  const all = found.flatMap((one) => one ?? [])
  if (!all.length) throw new NothingToPrint(NO_PLACEMENTS)
  return all
}
