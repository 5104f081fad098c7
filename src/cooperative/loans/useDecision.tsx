/*
 * Holds the dialogs through which a loan request is approved or refused, and hands its caller a
 * function to start either. An approval runs through a confirmation, a refusal through a form that
 * collects the reason. The caller has to render `dialogs`, or a refusal and the papers after an
 * approval would never appear.
 */
import { lazy, useState } from 'react'

import { closing } from '@/ui/dialog/closing'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { OnDemand } from '@/ui/form/OnDemand'

import type { CoopLoan } from './rules'
import { useLoanDecision } from './writes'

const RejectLoanModal = lazy(() => import('./RejectLoanModal'))
const LoanSuccessModal = lazy(() => import('./LoanSuccessModal'))

export type Decide = (loan: CoopLoan, status: 'APPROVED' | 'REJECTED') => void

/** The board's decision on a request: asked for, sent, and followed by the papers of an approved loan. */
export function useDecision() {
  const approval = useLoanDecision('Pinjaman disetujui dan dicairkan.')
  // A mutation of its own for each outcome keeps their messages and pending states apart.
  const rejection = useLoanDecision('Pengajuan pinjaman ditolak.')
  const [rejected, reject] = useState<CoopLoan>()
  // Set once the server has accepted the approval; a failed one skips `then`, so no papers are
  // offered.
  const [approvedId, setApproved] = useState<string>()
  const approve = useRowAction<CoopLoan>(
    { mutateAsync: ({ id }) => approval.mutateAsync({ id, status: 'APPROVED' }).then(() => setApproved(id)) },
    () => ({
      title: 'Setujui Pengajuan Pinjaman?',
      description:
        'Apakah Anda yakin ingin menyetujui pengajuan pinjaman ini? Jadwal cicilan dan pembukuan jurnal kas akan diproses otomatis.',
      confirmText: 'Ya, Setujui',
      cancelText: 'Batal',
      style: 'success',
    }),
  )
  // A refusal sends nothing yet: storing the loan opens the form, and its confirmation does the
  // writing.
  const ask: Decide = (loan, status) => (status === 'APPROVED' ? approve.run(loan) : reject(loan))
  const close = closing(reject, rejected)
  const dialogs = (
    <OnDemand>
      {rejected && (
        <RejectLoanModal
          key={rejected.id}
          memberName={rejected.member.name}
          loanAmount={rejected.amount}
          isLoading={rejection.isPending}
          onClose={close}
          onConfirm={(rejectionReason) =>
            rejection.mutate({ id: rejected.id, status: 'REJECTED', rejectionReason }, { onSuccess: close })
          }
        />
      )}
      {approvedId && <LoanSuccessModal loanId={approvedId} onClose={() => setApproved(undefined)} />}
    </OnDemand>
  )
  return { ask, dialogs }
}
