import { invalidateCoopLoans } from '@/cooperative/governance/rules'
import { usePosting } from '@/cooperative/members/writes'

import { tellerApi } from './api'

export const useUnifiedPayment = () =>
  usePosting(tellerApi.post, invalidateCoopLoans, { failed: 'Transaksi gagal diproses. Silakan coba lagi.' })
