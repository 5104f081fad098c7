/*
 * Sends a checkout and ties it to the caches a sale outdates.
 */
import { invalidateCoopPosSale } from '@/cooperative/governance/rules'
import { useWrite } from '@/core/cache'

import { storeApi } from './api'

export const useCheckout = () => useWrite(storeApi.checkout, invalidateCoopPosSale)
