import { useRoleFlags } from '@/core/rights'

type Answered = { Siswa?: { nis?: string | null } | null }

/** Who looks at the career centre's pages. */
export function useViewer() {
  const { user, can } = useRoleFlags()
  const role: unknown = user?.role
  const nis = user?.siswa_profile?.nis || user?.nis
  return {
    isStudent: !!user?.isStudent || role === 'SISWA' || user?.role?.name === 'SISWA',
    canManageBkk: can('hubin.bkk.manage') || can('hubin.lamaran.manage'),
    /** For a student's lists: some servers answer those of all. */
    isOwn: ({ Siswa }: Answered) => !nis || !Siswa?.nis || String(Siswa.nis) === String(nis),
  }
}
