// The reports, each worked out in one pass over the ledger's lines.
import type {
  BalanceSheet,
  CashFlowStatement,
  IncomeStatement,
  LedgerEntry,
  StatementSection,
  TrialBalance,
} from '../../../src/cooperative/governance/accounting/rules.ts'
import type { Account, AccountType } from '../chart.ts'
import {
  balanceOf,
  cents,
  entriesOf,
  sumsOf,
  within,
  type Entry,
  type Line,
  type Reader,
  type Span,
} from '../ledger.ts'
import { chartOf, isCash, sum } from './common.ts'

const sectionOf = (title: string, rows: StatementSection['rows']): StatementSection => {
  return { title, rows, total: sum(rows.map(({ amount }) => amount)) }
}

/** For each type, the accounts on which these entries leave something. */
function balancesOf(records: Reader, entries: Entry[]) {
  const sums = sumsOf(entries)
  return (type: AccountType) =>
    chartOf(records)
      .filter((account) => account.type === type)
      .map((account) => ({
        code: account.code,
        name: account.name,
        amount: balanceOf(account, sums.get(account.code)),
      }))
      .filter(({ amount }) => amount)
}

/** Without the closing entries, which would leave nothing of a closed year. */
export function incomeStatement(records: Reader, span: Span): IncomeStatement {
  const of = balancesOf(records, records.find('cooperative/journal').filter(within(span)))
  const [revenue, expense] = [sectionOf('Pendapatan', of('REVENUE')), sectionOf('Beban', of('EXPENSE'))]
  const summary = {
    totalRevenue: revenue.total,
    totalExpense: expense.total,
    netIncome: sum([revenue.total, -expense.total]),
  }
  return { sections: [revenue, expense], summary }
}

export function balanceSheet(records: Reader, { to }: Span): BalanceSheet {
  const of = balancesOf(records, entriesOf(records, { to }))
  const surplus = sum([...of('REVENUE').map(({ amount }) => amount), ...of('EXPENSE').map(({ amount }) => -amount)])
  const assets = sectionOf('Aktiva', of('ASSET'))
  const liabilities = sectionOf('Kewajiban', of('LIABILITY'))
  const equity = sectionOf('Ekuitas', [
    ...of('EQUITY'),
    { code: '', name: 'SHU tahun berjalan (belum ditutup)', amount: surplus },
  ])
  const summary = { totalAssets: assets.total, totalLiabilitiesAndEquity: sum([liabilities.total, equity.total]) }
  return { sections: [assets, liabilities, equity], summary }
}

export function trialBalance(records: Reader, { to }: Span): TrialBalance {
  const sums = sumsOf(entriesOf(records, { to }))
  const rows = chartOf(records).flatMap(({ code, name, type }) => {
    const net = balanceOf({ type: 'ASSET' }, sums.get(code))
    return net ? { code, name, type, debit: Math.max(net, 0), credit: Math.max(-net, 0) } : []
  })
  return {
    rows,
    summary: { debit: sum(rows.map(({ debit }) => debit)), credit: sum(rows.map(({ credit }) => credit)) },
  }
}

const activities = ['Aktivitas Operasi', 'Aktivitas Investasi', 'Aktivitas Pendanaan']

const activityOf = ({ code, type }: Account) => {
  if (type === 'LIABILITY' || type === 'EQUITY') return activities[2]
  return activities[code.startsWith('15') ? 1 : 0]
}

const cashCents = (total: number, { accountCode, debit, credit }: Line) =>
  isCash(accountCode) ? total + cents(debit) - cents(credit) : total

/** What an entry has brought in or paid out counts for the largest account on its other side. */
export function cashFlow(records: Reader, { from = '', to }: Span): CashFlowStatement {
  const flows = { credit: new Map<string, number>(), debit: new Map<string, number>() }
  let opening = 0
  for (const { date, lines } of entriesOf(records, { to })) {
    const change = lines.reduce(cashCents, 0)
    if (date < from) opening += change
    else if (change) {
      const side = change > 0 ? 'credit' : 'debit'
      const weight = (line: Line) => (isCash(line.accountCode) ? 0 : line[side])
      const { accountCode } = lines.reduce((largest, line) => (weight(line) > weight(largest) ? line : largest))
      flows[side].set(accountCode, (flows[side].get(accountCode) ?? 0) + change)
    }
  }
  const openingCash = opening / 100
  const rowsOf = ({ code, name }: Account) =>
    Object.entries({ Penerimaan: flows.credit, Pengeluaran: flows.debit })
      .map(([word, flow]) => ({ code: '', name: `${word}: ${name}`, amount: (flow.get(code) ?? 0) / 100 }))
      .filter(({ amount }) => amount)
  const sections = activities.map((title) =>
    sectionOf(
      title,
      chartOf(records)
        .filter((account) => activityOf(account) === title)
        .flatMap(rowsOf),
    ),
  )
  const netChange = sum(sections.map(({ total }) => total))
  return { sections, summary: { openingCash, netChange, closingCash: sum([openingCash, netChange]) } }
}

/** Those of one day stay in the order in which they were booked. */
export const byDate = (a: Entry, b: Entry) => Number(a.date > b.date) - Number(a.date < b.date)

export function generalLedger(records: Reader, account: Account, { from = '', to }: Span) {
  const rows: LedgerEntry[] = []
  let [opening, closing] = [0, 0]
  for (const { date, reference, description, lines } of entriesOf(records, { to }).sort(byDate)) {
    for (const line of lines) {
      const { accountCode, debit, credit } = line
      if (accountCode !== account.code) continue
      closing = (cents(closing) + cents(balanceOf(account, line))) / 100
      if (date < from) opening = closing
      else rows.push({ id: String(rows.length), date, reference, description, debit, credit, runningBalance: closing })
    }
  }
  const total = (side: 'debit' | 'credit') => sum(rows.map((row) => row[side]))
  return { rows, summary: { opening, closing, debit: total('debit'), credit: total('credit') } }
}
