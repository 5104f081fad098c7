/*
 * Reads the signed-in member's sales and brings raw records into the CoopSale shape. The list, the
 * printer and the WhatsApp text build on that shape, so they need not handle a missing items array
 * or a second name for the same field.
 */
import { STORE } from '@/cooperative/api'
import { memberName } from '@/cooperative/members/rules'
import { amountOf } from '@/cooperative/savings/rules'
import { getList } from '@/core/lists'
import type { Raw } from '@/core/records'

import type { CoopSale } from './rules'

export type RawSale = Raw<CoopSale> & { created_at?: string; total_amount?: number | string }

/**
 * A sale without either date gets '', which the phone's card shows as a dash. With `??` a total of
 * 0 stands and does not fall back to total_amount.
 */
export function cleanSale(raw: RawSale): CoopSale {
  const cashAmount = amountOf(raw.cashAmount)
  const changeAmount = amountOf(raw.changeAmount)
  const { member } = raw
  return {
    id: raw.id,
    date: raw.date ?? raw.created_at ?? '',
    items: (raw.items ?? []).map((item) => ({ ...item, price: amountOf(item.price) })),
    discount: amountOf(raw.discount),
    voucherCode: raw.voucherCode,
    total: amountOf(raw.total ?? raw.total_amount),
    paymentMethod: raw.paymentMethod ?? 'CASH',
    cashAmount,
    changeAmount,
    cashReceived: cashAmount,
    change: changeAmount,
    cashierName: raw.cashierName ?? undefined,
    memberId: raw.memberId,
    member: member && {
      memberNo: member.memberNo,
      name: memberName(member, 'Anggota'),
      sukarelaBalance: amountOf(member.sukarelaBalance),
    },
  }
}

export const saleApi = { own: () => getList(`${STORE}/sales/me`, { clean: cleanSale }) }
