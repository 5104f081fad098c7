import { groupsOf } from '@/core/groups'
import { getCurrentMonth } from '@/core/time'

export type CoopSavingCategory = {
  id: string
  /** `POKOK`, `WAJIB`, `SUKARELA`, or one of the cooperative's own. */
  code: string
  name: string
  color?: string | null
  defaultAmount?: number | null
  /** The journal account that holds these savings. */
  accountCode?: string | null
  isMandatory?: boolean
  /** This and `isActive` hold unless they are false. */
  isWithdrawable?: boolean
  withdrawRule?: string | null
  isIncludedInShu?: boolean
  isActive?: boolean
  order?: number | null
}

export type SavingTransactionType = 'DEPOSIT' | 'WITHDRAWAL' | 'INTEREST' | 'ADMIN_FEE'
/** The two that are made at the counter. */
export type CashDirection = 'DEPOSIT' | 'WITHDRAWAL'

export type CoopSavingTransaction = {
  id?: string
  /** A `SavingTransactionType`; any other takes money out. */
  type: string
  amount: number
  date: string
  description?: string | null
  /** False for the other side of a sale, a payroll or a share of the profit: those are taken back where they were made. */
  isCash?: boolean
}

export type AccountHolder = {
  id?: string
  name: string
  memberNo: string
  siswaId?: string | null
  guruId?: string | null
  status?: string
  createdAt?: string
}

export type CoopSavingAccount = {
  id: string
  memberId?: string
  member?: AccountHolder
  /** The category's code. */
  type: string
  categoryId?: string | null
  category?: CoopSavingCategory | null
  amount: number
  accountNumber?: string | null
  /** Newest first. Lists of many members leave them out. */
  transactions: CoopSavingTransaction[]
}

/** A movement among those of several accounts. */
export type PassbookEntry = CoopSavingTransaction & {
  savingId: string
  savingCategoryName: string
  savingCode: string
}

/** A movement among those of all members. */
export type SavingMutasiRow = CoopSavingTransaction & { memberName: string; memberNo: string; savingType?: string }

/** Amounts arrive as numbers or as decimal texts. */
export const amountOf = (value: unknown) => Number.parseFloat(String(value)) || 0

export const accountName = ({ category, type }: CoopSavingAccount, fallback = 'Simpanan') =>
  category?.name || type || fallback

export const memberIdOf = ({ memberId, member }: CoopSavingAccount) => memberId ?? member?.id ?? ''

export const accountKind = ({ category, type }: CoopSavingAccount) => (category?.code || type || '').toUpperCase()

export const isMoneyIn = ({ type }: { type: string }) => type === 'DEPOSIT' || type === 'INTEREST'

export const isWithdrawable = (account: CoopSavingAccount) =>
  !['POKOK', 'WAJIB'].includes(accountKind(account)) && account.category?.isWithdrawable !== false

export const sumOf = (rows: readonly { amount: number }[]) => rows.reduce((total, { amount }) => total + amount, 0)

export function totalsOf(movements: CoopSavingTransaction[]) {
  const deposits = sumOf(movements.filter(isMoneyIn))
  return { deposits, withdrawals: sumOf(movements) - deposits }
}

export const CANCELLED = '[DIBATALKAN]'
export const REVERSAL = '[KOREKSI/REVERSAL]'

export function correctionOf({ description }: Pick<CoopSavingTransaction, 'description'>) {
  if (description?.includes(CANCELLED)) return 'corrected'
  return description?.includes(REVERSAL) ? 'reversal' : undefined
}

const monthOf = (date: string) => (Number.isNaN(Date.parse(date)) ? '' : getCurrentMonth(new Date(date)))

/** How the balance is described with which an account was moved here. */
export const OPENING_MEMO = 'Saldo awal'

/** A teller may describe a payment so, too: that one is cash. */
const isOpening = ({ description, isCash }: Pick<CoopSavingTransaction, 'description' | 'isCash'>) =>
  description === OPENING_MEMO && isCash === false

/** Whether a deposit counts towards a due: neither an opening balance, nor corrected, nor itself a correction. */
export const paysDue = (movement: Pick<CoopSavingTransaction, 'type' | 'description' | 'isCash'>) =>
  movement.type === 'DEPOSIT' && !correctionOf(movement) && !isOpening(movement)

/** How the payment is described that gives a member who leaves his savings back. */
export const LEAVING_MEMO = 'Pengembalian simpanan, anggota berhenti'

/** The deposits that count towards dues. Who comes back owes again what he was given back on leaving. */
export function duesPaid<Movement extends CoopSavingTransaction>(movements: readonly Movement[]) {
  const left = Math.max(0, ...movements.map((one) => (one.description === LEAVING_MEMO ? Date.parse(one.date) : 0)))
  return movements.filter((one) => paysDue(one) && !(Date.parse(one.date) <= left))
}

const depositsOf = ({ transactions }: CoopSavingAccount) =>
  duesPaid(transactions).map((movement) => ({ ...movement, month: monthOf(movement.date) }))

/** When dues began: on joining, or after the cut-off with whose balance the account was moved here. */
export function duesBegan(movements: readonly CoopSavingTransaction[], joined?: string | null) {
  const opening = movements.find(isOpening)
  const moved = opening && new Date(Date.parse(opening.date) + 86_400_000).toISOString()
  return [joined, moved]
    .filter((one) => one != null)
    .sort()
    .at(-1)
}

/**
 * Whether a month's due is paid: by a deposit of that month, or by what the others of its year leave over, which pays
 * the earliest months first. They count from the first deposit where nobody knows when dues began.
 */
export function isMonthPaid(
  deposits: { month: string; amount: number }[],
  month: string,
  due?: number | null,
  began = deposits.map((one) => one.month).sort()[0],
) {
  const ofYear = deposits.filter((one) => one.month.startsWith(month.slice(0, 4)))
  const months = [...new Set(ofYear.map((one) => one.month))]
  const january = `${month.slice(0, 4)}-01`
  const first = began && began > january ? began : january
  if (month < first || months.includes(month)) return true
  const missed =
    Number(month.slice(5)) - Number(first.slice(5)) + 1 - months.filter((one) => one >= first && one < month).length
  return sumOf(ofYear) >= (due || Infinity) * (months.length + missed)
}

/** How the counter describes the compulsory savings that are paid there. */
export const DUES_MEMO = 'Setoran Simpanan Wajib'

/**
 * An account may begin with an opening balance that nothing tells from cash: that pays no month ahead. What was paid at the
 * counter does, also by a newcomer.
 */
function duesIn(account: CoopSavingAccount) {
  const first = account.transactions.at(-1)
  const due = account.category?.defaultAmount ?? 0
  const mayBeOpening = ({ isCash, date, description }: CoopSavingTransaction) =>
    isCash === undefined && date === first?.date && !description?.includes(DUES_MEMO)
  return depositsOf(account).map((one) => (mayBeOpening(one) ? { ...one, amount: Math.min(one.amount, due) } : one))
}

/** A member's compulsory savings of a month, at the counter as in the payroll. */
export function isDuePaid(account: CoopSavingAccount, month = getCurrentMonth()) {
  const began = duesBegan(account.transactions, account.member?.createdAt)
  return isMonthPaid(duesIn(account), month, account.category?.defaultAmount, began && monthOf(began))
}

export const depositThisMonth = (account: CoopSavingAccount, month = getCurrentMonth()) =>
  depositsOf(account).find((deposit) => deposit.month === month)

/** The movements of all these accounts, newest first. */
export const passbookEntries = (accounts: CoopSavingAccount[]): PassbookEntry[] =>
  accounts
    .flatMap((account) =>
      account.transactions.map((movement) => ({
        ...movement,
        savingId: account.id,
        savingCategoryName: accountName(account),
        savingCode: account.category?.code || account.type || '',
      })),
    )
    .sort((a, b) => (Date.parse(b.date) || 0) - (Date.parse(a.date) || 0))

const technicalMarks = [
  /\s*\[IDEM:[^\]]*\]/gi,
  /\s*\(IDEM:[^)]*\)/gi,
  /\s*IDEM:[\da-f-]+/gi,
  /\s*\[[\da-f-]{32,36}\]/gi,
  /\s*[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}/gi,
]

/** A memo without the keys and ids that the server writes into it. */
export const cleanTransactionMemo = (description?: string | null) =>
  technicalMarks.reduce((memo, mark) => memo.replace(mark, ''), description ?? '').trim() || '-'

/** A member's accounts as passbooks show them. One of a closed category stays as long as there is anything to show. */
export function orderSavingAccounts(accounts: CoopSavingAccount[], categories: CoopSavingCategory[]) {
  const place = ({ category }: CoopSavingAccount) => (typeof category?.order === 'number' ? category.order : 999)
  return accounts
    .map((account) => {
      const listed =
        categories.find(({ id }) => id === account.categoryId) ??
        categories.find(({ code }) => code.toUpperCase() === accountKind(account))
      return listed ? { ...account, category: { ...account.category, ...listed } } : account
    })
    .filter(({ category, amount, transactions }) => category?.isActive !== false || amount > 0 || transactions.length)
    .sort((a, b) => place(a) - place(b) || accountName(a, '').localeCompare(accountName(b, '')))
}

const shortNames = { POKOK: 'Pokok', WAJIB: 'Wajib', SUKARELA: 'Sukarela', RAYA: 'Raya', THR: 'Raya' }

export function savingShortLabel(account?: CoopSavingAccount) {
  if (!account) return 'Simpanan'
  const known = Object.entries(shortNames).find(([word]) => accountKind(account).includes(word))
  const rest = accountName(account).replace(/^simpanan\s+/i, '')
  return known?.[1] ?? (rest.trim().split(' ')[0] || 'Simpanan')
}

/** `2.5jt`, `15k` */
export function formatCompactAmount(amount: number) {
  if (amount >= 1e6) return `${amount % 1e6 ? (amount / 1e6).toFixed(1) : amount / 1e6}jt`
  return amount >= 1000 ? `${Math.round(amount / 1000)}k` : String(amount)
}

const grouping = new Intl.NumberFormat('id-ID')

/** `1.250.000` */
export const grouped = (amount: number) => grouping.format(Math.round(amount) || 0)

export const formatRupiahRounded = (amount: number) => `Rp ${grouped(amount)}`

/** `+Rp 20.000` */
export const signedRupiah = (movement: CoopSavingTransaction) =>
  `${isMoneyIn(movement) ? '+' : '-'}${formatRupiahRounded(movement.amount)}`

/** Why a single deposit or withdrawal cannot be made. */
export function transactionProblem(account: CoopSavingAccount, type: CashDirection, amount: number | null) {
  if (!amount || amount < 1000) return 'Jumlah nominal setor/tarik minimum adalah Rp 1.000'
  if (type === 'WITHDRAWAL' && amount > account.amount) {
    return `Saldo tidak mencukupi. Saldo saat ini: ${formatRupiahRounded(account.amount)}`
  }
  return undefined
}

export type SavingMemberRow = {
  id: string
  memberId: string
  member: AccountHolder
  primarySaving: CoopSavingAccount
  totalAmount: number
  pokokAmount: number
  wajibAmount: number
  sukarelaAmount: number
}

export function memberRows(accounts: CoopSavingAccount[]): SavingMemberRow[] {
  return groupsOf(accounts, memberIdOf).map(([memberId, own]) => {
    const of = (kind: string) => own.find((account) => accountKind(account) === kind)
    return {
      id: memberId,
      memberId,
      member: own[0]!.member ?? { name: '-', memberNo: '-' },
      primarySaving: of('SUKARELA') ?? own[0]!,
      totalAmount: sumOf(own),
      pokokAmount: of('POKOK')?.amount ?? 0,
      wajibAmount: of('WAJIB')?.amount ?? 0,
      sukarelaAmount: of('SUKARELA')?.amount ?? 0,
    }
  })
}

export type SavingObligationItem = {
  savingId: string
  categoryName: string
  categoryColor: string
  isPokok: boolean
  isPaid: boolean
  isFullYearPaid: boolean
  lastDepositAmount?: number
  defaultAmount: number
}

/** What a member owes: the principal savings once, and every compulsory kind each month. */
export function obligationsOf(accounts: CoopSavingAccount[], month = getCurrentMonth()): SavingObligationItem[] {
  const isDue = (account: CoopSavingAccount) =>
    account.category?.isActive !== false &&
    (['POKOK', 'WAJIB'].includes(accountKind(account)) || account.category?.isMandatory)
  return accounts.filter(isDue).map((account) => {
    const isPokok = accountKind(account) === 'POKOK'
    const defaultAmount = account.category?.defaultAmount ?? 0
    const latest = depositThisMonth(account, month)
    const thisYear = duesIn(account).filter((deposit) => deposit.month.startsWith(month.slice(0, 4)))
    const isFullYearPaid = !isPokok && defaultAmount > 0 && sumOf(thisYear) >= 12 * defaultAmount
    return {
      savingId: account.id,
      categoryName: accountName(account),
      categoryColor: account.category?.color || '#6366f1',
      isPokok,
      isPaid: isPokok ? account.amount > 0 : isFullYearPaid || isDuePaid(account, month),
      isFullYearPaid,
      lastDepositAmount: latest?.amount,
      defaultAmount,
    }
  })
}

/** The balance before the latest movements and after each of them, oldest first. What was taken back is left out. */
export function balanceTrend({ amount, transactions }: CoopSavingAccount) {
  if (!transactions.length) return []
  const points = [{ amount }]
  for (const movement of transactions.filter((one) => !correctionOf(one)).slice(0, 12)) {
    points.unshift({ amount: points[0]!.amount - (isMoneyIn(movement) ? movement.amount : -movement.amount) })
  }
  return points
}

/** Where a trend's points lie in a box of 180 by 48, and how its change is written. */
export function sparklineOf(data: { amount: number }[]) {
  const amounts = data.map(({ amount }) => amount)
  const low = Math.min(0, ...amounts)
  const span = Math.max(1, ...amounts) - low || 1
  const points = amounts.map((amount, i) => ({
    x: 4 + (i / Math.max(amounts.length - 1, 1)) * 172,
    y: 44 - ((amount - low) / span) * 40,
  }))
  const change = (amounts.at(-1) ?? 0) - (amounts[0] ?? 0)
  const size = Math.abs(change) >= 1e6 ? `${(change / 1e6).toFixed(1)} Jt` : grouped(Math.abs(change))
  return { points, change, changeText: change ? `${change > 0 ? '+' : ''}${size}` : '' }
}

/** A deposit that waits for the teller's confirmation. */
export type QuickSavingTransaction = {
  savingId: string
  type: CashDirection
  amount: number
  description: string
  savingType: string
  memberName: string
  memberNo: string
}

export type SavingSlipData = Omit<QuickSavingTransaction, 'savingId' | 'description'> & {
  id: string
  date: string
  description?: string
  newBalance: number
}
