/*
 * Shows a member's savings accounts, their total and the latest movements, and opens the print
 * dialog for the book. One query reads the member and another the categories, and both go into a
 * single derived list of accounts. The total, the tiles, the print button and the printed book all
 * use that list, so they cannot disagree. The movements come straight from the member's savings.
 */
import { useQuery } from '@tanstack/react-query'
import { BookOpen, Printer } from 'lucide-react'
import { useMemo, useState } from 'react'

import { SavingsPassbookPrintModal } from '@/cooperative/savings/embeds'
import { savingsQueries } from '@/cooperative/savings/queries'
import { accountName, formatRupiahRounded, orderSavingAccounts, sumOf } from '@/cooperative/savings/rules'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { MemberTransactionHistory } from './MemberTransactionHistory'
import { memberQueries } from './queries'

type Props = {
  memberId: string
  onClose: () => void
  /** This and the number are shown until the member has been read. */
  memberName?: string
  /**
   * The heading uses || rather than ??, so this also steps in when the member has been read but
   * has an empty number; without either, a dash is shown.
   */
  memberNo?: string
}

/** A member's balances and latest movements, and the way to the printed book. */
export default function MemberSavingsPassbookModal({ memberId, memberName, memberNo, onClose }: Props) {
  // Its data decides what is shown. Before it arrives the total is a dash, not a zero, so that an
  // unread balance is not mistaken for an empty one.
  const read = useQuery(memberQueries.detail(memberId))
  // Without the list, the accounts' own categories do.
  const { data: categories } = useQuery(savingsQueries.categories())
  const member = read.data
  // Before the member is read the list is empty, which hides the grid of tiles and disables
  // printing. The empty defaults are made inside the memo; made outside, they would be new arrays
  // on each render and defeat it.
  const accounts = useMemo(() => orderSavingAccounts(member?.savings ?? [], categories ?? []), [member, categories])
  // The print dialog needs this flag and a member that has been read. Closing it resets the flag
  // alone and returns to this modal.
  const [isPrinting, setPrinting] = useState(false)
  const title = (
    <span className="flex items-center gap-2">
      <BookOpen size={18} className="shrink-0" aria-hidden /> Buku Tabungan & Mutasi Simpanan
    </span>
  )
  return (
    <Modal title={title} size="2xl" onClose={onClose}>
      <div className="grid grid-cols-1 gap-4">
        <div className="flex items-start justify-between gap-3">
          <div>
            <h3 className="font-semibold">{member?.name || memberName || 'Anggota Koperasi'}</h3>
            <p className="text-sm text-muted">No. Anggota: {member?.memberNo || memberNo || '-'}</p>
          </div>
          <div className="shrink-0 text-right">
            <p className="text-sm text-muted">Total Saldo Tabungan</p>
            <p className="text-xl font-semibold">{member ? formatRupiahRounded(sumOf(accounts)) : '-'}</p>
          </div>
        </div>
        <div className="grid grid-cols-2 gap-2 empty:hidden sm:grid-cols-4">
          {accounts.map((account) => (
            <DetailRow key={account.id} label={accountName(account)} value={formatRupiahRounded(account.amount)} />
          ))}
        </div>
        {member ? (
          <MemberTransactionHistory savings={member.savings} />
        ) : (
          <Reading query={read} name="Mutasi buku tabungan" />
        )}
      </div>
      <ModalFooter>
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
        <AppButton disabled={!accounts.length} onClick={() => setPrinting(true)}>
          <Printer aria-hidden /> Cetak Rekap Buku Tabungan
        </AppButton>
      </ModalFooter>
      <OnDemand>
        {isPrinting && member && (
          <SavingsPassbookPrintModal member={member} effectiveSavings={accounts} onClose={() => setPrinting(false)} />
        )}
      </OnDemand>
    </Modal>
  )
}
