import { useRights, useRoleFlags } from '@/core/rights'

type Answered = { Siswa?: { nis?: string | null } | null }

/** Who looks at the career centre's pages. */
export function useViewer() {
  const { user } = useRoleFlags()
  const may = useRights({ post: 'hubin.bkk.manage', decide: 'hubin.lamaran.manage' }, 'isBkk', 'isHubin')
  const role: unknown = user?.role
  const nis = user?.siswa_profile?.nis || user?.nis
  return {
    isStudent: !!user?.isStudent || role === 'SISWA' || user?.role?.name === 'SISWA',
    canManageBkk: may.post || may.decide,
    /** For a student's lists: some servers answer those of all. */
    isOwn: ({ Siswa }: Answered) => !nis || !Siswa?.nis || String(Siswa.nis) === String(nis),
  }
}
