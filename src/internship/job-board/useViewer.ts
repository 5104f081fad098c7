import { useRoleFlags } from '@/core/rights'

/** Who looks at the career centre's pages. */
export function useViewer() {
  const { user, can } = useRoleFlags()
  const role: unknown = user?.role
  return {
    isStudent: !!user?.isStudent || role === 'SISWA' || user?.role?.name === 'SISWA',
    canManageBkk: can('hubin.bkk.manage') || can('hubin.lamaran.manage'),
  }
}
