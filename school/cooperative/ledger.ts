// The cooperative's one ledger. Whatever moves money calls `post`; balances and reports are worked out from its lines.
import { Refusal, type Call } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'

export type Line = { accountCode: string; debit: number; credit: number }

export type Entry = {
  /** The same as its reference: nothing is booked twice. */
  id: string
  /** Its prefix tells the source: `SAV-`, `SAV-INIT-`, `LN-DISB-`, `LN-REP-`, `POS-`, `BKK-`, `BKM-`, `TRF-`, `AJP-`. */
  reference: string
  /** The school's day. */
  date: string
  description: string
  lines: Line[]
}

export type Reader = Pick<Records, 'get' | 'find'>
type Poster = Pick<Call, 'records' | 'announce'>

export const debit = (accountCode: string, amount: number): Line => ({ accountCode, debit: amount, credit: 0 })
export const credit = (accountCode: string, amount: number): Line => ({ accountCode, debit: 0, credit: amount })

/** Sums are taken in hundredths, where they are exact. */
export const cents = (amount: number) => Math.round(amount * 100)

/** An entry as it is kept, without its lines of nothing. Seeds add such rows to `cooperative/journal`. */
export function entry(reference: string, date: string, lines: Line[], description: string): Entry {
  const kept = lines.filter((line) => line.debit !== 0 || line.credit !== 0)
  const isAmount = (amount: number) => amount >= 0 && Number.isSafeInteger(cents(amount))
  if (!kept.every((line) => isAmount(line.debit) && isAmount(line.credit))) {
    throw new Refusal(422, 'Nominal jurnal harus berupa angka dan tidak boleh negatif.')
  }
  const difference = kept.reduce((sum, line) => sum + cents(line.debit) - cents(line.credit), 0) / 100
  if (difference) {
    const amount = Math.abs(difference).toLocaleString('id-ID')
    throw new Refusal(422, `Jurnal tidak seimbang: debit dan kredit berselisih Rp ${amount}.`)
  }
  return { id: reference, reference, date: date.slice(0, 10), description, lines: kept }
}

/** The closed year in which a day lies. */
export const closedYearOf = (records: Reader, date: string) =>
  records
    .find('cooperative/shu-period')
    .find(({ status, startDate, endDate }) => status !== 'DRAFT' && startDate.slice(0, 10) <= date && date <= endDate)

/** Refuses a day that lies in a year whose books are closed. */
export function checkOpen(records: Reader, date: string) {
  const closed = closedYearOf(records, date)
  if (closed) throw new Refusal(409, `Tahun Buku ${closed.year} sudah ditutup dan tidak dapat menerima jurnal.`)
}

/** Books an entry, or refuses it whole. One without any amount books nothing. */
export function post({ records, announce }: Poster, reference: string, date: string, lines: Line[], description = '') {
  const made = entry(reference, date, lines, description)
  if (!made.lines.length) return made
  for (const { accountCode } of made.lines) {
    const [account] = records.find('cooperative/account', { code: accountCode })
    if (!account) throw new Refusal(422, `Akun ${accountCode} tidak ada dalam bagan akun. Lengkapi dulu bagan akunnya.`)
    if (account.isHeader) throw new Refusal(422, `Akun ${accountCode} adalah akun induk dan tidak dapat dijurnal.`)
  }
  checkOpen(records, made.date)
  if (records.get('cooperative/journal', reference)) throw new Refusal(409, `Jurnal ${reference} sudah dibukukan.`)
  records.put('cooperative/journal', made)
  announce('coop_accounting_update')
  return made
}

/** How a reversal's reference begins, before that of the entry which it takes back. */
export const REVERSED = 'AJP-BATAL-'

/** Books the opposite of an entry, once. Both stay in the books. */
export function reverse(call: Poster, reference: string, description: string, date = today()) {
  const lines = call.records.get('cooperative/journal', reference)?.lines ?? []
  const opposite = lines.map((line) => ({ ...line, debit: line.credit, credit: line.debit }))
  return post(call, REVERSED + reference, date, opposite, `[AJP] ${description}`)
}

/** Both days belong to it. An end that is not given is open. */
export type Span = { from?: string; to?: string }

export const within =
  ({ from = '', to = '9999' }: Span) =>
  ({ date }: { date: string }) =>
    from <= date && date <= to

/** The journal, and the entries that closed a year. Reports walk them as they are: a copy costs as much as the sums. */
export const booksOf = (records: Reader) => [records.find('cooperative/journal'), records.find('cooperative/closing')]

/** All entries in one list. */
export const entriesOf = (records: Reader, span: Span = {}) =>
  booksOf(records).flatMap((book) => book.filter(within(span)))

type Sums = { debit: number; credit: number; count: number }

/** What these books' entries of these days have booked to each account, by its code. */
export function sumsOf(books: Entry[][], span: Span = {}) {
  const sums = new Map<string, Sums>()
  const isWanted = within(span)
  for (const book of books) {
    for (const booked of book) {
      if (!isWanted(booked)) continue
      for (const line of booked.lines) {
        if (!sums.has(line.accountCode)) sums.set(line.accountCode, { debit: 0, credit: 0, count: 0 })
        const own = sums.get(line.accountCode)!
        own.debit = (cents(own.debit) + cents(line.debit)) / 100
        own.credit = (cents(own.credit) + cents(line.credit)) / 100
        own.count += 1
      }
    }
  }
  return sums
}

/** What stands on an account. Assets and expenses grow by debits, all others by credits. */
export const balanceOf = ({ type }: { type: string }, sums: Omit<Sums, 'count'> = { debit: 0, credit: 0 }) =>
  (type === 'ASSET' || type === 'EXPENSE'
    ? cents(sums.debit) - cents(sums.credit)
    : cents(sums.credit) - cents(sums.debit)) / 100
