/*
 * Shows the trial balance on the period's last day as one line per account with its debit, credit
 * and a badge for its type, followed by the sums of both sides. The same query feeds the lines and
 * the Imbalance notice, which appears if those sums differ by half a rupiah or more.
 */
import { formatCoopDocDate } from '@/cooperative/rules'
import { useLiveQuery } from '@/core/live'
import { Badge } from '@/ui/feedback/Badge'

import { unhurried } from './journalCells'
import { bookQueries } from './queries'
import { ReportCard } from './ReportCard'
import { ACCOUNT_TYPE_META, type ReportPeriod } from './rules'
import { Imbalance } from './Statements'

export function TrialBalanceSection({ period }: { period: ReportPeriod }) {
  const query = useLiveQuery(bookQueries.trialBalance(period.to), unhurried)
  const sums = query.data?.summary
  // A zero side of an account is passed as null, so a debit of 500 gives the amounts 500 and null;
  // the closing line keeps its zeros.
  return (
    <ReportCard
      title="Neraca Saldo"
      periodLabel={`Per ${formatCoopDocDate(period.to)}`}
      query={query}
      head={['Akun', 'Debit', 'Kredit']}
      notice={sums && <Imbalance left={sums.debit} right={sums.credit} />}
      lines={({ rows, summary }) => [
        ...rows.map(({ code, name, type, debit, credit }) => ({
          text: `${code} ${name}`,
          amounts: [debit || null, credit || null],
          badge: <Badge variant={ACCOUNT_TYPE_META[type].colour}>{ACCOUNT_TYPE_META[type].label}</Badge>,
        })),
        { text: 'Jumlah', amounts: [summary.debit, summary.credit], look: 'total' },
      ]}
    />
  )
}
