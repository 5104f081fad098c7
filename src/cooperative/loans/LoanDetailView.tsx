/*
 * Shows one loan with its header, key figures, repayment schedule and eligibility, for an officer
 * or for the borrower. The outer component reads the loan and keeps the header usable while it
 * loads; the inner one mounts only once the loan is there, so its starting state can depend on it.
 * Rights and the borrower's view together decide whether payments and decisions are offered. The
 * savings passbook and member profile open as dialogs and need the borrower's id, which may have
 * to be looked up first.
 */
import { useQuery } from '@tanstack/react-query'
import { ArrowLeft } from 'lucide-react'
import { useState } from 'react'

import { MemberDetailModalProxy, MemberSavingsPassbookModal } from '@/cooperative/members/embeds'
import { memberQueries } from '@/cooperative/members/queries'
import { formatRupiahRounded } from '@/cooperative/savings/rules'
import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { IconButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

import { LoanEligibilitySection } from './LoanEligibilitySection'
import { LoanPapers } from './LoanPapers'
import { LoanSchedule } from './LoanSchedule'
import { LoanStatus, shortDate } from './LoanStatus'
import { loanQueries } from './queries'
import { isDisbursed, isOverdue, monthlyInstallment, progressOf, remainingBalanceOf, type CoopLoan } from './rules'
import { useDecision } from './useDecision'

type Props = {
  loanId: string
  /** In the member portal's dialog, which has its own way out. */
  isModal?: boolean
  /** Seen as the borrower: an officer neither decides nor takes payments here. */
  own?: boolean
  /**
   * Called by the back arrow, which is not drawn inside a dialog.
   */
  onClose: () => void
}

/**
 * The keys on the left become the names under which the answers are read from `may`.
 */
const codes = {
  read: 'cooperative.loans.view.list',
  decide: 'cooperative.loans.approve',
  repay: 'cooperative.loans.repay',
} as const

/**
 * `as const` keeps the ids as literals, from which the type of the open tab is derived.
 */
const tabs = [
  { id: 'schedule', label: 'Jadwal Angsuran' },
  { id: 'decision', label: 'Kelayakan' },
] as const

/**
 * `own` follows `isModal` when it is not given, so a dialog shows the borrower's view by default,
 * while an explicit `false` keeps the officer's.
 */
export default function LoanDetailView({ loanId, isModal, own = isModal, onClose }: Props) {
  const read = useLiveQuery(loanQueries.detail(loanId), { shortestPause: 5000 })
  // Undefined until the first answer. The back arrow does not wait for it, so a slow or failed
  // read can still be left.
  const loan = read.data
  return (
    <div className="grid grid-cols-1 gap-2 lg:gap-3">
      <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter max-lg:pt-2">
        {!isModal && (
          <IconButton variant="outline" label="Kembali ke daftar pinjaman" icon={ArrowLeft} onClick={onClose} />
        )}
        {loan && (
          <>
            <div className="min-w-0 grow basis-56">
              <h2 className="text-lg font-semibold">{loan.member.name}</h2>
              <p className="text-sm text-muted">
                No. {loan.member.memberNo} • Diajukan {shortDate(loan.createdAt)}{' '}
                <LoanStatus loan={{ status: loan.status }} />{' '}
                {isOverdue(loan) && <Badge variant="danger">Terlambat</Badge>}
              </p>
            </div>
            <div className="flex flex-wrap gap-2 empty:hidden max-sm:w-full max-sm:*:grow max-sm:*:px-2 max-sm:*:text-sm">
              <LoanPapers loan={loan} />
            </div>
          </>
        )}
      </div>
      {loan ? <Loan loan={loan} isOwn={!!own} /> : <Reading query={read} name="Pinjaman" />}
    </div>
  )
}

/** A loan may name its borrower by the number alone. */
function useBorrowerId({ member, memberId }: CoopLoan, isOwn: boolean) {
  // An id that comes with the loan wins, and then neither query below runs.
  const known = member.id ?? memberId
  // In the borrower's view the reader is the borrower, so their own record supplies the id.
  const me = useQuery({ ...memberQueries.me(), enabled: !known && isOwn })
  // An officer has to search by member number instead, which can bring up more than the one
  // member.
  const found = useQuery({ ...memberQueries.search(member.memberNo ?? ''), enabled: !known && !isOwn })
  // Only an exact match of the number counts, so a hit on 120 is not taken for member 12. The
  // result stays undefined while the lookup runs or if nothing matches.
  return known ?? (isOwn ? me.data?.id : found.data?.find(({ memberNo }) => memberNo === member.memberNo)?.id)
}

function Loan({ loan, isOwn }: { loan: CoopLoan; isOwn: boolean }) {
  const may = useRights(codes)
  // Decides the opening tab only; the rights to decide and to receive payments are checked on
  // their own further down.
  const isBoard = !isOwn && (may.read || may.decide)
  // Officers start on the eligibility tab while the loan awaits its money, everybody else on the
  // schedule. This is evaluated once at mounting, so a loan disbursed while the view is open does
  // not switch the tab under the reader.
  const [tab, setTab] = useState<(typeof tabs)[number]['id']>(isBoard && !isDisbursed(loan) ? 'decision' : 'schedule')
  // One state for both dialogs, so they cannot be open together; undefined means neither is.
  const [dialog, open] = useState<'passbook' | 'profile'>()
  // Its dialogs are rendered outside the tabs, so changing the tab does not unmount a question in
  // progress.
  const decision = useDecision()
  const close = () => open(undefined)
  const { paid, total } = progressOf(loan)
  const { name, memberNo } = loan.member
  // While this is undefined the passbook and profile stay hidden, even if their buttons were
  // pressed; they appear once the id is found.
  const memberId = useBorrowerId(loan, isOwn)
  // Before disbursement nothing is owed, so the balance is shown as 0 and the caption says so.
  // Afterwards, 3 payments out of 12 read "3 dari 12 terbayar".
  const figures = [
    ['Nominal Pinjaman', loan.amount, `Bunga ${loan.interestRate}% / bulan`],
    ['Total Pengembalian', loan.totalAmount, `Tenor ${loan.duration} bulan`],
    [
      'Angsuran per Bulan',
      monthlyInstallment(loan),
      isDisbursed(loan) ? `${paid} dari ${total} terbayar` : 'Belum dicairkan',
    ],
    ['Sisa Tagihan', isDisbursed(loan) ? remainingBalanceOf(loan) : 0, 'Pokok + jasa bunga'],
  ] as const
  // The borrower's view switches off both actions whatever the rights say: `canReceive` is false,
  // and `onChangeStatus` gets `false` in place of a function.
  return (
    <>
      <AnalyticsRow>
        {figures.map(([title, amount, subtitle]) => (
          <AnalyticsCard
            key={title}
            variant="compact-premium"
            mobileCompact
            title={title}
            value={formatRupiahRounded(amount)}
            subtitle={subtitle}
          />
        ))}
      </AnalyticsRow>
      <TabSwitcher aria-label="Bagian" className="max-lg:mx-gutter" options={tabs} activeTab={tab} onChange={setTab} />
      {tab === 'schedule' ? (
        <LoanSchedule loan={loan} canReceive={!isOwn && may.repay} />
      ) : (
        <LoanEligibilitySection
          loan={loan}
          onChangeStatus={!isOwn && may.decide && ((status) => decision.ask(loan, status))}
          onOpenSavingsPassbook={() => open('passbook')}
          onOpenMemberProfile={() => open('profile')}
        />
      )}
      {decision.dialogs}
      <OnDemand>
        {memberId && dialog === 'passbook' && (
          <MemberSavingsPassbookModal memberId={memberId} memberName={name} memberNo={memberNo} onClose={close} />
        )}
        {memberId && dialog === 'profile' && <MemberDetailModalProxy memberId={memberId} onClose={close} />}
      </OnDemand>
    </>
  )
}
