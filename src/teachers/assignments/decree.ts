import { normalizeTeacherIdentity } from '@/teachers/identity/rules'
import type { Guru } from '@/teachers/rules'

import { activeUnits, isShared, type GuruMapel } from './rules'

export type DecreeRow = {
  id: string
  nama: string
  nip: string
  golongan: string
  mapel: string
  kelas: string
  totalJp: number
}

const listed = (names: (string | undefined)[]) => [...new Set(names.filter(Boolean))].join(', ') || '-'

/** The weekly hours that a teacher has of an assignment. Where a subject is shared, each has those of his units. */
export function hoursOf(assignment: GuruMapel, guru_id: string) {
  const units = isShared(assignment) ? activeUnits(assignment) : []
  const { total_jam, Mapel } = assignment
  if (!units.length) return total_jam || Mapel?.jp_per_minggu || 2 // a 0 was never entered, either
  return units.reduce((sum, unit) => sum + (unit.guru_id === guru_id ? unit.jp_alokasi : 0), 0)
}

const isTaughtBy = ({ id }: Guru, assignment: GuruMapel) =>
  [assignment.guru_id, assignment.Guru?.id].includes(id) ||
  (isShared(assignment) && activeUnits(assignment).some(({ guru_id }) => guru_id === id))

/** One row for each teacher who has an assignment. */
export const decreeRows = (teachers: Guru[], assignments: GuruMapel[]): DecreeRow[] =>
  teachers.flatMap((guru) => {
    const own = assignments.filter((assignment) => isTaughtBy(guru, assignment))
    if (!own.length) return []
    const { namaLengkapGelar, nipClean, pangkatGolongan } = normalizeTeacherIdentity(guru)
    return {
      id: guru.id,
      nama: namaLengkapGelar,
      nip: nipClean || '-',
      golongan: pangkatGolongan,
      mapel: listed(own.map(({ Mapel }) => Mapel?.nama_mapel)),
      kelas: listed(own.map(({ Kelas }) => Kelas?.nama_kelas)),
      totalJp: own.reduce((sum, assignment) => sum + hoursOf(assignment, guru.id), 0),
    }
  })
