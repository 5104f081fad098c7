/*
 * Makes the requests for vouchers and points, and tidies the vouchers it reads so that screens
 * need not check for missing fields.
 */
import { STORE, storeRequest } from '@/cooperative/api'
import { amountOf } from '@/cooperative/savings/rules'
import { getList } from '@/core/lists'
import { dayOf, getRecord, type Raw } from '@/core/records'

import type { CoopVoucher, NewVoucher, OwnPoints } from './rules'

const path = `${STORE}/vouchers`

/**
 * A missing code or description becomes an empty text and a missing count 0, which the list shows
 * as "0 kali". `memberId` passes unchanged, for its absence has a meaning.
 */
const cleanVoucher = (raw: Raw<CoopVoucher>): CoopVoucher => ({
  id: raw.id,
  code: raw.code ?? '',
  discount: amountOf(raw.discount),
  description: raw.description ?? '',
  validUntil: dayOf(raw.validUntil),
  memberId: raw.memberId,
  usedCount: raw.usedCount ?? 0,
})

export const voucherApi = {
  list: () => getList(path, { clean: cleanVoucher }),
  own: () => getList(`${path}/me`, { clean: cleanVoucher }),
  create: (data: NewVoucher) => storeRequest('post', path, { data }),
  remove: ({ id }: { id: string }) => storeRequest('delete', `${path}/${id}`),
  check: async (params: { code: string; memberId?: string }) =>
    cleanVoucher(await getRecord<Raw<CoopVoucher>>(`${path}/check`, { params })),
  pointsOf: async (memberId: string) => (await getRecord<{ balance: number }>(`${STORE}/points/${memberId}`)).balance,
  ownPoints: () => getRecord<OwnPoints>(`${STORE}/points/me`),
  // The answer is not passed through `cleanVoucher`: it may be null or lack its code, and the
  // caller has to allow for both.
  exchange: (points: number) =>
    storeRequest<Partial<CoopVoucher> | null>('post', `${STORE}/points/exchange`, { data: { points } }),
}
