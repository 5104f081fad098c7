import { useRights } from '@/core/rights'

import { OwnSavings } from './OwnSavings'
import { SavingsDesk } from './SavingsDesk'

const codes = {
  read: 'cooperative.savings.view.list',
  deposit: 'cooperative.savings.deposit',
  withdraw: 'cooperative.savings.withdraw',
} as const

/** Officers get every member's savings and the counter; everybody else gets their own. */
export default function Savings({ own }: { own?: boolean }) {
  const isOfficer = Object.values(useRights(codes)).some(Boolean)
  return isOfficer && !own ? <SavingsDesk /> : <OwnSavings isPage={!own} />
}
