/** The six shares of the surplus, in percent. */
export const SHU_SHARES = {
  porsiJasaModal: 'Jasa Modal',
  porsiJasaTransaksi: 'Jasa Transaksi',
  porsiCadangan: 'Dana Cadangan',
  porsiPengurus: 'Dana Pengurus',
  porsiSosial: 'Dana Sosial',
  porsiPembangunan: 'Dana Pembangunan',
}

export type ShuShare = keyof typeof SHU_SHARES
export type ShuSwitch = 'includeStorePurchases' | 'includeLoans' | 'includeSavingsDeposit' | 'enableLiveEstimation'
export type ShuConfig = Record<ShuShare, number> & Record<ShuSwitch, boolean>
/** While it is edited, the shares are what was typed. */
export type TypedShuConfig = Record<ShuShare, string> & Record<ShuSwitch, boolean>

export const shuShares = Object.keys(SHU_SHARES) as ShuShare[]

export const DEFAULT_SHU_CONFIG: ShuConfig = {
  porsiJasaModal: 30,
  porsiJasaTransaksi: 30,
  porsiCadangan: 20,
  porsiPengurus: 5,
  porsiSosial: 5,
  porsiPembangunan: 10,
  includeStorePurchases: true,
  includeLoans: true,
  includeSavingsDeposit: false,
  enableLiveEstimation: false,
}

const withShares = <Value>(config: ShuConfig | TypedShuConfig, read: (share: string | number) => Value) => ({
  ...(config as Record<ShuSwitch, boolean>),
  ...(Object.fromEntries(shuShares.map((share) => [share, read(config[share])])) as Record<ShuShare, Value>),
})

export const sharesAsText = (config: ShuConfig): TypedShuConfig => withShares(config, String)
export const sharesAsNumbers = (config: ShuConfig | TypedShuConfig): ShuConfig => withShares(config, Number)

/** Rounded, or 22.2 three times, 11.1 twice and 11.2 would not make 100. */
export const sumOfShares = (config: Record<ShuShare, string | number>) =>
  Number(shuShares.reduce((sum, share) => sum + Number(config[share]), 0).toFixed(6))

/** Any other code is shown as it comes. */
export type ShuPeriodStatus = 'DRAFT' | 'APPROVED' | 'DISTRIBUTED' | (string & {})

/** One fiscal year. Its dates are UTC midnights: read them with `dayOf`; the last day belongs to it. */
export type ShuPeriod = {
  id: string
  year: number
  startDate: string
  endDate: string
  totalRevenue: number
  totalExpense: number
  status: ShuPeriodStatus
  isActive: boolean
}

export const isClosed = ({ status }: Pick<ShuPeriod, 'status'>) => status === 'APPROVED' || status === 'DISTRIBUTED'

export const surplusOf = ({ totalRevenue, totalExpense }: Pick<ShuPeriod, 'totalRevenue' | 'totalExpense'>) =>
  totalRevenue - totalExpense

/** The reserve also holds what no member had a claim to. This is the part beyond its own share. */
export function unclaimedOf({ rules, result, ...totals }: ShuPeriodDetail) {
  const ownShare = Math.floor((Math.max(0, surplusOf(totals)) * rules.porsiCadangan) / 100)
  return result ? Math.max(0, result.funds.porsiCadangan - ownShare) : 0
}

/** The chosen year, else the running one, else the first. */
export const shownPeriod = (periods: ShuPeriod[], chosenId?: string | null) =>
  periods.find(({ id }) => id === chosenId) ?? periods.find(({ isActive }) => isActive) ?? periods[0]

/** Its days. The newest year takes in what comes after it, until the next one is made: its end is then empty. */
export function shownSpan(periods: ShuPeriod[], chosenId?: string | null) {
  const shown = shownPeriod(periods, chosenId)
  if (!shown) return undefined
  const isNewest = periods.every(({ year }) => year <= shown.year)
  return { startDate: shown.startDate.slice(0, 10), endDate: isNewest ? '' : shown.endDate.slice(0, 10) }
}

/** One member's part of a year's surplus, and what it was worked out from. */
export type ShuAllocation = {
  memberId: string
  memberNo: string
  name: string
  capital: number
  turnover: number
  jasaModal: number
  jasaTransaksi: number
  total: number
}

export type ShuPeriodDetail = ShuPeriod & {
  rules: ShuConfig
  /** The surplus by share, and the members' parts. Null until it has been calculated. */
  result: { funds: Record<ShuShare, number>; allocations: ShuAllocation[] } | null
  /** What the books hold for these days by now. The period's own totals were typed, or taken earlier. */
  booked?: Pick<ShuPeriod, 'totalRevenue' | 'totalExpense'>
}

/** A year as its member sees it. */
export type MyShu = ShuAllocation & Pick<ShuPeriod, 'year' | 'status'>

type Saving = { type?: string | null; category?: { code?: string | null; isIncludedInShu?: boolean | null } | null }

export const savingCode = ({ category, type }: Saving) => (category?.code || type || '').toUpperCase()

export const countsForShu = (saving: Saving) =>
  ['POKOK', 'WAJIB'].includes(savingCode(saving)) || !!saving.category?.isIncludedInShu
