import { invalidateCoopSavings } from '@/cooperative/governance/rules'
import { usePosting } from '@/cooperative/members/writes'

import { billApi } from './api'

export const useBillPurchase = () =>
  usePosting(billApi.buy, invalidateCoopSavings, {
    done: 'Pembelian berhasil! Saldo anggota telah dipotong.',
    failed: 'Pembelian gagal',
  })
