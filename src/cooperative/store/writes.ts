import { invalidateCoopPosSale } from '@/cooperative/governance/rules'
import { usePosting } from '@/cooperative/members/writes'

import { storeApi } from './api'

export const useCheckout = () => usePosting(storeApi.checkout, invalidateCoopPosSale)
