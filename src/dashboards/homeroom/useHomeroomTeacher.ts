import { useMyGuruProfile } from '@/teachers/identity/queries'

import type { ClassProps } from './rules'

/** The teacher whom the summary names; without one, whoever is signed in. */
export function useHomeroomTeacher(data: ClassProps['data']) {
  const named = data?.kelasInfo?.waliKelas
  const { guruProfile, raw } = useMyGuruProfile()
  if (named?.nama) return { nama: named.nama, nip: named.nip ?? '' }
  return { nama: guruProfile?.nama_guru || raw?.name || 'Wali Kelas', nip: guruProfile?.nip ?? '' }
}
