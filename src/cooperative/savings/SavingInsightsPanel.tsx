/*
 * Derives two views from one member's accounts: the list of dues with their standing, and a
 * sparkline of the voluntary balance. Each due shows an icon, its category and what has been paid
 * or is owed. Where the parent passes a pay handler, an open due gets a button that hands the due
 * back to it; nothing is posted from here.
 */
import { CircleCheck, Clock } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'

import {
  accountKind,
  balanceTrend,
  formatRupiahRounded,
  obligationsOf,
  type CoopSavingAccount,
  type SavingObligationItem,
} from './rules'
import { Sparkline } from './Sparkline'

/**
 * False or left out hides the pay buttons. With a handler, a due still needs to be unpaid and have
 * a default amount above 0, since that is the sum a quick payment would start from.
 */
type Props = { accounts: CoopSavingAccount[]; onPay?: false | ((due: SavingObligationItem) => void) }

/** What one member has paid and still owes, and how their voluntary savings have moved. */
export function SavingInsightsPanel({ accounts, onPay }: Props) {
  // The first voluntary account feeds the chart, and without one the chart is left out. An empty
  // category colour is passed on as undefined.
  const voluntary = accounts.find((account) => accountKind(account) === 'SUKARELA')
  return (
    <section className="@container card px-gutter py-3 lg:p-4">
      <div className="grid gap-x-8 gap-y-3 @2xl:grid-cols-2">
        <div>
          <h2 className="font-semibold">Kewajiban Simpanan</h2>
          <ul className="divide-y">
            {obligationsOf(accounts).map((due) => (
              <li key={due.savingId} className="flex min-h-12 items-center gap-2 py-1.5">
                {due.isPaid ? (
                  <CircleCheck size={18} className="shrink-0 text-success-ink" aria-label="Sudah dibayar" />
                ) : (
                  <Clock size={18} className="shrink-0 text-warning-ink" aria-label="Belum dibayar" />
                )}
                <span className="grow">
                  <b
                    className="font-medium"
                    style={{ color: `color-mix(in srgb, ${due.categoryColor} 65%, var(--color-ink))` }}
                  >
                    {due.categoryName}
                  </b>{' '}
                  {due.isPokok && <span className="text-sm whitespace-nowrap text-muted">(Setoran Awal 1x)</span>}
                </span>
                <span className="shrink-0 text-right font-semibold">
                  <Standing due={due} />
                </span>
                {onPay && !due.isPaid && due.defaultAmount > 0 && (
                  <AppButton
                    variant="outline"
                    size="sm"
                    aria-label={`Setor cepat ${due.categoryName}`}
                    onClick={() => onPay(due)}
                  >
                    Setor
                  </AppButton>
                )}
              </li>
            ))}
          </ul>
        </div>
        {voluntary && (
          <div>
            <h2 className="font-semibold">Tren Saldo Sukarela</h2>
            <Sparkline data={balanceTrend(voluntary)} color={voluntary.category?.color || undefined} />
          </div>
        )}
      </div>
    </section>
  )
}

/**
 * The order of the checks matters: each line relies on the earlier ones having ruled their cases
 * out, so the monthly text at the end is reached only by a paid, recurring due without a full
 * year.
 */
function Standing({ due }: { due: SavingObligationItem }) {
  // An amount of 0 or none shows a dash, as there is no fixed sum to name.
  if (!due.isPaid) return due.defaultAmount ? formatRupiahRounded(due.defaultAmount) : 'Rp —'
  if (due.isPokok) return 'Lunas'
  if (due.isFullYearPaid) return '🌟 Lunas 1 Tahun'
  // Prefers what was really paid: a last deposit of 50,000 against a default of 25,000 shows
  // +50,000. The default steps in only when no last deposit is known.
  return (
    <>
      +{formatRupiahRounded(due.lastDepositAmount ?? due.defaultAmount)}
      <span className="block text-xs font-normal text-success-ink">✓ Bulan Ini</span>
    </>
  )
}
