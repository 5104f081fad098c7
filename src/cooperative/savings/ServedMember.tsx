/*
 * Shows a served member's dues and accounts next to the teller's counter. Both components read the
 * member through the same counter query, so they share one cached result instead of passing data
 * between them. Paying a due first stores a prepared deposit as pending; the dialog that confirms
 * it opens from that state and reports back through `onPaid`.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, useState } from 'react'

import { isActiveMember } from '@/cooperative/members/rules'
import { counterQuery } from '@/cooperative/teller/queries'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { MemberAccounts } from './MemberAccounts'
import { accountKind, type QuickSavingTransaction, type SavingObligationItem } from './rules'
import { SavingInsightsPanel } from './SavingInsightsPanel'

/**
 * Its code is loaded only when a pending payment first renders it.
 */
const QuickTxConfirmModal = lazy(() => import('./QuickTxConfirmModal'))

type DuesProps = { memberId: string; canDeposit: boolean; onPaid: () => void }

/** Beside the counter: what the member owes. An unpaid due is settled with one press and its confirmation. */
export function ServedDues({ memberId, canDeposit, onPaid }: DuesProps) {
  const member = useQuery(counterQuery(memberId)).data?.member
  // Undefined means that no dialog is open; closing it drops the prepared deposit.
  const [pending, setPending] = useState<QuickSavingTransaction>()
  // Draws nothing while the member is loading, and nothing for one who is not active.
  if (!member || !isActiveMember(member)) return null
  // Only prepares the deposit, with the category's default amount. The `savingId` must belong to
  // one of this member's accounts, or `accountKind` would be handed undefined and throw.
  const start = ({ savingId, defaultAmount, categoryName }: SavingObligationItem) =>
    setPending({
      savingId,
      type: 'DEPOSIT',
      amount: defaultAmount,
      description: `Setoran ${categoryName}`,
      savingType: accountKind(member.savings.find(({ id }) => id === savingId)!),
      memberName: member.name,
      memberNo: member.memberNo,
    })
  return (
    <>
      <SavingInsightsPanel accounts={member.savings} onPay={canDeposit && start} />
      <OnDemand>
        {pending && <QuickTxConfirmModal transaction={pending} onClose={() => setPending(undefined)} onDone={onPaid} />}
      </OnDemand>
    </>
  )
}

type Rights = Record<'deposit' | 'withdraw', boolean>

export function ServedAccounts({ memberId, may }: { memberId: string; may: Rights }) {
  const visit = useQuery(counterQuery(memberId))
  if (visit.data) return <MemberAccounts member={visit.data.member} may={may} />
  // A teller is told by the counter above.
  return may.deposit || may.withdraw ? null : <Reading query={visit} name="Rekening anggota" />
}
