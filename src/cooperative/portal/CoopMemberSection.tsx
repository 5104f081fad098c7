/*
 * Shows the signed-in user their cooperative membership, or a banner and a way to the shop
 * catalogue if they have none. The membership read decides between the two, and the loans are read
 * only once a member is known. Cards lead to other sections through `onOpen`, while the passbook,
 * the profile and a single loan open as dialogs over this one.
 */
import { useQuery } from '@tanstack/react-query'
import { Banknote, BookOpen, IdCard, Store } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { loanQueries } from '@/cooperative/loans/queries'
import { isOverdue, nextInstallment, remainingBalanceOf } from '@/cooperative/loans/rules'
import { MemberDetailModalProxy, MemberSavingsPassbookModal } from '@/cooperative/members/embeds'
import NonMemberBanner from '@/cooperative/members/NonMemberBanner'
import { memberQueries } from '@/cooperative/members/queries'
import { isActiveMember, payoutOf, type CoopMember } from '@/cooperative/members/rules'
import { SalesHistoryTable } from '@/cooperative/receipts/embeds'
import { formatCoopFullRupiah as rupiah, sumBy } from '@/cooperative/rules'
import { formatTanggal } from '@/core/dates'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'
import { HubCard, HubListRow } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading, Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'

const LoanDetailModal = lazy(() => import('./LoanDetailModal'))

/**
 * Receives 'produk', 'simpanan' or 'pinjaman' from here, so the parent must know these names.
 */
type Props = { onOpen: (section: string) => void }

export function CoopMemberSection({ onOpen }: Props) {
  const me = useQuery(memberQueries.me())
  // Undefined means that there is no answer yet, whereas an empty answer means no membership.
  // Testing for falsy here would leave someone who is not a member at the reading state for good.
  if (me.data === undefined) return <Reading query={me} name="Keanggotaan" />
  // A component of its own, because its hooks could not follow the early returns above.
  if (me.data) return <Membership member={me.data} onOpen={onOpen} />
  return (
    <div className="grid justify-items-start gap-3 max-lg:p-gutter">
      <NonMemberBanner />
      <AppButton variant="outline" onClick={() => onOpen('produk')}>
        <Store aria-hidden /> Lihat Katalog Toko
      </AppButton>
    </div>
  )
}

function Membership({ member, onOpen }: Props & { member: CoopMember }) {
  // A failure here leaves the savings usable: the loan card shows '-', and `FailedRead` stands
  // below the cards.
  const loans = useQuery(loanQueries.list({ own: true }))
  // One state for all dialogs, so at most one is open. A loan needs its id and is therefore an
  // object, which `typeof` tells from the two names and from undefined, the closed state.
  const [dialog, open] = useState<'passbook' | 'profile' | { loanId: string }>()
  // Stays undefined until the loans are read, so the card shows '-' and not a false zero. Once
  // read, a member without approved loans gets a sum of zero and no instalment list. Loans in any
  // other status are left out of both.
  const running = loans.data?.filter(({ status }) => status === 'APPROVED')
  // The cards take their amounts from this one result. With 100,000 `pokok` and 50,000 `wajib`,
  // the second card shows 150,000.
  const { total, sukarela, pokok, wajib } = payoutOf(member)
  const close = () => open(undefined)
  // Shared by the three savings cards; the loan card sets its own props, since it leads elsewhere
  // and has a loading state.
  const card = { mobileCompact: true, onClick: () => onOpen('simpanan') }
  return (
    <div className="grid grid-cols-1 gap-3">
      <header className="flex flex-wrap items-center gap-2 max-lg:px-gutter max-lg:pt-3">
        <div className="min-w-0 grow basis-56">
          <h2 className="text-lg font-semibold">{member.name}</h2>
          <p className="text-sm text-muted">
            No. Anggota {member.memberNo}{' '}
            {!isActiveMember(member) && (
              <Badge variant="warning">{member.status === 'PENDING' ? 'Menunggu verifikasi' : 'Tidak aktif'}</Badge>
            )}
          </p>
        </div>
        <AppButton variant="outline" size="sm" onClick={() => open('passbook')}>
          <BookOpen aria-hidden /> Buku Tabungan
        </AppButton>
        <AppButton variant="outline" size="sm" onClick={() => open('profile')}>
          <IdCard aria-hidden /> Detail Anggota
        </AppButton>
      </header>
      <AnalyticsRow>
        <AnalyticsCard {...card} title="Total Simpanan" value={rupiah(total)} />
        <AnalyticsCard {...card} title="Pokok & Wajib" value={rupiah(pokok + wajib)} />
        <AnalyticsCard {...card} title="Saldo Sukarela" value={rupiah(sukarela)} />
        <AnalyticsCard
          mobileCompact
          title="Sisa Pinjaman"
          isLoading={loans.isLoading}
          value={running ? rupiah(sumBy(running, remainingBalanceOf)) : '-'}
          onClick={() => onOpen('pinjaman')}
        />
      </AnalyticsRow>
      <FailedRead query={loans} name="Pinjaman" />
      {!!running?.length && (
        <HubCard title="Jadwal Angsuran" noPadding>
          {running.map((loan) => {
            // Without a next instalment the row falls back to the loan's full amount as its title
            // and has no subtitle. With number 3 due, the subtitle starts with 'Ke-3' and goes on
            // with the due date.
            const next = nextInstallment(loan)
            return (
              <HubListRow
                key={loan.id}
                icon={Banknote}
                title={next ? rupiah(next.amount) : `Pinjaman ${rupiah(loan.amount)}`}
                subtitle={next && `Ke-${next.no} • ${formatTanggal(next.dueDate)}`}
                rightBadge={isOverdue(loan) && <Badge variant="danger">Terlambat</Badge>}
                onClick={() => open({ loanId: loan.id })}
              />
            )
          })}
        </HubCard>
      )}
      <Suspense fallback={<Spinner />}>
        <SalesHistoryTable />
      </Suspense>
      <OnDemand>
        {dialog === 'passbook' && (
          <MemberSavingsPassbookModal
            onClose={close}
            memberId={member.id}
            memberName={member.name}
            memberNo={member.memberNo}
          />
        )}
        {dialog === 'profile' && <MemberDetailModalProxy onClose={close} memberId={member.id} />}
        {typeof dialog === 'object' && <LoanDetailModal onClose={close} loanId={dialog.loanId} />}
      </OnDemand>
    </div>
  )
}
