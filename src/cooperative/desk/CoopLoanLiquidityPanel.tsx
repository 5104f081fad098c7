/*
 * Shows loan arrears and cash liquidity side by side, both taken from the dashboard figures. The
 * loan card warns about due or overdue instalments and links to the debtors' entries; the
 * liquidity card shows what `liquidityOf` derives, drawing each balance through `Balance`. It
 * makes no request of its own.
 */
import clsx from 'clsx'
import { Link } from 'react-router'

import { formatCoopCompactRupiah as compact, formatCoopFullRupiah } from '@/cooperative/rules'
import { percentText } from '@/core/percent'
import { useRoleFlags } from '@/core/rights'
import { HubCard } from '@/ui/cards/Hub'
import { AppAlert, AppAlertTitle } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'

import { boardAccess, liquidityOf, type CoopDashboardStats } from './rules'

/**
 * Common look of the links in both cards.
 */
const link = 'text-sm font-medium whitespace-nowrap text-work-ink hover:underline'

export function CoopLoanLiquidityPanel({ stats }: { stats: CoopDashboardStats }) {
  // Rights are read here instead of being passed in, and serve one purpose: the link to the cash
  // book. An officer who sees this panel through the loans right alone gets the balances without
  // that link.
  const may = boardAccess(useRoleFlags().can)
  // Defaults for figures that are left out. The `= {}` matters most: without it a missing
  // `loanPortfolio` would throw when its fields are taken out. Defaults replace undefined, not
  // null.
  const { dueInstallments: due = 0, loanPortfolio: { nplRatio = 0, topOverdue = [] } = {} } = stats
  // Amounts may be negative, since they follow the ledger; the captions, colours and badge below
  // depend on their sign.
  const { cash, bank, total, ratio } = liquidityOf(stats)
  // Either sign of trouble brings the warning: with `due` at 0 and one overdue loan it still
  // appears. Up to three overdue loans are listed. The member's name goes through
  // `encodeURIComponent`, so "A & B" becomes "A%20%26%20B" and stays one search value instead of
  // being cut at the ampersand.
  return (
    <div className="grid grid-cols-1 gap-3 md:grid-cols-2">
      <HubCard
        title="Status Pinjaman"
        bodyClassName="grid grid-cols-1 content-start gap-2"
        headerAction={
          <Link to="/cooperative/loans" className={link}>
            Buku Pinjaman
          </Link>
        }
      >
        {due > 0 || topOverdue.length > 0 ? (
          <AppAlert variant="warning" size="sm">
            <b>{due} Tagihan Angsuran</b> jatuh tempo (Total: {compact(stats.dueInstallmentsAmount)}){' '}
            <b className="whitespace-nowrap">NPL: {percentText(nplRatio)}</b>
          </AppAlert>
        ) : (
          <AppAlert variant="success" size="sm">
            <AppAlertTitle>Semua Pinjaman Lancar (0% NPL)</AppAlertTitle>
            Seluruh {stats.activeLoansCount ?? 0} pinjaman aktif berjalan tertib tanpa tunggakan.
          </AppAlert>
        )}
        {topOverdue.slice(0, 3).map(({ id, memberName, daysOverdue, amount }) => (
          <div key={id} className="flex items-center justify-between gap-2">
            <div className="min-w-0">
              <p className="truncate font-medium">{memberName}</p>
              <p className="text-sm text-muted">
                Lewat {daysOverdue} hari • {compact(amount)}
              </p>
            </div>
            <Link to={`/cooperative/loans?search=${encodeURIComponent(memberName)}`} className={link}>
              Buka Kartu →
            </Link>
          </div>
        ))}
      </HubCard>
      <HubCard
        title="Likuiditas Kas"
        bodyClassName="grid grid-cols-2 content-start gap-2"
        headerAction={
          may.accounting && (
            <Link to="/cooperative/cash-bank" className={link}>
              Buku Kas & Bank
            </Link>
          )
        }
      >
        <Balance
          title="Kas Tunai"
          amount={cash}
          colour="text-green-ink"
          caption={cash < 0 ? 'Kas minus di buku besar (1010)' : 'Brankas fisik (1010)'}
        />
        <Balance
          title="Kas Bank"
          amount={bank}
          colour="text-blue-ink"
          caption={bank < 0 ? 'Rekening minus di buku besar (1011)' : 'Rekening bank (1011)'}
        />
        <p className="col-span-2 flex flex-wrap justify-between gap-x-3 text-sm">
          <span>
            Total Kas & Bank: <b className={clsx(total < 0 && 'text-danger-ink')}>{compact(total)}</b>
          </span>
          <span>
            Rasio Pinjaman: <b>{percentText(ratio)}</b>
          </span>
        </p>
      </HubCard>
    </div>
  )
}

/**
 * One balance tile. Below zero it gains the deficit badge and the danger colour; zero counts as an
 * ordinary balance. The compact amount has the full one as its hover title.
 */
const Balance = ({
  title,
  amount,
  colour,
  caption,
}: {
  title: string
  /**
   * The unformatted number, because both its sign and two ways of writing it are needed.
   */
  amount: number
  /**
   * A text colour class, used only while the amount isn't negative.
   */
  colour: string
  /**
   * Chosen by the caller, who also words the negative case.
   */
  caption: string
}) => (
  <div className="rounded-md bg-sunken px-3 py-2">
    <p className="text-sm text-muted">
      {title} {amount < 0 && <Badge variant="danger">Defisit</Badge>}
    </p>
    <p
      title={formatCoopFullRupiah(amount)}
      className={clsx('text-lg font-semibold', amount < 0 ? 'text-danger-ink' : colour)}
    >
      {compact(amount)}
    </p>
    <p className="text-xs text-muted">{caption}</p>
  </div>
)
