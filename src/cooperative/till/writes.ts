import { invalidateCoopPosSale } from '@/cooperative/rules'
import { dataChanged, useWrite } from '@/core/cache'

import { checkout } from './api'

/** The next customer waits: the change is told before the products have been read again. */
export const useCheckout = () =>
  useWrite(
    (sale: Parameters<typeof checkout>[0]) => checkout(sale).finally(() => void dataChanged(...invalidateCoopPosSale)),
    [],
  )
