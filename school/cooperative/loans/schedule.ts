/*
 * Turns the terms of a loan into dated instalments whose principal and interest parts each add up
 * exactly to their whole.
 */
import { totalToRepay } from '../../../src/cooperative/loans/rules.ts'
import { addMonths } from '../../../src/core/days.ts'
import type { Installment } from '../members/kinds.ts'

type Terms = Parameters<typeof totalToRepay>[0]

/** Equal instalments, from a month after the given day. The last one takes what rounding leaves. */
export function planInstallments(terms: Terms, from: string, idOf = (_no: number): string => crypto.randomUUID()) {
  const { amount, duration } = terms
  // Principal and interest are split separately by this same rule: 100,000 over 3 months gives
  // 33,333, 33,333 and 33,334. With a duration of 1 the only instalment takes everything.
  const share = (whole: number, no: number) => {
    const usual = Math.floor(whole / duration)
    return no < duration ? usual : whole - usual * (duration - 1)
  }
  const totalAmount = totalToRepay(terms)
  const installments = Array.from({ length: duration }, (_, place): Installment => {
    const no = place + 1
    const [principal, interest] = [share(amount, no), share(totalAmount - amount, no)]
    const dueDate = addMonths(from, no)
    return {
      id: idOf(no),
      amount: principal + interest,
      principal,
      interest,
      dueDate,
      paidDate: null,
      status: 'UNPAID',
    }
  })
  return { totalAmount, installments }
}
