/*
 * Tells a borrower how to pay at the counter, listing the billed instalments of their running
 * loans above the fixed steps and the cooperative's contact line. The loans come from the opener;
 * only the settings behind the contact line are queried here.
 */
import { useQuery } from '@tanstack/react-query'

import { formatCoopDocDate } from '@/cooperative/rules'
import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { coopSettingsQuery } from '@/cooperative/settings/queries'
import { coopContactLine } from '@/cooperative/settings/rules'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'

import { billedInstallments, type CoopLoan } from './rules'

export default function PaymentInstructionsModal({ loans, onClose }: { loans: CoopLoan[]; onClose: () => void }) {
  // Until the settings arrive, or if they fail to load, an empty object stands in, so the steps
  // show without waiting.
  const { data: settings = {} } = useQuery(coopSettingsQuery())
  // Loans that are not APPROVED add an empty list, which flatMap drops. Instalments of several
  // loans end up in one list where numbers can repeat, hence the id as key.
  const due = loans.flatMap((loan) => (loan.status === 'APPROVED' ? billedInstallments(loan) : []))
  return (
    <Modal title="Cara Membayar Angsuran" onClose={onClose}>
      <div className="grid gap-3">
        {due.map(({ id, no, amount, dueDate }) => (
          <DetailRow
            key={id}
            label={`Angsuran ke-${no}`}
            value={`${formatRupiahRounded(amount)}, jatuh tempo ${formatCoopDocDate(dueDate)}`}
          />
        ))}
        <ol className="grid list-decimal gap-1 pl-5">
          <li>Datang ke loket koperasi dengan membawa kartu anggota.</li>
          <li>Bayar angsuran secara tunai kepada petugas, paling lambat pada tanggal jatuh tempo.</li>
          <li>Simpan kuitansinya. Slip setor juga dapat dicetak dari Detail pinjaman.</li>
        </ol>
        <p className="text-sm text-muted">{coopContactLine(settings)}</p>
      </div>
      <ModalFooter>
        <AppButton onClick={onClose}>Mengerti</AppButton>
      </ModalFooter>
    </Modal>
  )
}
