/*
 * Confirms an approval by reading the loan again and showing the net sum to hand over together
 * with the loan's papers. Until a disbursed loan has arrived, the body is left to `Reading`, which
 * gets the query itself.
 */
import { useQuery } from '@tanstack/react-query'

import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'

import { LoanPapers } from './LoanPapers'
import { loanQueries } from './queries'
import { disbursementOf, isDisbursed } from './rules'

/** After an approval: what is to be paid out, and the papers to sign. */
export default function LoanSuccessModal({ loanId, onClose }: { loanId: string; onClose: () => void }) {
  // The cache may answer at once with the loan as it was while still a request. Testing
  // `isDisbursed` and not merely the presence of data keeps the sum and the papers back until the
  // fresh answer replaces it.
  const read = useQuery(loanQueries.detail(loanId))
  // What was read before the approval holds only a projected schedule.
  const loan = read.data && isDisbursed(read.data) && read.data
  return (
    <Modal title="Pinjaman Disetujui" onClose={onClose}>
      {loan ? (
        <div className="grid gap-2">
          <p className="mb-2">
            Serahkan <b>{formatRupiahRounded(disbursementOf(loan.amount).net)}</b> kepada {loan.member.name}, yaitu
            plafon {formatRupiahRounded(loan.amount)} dikurangi biaya administrasi. Cetak dokumen berikut untuk
            ditandatangani.
          </p>
          <LoanPapers loan={loan} />
        </div>
      ) : (
        <Reading query={read} name="Pinjaman" />
      )}
      <ModalFooter>
        <AppButton onClick={onClose}>Selesai</AppButton>
      </ModalFooter>
    </Modal>
  )
}
