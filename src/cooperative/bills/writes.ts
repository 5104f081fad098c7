/*
 * Purchase hook that names savings for invalidation, because the price leaves the member's
 * balance.
 */
import { invalidateCoopSavings } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'

import { billApi } from './api'

export const useBillPurchase = () =>
  useWrite(billApi.buy, invalidateCoopSavings, {
    done: 'Pembelian berhasil! Saldo anggota telah dipotong.',
    failed: 'Pembelian gagal',
  })
