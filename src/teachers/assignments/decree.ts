import { normalizeTeacherIdentity } from '@/teachers/identity/rules'
import type { Guru } from '@/teachers/rules'

import type { GuruMapel } from './rules'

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

/** The weekly hours that the decree counts. */
const hoursOf = ({ total_jam, Mapel }: GuruMapel) => total_jam ?? Mapel?.jp_per_minggu ?? 2

/** One row for each teacher who has an assignment. */
export const decreeRows = (teachers: Guru[], assignments: GuruMapel[]): DecreeRow[] =>
  teachers.flatMap((guru) => {
    const own = assignments.filter(({ guru_id, Guru }) => guru_id === guru.id || Guru?.id === guru.id)
    if (!own.length) return []
    const { namaLengkapGelar, nipClean, pangkatGolongan } = normalizeTeacherIdentity(guru)
    return {
      id: guru.id,
      nama: namaLengkapGelar,
      nip: nipClean || '-',
      golongan: pangkatGolongan,
      mapel: listed(own.map(({ Mapel }) => Mapel?.nama_mapel)),
      kelas: listed(own.map(({ Kelas }) => Kelas?.nama_kelas)),
      totalJp: own.reduce((sum, assignment) => sum + hoursOf(assignment), 0),
    }
  })
