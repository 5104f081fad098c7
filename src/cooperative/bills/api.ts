import { amountOf } from '@/cooperative/savings/rules'
import { getList } from '@/core/lists'
import { apiRequest } from '@/core/request'

import type { BillPurchase, PpobService } from './rules'

export const billApi = {
  services: () =>
    getList('/cooperative/ppob', { clean: (raw: PpobService) => ({ ...raw, price: amountOf(raw.price) }) }),
  buy: (data: BillPurchase) => apiRequest('post', '/cooperative/ppob/transaction', { data }),
}
