/*
 * Reads the bill services, passing each raw price through `amountOf` so that screens get a number,
 * and posts purchases through `postMoney`.
 */
import { postMoney } from '@/cooperative/api'
import { amountOf } from '@/cooperative/savings/rules'
import { getList } from '@/core/lists'

import type { BillPurchase, PpobService } from './rules'

export const billApi = {
  services: () =>
    getList('/cooperative/ppob', { clean: (raw: PpobService) => ({ ...raw, price: amountOf(raw.price) }) }),
  buy: (data: BillPurchase) => postMoney('/cooperative/ppob/transaction', data),
}
