/*
 * Builds the keys under which the cooperative's reads are cached and lists the kinds of data that
 * each sort of write changes. A key begins with its kind, and the lists name those same kinds,
 * which is what ties a write to the reads it affects. Keys used under several names are built once
 * at the top, so the aliases cannot drift apart. The lists build on each other by spreading, so an
 * addition to the accounting list reaches the money-moving writes that include it.
 */
import type { Kind } from '@/core/cache'

type Value = string | number | null
/**
 * Missing parts become empty strings instead of being dropped, so later parts keep their position.
 * `productLogs()` gives coop-products, logs and an empty string. A zero stays a zero, since `??`
 * replaces only null and undefined.
 */
const key = (kind: Kind, ...rest: (Value | undefined)[]) => [kind, ...rest.map((value) => value ?? '')] as const

/**
 * Shared by the product catalogue and the point of sale, which therefore read one cache entry.
 */
const catalogue = key('coop-products', 'catalog')
const categories = key('coop-product-categories')
const settings = key('coop-settings')
const me = key('coop-members', 'me')
const balanceSheet = key('coop-books', 'balance-sheet')

/**
 * Offered both as a group and under flat names further down; `rat.quorum(id)` and `ratQuorum(id)`
 * give equal keys.
 */
const rat = {
  // Called without arguments, the key still ends in two empty strings, so it is not a prefix of
  // the keys with arguments.
  meetings: (first?: Value, second?: Value) => key('coop-rat', 'meetings', first, second),
  detail: (id: string) => key('coop-rat', 'detail', id),
  quorum: (id: string) => key('coop-rat', 'quorum', id),
  myAttendance: (id: string) => key('coop-rat', 'my-attendance', id),
  votingResults: (voteId: string) => key('coop-rat', 'voting-results', voteId),
  closureReadiness: (id: string) => key('coop-rat', 'closure-readiness', id),
  officialDossier: (id: string) => key('coop-rat', 'official-dossier', id),
  attendanceRoster: (id: string) => key('coop-rat', 'attendance-roster', id),
}

/** Where the cooperative's screens keep what they have read. Names that mean the same answer share one key. */
export const coopQueryKeys = {
  products: key('coop-products', 'list'),
  productsCatalog: catalogue,
  // Each search text has an entry of its own, and no search at all shares the entry of an empty
  // one.
  productOptions: (search?: string) => key('coop-products', 'options', search),
  categories,
  productLogs: (id?: Value) => key('coop-products', 'logs', id),
  suppliers: key('coop-suppliers'),
  // The id follows the kind directly, so the key of the supplier list is a prefix of this one, and
  // matching by prefix takes in the details as well.
  supplierDetail: (id: string) => key('coop-suppliers', id),
  stockInHistory: (supplier?: Value, start?: Value, end?: Value) =>
    key('coop-stock-in', 'history', supplier, start, end),
  opnameHistory: key('coop-opname', 'history'),
  posProducts: catalogue,
  posCategories: categories,
  posHistory: key('coop-sales', 'history'),
  membersList: key('coop-members', 'list'),
  memberMe: me,
  memberStatusMe: me,
  settings,
  settingsDetail: settings,
  inventoryStock: key('coop-products', 'stock'),
  inventoryValuation: key('coop-products', 'valuation'),
  // The supplier comes last here but first in `stockInHistory`. The arguments share one type, so
  // the compiler will not notice a mix-up.
  inventoryPurchases: (start?: Value, end?: Value, supplier?: Value) =>
    key('coop-stock-in', 'report', start, end, supplier),
  accountingJournals: key('coop-books', 'journals'),
  accountingBalanceSheet: balanceSheet,
  accountingPayroll: (month?: Value, year?: Value) => key('coop-books', 'payroll', month, year),
  accountingIncomeStatement: key('coop-books', 'income-statement'),
  accountingBalanceSheetReport: balanceSheet,
  accountingCashFlow: key('coop-books', 'cash-flow'),
  accountingGeneralLedger: key('coop-books', 'general-ledger'),
  assets: key('coop-assets', 'list'),
  assetDepreciationStatus: (month?: Value, year?: Value) => key('coop-assets', 'depreciation', month, year),
  savingsList: key('coop-savings', 'list'),
  savingCategories: key('coop-saving-categories'),
  loansList: key('coop-loans', 'list'),
  shuPeriods: key('coop-shu', 'periods'),
  shuConfig: key('coop-shu', 'config'),
  shuPeriodDetail: (id: string) => key('coop-shu', 'period', id),
  shuMyHistory: key('coop-shu', 'my-history'),
  vouchers: key('coop-vouchers', 'list'),
  pointsHistory: key('coop-points', 'history'),
  mySavingsSummary: key('coop-savings', 'my-summary'),
  salesSummary: (start?: Value, end?: Value, more?: Value) => key('coop-sales', 'summary', start, end, more),
  // The defaults are part of the key, so calling it with nothing equals calling it with page 1 and
  // limit 15. The four filters keep their places even when absent, so a search without a method
  // cannot be mistaken for a method.
  salesTransactions: (page = 1, limit = 15, ...[start, end, method, search]: (Value | undefined)[]) =>
    key('coop-sales', 'transactions', page, limit, start, end, method, search),
  salesTopProducts: (start?: Value, end?: Value, more?: Value) => key('coop-sales', 'top-products', start, end, more),
  salesDaily: (start?: Value, end?: Value, more?: Value) => key('coop-sales', 'daily', start, end, more),
  // Leaving out the scope gives the same entry as asking for "all".
  ticketsList: (scope = 'all') => key('coop-tickets', 'list', scope),
  ticketDetail: (id: string) => key('coop-tickets', 'detail', id),
  announcements: key('coop-announcements'),
  ratMeetings: rat.meetings,
  ratMeetingDetail: rat.detail,
  ratQuorum: rat.quorum,
  ratMyAttendance: rat.myAttendance,
  ratVotingResults: rat.votingResults,
  ratClosureReadiness: rat.closureReadiness,
  ratOfficialDossier: rat.officialDossier,
  ratAttendanceRoster: rat.attendanceRoster,
  rat,
}

// What each write changes: `useWrite(api.deposit, invalidateCoopSavings)`, or `dataChanged(...invalidateCoopSavings)`.
// Whatever moves money also reaches the books.

export const invalidateCoopAccounting: Kind[] = [
  'coop-books',
  'coop-accounts',
  'coop-assets',
  'coop-shu',
  'coop-dashboard',
]
/**
 * Besides the savings and the books, the member data is refreshed too.
 */
export const invalidateCoopSavings: Kind[] = [
  'coop-savings',
  'coop-saving-categories',
  'coop-members',
  ...invalidateCoopAccounting,
]
export const invalidateCoopLoans: Kind[] = ['coop-loans', 'coop-savings', 'coop-members', ...invalidateCoopAccounting]
export const invalidateCoopMembers: Kind[] = ['coop-members', 'coop-savings', 'coop-setup', ...invalidateCoopAccounting]
export const invalidateCoopRatMeeting: Kind[] = ['coop-rat']
/**
 * Editing a product moves no money, so the books are left alone.
 */
export const invalidateCoopProducts: Kind[] = ['coop-products', 'coop-dashboard']
export const invalidateCoopSuppliers: Kind[] = ['coop-suppliers', 'coop-stock-in']
/**
 * Goods received change the stock, the supplier's history and the books, so this joins both lists
 * to the products.
 */
export const invalidateCoopStockIn: Kind[] = ['coop-products', ...invalidateCoopSuppliers, ...invalidateCoopAccounting]
export const invalidateCoopVouchers: Kind[] = ['coop-vouchers', 'coop-points', 'coop-savings']
export const invalidateCoopSalesReports: Kind[] = ['coop-sales']
/**
 * The widest list: through the two spreads a sale also reaches vouchers, points, savings and the
 * books, on top of stock, sales and members.
 */
export const invalidateCoopPosSale: Kind[] = [
  'coop-products',
  'coop-sales',
  'coop-members',
  ...invalidateCoopVouchers,
  ...invalidateCoopAccounting,
]
/**
 * The dashboard is included because its figures count the open tickets.
 */
export const invalidateCoopTickets: Kind[] = ['coop-tickets', 'coop-dashboard']
export const invalidateCoopAnnouncements: Kind[] = ['coop-announcements']
export const invalidateCoopShu: Kind[] = ['coop-shu', 'coop-members', 'coop-dashboard']
