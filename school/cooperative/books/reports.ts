/*
 * Answers the bookkeeping reports, from the journal list to the income statement. The query's two
 * dates become a span, a maker turns call and span into the report, and the result goes out under
 * data. The journal list and the general ledger page their own rows, while the other four hand
 * records and span straight to the statement functions.
 */
import { humanizeJournalDescription } from '../../../src/cooperative/accounting/references.ts'
import { found, text, type Action, type Call, type Family } from '../../engine/action.ts'
import { paged, paginationOf } from '../../engine/resource.ts'
import { entriesOf, type Span } from '../ledger.ts'
import { accountAt, bookReaders } from './common.ts'
import { balanceSheet, byDate, cashFlow, generalLedger, incomeStatement, trialBalance } from './statements.ts'

/** The days count as they are written, whatever time and zone follow. */
const spanOf = ({ query }: Call): Span => ({
  from: query.startDate?.slice(0, 10) || undefined,
  to: query.endDate?.slice(0, 10) || undefined,
})

/**
 * A date that is absent or empty leaves its end of the span undefined. The readers default to
 * bookReaders; laba-rugi passes a wider list, since those who calculate the SHU need its figures
 * too.
 */
const report = (name: string, make: (call: Call, span: Span) => unknown, who = bookReaders): Action => ({
  method: 'get',
  path: `cooperative/reports/${name}`,
  who,
  run: (call) => ({ data: make(call, spanOf(call)) }),
})

function journals({ records, query }: Call, span: Span) {
  // As the screen words them, and without the prefix of a shortened reference.
  const wanted = text(query.search)
    .trim()
    .toLowerCase()
    .replace(/^(cair|angs|awal|simp)-/, '')
  // An empty search keeps all entries. The filter yields a fresh array, so sorting and reversing
  // in place cannot disturb what entriesOf returned.
  const rows = entriesOf(records, span)
    .filter(
      ({ reference, description }) =>
        !wanted || `${reference} ${humanizeJournalDescription(description)}`.toLowerCase().includes(wanted),
    )
    .sort(byDate)
    .reverse()
  const { data: items, pagination } = paged(query, rows, (entry) => ({
    ...entry,
    lines: entry.lines.map((line) => ({ ...line, accountName: accountAt(records, line.accountCode)?.name })),
  }))
  return { items, pagination }
}

/**
 * The total has to be known before the page can be worked out, and the rows are asked for last.
 * Page 3 with a limit of 20 starts at row 40.
 */
function ledger({ records, query }: Call, span: Span) {
  const { total, rowsOf, summary } = generalLedger(records, found(accountAt(records, text(query.accountCode))), span)
  const pagination = paginationOf(query, total)
  return { items: rowsOf((pagination.page - 1) * pagination.limit, pagination.limit), pagination, summary }
}

export const bookReports: Family = {
  actions: [
    report('journals', journals),
    report('general-ledger', ledger),
    report('trial-balance', ({ records }, span) => trialBalance(records, span)),
    report('neraca', ({ records }, span) => balanceSheet(records, span)),
    report('arus-kas', ({ records }, span) => cashFlow(records, span)),
    report('laba-rugi', ({ records }, span) => incomeStatement(records, span), [
      ...bookReaders,
      'cooperative.shu.calculate',
      'cooperative.shu.manage',
    ]),
  ],
}
