// What the families of the books share.
import { addMonths, isDay } from '../../../src/core/days.ts'
import { Refusal, type Call } from '../../engine/action.ts'
import { is, required } from '../../engine/body.ts'
import { today } from '../../engine/clock.ts'
import type { Account } from '../chart.ts'
import { cents, closedYearOf, type Reader } from '../ledger.ts'
import { dayAt } from '../members/access.ts'

export const bookkeepers = 'cooperative.accounting.manage'

export const bookReaders = [
  bookkeepers,
  'cooperative.reports.view.financial',
  'cooperative.reports.view.daily',
  'cooperative.reports.view.monthly',
]

export const sum = (amounts: number[]) => amounts.reduce((total, amount) => total + cents(amount), 0) / 100

/** In the order of their codes. */
export const chartOf = (records: Reader) =>
  records.find('cooperative/account').sort((a, b) => a.code.localeCompare(b.code))

export const accountAt = (records: Reader, code: string) => records.find('cooperative/account', { code })[0]

/** The cash box, the bank and the cooperative's further accounts of the kind, but no `Kasbon` and no `Meja Kasir`. */
export const holdsMoney = ({ code, name, type }: Account) =>
  type === 'ASSET' && !code.startsWith('15') && (code.startsWith('101') || /\b(kas|bank)\b/i.test(name))

/** The day of a date that has come, with or without a time. */
export function pastDay(call: Call, date: string) {
  const day = date.slice(0, 10)
  if (!isDay(day)) throw new Refusal(422, 'Tanggal tidak valid.')
  if (day > dayAt(call)) throw new Refusal(422, 'Tanggal tidak boleh melewati hari ini.')
  return day
}

export const monthFields = { month: required(is.number), year: required(is.number) }

/** `2026-12` */
export function monthOf({ month, year }: Partial<Record<'month' | 'year', string | number>>) {
  const name = `${year}-${String(month).padStart(2, '0')}`
  if (!isDay(`${name}-01`)) throw new Refusal(422, 'Bulan dan tahun tidak valid.')
  return name
}

export const lastDayOf = (month: string) => addMonths(`${month.slice(0, 4)}-01-31`, Number(month.slice(5)) - 1)

/** What belongs to a month is booked on its last day: today while it runs, or when its year has been closed since. */
export function bookingDayOf(call: Call, month: string) {
  const now = dayAt(call)
  if (month > now.slice(0, 7)) throw new Refusal(422, 'Bulan ini belum berjalan.')
  const last = lastDayOf(month)
  return now.startsWith(month) || closedYearOf(call.records, last) ? now : last
}

export const lastYear = () => Number(today().slice(0, 4)) - 1

/** From the opening of the seeded books to the month that runs. */
export const seededMonths = () =>
  Array.from({ length: 12 + Number(today().slice(5, 7)) }, (_, n) => addMonths(`${lastYear()}-01`, n))
