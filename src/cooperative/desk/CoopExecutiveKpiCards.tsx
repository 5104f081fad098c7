/*
 * Shows four key figures as cards: members, savings, outstanding loans and estimated surplus. Each
 * card names the right it needs, and a card is dropped only where `access` denies that right, so
 * leaving `access` out shows all four.
 */
import { Banknote, Coins, PiggyBank, Users } from 'lucide-react'

import { formatCoopCompactRupiah as compact, formatCoopFullRupiah } from '@/cooperative/rules'
import { percentText } from '@/core/percent'
import { AnalyticsCard, AnalyticsRow } from '@/ui/cards/AnalyticsCard'

import type { BoardAccess, CoopDashboardStats } from './rules'

/**
 * Short amount on the card, full amount as its hover title.
 */
const money = (amount?: number | string) => <span title={formatCoopFullRupiah(amount)}>{compact(amount)}</span>

type Props = {
  stats: CoopDashboardStats
  loading?: boolean
  /** Leaves out the cards whose figures this officer is not told. */
  access?: BoardAccess
}

export function CoopExecutiveKpiCards({ stats, loading = false, access }: Props) {
  // Both may be missing. Without `dues` the members card shows a dash below the count; without
  // `shu` the title loses its year, and `trim` removes the space left behind.
  const { wajibCompliance: dues, estimatedShuYtd: shu } = stats
  // `as const` keeps each `needs` a literal, so that it can index `BoardAccess`.
  const cards = [
    {
      needs: 'members',
      title: 'Total Anggota',
      icon: <Users />,
      value: (
        <>
          {stats.totalMembers ?? 0} <small className="text-base font-normal">Orang</small>
        </>
      ),
      subtitle: dues ? `${percentText(dues.compliancePercent)} Iuran Wajib Lunas (${dues.unpaidCount} belum)` : '-',
    },
    {
      needs: 'savings',
      title: 'Total Simpanan',
      icon: <PiggyBank />,
      value: money(stats.totalSavings),
      subtitle: `Pokok: ${compact(stats.simpananPokok)} • Wajib: ${compact(stats.simpananWajib)}`,
    },
    {
      needs: 'loans',
      title: 'Pinjaman Beredar',
      icon: <Banknote />,
      value: money(stats.totalLoans),
      subtitle: `${percentText(stats.loanPortfolio?.nplRatio ?? 0)} NPL • ${stats.activeLoansCount ?? 0} Pinjaman Aktif`,
    },
    {
      needs: 'accounting',
      title: `Estimasi SHU ${shu?.year ?? ''}`.trim(),
      icon: <Coins />,
      value: money(shu?.totalEstimatedShu),
      subtitle: `Omzet POS: ${compact(stats.storeSalesMonth)}/bln`,
    },
  ] as const
  // Compared with false, not tested for truth: a missing `access` gives undefined, which keeps the
  // card. `needs` is also the React key and so must stay unique.
  return (
    <AnalyticsRow>
      {cards.map(
        ({ needs, ...card }) =>
          access?.[needs] !== false && <AnalyticsCard key={needs} mobileCompact {...card} isLoading={loading} />,
      )}
    </AnalyticsRow>
  )
}
