/*
 * Widens the granted rights: `manage` brings calculating and approving with it, and each of the
 * three brings viewing. Calculating and approving do not include each other.
 */
import { useRights } from '@/core/rights'

export function useShuRights() {
  const { view, calculate, approve, manage } = useRights({
    view: 'cooperative.shu.view.report',
    calculate: 'cooperative.shu.calculate',
    approve: 'cooperative.shu.approve',
    manage: 'cooperative.shu.manage',
  })
  return {
    view: view || calculate || approve || manage,
    calculate: calculate || manage,
    approve: approve || manage,
    manage,
  }
}
