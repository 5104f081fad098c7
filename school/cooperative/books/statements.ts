// The reports, each worked out in one pass over the ledger's lines.
import type {
  BalanceSheet,
  CashFlowStatement,
  IncomeStatement,
  LedgerEntry,
  StatementSection,
  TrialBalance,
} from '../../../src/cooperative/accounting/rules.ts'
import type { Account, AccountType } from '../chart.ts'
import { balanceOf, booksOf, cents, sumsOf, type Entry, type Line, type Reader, type Span } from '../ledger.ts'
import { chartOf, holdsMoney, sum } from './common.ts'

/**
 * The total is taken from the rows themselves, so a section cannot show a sum that differs from
 * its lines.
 */
const sectionOf = (title: string, rows: StatementSection['rows']): StatementSection => {
  return { title, rows, total: sum(rows.map(({ amount }) => amount)) }
}

/** For each type, the accounts on which these entries leave something. */
function balancesOf(records: Reader, books: Entry[][], span: Span) {
  // The sums are taken once, and the returned function reads the same map for each type a report
  // asks for. An account without bookings has no sums, so `balanceOf` gives 0 and the last filter
  // drops it.
  const sums = sumsOf(books, span)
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
  const of = balancesOf(records, [records.find('cooperative/journal')], span)
  const [revenue, expense] = [sectionOf('Pendapatan', of('REVENUE')), sectionOf('Beban', of('EXPENSE'))]
  const summary = {
    totalRevenue: revenue.total,
    totalExpense: expense.total,
    netIncome: sum([revenue.total, -expense.total]),
  }
  return { sections: [revenue, expense], summary }
}

/**
 * Only the end of the span is read: a balance is built up from the first entry on, so `from` has
 * no meaning here.
 */
export function balanceSheet(records: Reader, { to }: Span): BalanceSheet {
  const of = balancesOf(records, booksOf(records), { to })
  // What revenue and expenses still hold, closing entries included: revenue of 500 and expenses of
  // 300 give 200, and a year that the closing entries emptied adds 0.
  const surplus = sum([...of('REVENUE').map(({ amount }) => amount), ...of('EXPENSE').map(({ amount }) => -amount)])
  const assets = sectionOf('Aktiva', of('ASSET'))
  const liabilities = sectionOf('Kewajiban', of('LIABILITY'))
  // The surplus is a row of its own, even at 0, because it stands on no equity account yet.
  // Without it the two totals would differ by exactly this amount.
  const equity = sectionOf('Ekuitas', [
    ...of('EQUITY'),
    { code: '', name: 'SHU tahun berjalan (belum ditutup)', amount: surplus },
  ])
  // The totals agree as long as debits equal credits in each entry and each booked code is in the
  // chart. An amount on a code outside the chart would appear on neither side.
  const summary = { totalAssets: assets.total, totalLiabilitiesAndEquity: sum([liabilities.total, equity.total]) }
  return { sections: [assets, liabilities, equity], summary }
}

export function trialBalance(records: Reader, { to }: Span): TrialBalance {
  const sums = sumsOf(booksOf(records), { to })
  const rows = chartOf(records).flatMap(({ code, name, type }) => {
    // `ASSET` is passed for each account, whatever its own type, so that `net` is plainly debits
    // less credits. With 200 debited and 500 credited it is -300, which gives 0 in the debit
    // column and 300 in the credit column.
    const net = balanceOf({ type: 'ASSET' }, sums.get(code))
    return net ? { code, name, type, debit: Math.max(net, 0), credit: Math.max(-net, 0) } : []
  })
  return {
    rows,
    summary: { debit: sum(rows.map(({ debit }) => debit)), credit: sum(rows.map(({ credit }) => credit)) },
  }
}

/**
 * `activityOf` picks from this list by position and `cashFlow` groups by the same titles, so the
 * order must stay as it is.
 */
const activities = ['Aktivitas Operasi', 'Aktivitas Investasi', 'Aktivitas Pendanaan']

/**
 * The type is tested before the code. Codes that begin with 15 are the fixed assets and their
 * depreciation; loans, stock, revenue and expenses all fall to the first activity.
 */
const activityOf = ({ code, type }: Account) => {
  if (type === 'LIABILITY' || type === 'EQUITY') return activities[2]
  return activities[code.startsWith('15') ? 1 : 0]
}

/** What an entry has brought in or paid out counts for the largest account on its other side. */
export function cashFlow(records: Reader, { from = '', to = '9999' }: Span): CashFlowStatement {
  const cash = new Set(
    chartOf(records)
      .filter(holdsMoney)
      .map(({ code }) => code),
  )
  const isCash = (code: string) => cash.has(code)
  // Adds up, in hundredths, what an entry changes on the money accounts. A transfer between two of
  // them comes to 0 and so counts as no flow at all.
  const cashCents = (total: number, { accountCode, debit, credit }: Line) =>
    isCash(accountCode) ? total + cents(debit) - cents(credit) : total
  // Keyed by the side on which the other account stands: money received has its counterpart in
  // credit, money paid out in debit. The amounts are signed hundredths, so those under `debit` are
  // negative.
  const flows = { credit: new Map<string, number>(), debit: new Map<string, number>() }
  let opening = 0
  const count = ({ date, lines }: Entry) => {
    if (date > to) return
    const change = lines.reduce(cashCents, 0)
    if (date < from) opening += change
    else if (change) {
      const side = change > 0 ? 'credit' : 'debit'
      const weight = (line: Line) => (isCash(line.accountCode) ? 0 : line[side])
      // The whole change goes to one account. If 110 comes in against 100 on 1020 and 10 on 4020,
      // then 1020 gets all 110. Money lines weigh 0, and on a tie the earlier line stays. The
      // missing start value is harmless, since a change other than 0 needs at least one line.
      const { accountCode } = lines.reduce((largest, line) => (weight(line) > weight(largest) ? line : largest))
      flows[side].set(accountCode, (flows[side].get(accountCode) ?? 0) + change)
    }
  }
  for (const book of booksOf(records)) book.forEach(count)
  const openingCash = opening / 100
  // An account can give two rows, one for receipts and one for payments, because they are not set
  // off against each other.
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

/** An account's sums, and its rows in their order. Only those rows are made that a page shows. */
export function generalLedger(records: Reader, account: Account, { from = '', to = '9999' }: Span) {
  const isOwn = ({ accountCode }: Line) => accountCode === account.code
  const sidesOf = (books: Entry[][]) => sumsOf(books).get(account.code) ?? { debit: 0, credit: 0 }
  // Grouping by day leaves only the dates to be sorted. Within a day the journal's entries come
  // before the closing ones, as `booksOf` lists the journal first.
  const byDay = new Map<string, Entry[]>()
  for (const book of booksOf(records)) {
    for (const booked of book) {
      if (booked.date > to || !booked.lines.some(isOwn)) continue
      if (!byDay.has(booked.date)) byDay.set(booked.date, [])
      byDay.get(booked.date)!.push(booked)
    }
  }
  const dates = [...byDay.keys()].sort()
  // With no `from` no date is earlier than the empty text, so the opening is 0.
  const opening = balanceOf(account, sidesOf(dates.filter((date) => date < from).map((date) => byDay.get(date)!)))
  const days = dates.filter((date) => date >= from).map((date) => byDay.get(date)!)
  const { debit, credit } = sidesOf(days)

  // Walks from the first day even for a later page, since the running balance needs the skipped
  // entries too. With an opening of 100 and entries of +50, +20 and +30, `rowsOf(1, 1)` passes
  // over the first at 150 and returns the second at 170.
  function rowsOf(skipped: number, count: number) {
    const rows: LedgerEntry[] = []
    let [place, balance] = [0, cents(opening)]
    for (const day of days) {
      for (const booked of day) {
        if (rows.length === count) return rows
        // An entry makes one row even if several of its lines are on this account, so its lines
        // are added up before the row is made.
        for (const line of booked.lines) if (isOwn(line)) balance += cents(balanceOf(account, line))
        if (place++ < skipped) continue
        const { id, date, reference, description } = booked
        const own = sidesOf([[booked]])
        rows.push({
          id,
          date,
          reference,
          description,
          debit: own.debit,
          credit: own.credit,
          runningBalance: balance / 100,
        })
      }
    }
    return rows
  }
  const closing = sum([opening, balanceOf(account, { debit, credit })])
  return { total: sum(days.map(({ length }) => length)), rowsOf, summary: { opening, closing, debit, credit } }
}
