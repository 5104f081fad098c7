/*
 * Works out what a member owes and may withdraw, and carries the counter's form from its first
 * state to a request and a receipt. `billOf` makes the bill, `preselection` a form from it, and
 * `counterReducer` answers each step of the cashier. `problemOf` has to return undefined before
 * `postingOf` is called, since that relies on the checked values. When the bill is read again,
 * `withoutPaid` and `bookedOf` compare the old one with the new. No function changes its
 * arguments; the one hidden input is the current month, which `billOf` takes by default.
 */
import { nextInstallment, type CoopLoan } from '@/cooperative/loans/rules'
import { formatCoopDocDate } from '@/cooperative/rules'
import {
  accountKind,
  depositThisMonth,
  DUES_MEMO,
  formatRupiahRounded,
  isDuePaid,
  isWithdrawable,
  sumOf,
  type CashDirection,
  type CoopSavingAccount,
} from '@/cooperative/savings/rules'
import { MONTH_NAMES } from '@/core/dates'
import { getCurrentMonth } from '@/core/time'

export type UnifiedPaymentRequest = {
  memberId: string
  /** In the order in which they are posted. */
  savingsTransactions: { savingId: string; type: CashDirection; amount: number; description: string }[]
  /**
   * Holds at most the one instalment of the bill, and is empty for a withdrawal.
   */
  loanInstallments: { installmentId: string; installmentNo: number }[]
  notes: string
}

/**
 * `success` is added by `tellerApi.post` after the answer has come; the other fields are the
 * server's.
 */
export type UnifiedPaymentResult = { success: boolean; receiptNumber: string; timestamp?: string }

/**
 * `postingOf` supplies the type, the items and the sums; the number, the date and the names have
 * to be added by whoever shows it.
 */
export type TellerReceipt = {
  receiptNumber: string
  date: string
  memberName: string
  memberNo: string
  transactionType: CashDirection
  /**
   * Components without an amount are left out, so a place in this list does not identify a
   * component.
   */
  items: { title: string; amount: number; subtext?: string }[]
  totalAmount: number
  /** This and `change` only for deposits. */
  cashReceived?: number
  /**
   * 0 when the cash is exact or was not entered.
   */
  change?: number
  operatorName: string
}

/**
 * A missing `status` counts as active in `billOf`.
 */
export type Customer = { id: string; name: string; memberNo: string; status?: string; savings: CoopSavingAccount[] }

/** What a member has to pay and may take out today. */
export type Bill = ReturnType<typeof billOf>

/**
 * `month` is written as year and month: '2026-04' gives the fourth month name and "April 2026".
 * The status decides only over the three savings accounts; the instalment and the withdrawable
 * accounts are looked up regardless of it.
 */
export function billOf(
  { savings, status = 'ACTIVE' }: Pick<Customer, 'savings' | 'status'>,
  loans: CoopLoan[],
  month = getCurrentMonth(),
) {
  // Who has left, or is not yet verified, owes nothing and pays nothing in.
  const isMember = status === 'ACTIVE'
  // Takes the first account of its kind. An account without a category passes, since only an
  // explicit `false` closes one.
  const open = (kind: string) =>
    savings.find((one) => isMember && one.category?.isActive !== false && accountKind(one) === kind)
  const [pokok, wajib, sukarela] = [open('POKOK'), open('WAJIB'), open('SUKARELA')]
  // Of several running loans, what falls due first.
  const [installment] = loans
    .filter(({ status }) => status === 'APPROVED')
    .flatMap((loan) => nextInstallment(loan) ?? [])
    .sort((a, b) => Date.parse(a.dueDate) - Date.parse(b.dueDate))
  // A missing account makes its flags false, so nothing is asked for that has nowhere to go.
  // `owesWajib` and `takesWajib` differ for whoever paid ahead: after 50_000 in January at 20_000
  // a month, February is not owed but can still be paid.
  return {
    isMember,
    pokok,
    wajib,
    sukarela,
    owesPokok: !!pokok && pokok.amount <= 0,
    owesWajib: !!wajib && !isDuePaid(wajib, month),
    /** Also from whoever has paid ahead: some pay more than is due, month after month. */
    takesWajib: !!wajib && !depositThisMonth(wajib, month),
    installment,
    withdrawable: savings.filter(isWithdrawable),
    monthName: `${MONTH_NAMES[Number(month.slice(5)) - 1]} ${month.slice(0, 4)}`,
  }
}

export type Saving = 'pokok' | 'wajib' | 'sukarela'
/**
 * An instalment has no typed amount: it is paid in full, as the bill states it.
 */
export type Component = Saving | 'installment'

/** Amounts are `null` while their field is empty. */
export type CounterForm = {
  /**
   * Switching the mode keeps the ticks and amounts of the other one, so going back loses nothing.
   */
  mode: 'DEPOSIT_AND_BILL' | 'WITHDRAWAL'
  included: Record<Component, boolean>
  amounts: Record<Saving, number | null>
  /**
   * `null` means that the cash was not counted, and is treated as the exact sum.
   */
  cash: number | null
  /**
   * While this is unset or names no withdrawable account, the first one is used.
   */
  withdrawFrom?: string
  withdrawal: number | null
  note: string
}

/**
 * Everything owed starts ticked. With `||` a default amount of 0 is replaced as well, so a ticked
 * deposit starts with an amount above 0.
 */
export const preselection = (bill: Bill): CounterForm => ({
  mode: 'DEPOSIT_AND_BILL',
  included: { pokok: bill.owesPokok, wajib: bill.owesWajib, installment: !!bill.installment, sukarela: false },
  amounts: {
    pokok: bill.pokok?.category?.defaultAmount || 50_000,
    wajib: bill.wajib?.category?.defaultAmount || 20_000,
    sukarela: null,
  },
  cash: null,
  withdrawal: null,
  note: '',
})

/** Changes with everything that `withoutPaid` looks at. */
export const owedIn = ({ owesPokok, takesWajib, installment, sukarela, withdrawable }: Bill) =>
  [owesPokok, takesWajib, installment?.id, sukarela?.amount, ...withdrawable.map(({ amount }) => amount)].join()

/**
 * What was booked meanwhile is not asked for twice: dues and instalments, wherever they were paid, and after a lost answer
 * (`isUnsure`) also the voluntary deposit or the withdrawal, of which only the balance tells. What else was typed stays.
 */
export function withoutPaid(form: CounterForm, before: Bill, now: Bill, isUnsure = false): CounterForm {
  const { pokok, wajib, installment, sukarela } = form.included
  // Looked up in the old bill, because the payment was made from the account that was shown then.
  const account = withdrawalAccount(before, form)
  // An account that is no longer withdrawable counts as 0, which reads as withdrawn if it held
  // anything before.
  const left = now.withdrawable.find(({ id }) => id === account?.id)?.amount ?? 0
  // Any rise counts, whatever its size: from 30_000 to 40_000 the typed amount is cleared.
  const isSaved = isUnsure && (now.sukarela?.amount ?? 0) > (before.sukarela?.amount ?? 0)
  const isWithdrawn = isUnsure && !!account && left < account.amount
  // The instalment is compared by id. After a payment the bill already carries the next one, and a
  // tick left on would collect that too. The compulsory deposit goes by `takesWajib`, so one paid
  // ahead stays ticked until this month has a deposit.
  return {
    ...form,
    included: {
      pokok: pokok && now.owesPokok,
      wajib: wajib && now.takesWajib,
      installment: installment && before.installment?.id === now.installment?.id,
      sukarela: sukarela && !isSaved,
    },
    amounts: isSaved ? { ...form.amounts, sukarela: null } : form.amounts,
    withdrawal: isWithdrawn ? null : form.withdrawal,
  }
}

/** How much of a payment whose answer was lost is in the accounts by now. */
export function bookedOf(form: CounterForm, before: Bill, now: Bill): 'all' | 'some' | 'none' {
  // The ticks that `withoutPaid` takes away are the ones found booked.
  const left = withoutPaid(form, before, now, true)
  // A withdrawal is a single amount, so it cannot be booked in part.
  if (form.mode === 'WITHDRAWAL') return left.withdrawal === form.withdrawal ? 'none' : 'all'
  // With principal and compulsory savings asked for and only the latter booked, `asked` is 2 and
  // `open` is 1, which makes `some`.
  const [asked, open] = [form, left].map(({ included }) => Object.values(included).filter(Boolean).length)
  if (open === asked) return 'none'
  return open ? 'some' : 'all'
}

/** Principal savings come before everything else, and this month's compulsory deposit before a voluntary one. */
export function isLocked(bill: Bill, { included }: CounterForm, component: Component) {
  // A component is locked when there is nothing to pay on it, or while another ticked one depends
  // on it. Owed principal can therefore be unticked only after all the others. A compulsory
  // deposit that is not owed does not hold the voluntary one, nor is it held by it.
  return {
    pokok: !bill.owesPokok || included.wajib || included.installment || included.sukarela,
    wajib: !bill.takesWajib || (bill.owesWajib && included.sukarela),
    installment: !bill.installment,
    sukarela: !bill.sukarela,
  }[component]
}

/**
 * `set` leaves out the ticks and the amounts, so those change only through the steps that also
 * keep the order of payment.
 */
export type CounterStep =
  | { switch: Component }
  | { amountOf: Saving; amount: number | null }
  | { set: Partial<Omit<CounterForm, 'included' | 'amounts'>> }

export function counterReducer(bill: Bill, form: CounterForm, step: CounterStep): CounterForm {
  // A compulsory deposit ticked though not owed has to be carried along; with `owesWajib` alone,
  // adding voluntary savings would untick it.
  const dues = { pokok: bill.owesPokok, wajib: bill.owesWajib || form.included.wajib }
  if ('set' in step) return { ...form, ...step.set }
  if ('amountOf' in step) {
    // Whoever types an amount has the money in hand: it counts, with what must be paid before it.
    const before = step.amountOf === 'sukarela' ? dues : { pokok: dues.pokok }
    // An empty field or a 0 changes no tick. The typed component comes last in the spread, so it
    // ends up ticked even where `before` says false.
    const included = step.amount ? { ...form.included, ...before, [step.amountOf]: true } : form.included
    return { ...form, included, amounts: { ...form.amounts, [step.amountOf]: step.amount } }
  }
  // Returns the same object, so a click on a locked switch changes nothing.
  if (isLocked(bill, form, step.switch)) return form
  if (form.included[step.switch]) {
    // An amount that stayed would look as if it were paid in.
    const amounts = step.switch === 'sukarela' ? { ...form.amounts, sukarela: null } : form.amounts
    return { ...form, amounts, included: { ...form.included, [step.switch]: false } }
  }
  if (step.switch !== 'sukarela') {
    // Ticking the compulsory deposit or the instalment brings owed principal back with it.
    return { ...form, included: { ...form.included, pokok: dues.pokok, [step.switch]: true } }
  }
  // An empty field or a 0 gets 10_000 to start from, so the switch has an effect on the total at
  // once.
  const amounts = { ...form.amounts, sukarela: form.amounts.sukarela || 10_000 }
  return { ...form, amounts, included: { ...form.included, ...dues, sukarela: true } }
}

/** What each component adds to the total. */
function paymentsOf(bill: Bill, { included, amounts }: CounterForm) {
  // Unticked and empty both give 0, so the callers need not tell them apart.
  const of = (saving: Saving) => (included[saving] && amounts[saving]) || 0
  const installment = (included.installment && bill.installment?.amount) || 0
  return { pokok: of('pokok'), wajib: of('wajib'), installment, sukarela: of('sukarela') }
}

/**
 * 100_000 in cash for 70_000 gives 30_000 change. Too little cash, or none entered, gives 0 and
 * not a negative number; `depositProblem` deals with the shortfall.
 */
export function totalOf(bill: Bill, form: CounterForm) {
  const total = Object.values(paymentsOf(bill, form)).reduce((sum, amount) => sum + amount)
  return { total, change: Math.max(0, (form.cash ?? 0) - total) }
}

/**
 * The form, the check and the posting all choose the account here, so they cannot disagree about
 * it. Undefined when nothing is withdrawable.
 */
export const withdrawalAccount = (
  { withdrawable }: Bill,
  { withdrawFrom }: CounterForm,
): CoopSavingAccount | undefined => withdrawable.find(({ id }) => id === withdrawFrom) ?? withdrawable[0]

/** Why the form cannot be posted; the first reason. */
export function problemOf(customer: Customer, bill: Bill, form: CounterForm) {
  if (!customer.id) return 'ID Anggota tidak valid.'
  return form.mode === 'WITHDRAWAL' ? withdrawalProblem(bill, form) : depositProblem(bill, form)
}

function withdrawalProblem(bill: Bill, form: CounterForm) {
  const account = withdrawalAccount(bill, form)
  if (!account) return 'Pilih rekening simpanan yang ingin ditarik.'
  // Catches the empty field as well as 0 and negative amounts.
  if (!form.withdrawal || form.withdrawal < 0) return 'Nominal penarikan harus lebih besar dari 0.'
  if (form.withdrawal <= account.amount) return undefined
  return `Nominal penarikan melebihi saldo tersedia (Maks. ${formatRupiahRounded(account.amount)}).`
}

/**
 * The order matters: the total comes first, then what must be paid before other things, and the
 * cash last, once the sum itself is acceptable.
 */
function depositProblem(bill: Bill, form: CounterForm) {
  const { pokok, wajib, sukarela } = paymentsOf(bill, form)
  const { total } = totalOf(bill, form)
  if (total <= 0) return 'Pilih setidaknya satu komponen setoran simpanan atau cicilan pinjaman.'
  // Holds for every deposit, one with nothing but an instalment included.
  if (bill.owesPokok && pokok <= 0) {
    return 'Simpanan Pokok belum lunas. Silakan sertakan pembayaran Simpanan Pokok terlebih dahulu.'
  }
  // An instalment may be paid while the compulsory deposit is still owed; voluntary savings may
  // not.
  if (sukarela > 0 && bill.owesWajib && wajib <= 0) {
    return 'Setoran Simpanan Sukarela memerlukan pelunasan Simpanan Wajib bulan berjalan.'
  }
  if (form.cash === null || form.cash >= total) return undefined
  return `Uang tunai yang diterima kurang dari total pembayaran (${formatRupiahRounded(total)}).`
}

type Posting = {
  request: UnifiedPaymentRequest
  /** All of the receipt that is known before the answer. */
  receipt: Omit<TellerReceipt, 'receiptNumber' | 'date' | 'operatorName' | 'memberName' | 'memberNo'>
}

/** For a form without a problem. */
export const postingOf = (customer: Customer, bill: Bill, form: CounterForm): Posting =>
  (form.mode === 'WITHDRAWAL' ? withdrawalOf : depositOf)(customer, bill, form)

/**
 * The assertions on the account and the amount rest on `withdrawalProblem` having found nothing. A
 * note of blanks counts as none, and then the default texts are used.
 */
function withdrawalOf({ id: memberId, name }: Customer, bill: Bill, form: CounterForm): Posting {
  const account = withdrawalAccount(bill, form)!
  const [amount, note] = [form.withdrawal!, form.note.trim()]
  const category = account.category?.name || 'Simpanan Sukarela'
  const description = note || `Tarik Tunai ${category} Loket Kasir`
  const subtext = `Sisa Saldo: ${formatRupiahRounded(Math.max(0, account.amount - amount))}`
  return {
    request: {
      memberId,
      savingsTransactions: [{ savingId: account.id, type: 'WITHDRAWAL', amount, description }],
      loanInstallments: [],
      notes: note || `Tarik Tunai Kasir (${name})`,
    },
    receipt: {
      transactionType: 'WITHDRAWAL',
      items: [{ title: `Penarikan: ${category}`, amount, subtext }],
      totalAmount: amount,
    },
  }
}

function depositOf({ id: memberId, name }: Customer, bill: Bill, form: CounterForm): Posting {
  // From here on the amounts decide, not the ticks: a ticked component of 0 reaches neither the
  // request nor the receipt.
  const paid = paymentsOf(bill, form)
  const { installment, monthName } = bill
  // This order is the order of posting, principal first. The month in the compulsory memo is that
  // of the bill.
  const descriptions: [Saving, string][] = [
    ['pokok', 'Setoran Simpanan Pokok Keanggotaan'],
    ['wajib', `${DUES_MEMO} (${monthName})`],
    ['sukarela', 'Setoran Tambahan Simpanan Sukarela'],
  ]
  // Without an instalment its title and due date are built from undefined, but its amount is 0, so
  // the filter drops the row.
  const items = [
    { title: 'Simpanan Pokok', subtext: 'Iuran Pokok Keanggotaan', amount: paid.pokok },
    { title: 'Simpanan Wajib', subtext: `Bulan ${monthName}`, amount: paid.wajib },
    {
      title: `Angsuran Pinjaman #${installment?.no}`,
      subtext: `Jatuh Tempo: ${formatCoopDocDate(installment?.dueDate)}`,
      amount: paid.installment,
    },
    { title: 'Simpanan Sukarela', subtext: 'Tabungan Tambahan', amount: paid.sukarela },
  ].filter(({ amount }) => amount > 0)
  // Summed from the rows that are printed, so the receipt adds up by itself.
  const totalAmount = sumOf(items)
  return {
    request: {
      memberId,
      savingsTransactions: descriptions
        .filter(([saving]) => paid[saving] > 0)
        .map(([saving, description]) => ({
          savingId: bill[saving]!.id,
          type: 'DEPOSIT',
          amount: paid[saving],
          description,
        })),
      loanInstallments:
        installment && paid.installment ? [{ installmentId: installment.id, installmentNo: installment.no }] : [],
      notes: `Transaksi Terpadu Loket (${name})`,
    },
    receipt: {
      transactionType: 'DEPOSIT',
      items,
      totalAmount,
      cashReceived: form.cash || totalAmount,
      change: totalOf(bill, form).change,
    },
  }
}
