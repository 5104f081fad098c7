/** Whom the school's own records offer as members. */
export const memberKinds = [
  { id: 'STUDENT', label: 'Siswa' },
  { id: 'TEACHER', label: 'Guru / Staf' },
] as const
