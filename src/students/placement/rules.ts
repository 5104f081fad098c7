import type { Siswa } from '@/students/rules'

/** Candidates seldom have a school number yet. */
export const numberOf = ({ nisn, nis }: Siswa) => nisn || nis || '-'
