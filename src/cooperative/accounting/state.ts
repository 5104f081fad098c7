import { useRoleFlags } from '@/core/rights'

/** Whether the user may write into the books. */
export function useKeepsBooks() {
  const { isKoperasiFinance, isKoperasiHead, isAdmin, can } = useRoleFlags()
  return isKoperasiFinance || isKoperasiHead || isAdmin || can('cooperative.accounting.manage')
}
