import { useRoleFlags } from '@/core/rights'

/** Who works at which post. */
export function useDeskRights() {
  const { isAdmin, isPiketGuru, isKesiswaan, isKaprog, isKabeng, isToolman, isGerbang, can } = useRoleFlags()
  const mainDesk = isAdmin || isPiketGuru || isKesiswaan || can('affairs.permits.manage')
  return {
    mainDesk,
    department: isKaprog || isKabeng || isToolman || can('affairs.permits.refer'),
    gate: mainDesk || isGerbang || can('affairs.permits.verify'),
  }
}
