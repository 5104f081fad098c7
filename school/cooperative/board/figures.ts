// The officers' dashboard. Money comes from the ledger, so that it agrees with the reports.
import type { CoopDashboardStats } from '../../../src/cooperative/desk/records.ts'
import { needsRestocking } from '../../../src/cooperative/products/rules.ts'
import { correctionOf } from '../../../src/cooperative/savings/rules.ts'
import { addMonths } from '../../../src/core/days.ts'
import type { Answer, Call, Family } from '../../engine/action.ts'
import { bookReaders, chartOf, holdsMoney, sum } from '../books/common.ts'
import { spanOf } from '../books/shuShares.ts'
import { incomeStatement } from '../books/statements.ts'
import { ACCOUNTS } from '../chart.ts'
import { balanceOf, booksOf, REVERSED, sumsOf, within, type Span } from '../ledger.ts'
import { cashiers, dayAt, loanReaders, registerReaders, savingsReaders } from '../members/access.ts'
import { accountOf, isPaidFor } from '../members/accounts.ts'
import { ticketReaders } from './tickets.ts'

/**
 * Book readers count as sales readers too, so they reach the dashboard and its sales figures
 * without a shop permission.
 */
const salesReaders = [...cashiers, 'cooperative.store.transactions.view', ...bookReaders]
const stockReaders = [
  'cooperative.store.products.view.list',
  'cooperative.store.view.catalog',
  'cooperative.store.inventory.manage',
]
/**
 * Admits a caller to the dashboard as a whole; stats then decides by further permissions which
 * figures they get.
 */
const officers = ['cooperative.dashboard.view', 'cooperative.members.view', 'coop.manage', ...salesReaders]

/**
 * Rounds to one decimal by scaling to thousandths first: 1 of 3 gives 333.3, then 333, then 33.3.
 * A whole of zero gives 0 instead of a division by zero.
 */
const percent = (part: number, whole: number) => (whole ? Math.round((part * 1000) / whole) / 10 : 0)

/**
 * Counts the register and works out how many active members have paid compulsory savings for the
 * current month. Members who are not active weigh neither for nor against compliance.
 */
function memberFigures(call: Call): CoopDashboardStats {
  const { records } = call
  const month = dayAt(call).slice(0, 7)
  const active = records.find('cooperative/members', { status: 'ACTIVE' })
  // An active member for whom accountOf finds no compulsory account counts as unpaid.
  const paid = active.filter(({ id }) => {
    const account = accountOf(records, id, 'WAJIB')
    return account && isPaidFor(call, account, month)
  }).length
  const pending = records.find('cooperative/members', { status: 'PENDING' }).length
  // With no active members the length 0 is spread, which adds nothing, so wajibCompliance is
  // absent rather than shown as 0 percent. With 7 of 9 paid it reads 78 percent and 2 unpaid.
  return {
    // As many as the register lists.
    totalMembers: records.find('cooperative/members').length,
    pendingMembers: { count: pending },
    ...(active.length && {
      wajibCompliance: {
        compliancePercent: Math.round(percent(paid, active.length)),
        unpaidCount: active.length - paid,
      },
    }),
  }
}

/** A loan with an overdue instalment counts as not performing, with all its unpaid principal. */
function loanFigures(call: Call): CoopDashboardStats {
  const { records } = call
  const today = dayAt(call)
  // Reduces each approved loan to its overdue days, the amount now due and the principal still
  // unpaid. The totals below are all summed from these rows.
  const running = records.find('cooperative/loans', { status: 'APPROVED' }).map(({ id, memberId, installments }) => {
    const unpaid = installments.filter(({ status }) => status === 'UNPAID')
    // An instalment due today is already due. Days are compared as text, which works because year,
    // month and day stand in that order.
    const due = unpaid.filter(({ dueDate }) => dueDate <= today)
    // Overdue days run from the first due instalment in stored order, so the instalments must be
    // kept in order of due date. Due on the 3rd and seen on the 10th of the same month gives 7;
    // due today gives 0.
    return {
      id,
      memberName: records.get('cooperative/members', memberId)?.name ?? '',
      daysOverdue: due[0] ? Math.round((Date.parse(today) - Date.parse(due[0].dueDate)) / 86_400_000) : 0,
      amount: sum(due.map(({ amount }) => amount)),
      dueCount: due.length,
      principal: sum(unpaid.map(({ principal }) => principal)),
    }
  })
  // A loan whose first due instalment falls today has 0 days and is not overdue, though its amount
  // is in the due totals. The filter makes a new array, so sorting leaves running as it was.
  const overdue = running.filter(({ daysOverdue }) => daysOverdue > 0).sort((a, b) => b.daysOverdue - a.daysOverdue)
  const total = (loans: typeof running, field: 'amount' | 'dueCount' | 'principal') =>
    sum(loans.map((loan) => loan[field]))
  // The ratio compares principal only, without the rest of the instalments: 1,000 unpaid on
  // overdue loans out of 8,000 on all running ones gives 12.5. Names of late borrowers need a loan
  // permission of their own, because stats also calls this for book readers; they get an empty
  // list.
  return {
    pendingLoans: records.find('cooperative/loans', { status: 'PENDING' }).map(({ id }) => ({ id })),
    activeLoansCount: running.length,
    dueInstallments: total(running, 'dueCount'),
    dueInstallmentsAmount: total(running, 'amount'),
    loanPortfolio: {
      nplRatio: percent(total(overdue, 'principal'), total(running, 'principal')),
      topOverdue: call.can(...loanReaders) ? overdue.slice(0, 5) : [],
    },
  }
}

/**
 * Sale moments are turned into days by dayAt before they are compared, so that today and this
 * month mean the same here as in the other figures. The day's sales are picked from the month's.
 */
function salesFigures(call: Call): CoopDashboardStats {
  const today = dayAt(call)
  const month = call.records
    .find('cooperative/sales')
    .filter(({ date }) => dayAt(call, date).startsWith(today.slice(0, 7)))
  const day = month.filter(({ date }) => dayAt(call, date) === today)
  const turnover = (sales: typeof month) => sum(sales.map(({ total }) => total))
  return { storeSalesToday: turnover(day), storeSalesCountToday: day.length, storeSalesMonth: turnover(month) }
}

const monthNames = 'Jan Feb Mar Apr Mei Jun Jul Agu Sep Okt Nov Des'.split(' ')
const savingsCodes = [ACCOUNTS.principalSavings, ACCOUNTS.compulsorySavings, ACCOUNTS.voluntarySavings]

/** The entries that were taken back, and those that did so. */
function takenBack({ records }: Call) {
  // Saving transactions and journal entries mark a correction differently, so both are searched.
  // The result is one set of journal ids: SAV- plus the transaction's id for savings, and for a
  // reversal both its own id and the id of the entry it took back.
  const corrected = records.find('cooperative/saving-transactions').filter((one) => correctionOf(one))
  const reversals = records.find('cooperative/journal').filter(({ id }) => id.startsWith(REVERSED))
  return new Set([
    ...corrected.map(({ id }) => `SAV-${id}`),
    ...reversals.flatMap(({ id }) => [id, id.slice(REVERSED.length)]),
  ])
}

/** What was paid in, lent and sold in each month of the fiscal year that has begun. */
function trendOf(call: Call, { from, to }: Required<Span>) {
  // Filters the journal once for the whole year, then sums it month by month. Corrected entries go
  // out in pairs: left in, a mistake and its reversal would both swell the one-sided totals below.
  const { records, can } = call
  const left = takenBack(call)
  const journal = records
    .find('cooperative/journal')
    .filter((one) => within({ from, to })(one) && !/^(AJP-SALDO|SAV-INIT)/.test(one.id) && !left.has(one.id))
  // Twelve months from the start of the span, which may cross a new year: a span starting in July
  // runs to June.
  const months = Array.from({ length: 12 }, (_, n) => addMonths(from.slice(0, 7), n))
  return months.flatMap((month) => {
    // A month such as 2030-06 sorts before every day within it, so the month of the last day, or
    // of today, is still shown and later ones are dropped.
    if (month > to || month > dayAt(call)) return []
    // Day 31 serves as the upper end of shorter months too.
    const sums = sumsOf([journal], { from: `${month}-01`, to: `${month}-31` })
    // Savings take credits alone, so withdrawals do not lower them, and loans take debits alone,
    // so repayments do not. Sales take the account's balance. A series the caller may not read is
    // left out of each point.
    return {
      name: monthNames[Number(month.slice(5)) - 1]!,
      ...(can(...savingsReaders) && { simpanan: sum(savingsCodes.map((code) => sums.get(code)?.credit ?? 0)) }),
      ...(can(...loanReaders) && { pinjaman: sums.get(ACCOUNTS.loans)?.debit ?? 0 }),
      ...(can(...salesReaders) && { penjualan: balanceOf({ type: 'REVENUE' }, sums.get(ACCOUNTS.sales)) }),
    }
  })
}

/** Each officer is told of their own matters only. */
function stats(call: Call): Answer {
  // Builds the answer from blocks guarded by a permission: a refused block spreads false, which
  // adds no keys, so the client sees a missing figure and not a zero.
  const { records, can } = call
  const periods = records.find('cooperative/shu-period')
  const period = periods.find(({ isActive }) => isActive)
  // The year asked for wins, then that of the active period, then the current calendar year. A
  // year that is zero or not a number counts as not given.
  const year = Number(call.query.year) || period?.year || Number(dayAt(call).slice(0, 4))
  // A fiscal year need not begin in January.
  const shown = periods.find((one) => one.year === year)
  const span = shown ? spanOf(shown) : { from: `${year}-01-01`, to: `${year}-12-31` }
  // These sums cover all the books to date. The span limits just the trend and the estimated
  // result, so choosing another year leaves the balances unchanged.
  const sums = sumsOf(booksOf(records))
  const owned = (code: string) => balanceOf({ type: 'ASSET' }, sums.get(code))
  const owed = (code: string) => balanceOf({ type: 'LIABILITY' }, sums.get(code))
  // Saving categories may use the built-in savings accounts or others. The set keeps a code named
  // by both, or by several categories, from being added twice.
  const heldIn = new Set([
    ...savingsCodes,
    ...records.find('cooperative/saving-categories').map(({ accountCode }) => accountCode),
  ])
  const totalSavings = sum([...heldIn].map(owed))
  // Whatever account holds money and is not the cash account counts as a bank, so one added to the
  // chart later joins the balance by itself.
  const banks = chartOf(records).filter((account) => holdsMoney(account) && account.code !== ACCOUNTS.cash)
  const bankBalance = sum(banks.map(({ code }) => owned(code)))
  const [cashBalance, totalLoans] = [owned(ACCOUNTS.cash), owned(ACCOUNTS.loans)]
  // Member count and trend go to every officer let in, the trend with its own checks inside. The
  // loan to deposit ratio is a whole percent: loans of 60 against savings of 80 give 75.
  const data: CoopDashboardStats = {
    activePeriod: period && { year: period.year },
    activeMembers: records.find('cooperative/members', { status: 'ACTIVE' }).length,
    monthlyTrend: trendOf(call, span),
    ...(can(...registerReaders) && memberFigures(call)),
    ...(can(...savingsReaders) && {
      totalSavings,
      simpananPokok: owed(ACCOUNTS.principalSavings),
      simpananWajib: owed(ACCOUNTS.compulsorySavings),
    }),
    ...(can(...loanReaders, ...bookReaders) && {
      ...loanFigures(call),
      totalLoans,
      cashLiquidity: { cashBalance, bankBalance, loanToDepositRatio: Math.round(percent(totalLoans, totalSavings)) },
    }),
    ...(can(...salesReaders) && salesFigures(call)),
    ...(can(...ticketReaders) && {
      openTickets: records.find('cooperative/tickets').filter(({ status }) => status !== 'CLOSED').length,
    }),
    ...(can(...bookReaders) && {
      estimatedShuYtd: {
        year,
        totalEstimatedShu: incomeStatement(records, span).summary.netIncome,
      },
    }),
  }
  return { data }
}

export const figures: Family = {
  actions: [
    { method: 'get', path: 'cooperative/dashboard/stats', who: officers, run: stats },
    {
      method: 'get',
      path: 'cooperative/dashboard/critical-stock',
      who: stockReaders,
      // Lists the products with the least stock first. A stock of zero or less is reported as run
      // out, anything above as running low.
      run: ({ records }) => ({
        data: records
          .find('cooperative/products')
          .filter(needsRestocking)
          .sort((a, b) => a.stock - b.stock)
          .map(({ id, name, stock }) => ({ id, name, stock, status: stock > 0 ? 'MENIPIS' : 'HABIS' })),
      }),
    },
  ],
}
