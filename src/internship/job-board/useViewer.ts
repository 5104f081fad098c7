import { useRights, useRoleFlags } from '@/core/rights'

type Answered = { Siswa?: { nis?: string | null } | null }

/** Who looks at the career centre's pages. */
export function useViewer() {
  const { isSiswa: isStudent, user } = useRoleFlags()
  const nis = user?.siswa_profile?.nis || user?.nis
  const may = useRights({ post: 'hubin.bkk.manage', decide: 'hubin.lamaran.manage' }, 'isBkk', 'isHubin')
  return {
    isStudent,
    canManageBkk: may.post || may.decide,
    /** Of a list that may also hold those of others. */
    isOwn: ({ Siswa }: Answered) => !nis || !Siswa?.nis || String(Siswa.nis) === String(nis),
  }
}
