import { invalidateCoopPosSale } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'

import { checkout } from './api'

export const useCheckout = () => useWrite(checkout, invalidateCoopPosSale)
