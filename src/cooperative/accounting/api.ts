/*
 * Talks to the server for the cooperative's books: the chart of accounts, vouchers, reports and
 * payroll deductions. Raw accounts are brought into full shape by cleanAccount, while report
 * periods go through paramsOf on their way out. The single reports share one base path through
 * report, and the journals come page by page. The payroll calls belong together: get supplies the
 * rows, print records what the pay office is given, post books the month and cancel opens it to
 * posting again.
 */
import { postMoney } from '@/cooperative/api'
import { savingCategoryApi } from '@/cooperative/savings/api'
import { endAttemptsAbove } from '@/core/attempts'
import { extractListFromResponse, getPage } from '@/core/lists'
import { chosen, fill, getRecord, present, type Raw } from '@/core/records'
import { apiRequest } from '@/core/request'
import { toTenantDateTimeString } from '@/core/time'

import type {
  AccountPayload,
  AccountType,
  BalanceSheet,
  CashBankTab,
  CashFlowStatement,
  CashVoucher,
  CoopAccount,
  IncomeStatement,
  JournalEntry,
  LedgerEntry,
  LedgerSummary,
  PayrollDeductionRow,
  PayrollMonth,
  ReportPeriod,
  TrialBalance,
  VoucherValues,
} from './rules'

const accounts = '/cooperative/accounts'

type RawAccount = Raw<Omit<CoopAccount, 'children'>> & { is_header?: boolean; children?: RawAccount[] | null }

/**
 * A missing children list becomes empty, and a balance that is no number becomes 0. The level
 * offered to fill is 1 for a root and 2 for a record with a parent; the recursion counts on from
 * there, so a grandchild of a root gets 3.
 */
const cleanAccount = (
  { is_header = false, children, ...raw }: RawAccount,
  level = raw.parentId ? 2 : 1,
): CoopAccount => ({
  ...fill<Omit<CoopAccount, 'children'>>(raw, {
    code: '',
    name: '',
    type: 'ASSET',
    isHeader: is_header,
    isSystem: false,
    isActive: true,
    parentId: null,
    level,
    balance: 0,
    journalCount: 0,
  }),
  balance: Number(raw.balance) || 0,
  children: (children ?? []).map((child) => cleanAccount(child, level + 1)),
})

type AccountFilter = { tree?: boolean; search?: string; type?: AccountType | '' }

export const coopAccountApi = {
  async getAccounts({ tree = true, ...filter }: AccountFilter = {}) {
    const answer = await apiRequest<object | null>('get', accounts, { params: { tree, ...chosen(filter) } })
    // Object.hasOwn rather than the in operator: a bare array inherits a method called flat and
    // would be taken for a record with that key. The empty object stands in for null, on which
    // hasOwn throws.
    const place = !tree && Object.hasOwn(answer.data ?? {}, 'flat') ? 'flat' : 'nodes'
    // The arrow matters: passed directly, cleanAccount would receive the index from map as its
    // level.
    return extractListFromResponse<RawAccount>(answer, place).map((raw) => cleanAccount(raw))
  },
  createAccount: async (data: AccountPayload) => (await apiRequest<CoopAccount>('post', accounts, { data })).data,
  // The id is encoded so that a slash in it can't open another path segment.
  updateAccount: async (id: string, data: AccountPayload) =>
    (await apiRequest<CoopAccount>('put', `${accounts}/${encodeURIComponent(id)}`, { data })).data,
  deleteAccount: (id: string) => apiRequest('delete', `${accounts}/${encodeURIComponent(id)}`),
  ensureDefaultAccounts: () => apiRequest('post', `${accounts}/ensure-defaults`, { repeatable: true }),
}

const vouchers = {
  EXPENSE: '/cooperative/expenses',
  DEPOSIT: '/cooperative/deposits',
  TRANSFER: '/cooperative/transfers',
}

export type Paging = { page: number; limit: number; search?: string }

const listOf = (path: string) => (paging: Paging) => getPage<CashVoucher>(path, { params: chosen(paging) })

export const coopVoucherApi = {
  list: { EXPENSE: listOf(vouchers.EXPENSE), DEPOSIT: listOf(vouchers.DEPOSIT), TRANSFER: listOf(vouchers.TRANSFER) },
  create: (kind: CashBankTab, data: VoucherValues[CashBankTab]) => postMoney(vouchers[kind], data),
  remove: (kind: CashBankTab, id: string) => apiRequest('delete', `${vouchers[kind]}/${encodeURIComponent(id)}`),
}

/**
 * An end day runs to its last millisecond, so what is booked on the evening of the last day is
 * included. A bound that is absent skips the conversion, which is how trialBalance gets by without
 * a start.
 */
const paramsOf = ({ from, to, ...rest }: Partial<ReportPeriod & Paging & { accountCode: string }>) =>
  chosen({
    startDate: from && toTenantDateTimeString(`${from}T00:00`),
    endDate: to && toTenantDateTimeString(`${to}T23:59:59.999`),
    ...rest,
  })

/** Only the two totals are sure to come. */
type ToldIncome = Partial<IncomeStatement> & { summary: Record<'totalRevenue' | 'totalExpense', number> }

const report = <Report>(name: string, params: ReturnType<typeof chosen>) =>
  getRecord<Report>(`/cooperative/reports/${name}`, { params })

type LedgerPage = {
  items: LedgerEntry[]
  summary: LedgerSummary
  pagination: { page: number; totalPages: number; total: number }
}

export const coopReportApi = {
  journals: (filter: ReportPeriod & Paging) =>
    getPage<JournalEntry>('/cooperative/reports/journals', { params: paramsOf(filter) }),
  async ledger(filter: ReportPeriod & Paging & { accountCode: string }) {
    const { items, summary, pagination } = await report<LedgerPage>('general-ledger', paramsOf(filter))
    return { rows: items, summary, page: pagination.page, pages: pagination.totalPages, total: pagination.total }
  },
  trialBalance: (to: string) => report<TrialBalance>('trial-balance', paramsOf({ to })),
  incomeStatement: (period: ReportPeriod) => report<ToldIncome>('laba-rugi', paramsOf(period)),
  balanceSheet: (to: string) => report<BalanceSheet>('neraca', paramsOf({ to })),
  cashFlow: (period: ReportPeriod) => report<CashFlowStatement>('arus-kas', paramsOf(period)),
  /** The two totals of a fiscal year in the making, in whole rupiah. */
  async yearTotals({ from, to }: ReportPeriod) {
    const { summary } = await report<ToldIncome>(
      'laba-rugi',
      chosen({
        startDate: from && new Date(from).toISOString(),
        endDate: to && new Date(`${to}T23:59:59.999`).toISOString(),
      }),
    )
    // Rounds, and turns what is no number into 0: 249999.6 gives 250000, and a missing amount,
    // being NaN, gives 0.
    const whole = (amount: unknown) => Math.round(Number(amount)) || 0
    return { totalRevenue: whole(summary.totalRevenue), totalExpense: whole(summary.totalExpense) }
  },
}

export type Month = { month: number; year: number }

/** The kinds of savings that are ticked, and whether the instalments are. */
type Deductions = Month & { savingCodes: string[]; includeLoans: boolean }

const posting = '/cooperative/payroll/post'

export const coopPayrollApi = {
  /** With the kinds of savings, without which the deductions would be none. */
  async get(params: Month): Promise<PayrollMonth> {
    // Both lists are asked for at once, and a failure of either fails the whole call.
    const [month, categories] = await Promise.all([
      getRecord<Omit<PayrollMonth, 'savingCategories'>>('/cooperative/payroll', { params }),
      savingCategoryApi.all(),
    ])
    // The zeros come first so that the row's own figures win: a loan with 100,000 pokok and no
    // jasa gets jasa 0 and adds up without NaN.
    const rows = month.rows.map((row) => ({ ...row, loan: { pokok: 0, jasa: 0, ...present(row.loan) } }))
    // A kind that has ended since stays in the months for which it was posted.
    const savingCategories = categories.filter(
      ({ code, isActive }) => isActive !== false || rows.some(({ savings }) => savings[code]),
    )
    return { ...month, rows, savingCategories }
  },
  post: (data: Deductions) => apiRequest('post', posting, { data }),
  /** What the pay office is to be given. The school remembers it. */
  print: async (data: Deductions) =>
    (await apiRequest<PayrollDeductionRow[]>('post', '/cooperative/payroll/print', { data, repeatable: true })).data,
  // The attempts are ended after the answer has come; if the request rejects, that step is not
  // reached.
  cancel: async (data: Month) => {
    const answer = await apiRequest('post', '/cooperative/payroll/cancel', { data })
    endAttemptsAbove(`${posting}/`) // the month can be posted again
    return answer
  },
}
