// Members' savings accounts, for every family that moves money in them.
import { duesBegan, duesPaid, isMonthPaid } from '../../../src/cooperative/savings/rules.ts'
import { found, Refusal, type Call } from '../../engine/action.ts'
import type { Records, Row } from '../../engine/store.ts'
import { dayAt } from './access.ts'
import { book, movementEntry } from './journal.ts'

type Reader = Pick<Records, 'get' | 'find'>
export type Member = Row<'cooperative/members'>
export type Account = Row<'cooperative/savings'>
export type Movement = Row<'cooperative/saving-transactions'>

export const isMoneyIn = ({ type }: Pick<Movement, 'type'>) => type === 'DEPOSIT' || type === 'INTEREST'
/** Begins the id of the one movement with which an account was opened. */
export const OPENING = 'awal-'
export const rupiah = (amount: number) => `Rp ${amount.toLocaleString('id-ID')}`

/** Oldest first. */
export const movementsOf = (records: Reader, savingId: string) =>
  records.find('cooperative/saving-transactions', { savingId })

export const balanceOf = (records: Reader, savingId: string) =>
  movementsOf(records, savingId).reduce((sum, one) => sum + (isMoneyIn(one) ? one.amount : -one.amount), 0)

export const accountsOf = (records: Reader, memberId: string) => records.find('cooperative/savings', { memberId })

/** A member's account of one category, named by its code: `SUKARELA`. */
export const accountOf = (records: Reader, memberId: string, type: string) =>
  records.find('cooperative/savings', { memberId, type })[0]

export const categoryOf = (records: Reader, { categoryId }: Account) =>
  found(records.get('cooperative/saving-categories', categoryId))

export const newAccount = (member: Member, { id, code }: Row<'cooperative/saving-categories'>): Account => ({
  id: `${member.id}-${id}`,
  memberId: member.id,
  categoryId: id,
  type: code,
  accountNumber: `${code}-${member.memberNo}`,
})

/** Gives a member the accounts of these categories, of all active ones unless told, as far as they are missing. */
export function openAccounts(
  records: Records,
  member: Member,
  categories = records.find('cooperative/saving-categories', { isActive: true }),
) {
  for (const category of categories) {
    const account = newAccount(member, category)
    if (!records.get('cooperative/savings', account.id)) records.put('cooperative/savings', account)
  }
}

/** Whether a month's due of a compulsory kind is paid. */
export function isPaidFor(call: Pick<Call, 'records' | 'shared'>, account: Account, month: string) {
  const { records } = call
  const movements = movementsOf(records, account.id)
  const monthOf = (date?: string) => dayAt(call, date).slice(0, 7)
  const deposits = duesPaid(movements).map(({ amount, date }) => ({ amount, month: monthOf(date) }))
  const began = duesBegan(movements, records.get('cooperative/members', account.memberId)?.createdAt)
  return isMonthPaid(deposits, month, categoryOf(records, account).defaultAmount, monthOf(began))
}

type Move = Pick<Movement, 'type' | 'amount' | 'description'>

/** Writes a movement without an entry in the journal: for a caller whose own entry covers it, such as a sale's. */
export function noteMovement(
  records: Records,
  account: Account,
  move: Move & Partial<Pick<Movement, 'date' | 'isCash'>>,
) {
  if (!Number.isSafeInteger(move.amount) || move.amount <= 0) {
    throw new Refusal(422, 'Nominal harus berupa Rupiah utuh dan lebih besar dari 0.')
  }
  const balance = balanceOf(records, account.id)
  if (!isMoneyIn(move) && move.amount > balance) {
    throw new Refusal(409, `Saldo tidak mencukupi. Saldo saat ini: ${rupiah(balance)}`)
  }
  const date = new Date().toISOString()
  const movement: Movement = { id: crypto.randomUUID(), savingId: account.id, date, isCash: false, ...move }
  records.put('cooperative/saving-transactions', movement)
  return movement
}

/** Cash paid in or out, with its entry in the journal. */
export function moveCash(call: Call, account: Account, move: Move) {
  const movement = noteMovement(call.records, account, { ...move, isCash: true })
  book(call, movementEntry(call.records, movement))
  return movement
}

export const newestFirst = <Dated extends { date: string }>(rows: Dated[]) =>
  rows.toReversed().sort((a, b) => Date.parse(b.date) - Date.parse(a.date))

export const showMovement = ({ id, type, amount, date, description, isCash }: Movement) => {
  return { id, type, amount, date, description, isCash }
}

export function showAccount(records: Reader, account: Account, { withMovements = true } = {}) {
  const { id, name, memberNo, type, siswaId, guruId, status, createdAt } = found(
    records.get('cooperative/members', account.memberId),
  )
  return {
    ...account,
    member: { id, name, memberNo, type, siswaId, guruId, status, createdAt },
    category: categoryOf(records, account),
    amount: balanceOf(records, account.id),
    ...(withMovements && { transactions: newestFirst(movementsOf(records, account.id)).map(showMovement) }),
  }
}
