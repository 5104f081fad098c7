import { normalizeTeacherIdentity } from '@/teachers/identity/rules'

/** A signature's column for a teacher's record. Without one, the name is left to the signature block. */
export function teacherSigner(roleTitle: string, teacher: object | null) {
  if (!teacher) return { roleTitle }
  const { namaLengkapGelar, nipFormatted } = normalizeTeacherIdentity(teacher)
  return { roleTitle, personName: namaLengkapGelar, nip: nipFormatted }
}
