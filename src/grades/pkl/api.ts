/*
 * Looks up the internship placements of one student or of a whole class through `hubinApi`, and
 * throws NothingToPrint with a message for the user where none is left.
 */
import { NothingToPrint, type ListedStudent } from '@/grades/papers/rules'
import { hubinApi } from '@/internship/api'

import { knownNis, NO_PLACEMENTS, noPlacementText, onePerStudent, placementOf, type PklClass } from './rules'

const filterOf = (of: PklClass) => ({ kelas_id: of.kelasId, tahun_pelajaran_id: of.tahunPelajaranId })

export async function findPklPlacement(student: ListedStudent, of: PklClass) {
  const search = knownNis(student) || student.nama_siswa
  const find = async (filter: object) =>
    placementOf(student, await hubinApi.getPenempatan({ search, ...filter, limit: 20 }))
  // Many are at their internship a year before they leave, in another class.
  const placement = (await find(filterOf(of))) ?? (await find({}))
  if (!placement?.id) throw new NothingToPrint(noPlacementText(student))
  // The check above proves the id, and spreading it back in gives callers a type in which it is
  // present.
  return { ...placement, id: placement.id }
}

export async function getClassPlacements(of: PklClass) {
  // The limit counts rows before cancelled and second placements are dropped.
  const placements = onePerStudent(await hubinApi.getPenempatan({ ...filterOf(of), limit: 200 }))
  if (!placements.length) throw new NothingToPrint(NO_PLACEMENTS)
  return placements
}
