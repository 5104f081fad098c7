import { BookOpen, BriefcaseBusiness, GraduationCap, Landmark, Trophy, type LucideIcon } from 'lucide-react'

import type { StrukturUnit } from '@/academic/organisation/rules'

/** A post that somebody holds. */
export type Jabatan = { id: string; nama: string; kode: string; kelas?: string | null }

/** One for every unit that has the teacher among its people, with the class that it is about. */
export const jabatanOf = (units: StrukturUnit[], guruId: string): Jabatan[] =>
  units.flatMap((unit) => {
    const { id, nama, kode, kelas_name, organizationalAssigns } = unit
    const post = organizationalAssigns.find(
      ({ User, guru_id, is_active }) => is_active !== false && (User?.Guru?.id || guru_id) === guruId,
    )
    return post ? [{ id, nama, kode, kelas: post.kelas_name || post.Kelas?.nama_kelas || kelas_name }] : []
  })

const icons: [words: RegExp, icon: LucideIcon][] = [
  [/KEPALA|WAKASEK|WAKIL/, Landmark],
  [/KAPROG|JURUSAN/, BookOpen],
  [/WALI|WALAS/, GraduationCap],
  [/EKSKUL|PEMBINA/, Trophy],
]

export const getJabatanIcon = (nama: string) =>
  icons.find(([words]) => words.test(nama.toUpperCase()))?.[1] ?? BriefcaseBusiness
