/*
 * Books money paid out, money received and transfers between cash and bank accounts, each as one
 * debit and one credit of the same amount. The three `post` actions turn their bodies into a
 * common draft, which `create` checks, numbers, posts to the ledger and then stores. A voucher's
 * number is also its journal reference, and by it a deletion finds the entry to reverse. The
 * deleted voucher stays in the store, marked. Seeded vouchers get their journal rows through the
 * same `entryOf` as those booked by hand.
 */
import {
  isCashOrBank,
  isPaidOut,
  type CashBankTab,
  type CashVoucher,
} from '../../../src/cooperative/accounting/rules.ts'
import { action, found, Refusal, text, type Action, type Answer, type Call, type Family } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import { today } from '../../engine/clock.ts'
import { paged } from '../../engine/resource.ts'
import type { Row, Seed } from '../../engine/store.ts'
import { ACCOUNTS } from '../chart.ts'
import { balanceOf, booksOf, credit, debit, entry, post, reverse, sumsOf, type Reader } from '../ledger.ts'
import { rupiah } from '../members/accounts.ts'
import { accountAt, bookkeepers, bookReaders, pastDay, seededMonths } from './common.ts'

const kind = 'cooperative/cash-voucher'
type Voucher = Row<typeof kind>

const prefixes = { EXPENSE: 'BKK', DEPOSIT: 'BKM', TRANSFER: 'TRF' }
const paths = { EXPENSE: 'cooperative/expenses', DEPOSIT: 'cooperative/deposits', TRANSFER: 'cooperative/transfers' }

/**
 * What a voucher is before `numbered` gives it its number, which is also its id.
 */
type Draft = Omit<Voucher, 'id' | 'voucherNumber' | 'isDeleted'>

/** `BKK-202612-0001`, counted anew each month. */
function numbered(draft: Draft, others: Voucher[]): Voucher {
  const start = `${prefixes[draft.kind]}-${draft.date.slice(0, 7).replace('-', '')}-`
  // `create` passes the deleted vouchers too, and they must count: after three in a month, one of
  // them deleted, the next is 0004. Leaving that one out would give 0003 again, which `post`
  // refuses as already booked.
  const count = others.filter(({ voucherNumber }) => voucherNumber.startsWith(start)).length
  const voucherNumber = start + String(count + 1).padStart(4, '0')
  return { ...draft, id: voucherNumber, voucherNumber, isDeleted: false }
}

const entryOf = (voucher: Voucher) =>
  entry(
    voucher.voucherNumber,
    voucher.date,
    [debit(voucher.debitCode, voucher.amount), credit(voucher.creditCode, voucher.amount)],
    `[${prefixes[voucher.kind]}] ${voucher.description}`,
  )

/**
 * Translates debit and credit into the words of each form. An expense debits its category and
 * credits the money account, a deposit does the reverse, and a transfer shows just its two
 * accounts.
 */
function show(
  records: Reader,
  { kind: sort, debitCode, creditCode, party, isDeleted: _isDeleted, ...shared }: Voucher,
): CashVoucher {
  const nameOf = (code: string) => accountAt(records, code)?.name ?? ''
  // Any code but that of the cash account is shown as a bank transfer.
  const channelOf = (code: string) => (code === ACCOUNTS.cash ? 'CASH' : 'BANK_TRANSFER')
  if (sort === 'TRANSFER') return { ...shared, fromAccountCode: creditCode, toAccountCode: debitCode }
  return sort === 'EXPENSE'
    ? {
        ...shared,
        categoryCode: debitCode,
        categoryName: nameOf(debitCode),
        paymentMethod: channelOf(creditCode),
        payee: party,
      }
    : {
        ...shared,
        accountCode: creditCode,
        accountName: nameOf(creditCode),
        receivedVia: channelOf(debitCode),
        payer: party,
      }
}

/** No supplier is paid more than is owed, and of a distributed profit nobody more than their share. */
function checkDebt({ records }: Call, { kind: sort, debitCode, amount }: Draft) {
  const account = accountAt(records, debitCode)
  if (sort !== 'EXPENSE' || account?.type !== 'LIABILITY') return
  // Worked out from the whole ledger, closing entries included. With 500,000 left, a payment of
  // 500,000 passes and one of 600,000 is refused.
  const left = balanceOf(account, sumsOf(booksOf(records)).get(debitCode))
  if (amount > left) throw new Refusal(409, `${account.name} tinggal ${rupiah(left)}.`)
}

function create(call: Call, draft: Draft): Answer {
  if (draft.amount < 1) throw new Refusal(422, 'Nominal harus lebih besar dari Rp 0.')
  checkDebt(call, draft)
  // The day goes through `pastDay` before the numbering, since the number carries its month.
  const voucher = numbered({ ...draft, date: pastDay(call, draft.date) }, call.records.find(kind))
  const { reference, date, lines, description } = entryOf(voucher)
  // Comes before the voucher is stored: if `post` refuses an unknown account or a closed year, no
  // voucher is left without its entry.
  post(call, reference, date, lines, description)
  call.records.put(kind, voucher)
  return { data: show(call.records, voucher), message: `Voucher ${reference} berhasil dibukukan.` }
}

/**
 * A code that is not in the chart passes here, and `post` refuses it later with a message of its
 * own.
 */
function suited({ records }: Call, code: string, suits: (account: Row<'cooperative/account'>) => boolean) {
  const account = accountAt(records, code)
  if (account && !suits(account)) throw new Refusal(422, `Akun ${code} tidak dapat dipakai untuk transaksi ini.`)
  return code
}

/**
 * Unlike `suited`, this refuses an unknown code at once, as it has no type to compare.
 */
function cashOrBank({ records }: Call, code: string) {
  const account = accountAt(records, code)
  if (account?.type !== 'ASSET' || !isCashOrBank(account))
    throw new Refusal(422, `Akun ${code} bukan rekening kas atau bank.`)
  return code
}

const listAndRemoval = (sort: CashBankTab): Action[] => [
  {
    method: 'get',
    path: paths[sort],
    who: bookReaders,
    run: ({ records, query }) => {
      const wanted = text(query.search).trim().toLowerCase()
      // An empty search matches all vouchers. The newest day comes first, and within a day the
      // highest number.
      const rows = records
        .find(kind, { kind: sort, isDeleted: false })
        .filter(({ voucherNumber, description, party }) =>
          `${voucherNumber} ${description} ${party}`.toLowerCase().includes(wanted),
        )
        .sort((a, b) => (b.date + b.id).localeCompare(a.date + a.id))
      const { data: items, pagination } = paged(query, rows, (voucher) => show(records, voucher))
      return { data: { items, pagination } }
    },
  },
  {
    method: 'delete',
    path: `${paths[sort]}/:id`,
    who: bookkeepers,
    run: (call) => {
      // The kind is part of the search, so one kind's path cannot delete another's voucher, and a
      // deleted one is not found a second time.
      const voucher = found(call.records.find(kind, { id: call.id, kind: sort, isDeleted: false })[0])
      // On its own day: no month's report keeps a booking that never was.
      reverse(call, voucher.voucherNumber, `Pembatalan ${voucher.voucherNumber}`, voucher.date)
      // Reached only once the reversal is booked. If the day lies in a closed year, `post` throws
      // and the voucher stays in the list.
      call.records.put(kind, { ...voucher, isDeleted: true })
      return { data: null }
    },
  },
]

const booking = {
  date: required(is.date, 'Tanggal wajib diisi.'),
  amount: required(is.number, 'Nominal wajib diisi.'),
  description: is.text.transform(text),
}
const account = required(is.text, 'Akun wajib dipilih.')
/**
 * The handlers receive an account code, 1010 or 1011, and not the word that was sent.
 */
const channel = required(is.oneOf('CASH', 'BANK_TRANSFER')).transform((via) =>
  via === 'CASH' ? ACCOUNTS.cash : ACCOUNTS.bank,
)

type Monthly = [
  day: string,
  CashBankTab,
  debited: string,
  credited: string,
  amount: number,
  about: string,
  party: string,
]

/**
 * Each row comes back every month, and its days must rise from top to bottom: the seed numbers
 * them in this order and then cuts off the days to come.
 */
const monthly: Monthly[] = [
  ['03', 'DEPOSIT', '1011', '4030', 3_500_000, 'Sewa kios kantin', 'Paguyuban Kantin Sekolah'],
  ['05', 'EXPENSE', '5021', '1010', 420_000, 'Token listrik toko dan kantor', 'Loket listrik'],
  ['08', 'EXPENSE', '5022', '1011', 330_000, 'Langganan internet', 'Penyedia internet'],
  ['12', 'EXPENSE', '5024', '1010', 145_000, 'Kertas struk dan alat tulis', 'Toko ATK Berkah'],
  ['20', 'TRANSFER', '1011', '1010', 1_500_000, 'Setor uang tunai ke bank', ''],
  ['25', 'DEPOSIT', '1011', '4040', 86_000, 'Jasa giro', 'Bank'],
]

const seed: Seed<typeof kind> = () => {
  const made: Voucher[] = []
  for (const [place, month] of seededMonths().entries()) {
    for (const [day, sort, debitCode, creditCode, usual, description, party] of monthly) {
      // Expenses vary in a cycle of five months. At place 7 the remainder is 2, so 420,000 becomes
      // 435,000.
      const amount = usual + (sort === 'EXPENSE' ? (place % 5) * 7500 : 0)
      // Pushed one by one, because `numbered` counts what `made` holds already: the expenses of
      // the 5th, 8th and 12th become 0001, 0002 and 0003.
      made.push(
        numbered({ kind: sort, date: `${month}-${day}`, debitCode, creditCode, amount, description, party }, made),
      )
    }
  }
  const now = today()
  // Within a month the dropped vouchers have the highest numbers, so no gap arises and the next
  // count gives a free number.
  return made.filter(({ date }) => date <= now)
}

export const cashVouchers: Family = {
  actions: [
    ...(['EXPENSE', 'DEPOSIT', 'TRANSFER'] as const).flatMap(listAndRemoval),
    action({
      method: 'post',
      path: paths.EXPENSE,
      who: bookkeepers,
      body: { ...booking, categoryCode: account, paymentMethod: channel, payee: is.text },
      run: (call) => {
        const { categoryCode, paymentMethod: creditCode, payee, ...rest } = call.body
        return create(call, {
          ...rest,
          kind: 'EXPENSE',
          debitCode: suited(call, categoryCode, isPaidOut),
          creditCode,
          party: text(payee),
        })
      },
    }),
    action({
      method: 'post',
      path: paths.DEPOSIT,
      who: bookkeepers,
      body: { ...booking, accountCode: account, receivedVia: channel, payer: is.text },
      run: (call) => {
        const { accountCode, receivedVia: debitCode, payer, ...rest } = call.body
        // Only revenue and equity can be credited here, so a deposit cannot raise a debt or lower
        // another asset.
        const creditCode = suited(call, accountCode, ({ type }) => type === 'REVENUE' || type === 'EQUITY')
        return create(call, { ...rest, kind: 'DEPOSIT', debitCode, creditCode, party: text(payer) })
      },
    }),
    action({
      method: 'post',
      path: paths.TRANSFER,
      who: bookkeepers,
      body: { ...booking, fromAccountCode: account, toAccountCode: account },
      run: (call) => {
        const { fromAccountCode: from, toAccountCode: to, ...rest } = call.body
        // With the same account on both sides the entry would balance and yet move nothing.
        if (from === to) throw new Refusal(422, 'Rekening sumber dan rekening tujuan tidak boleh sama')
        return create(call, {
          ...rest,
          kind: 'TRANSFER',
          debitCode: cashOrBank(call, to),
          creditCode: cashOrBank(call, from),
          party: '',
        })
      },
    }),
  ],
  seeds: { cakrawala: { [kind]: seed } },
  addsToSeeds: { cakrawala: { 'cooperative/journal': (school) => school.find(kind).map(entryOf) } },
}
