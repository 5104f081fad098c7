/*
 * Wraps `tellerApi.post` for components, together with `invalidateCoopLoans` and a failure
 * message.
 */
import { invalidateCoopLoans } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'

import { tellerApi } from './api'

export const useUnifiedPayment = () =>
  useWrite(tellerApi.post, invalidateCoopLoans, { failed: 'Transaksi gagal diproses. Silakan coba lagi.' })
