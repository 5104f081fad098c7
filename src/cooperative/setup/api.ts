/*
 * Sends the setup requests and translates between the wizard's shapes and the server's. Modes,
 * dates and table rows are converted on the way out. Of the answers, the status, the chart and the
 * import result get defaults for what is absent, so callers need not check each field.
 */
import { apiRequest } from '@/core/request'
import { getTenantToday } from '@/core/time'

import {
  numberOfLine,
  setupStatusOf,
  toServerMode,
  type CoopSubledgerRow,
  type ResetOptions,
  type ServerSetupStatus,
} from './rules'

const path = (name: string) => `/cooperative/setup/${name}`

/**
 * Either spelling is accepted. cutoffDate wins, and cutoff_date is used only when the first is
 * undefined.
 */
type Cutoff = { cutoffDate?: string; cutoff_date?: string }
type Opening = Cutoff & {
  entries: { accountCode?: string; debit: number; credit: number }[]
  mode?: string
  notes?: string
}

type ImportResult = { successCount?: number; failCount?: number; errors?: { error?: string }[] }

/**
 * An empty cell or text that is no number becomes 0.
 */
const amount = (value: number | string) => Number(value) || 0

/**
 * place is the zero-based index in the whole table: a row without a number at place 4 is sent as
 * MBR-0005 with identity ID-5. The loan is left out unless its principal is above 0, and empty or
 * 0 months become 12.
 */
const memberOf = (row: CoopSubledgerRow, place: number) => ({
  memberNo: row.nik || numberOfLine(place),
  type: 'GENERAL',
  identityNo: row.nik || `ID-${place + 1}`,
  name: row.nama,
  phone: row.phone,
  email: row.email,
  address: row.alamat,
  savings: {
    pokok: amount(row.simpanan_pokok),
    wajib: amount(row.simpanan_wajib),
    sukarela: amount(row.simpanan_sukarela),
  },
  ...(amount(row.pinjaman_pokok_berjalan) > 0 && {
    activeLoan: {
      remainingPrincipal: amount(row.pinjaman_pokok_berjalan),
      remainingMonths: amount(row.pinjaman_sisa_tenor_bulan) || 12,
    },
  }),
})

export const coopSetupApi = {
  // An answer without data is read as {}, which setupStatusOf turns into NOT_STARTED.
  getStatus: async () => setupStatusOf((await apiRequest<ServerSetupStatus | null>('get', path('status'))).data ?? {}),

  setMode: ({ mode, cutoff_date, cutoffDate = cutoff_date }: Cutoff & { mode: string }) =>
    apiRequest('post', path('mode'), { repeatable: true, data: { mode: toServerMode(mode), cutoffDate } }),

  initializeCoa: async () => {
    const { success, message, data } = await apiRequest<{ count?: number } | null>('post', path('initialize-coa'))
    return { success, message: message || 'COA berhasil diinisialisasi', count: data?.count ?? 31 }
  },

  // Each entry is split into a debit and a credit line, and lines that are not above 0 are
  // dropped: debit 100 with credit 0 sends one DEBIT line of 100.
  postOpeningBalance: ({ entries, mode, cutoff_date, cutoffDate = cutoff_date, notes }: Opening) =>
    apiRequest('post', path('opening-balance'), {
      data: {
        mode: toServerMode(mode || 'ANNUAL_TRANSITION'),
        cutoffDate: cutoffDate || getTenantToday(),
        entries: entries
          .flatMap(({ accountCode = '', debit, credit }) => [
            { accountCode, type: 'DEBIT', amount: debit },
            { accountCode, type: 'CREDIT', amount: credit },
          ])
          .filter((line) => line.amount > 0),
        notes,
      },
    }),

  /** Lines without a number are numbered by their place in the table, whichever of its lines are sent. */
  importSubledger: async ({
    members,
    table = members,
  }: Record<'members', CoopSubledgerRow[]> & { table?: CoopSubledgerRow[] }) => {
    const { success, message, data } = await apiRequest<
      (ImportResult & { data?: ImportResult; message?: string }) | null
    >('post', path('import-subledger'), { data: { members: members.map((row) => memberOf(row, table.indexOf(row))) } })
    // The counts may come directly or one level deeper under data; the inner ones are preferred.
    const result: ImportResult = data?.data ?? data ?? {}
    const successCount = result.successCount ?? members.length
    // result is spread last, so reported failures replace the 0 and the empty list.
    return {
      success,
      message: data?.message || message || 'Subledger berhasil diimpor',
      data: { successCount, total_members_imported: successCount, failCount: 0, errors: [], ...result },
    }
  },

  completeSetup: () => apiRequest('post', path('complete')),

  resetSimulationData: (options: Partial<ResetOptions> = {}) =>
    apiRequest('post', path('reset-simulation-data'), { repeatable: true, data: options }),
}
