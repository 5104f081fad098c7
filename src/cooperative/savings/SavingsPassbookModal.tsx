/*
 * Opens a member's savings book over the page, reads the member afresh and keeps the book up to
 * date while it is open. The chosen tab narrows the accounts, and the entries, totals and balance
 * below it are all worked out from that choice. Corrections and printing open as further dialogs
 * on top. Both work from the member read here, so the parent has to give no more than an id.
 */
import { useQuery } from '@tanstack/react-query'
import { Printer } from 'lucide-react'
import { useState } from 'react'

import { memberQueries } from '@/cooperative/members/queries'
import { isActiveMember, type CoopMember } from '@/cooperative/members/rules'
import { useLiveQuery } from '@/core/live'
import { DetailRow } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Reading } from '@/ui/feedback/Feedback'

import { CorrectionDialog } from './CorrectionDialog'
import { PassbookEntries } from './PassbookEntries'
import { savingsQueries } from './queries'
import {
  formatCompactAmount,
  formatRupiahRounded,
  orderSavingAccounts,
  passbookEntries,
  savingShortLabel,
  sumOf,
  totalsOf,
  type PassbookEntry,
} from './rules'
import SavingsPassbookPrintModal from './SavingsPassbookPrintModal'

type Props = {
  /**
   * Sets the first tab only. A later change of it does not move a book that is already open.
   */
  memberId: string
  /** An account's id, or `ALL`. */
  initialTab?: string
  /**
   * Not enough by itself: the member must be active as well before an entry can be corrected.
   */
  canCorrect?: boolean
  onClose: () => void
}

/** A member's savings book, with every movement. */
export default function SavingsPassbookModal({ memberId, ...props }: Props) {
  // With a stale time of zero, opening the book asks the server again even when the member is in
  // the cache. What is cached can be shown until the answer comes.
  const member = useLiveQuery({ ...memberQueries.detail(memberId), staleTime: 0 }, { shortestPause: 5000 })
  return (
    <Modal title="Buku Tabungan Anggota" size="5xl" onClose={props.onClose}>
      {member.data ? <Passbook member={member.data} {...props} /> : <Reading query={member} name="Buku tabungan" />}
    </Modal>
  )
}

/**
 * Rendered once the member is there, so it needs no case for missing data. A later read only
 * changes its props, and the tab and open dialogs stay as they are.
 */
function Passbook({
  member,
  initialTab = 'ALL',
  canCorrect,
  onClose,
}: Omit<Props, 'memberId'> & { member: CoopMember }) {
  // Without the list, the accounts' own categories do.
  const { data: categories = [] } = useQuery(savingsQueries.categories())
  const [tab, setTab] = useState(initialTab)
  // The entry being corrected. Holding it opens the correction dialog, and undefined closes it.
  const [target, correct] = useState<PassbookEntry>()
  const [isPrinting, setPrinting] = useState(false)
  const accounts = orderSavingAccounts(member.savings, categories)
  // ALL matches no account id, so single stays undefined and the whole book is shown. The same
  // happens when the chosen account is gone after a new read, which is why the tabs are marked by
  // single and not by tab.
  const single = accounts.find(({ id }) => id === tab)
  const shown = single ? [single] : accounts
  const entries = passbookEntries(shown)
  // Deposits and withdrawals are added up from the entries, but the balance comes from the
  // accounts' own amounts. The three figures have different sources, and no one of them is worked
  // out from the others.
  const { deposits, withdrawals } = totalsOf(entries)
  const amountBadge = (amount: number) => (
    <span className="text-xs font-normal text-muted">{formatCompactAmount(amount)}</span>
  )
  // The badges show each account's balance whatever tab is open, while the figures beneath follow
  // the tab. The print dialog is given all accounts along with the single one, and decides by the
  // latter what to print.
  return (
    <div className="grid grid-cols-1 gap-3">
      <p>
        <b className="text-lg font-semibold">{member.name}</b>{' '}
        <span className="whitespace-nowrap text-muted">No. {member.memberNo}</span>
      </p>
      <TabSwitcher
        aria-label="Rekening"
        activeTab={single?.id ?? 'ALL'}
        onChange={setTab}
        options={[
          { id: 'ALL', label: 'Semua', badge: amountBadge(sumOf(accounts)) },
          ...accounts.map((account) => ({
            id: account.id,
            label: savingShortLabel(account),
            badge: amountBadge(account.amount),
          })),
        ]}
      />
      <div className="grid grid-cols-2 gap-2 sm:grid-cols-3">
        <DetailRow label="Total Setoran" value={formatRupiahRounded(deposits)} />
        <DetailRow label="Total Penarikan" value={formatRupiahRounded(withdrawals)} />
        <DetailRow label="Saldo" value={formatRupiahRounded(sumOf(shown))} className="max-sm:col-span-2" />
      </div>
      <PassbookEntries
        entries={entries}
        withAccount={!single}
        onCorrect={canCorrect && isActiveMember(member) && correct}
      />
      <ModalFooter className="mt-0">
        <AppButton variant="outline" onClick={onClose}>
          Tutup
        </AppButton>
        <AppButton disabled={!accounts.length} onClick={() => setPrinting(true)}>
          <Printer aria-hidden /> {single ? 'Cetak Mutasi' : 'Cetak Rekap Buku'}
        </AppButton>
      </ModalFooter>
      {target && <CorrectionDialog target={target} onClose={() => correct(undefined)} />}
      {isPrinting && (
        <SavingsPassbookPrintModal
          member={member}
          effectiveSavings={accounts}
          selectedSaving={single}
          onClose={() => setPrinting(false)}
        />
      )}
    </div>
  )
}
