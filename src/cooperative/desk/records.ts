/**
 * Describes the board's answers as types alone, with amounts that may be numbers or strings and so
 * have to pass through Number before any calculation.
 */
type Amount = number | string

export type CoopOverdueLoan = { id: string; memberName: string; daysOverdue: number; amount: Amount }

/**
 * A series missing from a point is drawn by the chart as 0. `name` labels the group and is also
 * its list key, so it must be unique within a trend.
 */
export type CoopTrendPoint = { name: string } & Partial<Record<'simpanan' | 'pinjaman' | 'penjualan', Amount>>

type Balances = Partial<Record<'cashBalance' | 'bankBalance' | 'totalCashBank', Amount>>

/** Any field may be absent: an officer is told only of their own matters. */
export type CoopDashboardStats = Balances &
  Partial<{
    totalMembers: number
    activeMembers: number
    pendingMembers: { count: number }
    /**
     * The strip of approvals uses only the length of this list, so its entries stay untyped.
     */
    pendingLoans: unknown[]
    wajibCompliance: { compliancePercent: number; unpaidCount: number }
    totalSavings: Amount
    simpananPokok: Amount
    simpananWajib: Amount
    totalLoans: Amount
    activeLoansCount: number
    dueInstallments: number
    dueInstallmentsAmount: Amount
    loanPortfolio: { nplRatio?: number; topOverdue?: CoopOverdueLoan[] }
    /**
     * Balances given here win over those of the same name one level up.
     */
    cashLiquidity: Balances & { loanToDepositRatio?: number }
    storeSalesToday: Amount
    storeSalesCountToday: number
    storeSalesMonth: Amount
    openTickets: number
    estimatedShuYtd: { year?: number; totalEstimatedShu?: Amount }
    activePeriod: { year: number }
    monthlyTrend: CoopTrendPoint[]
  }>

/** `HABIS` is sold out; any other code marks a low stock. */
export type CoopCriticalStockItem = { id: string; name: string; stock: number; status: string }
