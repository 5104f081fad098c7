/*
 * Holds the writes of the register, each wrapped in useWrite with the data it touches and its
 * messages. Deletions log their error and pass it on; account creation may need several requests
 * and adds up their answers.
 */
import { runBatch } from '@/core/bulk'
import { dataChanged, useWrite } from '@/core/cache'
import { logger } from '@/core/logger'
import { Failure } from '@/core/request'
import {
  bulkGenerateSiswaAccounts,
  bulkUpdateSiswaStatus,
  deleteAllSiswa,
  deleteSiswa,
  generateSiswaNis,
  siswaApi,
  type StatusChange,
} from '@/students/api'
import type { AccountRequest, Siswa } from '@/students/rules'

/**
 * Throws the same error again, so the promise stays rejected and the caller's own failure handling
 * still runs. As it never returns, the type of the promise's result is unchanged.
 */
export const logged = (what: string) => (error: unknown) => {
  logger.error(what, error)
  throw error
}

export const useDeleteSiswa = () =>
  useWrite(({ id }: { id: string }) => deleteSiswa(id).catch(logged('Error deleting siswa:')), ['siswa', 'users'], {
    done: ({ message }) => message || 'Siswa berhasil dihapus',
    failed: 'Gagal menghapus siswa',
  })

export const useDeleteAllSiswa = () =>
  useWrite(() => deleteAllSiswa().catch(logged('Delete all error:')), ['siswa', 'users'], {
    done: ({ message }) => message || 'Seluruh data siswa berhasil dihapus',
    failed: 'Terjadi kesalahan saat menghapus data',
  })

/** One after the other. A student who cannot be moved does not hold up the rest. */
export const useMoveStudents = () =>
  useWrite(
    ({ ids, kelas_id }: { ids: string[]; kelas_id: string }) =>
      runBatch(ids, (id) => siswaApi.update(id, { kelas_id }), { inTurn: true }),
    ['siswa'],
  )

export const useChangeStatuses = () =>
  useWrite((change: StatusChange) => bulkUpdateSiswaStatus(change).then(() => change.ids.length), ['siswa', 'users'], {
    // The count is the number of ids that were sent.
    done: (count) => `Berhasil memproses ${count} siswa.`,
  })

type Accounts = { request: AccountRequest; selected: Siswa[] }

/** Between two years the promoted have a standing of their own, and each one is asked for by itself. */
async function generateAccounts({ request, selected }: Accounts) {
  const { targetScope, status, tingkat, jurusan_id, kelas_id } = request
  if (status !== 'AKTIF') return bulkGenerateSiswaAccounts(request)
  const targets =
    targetScope === 'SELECTED' ? selected : await siswaApi.getAll({ status, tingkat, jurusan_id, kelas_id })
  // The set keeps each standing once, in order of appearance: AKTIF, NAIK, AKTIF gives two
  // requests. Without any target, first falls back to the requested status and one request still
  // goes out.
  const [first = status, ...others] = new Set(targets.map((siswa) => siswa.status))
  const sum = await bulkGenerateSiswaAccounts({ ...request, status: first })
  for (const other of others) {
    const more = await bulkGenerateSiswaAccounts({ ...request, status: other })
    // Adds to the first answer in place: totals of 30 and 5 become 35.
    for (const count of ['total', 'updated', 'created', 'failed'] as const) sum[count] += more[count]
    sum.message = undefined // it tells of the first ones alone
  }
  return sum
}

export const useGenerateAccounts = () => useWrite(generateAccounts, ['siswa', 'users'])

async function generate(kelasIds: string[]) {
  const { data, message } = await generateSiswaNis(kelasIds)
  if (!data) throw new Failure(message || 'Gagal generate NIS')
  // Nothing is refreshed when no number was given out. The refresh is not awaited, so the result
  // returns at once.
  if (data.generated > 0) void dataChanged('siswa')
  return data
}

export const useGenerateNis = () => useWrite(generate, [], { failed: 'Gagal generate NIS' })
