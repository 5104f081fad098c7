/*
 * Builds the write hooks of the cooperative setup. Each one hands useWrite an API call, the cache
 * kinds that call touches and the messages to show, so a screen only has to start the write. The
 * lists overlap through a shared base, and the reset takes the widest one.
 */
import {
  invalidateCoopAccounting,
  invalidateCoopLoans,
  invalidateCoopPosSale,
  invalidateCoopSuppliers,
} from '@/cooperative/rules'
import { useWrite, type Kind } from '@/core/cache'

import { coopSetupApi } from './api'
import type { ResetOptions } from './rules'

/**
 * Shared by the writes that touch the ledger. A kind added here reaches the chart of accounts,
 * opening balance, sub-ledger import and reset, but not the mode or completion writes.
 */
const books: Kind[] = ['coop-setup', ...invalidateCoopAccounting]

export const useSetMode = () =>
  useWrite(coopSetupApi.setMode, ['coop-setup'], {
    done: 'Skenario dan mode onboarding berhasil disimpan!',
    failed: 'Gagal menyimpan mode onboarding',
  })

export const useInitializeCoa = () =>
  useWrite(coopSetupApi.initializeCoa, ['coop-saving-categories', ...books], {
    done: ({ count }) => `Berhasil menginisialisasi ${count} akun standar SAK ETAP!`,
    failed: 'Gagal inisialisasi COA',
  })

export const usePostOpeningBalance = () =>
  useWrite(coopSetupApi.postOpeningBalance, books, {
    done: 'Jurnal saldo awal neraca berhasil diposting dan seimbang!',
    failed: 'Gagal memposting saldo awal',
  })

/**
 * Only a failure text is given here, unlike the other writes.
 */
export const useImportSubledger = () =>
  useWrite(coopSetupApi.importSubledger, [...books, ...invalidateCoopLoans], {
    failed: 'Gagal mengimpor sub-ledger anggota',
  })

export const useCompleteSetup = () =>
  useWrite(coopSetupApi.completeSetup, ['coop-setup', 'coop-dashboard'], {
    done: 'Selamat! Setup Koperasi dinyatakan Selesai & Operasional Aktif 100%!',
    failed: 'Gagal menyelesaikan setup',
  })

export const useResetSimulation = () =>
  useWrite(
    (options: ResetOptions) => coopSetupApi.resetSimulationData(options),
    [
      ...books,
      ...invalidateCoopLoans,
      ...invalidateCoopPosSale,
      ...invalidateCoopSuppliers,
      'coop-product-categories',
      'coop-opname',
      'coop-rat',
      'coop-tickets',
    ],
    {
      // An empty message from the server also falls through to the fixed text, because of the
      // `||`.
      done: ({ message }) => message || 'Data simulasi berhasil dibersihkan!',
      failed: 'Gagal membersihkan data simulasi',
    },
  )
