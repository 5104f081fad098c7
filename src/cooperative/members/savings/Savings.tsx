import { useRoleFlags } from '@/core/rights'

import { OwnSavings } from './OwnSavings'
import { SavingsDesk } from './SavingsDesk'

/** Officers get every member's savings and the counter; everybody else gets their own. */
export default function Savings({ own }: { own?: boolean }) {
  const { canAny } = useRoleFlags()
  const isOfficer = canAny([
    'cooperative.savings.view.list',
    'cooperative.savings.deposit',
    'cooperative.savings.withdraw',
  ])
  return isOfficer && !own ? <SavingsDesk /> : <OwnSavings isPage={!own} />
}
