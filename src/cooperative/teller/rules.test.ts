/*
 * Checks the counter's rules from the bill through the form to the posted request and its receipt,
 * with plain data and no rendering. `serve` makes a bill, runs the given steps over the
 * preselected form and returns the three arguments that `problemOf` and `postingOf` take. The
 * tests near the end compare a bill from before a payment with one from after it, which is how a
 * lost answer is settled. Each bill is made for a fixed month, so the outcome does not hang on the
 * day of the run.
 */
import { expect, test } from 'vitest'

import { account, loan, member } from '@/cooperative/members/fixtures'
import { obligationsOf } from '@/cooperative/savings/rules'

import {
  billOf,
  bookedOf,
  counterReducer,
  owedIn,
  postingOf,
  preselection,
  problemOf,
  withoutPaid,
  type CounterStep,
} from './rules'

/**
 * Owes the principal and the compulsory deposit of April 2026, so the preselected form starts at
 * 50_000 + 20_000 = 70_000. The 30_000 of voluntary savings is the balance that the withdrawal
 * tests measure against.
 */
const newcomer = member({ savings: [account('POKOK'), account('WAJIB'), account('SUKARELA', 30_000)] })
/**
 * The newest instalment comes first and the earliest is paid, so the next one due is `second`,
 * neither the head nor the tail of the list.
 */
const running = loan({
  installments: [
    { id: 'third', amount: 7000, dueDate: '2026-05-05', status: 'UNPAID' },
    { id: 'second', amount: 7000, dueDate: '2026-04-05', status: 'UNPAID' },
    { id: 'first', amount: 7000, dueDate: '2026-03-05', status: 'PAID' },
  ],
})

/**
 * The default loan is already paid, which keeps an instalment out of the bill unless a test passes
 * a running loan.
 */
function serve(steps: CounterStep[], loans = [loan({ status: 'PAID' })]) {
  const bill = billOf(newcomer, loans, '2026-04')
  const form = steps.reduce((now, step) => counterReducer(bill, now, step), preselection(bill))
  // `as const` keeps this a tuple, so that it can be spread into functions with three parameters.
  return [newcomer, bill, form] as const
}

// The newer loan is passed first but falls due on 1 May, after 5 April: the due date decides, not
// the order of the loans.
test('of two running loans the counter bills what falls due first', () => {
  const newer = loan({ installments: [{ id: 'newer', amount: 9000, dueDate: '2026-05-01', status: 'UNPAID' }] })
  expect(billOf(newcomer, [newer, running], '2026-04').installment).toMatchObject({ id: 'second' })
})

// The first deposit is made at 17:30 UTC on 31 March, which is already 1 April seven hours further
// east. The second has the right month in the wrong year, and the last two are told apart from a
// real deposit by their description alone.
test.each([
  ['2026-03-31T17:30:00Z', 'Setoran', false], // April at the school
  ['2025-04-10T03:00:00Z', 'Setoran', true],
  ['2026-04-10T03:00:00Z', 'Setoran [DIBATALKAN]', true],
  ['2026-04-10T03:00:00Z', '[KOREKSI/REVERSAL] Salah', true],
])('after a deposit of %s, "%s", April is owed: %s', (date, description, isOwed) => {
  // There is no principal account here, and without one no principal can be owed.
  const savings = [account('WAJIB', 1, {}, [{ type: 'DEPOSIT', amount: 20_000, date, description }])]
  expect(billOf({ savings }, [], '2026-04')).toMatchObject({ owesWajib: isOwed, owesPokok: false })
})

// The dues are 20_000 a month, so 480_000 is 24 times that and could be either. A second deposit
// of 40_000 covers two months, its own and the next.
test.each([
  [[480_000], '', true], // an opening balance, or dues: nothing says which
  [[480_000, 40_000], '', false],
  [[480_000], 'Setoran Simpanan Wajib (Februari 2026)', false], // paid here for the whole year
])('after %j of unknown origin, "%s", the month after the last of them is owed: %s', (amounts, description, isOwed) => {
  // One amount is dated February and the month asked about is March; two are dated February and
  // March, and the month is April.
  const dateOf = (place: number) => `2026-0${place + 2}-10`
  const transactions = amounts.map((amount, place) => ({ type: 'DEPOSIT', amount, description, date: dateOf(place) }))
  // Reversed, the deposits stand newest first, while the table reads oldest first.
  const savings = [account('WAJIB', 1, { defaultAmount: 20_000 }, transactions.reverse())]
  const month = `2026-0${amounts.length + 2}`
  expect(billOf({ savings }, [], month).owesWajib).toBe(isOwed)
  // The same savings must give the same verdict in the overview of obligations, or a member would
  // be told two different things.
  expect(obligationsOf(savings, month)).toMatchObject([{ isPaid: !isOwed, isFullYearPaid: !!description }])
})

// 50_000 in January at 20_000 a month covers February, so nothing is ticked at first. Once ticked
// by hand, the deposit must survive a voluntary amount typed after it.
test('who pays more than is due is not billed the month after, and may pay then, too', () => {
  const paid = { type: 'DEPOSIT', amount: 50_000, date: '2026-01-10', isCash: true }
  const savings = [account('WAJIB', 50_000, { defaultAmount: 20_000 }, [paid])]
  const bill = billOf({ savings }, [], '2026-02')
  const form = preselection(bill)
  const asked = counterReducer(bill, form, { switch: 'wajib' })
  const more = counterReducer(bill, asked, { amountOf: 'sukarela', amount: 5000 })
  expect([form, asked, more].map(({ included }) => included.wajib)).toEqual([false, true, true])
  const transactions = [{ ...paid, date: '2026-02-10' }, paid]
  // February was not owed either before or after this second deposit. What changes is
  // `takesWajib`, and without it in `owedIn` the booking would go unnoticed.
  const booked = billOf({ savings: [{ ...savings[0]!, transactions }] }, [], '2026-02')
  expect([owedIn(bill) === owedIn(booked), bookedOf(asked, bill, booked)]).toEqual([false, 'all'])
})

// Principal and compulsory savings start ticked. In the first row the principal is locked by the
// compulsory deposit, so the click does nothing; once that is off, it can go too. The later rows
// tick one component and expect what must be paid before it to come back along with it.
test.each<[CounterStep[], string]>([
  [[{ switch: 'pokok' }], 'pokok wajib'],
  [[{ switch: 'wajib' }, { switch: 'pokok' }], ''],
  [[{ switch: 'wajib' }, { switch: 'pokok' }, { switch: 'wajib' }], 'pokok wajib'],
  [[{ switch: 'wajib' }, { switch: 'pokok' }, { switch: 'sukarela' }, { switch: 'wajib' }], 'pokok wajib sukarela'],
  [[{ switch: 'wajib' }, { switch: 'pokok' }, { amountOf: 'sukarela', amount: 5 }], 'pokok wajib sukarela'],
  [[{ switch: 'wajib' }, { switch: 'pokok' }, { amountOf: 'wajib', amount: 5 }], 'pokok wajib'],
])('%j leaves "%s" included', (steps, included) => {
  const on = Object.entries(serve(steps)[2].included).filter(([, isOn]) => isOn)
  expect(on.map(([name]) => name).join(' ')).toBe(included)
})

test('a voluntary amount that is switched off again is gone from its field', () => {
  const steps: CounterStep[] = [{ amountOf: 'sukarela', amount: 75_000 }, { switch: 'sukarela' }]
  expect(serve(steps)[2].amounts.sukarela).toBeNull()
})

// An emptied or zero amount leaves its component ticked but adds nothing to the total. So the
// second row still totals 20_000 and gets past the first check, and the third totals 60_000 with
// the compulsory deposit missing.
test.each<[CounterStep[], RegExp]>([
  [[{ switch: 'wajib' }, { switch: 'pokok' }], /^Pilih setidaknya satu/],
  [[{ amountOf: 'pokok', amount: null }], /^Simpanan Pokok belum lunas/],
  [[{ switch: 'sukarela' }, { amountOf: 'wajib', amount: 0 }], /^Setoran Simpanan Sukarela memerlukan/],
  [[{ set: { cash: 69_999 } }], /kurang dari total pembayaran \(Rp 70.000\)/],
  [[{ set: { mode: 'WITHDRAWAL' } }], /lebih besar dari 0/],
  [[{ set: { mode: 'WITHDRAWAL', withdrawal: 30_001 } }], /\(Maks. Rp 30.000\)/],
])('%j is refused', (steps, problem) => expect(problemOf(...serve(steps))).toMatch(problem))

// Nothing is entered for the cash, so the receipt takes the exact sum: 50_000 + 20_000 + 7000 +
// 10_000 = 87_000, with no change.
test('a deposit names the next instalment by its place in the schedule, between the savings on the receipt', () => {
  const { request, receipt } = postingOf(...serve([{ switch: 'sukarela' }], [running]))
  expect(request.savingsTransactions.map(({ amount, description }) => [amount, description])).toEqual([
    [50_000, 'Setoran Simpanan Pokok Keanggotaan'],
    [20_000, 'Setoran Simpanan Wajib (April 2026)'],
    [10_000, 'Setoran Tambahan Simpanan Sukarela'],
  ])
  expect(request.loanInstallments).toEqual([{ installmentId: 'second', installmentNo: 2 }])
  expect(receipt.items[2]).toEqual({
    title: 'Angsuran Pinjaman #2',
    subtext: 'Jatuh Tempo: 05 April 2026',
    amount: 7000,
  })
  expect(receipt).toMatchObject({ totalAmount: 87_000, cashReceived: 87_000, change: 0 })
})

// The running loan's instalment and the dues are still ticked in this form; the mode keeps them
// out of the request.
test('the whole balance may be withdrawn, and nothing else is posted with it', () => {
  const counter = serve([{ set: { mode: 'WITHDRAWAL', withdrawal: 30_000 } }], [running])
  const { request, receipt } = postingOf(...counter)
  expect(problemOf(...counter)).toBeUndefined()
  expect(request).toMatchObject({
    savingsTransactions: [{ savingId: 'sukarela', type: 'WITHDRAWAL' }],
    loanInstallments: [],
  })
  expect(receipt.items[0]!.subtext).toBe('Sisa Saldo: Rp 0')
})

// An inactive member has no open account in the bill, so the voluntary switch is locked and the
// total stays 0. The withdrawable accounts are listed whatever the status.
test('who has left is billed nothing, and can fetch what is left', () => {
  const former = { ...newcomer, status: 'INACTIVE' }
  const bill = billOf(former, [], '2026-04')
  const form = counterReducer(bill, preselection(bill), { switch: 'sukarela' })
  expect(problemOf(former, bill, form)).toMatch(/^Pilih setidaknya satu/)
  expect(problemOf(former, bill, { ...form, mode: 'WITHDRAWAL', withdrawal: 30_000 })).toBeUndefined()
})

// The balance was 30_000. A rise to 40_000 clears the voluntary amount and keeps the withdrawal; a
// fall to 25_000 does the reverse.
test.each([
  [40_000, [null, 5000]],
  [25_000, [10_000, null]],
])('after a lost answer, a balance of %i shows what was booked: it is not asked for again', (balance, left) => {
  const [, before, form] = serve([{ amountOf: 'sukarela', amount: 10_000 }, { set: { withdrawal: 5000 } }])
  const now = billOf({ savings: [account('POKOK'), account('WAJIB'), account('SUKARELA', balance)] }, [], '2026-04')
  const { amounts, withdrawal, included } = withoutPaid(form, before, now, true)
  expect([amounts.sukarela, withdrawal]).toEqual(left)
  expect(included.sukarela).toBe(amounts.sukarela !== null)
  // What others have booked is no answer to what is typed here.
  expect(withoutPaid(form, before, now)).toMatchObject({ amounts: { sukarela: 10_000 }, withdrawal: 5000 })
})

/**
 * A compulsory deposit within April, enough to settle that component in the later bill.
 */
const paid = [{ type: 'DEPOSIT', amount: 20_000, date: '2026-04-10T03:00:00Z', description: 'Setoran' }]

// The untouched form asks for two things, principal and compulsory savings. With one of them still
// open it is `some`, with none open `all`. For a withdrawal the paid dues do not count: the
// balance has to fall below 30_000.
test.each<[CounterStep[], number, number, string]>([
  [[], 0, 30_000, 'some'], // the compulsory one alone may have come from another counter
  [[], 50_000, 30_000, 'all'],
  [[{ set: { mode: 'WITHDRAWAL', withdrawal: 5000 } }], 50_000, 30_000, 'none'],
  [[{ set: { mode: 'WITHDRAWAL', withdrawal: 5000 } }], 0, 25_000, 'all'],
])(
  'after %j, with %i of principal and %i of voluntary savings, %s of it is booked',
  (steps, pokok, sukarela, booked) => {
    const [, before, form] = serve(steps)
    const savings = [account('POKOK', pokok), account('WAJIB', 20_000, {}, paid), account('SUKARELA', sukarela)]
    expect(bookedOf(form, before, billOf({ savings }, [], '2026-04'))).toBe(booked)
  },
)
