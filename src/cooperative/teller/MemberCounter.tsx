import { useEffect } from 'react'

import { leaveAttempts } from '@/core/attempts'
import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import { Reading } from '@/ui/feedback/Feedback'

import { counterQuery } from './queries'
import { UnifiedPaymentPanel } from './UnifiedPaymentPanel'
import { useUnifiedPayment } from './writes'

type Props = { memberId: string; onCancel: () => void; onResetMember: () => void }

const codes = { withdraw: 'cooperative.savings.withdraw', repay: 'cooperative.loans.repay' } as const

/** Reads what one member has and owes, and posts what the teller makes of it. Give it the member's id as its key. */
export function MemberCounter({ memberId, ...exits }: Props) {
  const may = useRights(codes)
  // At another counter the same may be paid meanwhile.
  const visit = useLiveQuery(counterQuery(memberId), { shortestPause: 2000 })
  const payment = useUnifiedPayment()
  useEffect(() => leaveAttempts, []) // served once more, the member may pay the same again
  if (!visit.data) return <Reading query={visit} name="Rekening anggota" />
  return (
    <UnifiedPaymentPanel
      {...exits}
      member={visit.data.member}
      memberLoans={may.repay ? visit.data.loans : []}
      readAt={visit.dataUpdatedAt}
      onReadAgain={() => void visit.refetch()}
      canWithdraw={may.withdraw}
      onProcessUnifiedPayment={payment.mutateAsync}
      isProcessing={payment.isPending}
    />
  )
}
