import { useRights, useRoleFlags } from '@/core/rights'

/** Who looks at the career centre's pages. */
export function useViewer() {
  const { isSiswa: isStudent } = useRoleFlags()
  const may = useRights({ post: 'hubin.bkk.manage', decide: 'hubin.lamaran.manage' }, 'isBkk', 'isHubin')
  return { isStudent, canManageBkk: may.post || may.decide }
}
