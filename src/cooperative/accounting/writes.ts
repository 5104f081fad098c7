/*
 * Wraps the writing calls for accounts, vouchers and payroll as hooks. Each one joins an API call
 * to the query keys that the write makes out of date, and most add messages for success and
 * failure. Components call the hook while rendering and pass the payload later, when they run the
 * write.
 */
import { invalidateCoopAccounting, invalidateCoopLoans } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'

import { coopAccountApi, coopPayrollApi, coopVoucherApi } from './api'
import type { AccountPayload, CashBankTab, CashVoucher, CoopAccount, VoucherValues } from './rules'

/**
 * The id is settled when the hook is called: with one the payload updates that account, without
 * one it creates a new account. An empty id counts as none.
 */
export const useSaveAccount = (id?: string) =>
  useWrite(
    (payload: AccountPayload) =>
      id ? coopAccountApi.updateAccount(id, payload) : coopAccountApi.createAccount(payload),
    invalidateCoopAccounting,
    { done: 'Akun berhasil disimpan' },
  )

export const useDeleteAccount = () =>
  useWrite(({ id }: CoopAccount) => coopAccountApi.deleteAccount(id), invalidateCoopAccounting, {
    done: 'Akun berhasil dihapus',
    failed: 'Gagal menghapus akun',
  })

/**
 * Adds the `coop-setup` key to the usual accounting ones, because completing the standard accounts
 * bears on the setup too.
 */
export const useEnsureDefaultAccounts = () =>
  useWrite(coopAccountApi.ensureDefaultAccounts, ['coop-setup', ...invalidateCoopAccounting], {
    done: 'Akun standar sudah lengkap',
    failed: 'Gagal membuat akun standar',
  })

/**
 * `values` may be of any voucher kind as far as the types go, so the caller must pass those that
 * belong to `kind`.
 */
export const useCreateVoucher = (kind: CashBankTab) =>
  useWrite((values: VoucherValues[CashBankTab]) => coopVoucherApi.create(kind, values), invalidateCoopAccounting, {
    // The server's own message comes first; an empty or absent one gives way to the fixed text.
    done: ({ message }) => message || 'Transaksi berhasil dibukukan',
    failed: 'Gagal membukukan transaksi',
  })

/**
 * Only the id is sent from the row, so `kind` must be the one under which that voucher is kept.
 */
export const useDeleteVoucher = (kind: CashBankTab) =>
  useWrite(({ id }: CashVoucher) => coopVoucherApi.remove(kind, id), invalidateCoopAccounting, {
    done: 'Voucher dihapus dan jurnalnya dibalik',
    failed: 'Gagal menghapus voucher',
  })

// A month's deductions reach the members' savings and loans as well as the books.
export const usePostPayroll = () =>
  useWrite(coopPayrollApi.post, invalidateCoopLoans, {
    done: 'Potongan gaji berhasil diposting',
    failed: 'Gagal memposting potongan gaji',
  })

export const usePrintPayroll = () => useWrite(coopPayrollApi.print, ['coop-books'])

/**
 * Uses the same keys as posting, since undoing it touches the same savings, loans and books.
 */
export const useCancelPayroll = () =>
  useWrite(coopPayrollApi.cancel, invalidateCoopLoans, {
    done: 'Posting potongan gaji dibatalkan',
    failed: 'Gagal membatalkan posting potongan gaji',
  })
