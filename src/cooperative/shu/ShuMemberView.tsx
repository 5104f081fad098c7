/*
 * Gives a member their own view: SHU estimate, past shares, savings accounts and store purchases.
 * Membership is read first, and the other reads here wait for it, since they make sense only for a
 * member. The estimate and the history then load independently, so one failing does not hide the
 * other.
 */
import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'

import NonMemberBanner from '@/cooperative/members/NonMemberBanner'
import { memberQueries } from '@/cooperative/members/queries'
import { formatLedgerRupiah } from '@/cooperative/rules'
import type { CoopSavingAccount } from '@/cooperative/savings/rules'
import { formatRupiah } from '@/core/format'
import { useLiveQuery } from '@/core/live'
import { DetailRow, SectionCard } from '@/ui/cards/SectionCard'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'

import { OwnPurchases } from './OwnPurchases'
import { PeriodStatus } from './PeriodStatus'
import { shuQueries } from './queries'
import { countsForShu, savingCode, type MyShu } from './rules'

export default function ShuMemberView() {
  // This answer has three cases: undefined while there is no result yet, an empty value for a user
  // who is no member, and the member's record. The two returns below depend on telling the first
  // two apart.
  const me = useQuery(memberQueries.me())
  // Every member's phone hears every posting of the cooperative.
  const history = useLiveQuery({ ...shuQueries.myHistory(), enabled: !!me.data }, { shortestPause: 30_000 })
  // Starts only once a member record exists, so a non-member causes no request for an estimate.
  const estimate = useQuery({ ...shuQueries.myEstimate(), enabled: !!me.data })
  // Must come before the next check. Testing only for a falsy value would show the non-member
  // banner to members while their record is still loading.
  if (me.data === undefined) return <Reading query={me} name="Keanggotaan" />
  if (!me.data) return <NonMemberBanner />

  // The history is likewise tested in two ways: an empty list means no approved SHU yet, while
  // missing data shows the reading state.
  return (
    <>
      <SectionCard title="SHU Saya" fullWidth>
        <FailedRead query={estimate} name="Estimasi SHU" />
        {estimate.data && (
          <Share share={estimate.data} badge={<Badge variant="info">Estimasi, masih dapat berubah</Badge>} />
        )}
        {history.data?.map((share) => (
          <Share key={share.year} share={share} badge={<PeriodStatus status={share.status} />} />
        ))}
        {history.data?.length === 0 && <p className="text-muted">Belum ada SHU yang disahkan untuk Anda.</p>}
        {!history.data && <Reading query={history} name="Riwayat SHU" />}
      </SectionCard>
      <ul aria-label="Simpanan saya" className="grid gap-3 sm:grid-cols-2 xl:grid-cols-4">
        {me.data.savings.map((saving) => (
          <SavingCard key={saving.id} saving={saving} />
        ))}
      </ul>
      <OwnPurchases />
    </>
  )
}

/**
 * Serves both the estimate and the past years; the caller's badge is what tells them apart.
 */
const Share = ({ share, badge }: { share: MyShu; badge: ReactNode }) => (
  <section className="grid gap-2">
    <h3 className="flex flex-wrap items-center gap-2 font-semibold">
      Tahun Buku {share.year} {badge}
      <span className="ml-auto text-xl tabular-nums">{formatLedgerRupiah(share.total)}</span>
    </h3>
    <div className="grid grid-cols-2 gap-2 lg:grid-cols-4">
      <DetailRow label="Simpanan dihitung" value={formatLedgerRupiah(share.capital)} />
      <DetailRow label="Jasa Modal" value={formatLedgerRupiah(share.jasaModal)} />
      <DetailRow label="Transaksi dihitung" value={formatLedgerRupiah(share.turnover)} />
      <DetailRow label="Jasa Transaksi" value={formatLedgerRupiah(share.jasaTransaksi)} />
    </div>
  </section>
)

/**
 * The title falls back from category name to account type to "Simpanan", skipping empty texts as
 * well. The badge tells the member whether this balance counts towards SHU.
 */
const SavingCard = ({ saving }: { saving: CoopSavingAccount }) => (
  <li className="grid card gap-1 p-3">
    <p className="font-semibold">{saving.category?.name || saving.type || 'Simpanan'}</p>
    <p className="flex flex-wrap items-center justify-between gap-1 text-sm text-muted">
      Kode: {savingCode(saving) || '-'}
      {countsForShu(saving) ? <Badge variant="success">Dihitung SHU</Badge> : <Badge>Tabungan Reguler</Badge>}
    </p>
    <p>
      Saldo Aktif: <b className="tabular-nums">{formatRupiah(saving.amount)}</b>
    </p>
  </li>
)
