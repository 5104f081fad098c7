/*
 * Puts the loan detail into a scrolling-height dialog and shows a spinner in its place while it
 * suspends. Dialog and detail share one onClose, so either of them can end the view.
 */
import { Suspense } from 'react'

import { LoanDetail } from '@/cooperative/loans/embeds'
import { Modal } from '@/ui/dialog/Modal'
import { Spinner } from '@/ui/feedback/Feedback'

type Props = { onClose: () => void; loanId: string }

export default function LoanDetailModal({ onClose, loanId }: Props) {
  return (
    <Modal title="Rincian Cicilan & Angsuran Pinjaman" size="5xl" contentClassName="max-h-[82vh]" onClose={onClose}>
      <Suspense
        fallback={
          <div className="grid h-64 place-items-center">
            <Spinner />
          </div>
        }
      >
        <LoanDetail loanId={loanId} isModal onClose={onClose} />
      </Suspense>
    </Modal>
  )
}
