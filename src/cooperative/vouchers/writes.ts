/*
 * Wraps the voucher requests as mutations that share one invalidation and bring their own
 * messages.
 */
import { invalidateCoopVouchers } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'

import { voucherApi } from './api'

export const useCreateVoucher = () =>
  useWrite(voucherApi.create, invalidateCoopVouchers, { done: 'Voucher berhasil dibuat' })

export const useDeleteVoucher = () =>
  useWrite(voucherApi.remove, invalidateCoopVouchers, {
    done: 'Voucher berhasil dihapus',
    failed: 'Gagal menghapus voucher',
  })

export const usePointExchange = () =>
  useWrite(voucherApi.exchange, invalidateCoopVouchers, {
    // Without a code the filter drops the gap, so the message ends cleanly after "voucher".
    done: ({ data }) => ['Poin ditukar dengan voucher', data?.code].filter(Boolean).join(' '),
    failed: 'Gagal menukar poin',
  })
