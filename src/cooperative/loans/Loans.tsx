/*
 * Serves the loan page in two forms, the whole book for those with a right to it and one's own
 * loans for everyone else. `Loans` settles which form and which frame apply, and `LoanBook` does
 * the rest for both: it reads loans and metrics in the matching scope and links the list to the
 * detail, the request form, the decision and the payment instructions. The open loan is tracked by
 * `useOpenRecord`, while the other dialogs live in local state.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense, useState } from 'react'

import { memberQueries } from '@/cooperative/members/queries'
import { CoopFiscalYearSelector } from '@/cooperative/shu/embeds'
import { shuQueries } from '@/cooperative/shu/queries'
import { shownSpan } from '@/cooperative/shu/rules'
import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Page } from '@/ui/frame/Page'
import { useOpenRecord } from '@/ui/frame/useOpenRecord'

import { LoanRestrictionsAlerts } from './LoanRestrictionsAlerts'
import { LoansList } from './LoansList'
import { LoanStatsBanner } from './LoanStatsBanner'
import { loanQueries } from './queries'
import { requestObstacle } from './rules'
import { useDecision } from './useDecision'

const LoanDetailView = lazy(() => import('./LoanDetailView'))
const CreateLoanModal = lazy(() => import('./CreateLoanModal'))
const PaymentInstructionsModal = lazy(() => import('./PaymentInstructionsModal'))

const codes = {
  read: 'cooperative.loans.view.list',
  decide: 'cooperative.loans.approve',
  repay: 'cooperative.loans.repay',
  manage: 'cooperative.members.manage',
} as const

/** The board and whoever takes instalments get the whole loan book; everybody else gets their own loans. */
export default function Loans({ own }: { own?: boolean }) {
  const may = useRights(codes)
  // Within the portal the page's title is the portal's.
  if (own || !(may.read || may.decide || may.repay)) {
    // The right to manage members does not open the whole book by itself; whoever holds only that
    // one ends up here too.
    return (
      <Page title={own ? undefined : 'Pinjaman Saya'}>
        <LoanBook isOwn />
      </Page>
    )
  }
  return (
    <AcademicPageLayout title="Pinjaman Anggota" instruction={may.decide ? guide : followingGuide}>
      <LoanBook isOwn={false} />
    </AcademicPageLayout>
  )
}

/**
 * `isOwn` has to agree in every place: it sets the scope of both reads, decides whether membership
 * or fiscal years are read, and withholds the decision even from somebody who holds that right.
 */
function LoanBook({ isOwn }: { isOwn: boolean }) {
  const may = useRights(codes)
  const scope = isOwn ? ({ own: true } as const) : {}
  const loans = useLiveQuery(loanQueries.list(scope), { shortestPause: 5000 })
  const metrics = useQuery(loanQueries.metrics(scope))
  const me = useQuery({ ...memberQueries.me(), enabled: isOwn })
  const { data: years = [] } = useQuery({ ...shuQueries.periods(), enabled: !isOwn })
  // Stays undefined until a year is picked; `shownSpan` gets it together with the periods and
  // works out the span for the list.
  const [yearId, setYearId] = useState<string>()
  const [dialog, open] = useState<'request' | 'instructions'>()
  const { openId, openRecord, closeRecord } = useOpenRecord('pinjaman')
  const decision = useDecision()
  const close = () => open(undefined)

  // An obstacle can be judged only once both membership and loans have been read. A `null`
  // membership counts as read and is passed on to `requestObstacle`, whereas `undefined` means
  // still waiting or failed.
  const isKnown = isOwn && me.data !== undefined && !!loans.data
  const obstacle = isKnown ? requestObstacle(me.data, loans.data) : undefined
  // A member gets the request button only after the check has found nothing, so it does not appear
  // briefly and vanish again. For the board no obstacle is looked for; either right is enough.
  const mayRequest = isOwn ? isKnown && !obstacle : may.decide || may.manage
  // While a loan is open the list is hidden, not unmounted, so its state is still there on return.
  // The key on the detail makes each loan start with fresh state when another is opened directly.
  return (
    <>
      <Suspense fallback={<Spinner />}>
        {openId && <LoanDetailView key={openId} loanId={openId} own={isOwn} onClose={closeRecord} />}
      </Suspense>
      <div hidden={!!openId} className="grid grid-cols-1 gap-2 lg:gap-3">
        <FailedRead query={metrics} name="Ringkasan pinjaman" />
        {!metrics.isError && (
          <LoanStatsBanner
            isStudent={isOwn}
            metrics={metrics.data}
            onPaymentInstructionsOpen={() => open('instructions')}
          />
        )}
        {isOwn && <FailedRead query={me} name="Status keanggotaan" />}
        <LoanRestrictionsAlerts obstacle={obstacle} />
        <Suspense>
          {!isOwn && (
            <CoopFiscalYearSelector className="max-sm:order-last" selectedYearId={yearId} onSelectYearId={setYearId} />
          )}
        </Suspense>
        <LoansList
          loans={loans}
          isOwn={isOwn}
          year={isOwn ? undefined : shownSpan(years, yearId)}
          onOpen={({ id }) => openRecord(id)}
          onDecide={!isOwn && may.decide && decision.ask}
          onRequest={mayRequest && (() => open('request'))}
        />
      </div>
      {decision.dialogs}
      <OnDemand>
        {dialog === 'request' && <CreateLoanModal isOwn={isOwn} onClose={close} />}
        {dialog === 'instructions' && <PaymentInstructionsModal loans={loans.data ?? []} onClose={close} />}
      </OnDemand>
    </>
  )
}

/**
 * Shared by both guides. Inside `LoanBook` the same name refers to the fiscal years that were
 * read, not to this text.
 */
const years = 'Tahun buku menyaring pinjaman yang sudah lunas atau ditolak. Yang menunggu dan berjalan selalu tampil.'

/**
 * For readers of the whole book who may not decide: it names who does and leaves out the
 * consequences of an approval.
 */
const followingGuide = {
  title: 'Panduan Pinjaman Anggota',
  description: 'Ikuti pengajuan dan angsuran anggota sampai lunas. Keputusan diambil oleh ketua koperasi.',
  items: [{ text: 'Buka Detail untuk melihat jadwal angsuran dan mencetak berkasnya.' }, { text: years }],
}

const guide = {
  title: 'Panduan Pinjaman Anggota',
  description: 'Tinjau pengajuan, putuskan, lalu ikuti angsurannya sampai lunas.',
  items: [
    { text: 'Buka Detail untuk membandingkan pengajuan dengan simpanan anggota.' },
    { text: 'Persetujuan langsung mencairkan dana dan membuat jadwal angsuran.' },
    { text: years },
  ],
}
