import { useAuthStore } from '@/core/session'
import { useMySiswaProfile } from '@/students/identity/queries'
import { useMyGuruProfile } from '@/teachers/identity/queries'
import type { DocumentOwner } from '@/teachers/personal-documents/rules'

/** The signed-in user with the record that the school keeps of him, if it keeps one. */
export function useMyProfile() {
  const user = useAuthStore((session) => session.user)
  const role = user?.role.name ?? ''
  const isSiswa = ['SISWA', 'STUDENT'].includes(role) || !!user?.siswa_id
  const isGuru = !isSiswa && (role === 'GURU' || !!user?.guru_id || !!user?.guru_profile)
  const student = useMySiswaProfile({ enabled: isSiswa })
  const teacher = useMyGuruProfile({ enabled: isGuru })
  const siswa = isSiswa ? student.siswaProfile : null
  const guru = isGuru ? teacher.guruProfile : null
  const owner: DocumentOwner | undefined = siswa?.id
    ? { kind: 'SISWA', id: siswa.id }
    : guru?.id
      ? { kind: 'GURU', id: guru.id }
      : undefined
  return {
    user,
    isSiswa,
    isGuru,
    siswa,
    guru,
    /** Whose documents the user's own are. */
    owner,
    /** The school hands its card only to its own people. */
    hasCard: !!owner || ['ADMIN', 'GURU', 'TENDIK'].includes(role),
    name: siswa?.nama_siswa || guru?.nama_guru || user?.full_name || user?.name || 'User',
    foto: siswa?.foto || guru?.foto || user?.avatar_url,
    isLoading: student.isLoading || teacher.isLoading,
  }
}

export type MyProfile = ReturnType<typeof useMyProfile>

/** The session holds a copy of names, photos and the login address. */
export const reloadSession = () => useAuthStore.getState().loadUser()
