import { cache, useWrite } from '@/core/cache'
import { dayOf } from '@/core/records'
import { errorText } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { hubinApi } from '@/internship/api'

import type { AgreementBody } from './api'
import { mitraQueries } from './queries'
import { isNextAgreement, isNextTerm, type Mitra, type MitraBody, type MouEntry } from './rules'

export const useSaveMitra = (done = 'Data mitra berhasil disimpan') =>
  useWrite(
    ({ id, record }: { id?: string; record: MitraBody }) =>
      id ? hubinApi.updateMitra(id, record) : hubinApi.createMitra(record),
    ['mitra'],
    { done, failed: 'Gagal menyimpan data mitra' },
  )

/** One that was typed into the partner's profile may stand nowhere else. */
async function keepAgreement(now: Mitra) {
  const { id, mou_nomor, mou_status, ...mitra } = now
  const isKept = (entry: MouEntry) => entry.mou_nomor === mou_nomor && !isNextTerm(entry, now)
  if (!mou_nomor || (await hubinApi.getMoUHistory(id)).some(isKept)) return
  await hubinApi.createMoUHistory(id, {
    mou_nomor,
    mou_status,
    mou_tanggal_mulai: mitra.mou_tanggal_mulai || null,
    mou_tanggal_berakhir: mitra.mou_tanggal_berakhir || null,
    mou_url: mitra.mou_url || null,
  })
}

/** Not every server takes a new agreement into the partner's profile, and who does may drop the one before it. */
async function renewAgreement(mitra: Mitra, deleted: string[], agreement: AgreementBody) {
  await hubinApi.createMoUHistory(mitra.id, agreement)
  try {
    const { rows } = await cache.fetchQuery({ ...mitraQueries.register(), staleTime: 0 })
    const now = rows.find(({ id }) => id === mitra.id)
    const isTaken =
      now?.mou_nomor === agreement.mou_nomor &&
      dayOf(now.mou_tanggal_berakhir) === dayOf(agreement.mou_tanggal_berakhir)
    const before = isTaken ? mitra : now
    if (!before || !isNextAgreement(agreement, before)) return
    const isCorrected = before.mou_nomor === agreement.mou_nomor && !isNextTerm(agreement, before)
    if (!isCorrected && !deleted.includes(before.mou_nomor)) await keepAgreement(before)
    if (!isTaken) await hubinApi.updateMitra(mitra.id, agreement)
  } catch (error) {
    // The agreement itself is in the history: entered again it would stand there twice.
    toastWarning(`MoU tercatat, tetapi profil mitra belum diperbarui. ${errorText(error)}`)
  }
}

/** `deleted` are the numbers that were just taken out of the history, and must not come back. */
export const useRenewAgreement = (mitra: Mitra, deleted: string[]) =>
  useWrite((agreement: AgreementBody) => renewAgreement(mitra, deleted, agreement), ['mitra'], {
    done: 'MoU berhasil dicatat',
  })

const deletion = { done: 'Mitra berhasil dihapus', failed: 'Gagal menghapus mitra' }

export const useDeleteMitra = () => useWrite(({ id }: { id: string }) => hubinApi.deleteMitra(id), ['mitra'], deletion)

export const useDeleteManyMitra = () => useWrite(hubinApi.bulkDeleteMitra, ['mitra'], deletion)
