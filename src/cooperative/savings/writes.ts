/*
 * Wraps the two savings writes in `useWrite` with one shared invalidator, so both refresh the same
 * cached reads.
 */
import { invalidateCoopSavings } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'

import { savingsApi } from './api'

export const useCashTransaction = () => useWrite(savingsApi.transact, invalidateCoopSavings)

export const useReversal = () =>
  useWrite(savingsApi.reverse, invalidateCoopSavings, { done: 'Transaksi berhasil dikoreksi.' })
