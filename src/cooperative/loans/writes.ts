/*
 * The writes on loans, each of which refreshes the cooperative's loan data through the same
 * invalidation and reports its outcome in a message.
 */
import { invalidateCoopLoans } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'

import { loanApi } from './api'

export const useLoanRequest = () =>
  useWrite(loanApi.create, invalidateCoopLoans, { done: 'Pengajuan pinjaman berhasil dikirim.' })

/**
 * The caller words the success, as one endpoint serves approval and refusal alike.
 */
export const useLoanDecision = (done: string) =>
  useWrite(loanApi.decide, invalidateCoopLoans, { done, failed: 'Gagal mengubah status pinjaman.' })

export const useInstallmentPayment = () =>
  useWrite(loanApi.pay, invalidateCoopLoans, {
    done: 'Pembayaran angsuran berhasil dicatat.',
    failed: 'Gagal mencatat pembayaran angsuran.',
  })
