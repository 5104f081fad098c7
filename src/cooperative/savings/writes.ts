import { invalidateCoopSavings } from '@/cooperative/governance/rules'
import { usePosting } from '@/cooperative/members/writes'

import { savingsApi } from './api'

export const useCashTransaction = () => usePosting(savingsApi.transact, invalidateCoopSavings)

export const useReversal = () =>
  usePosting(savingsApi.reverse, invalidateCoopSavings, { done: 'Transaksi berhasil dikoreksi.' })
