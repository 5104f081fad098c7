import { cache, useWrite } from '@/core/cache'
import { dayOf } from '@/core/records'
import { hubinApi } from '@/internship/api'

import type { AgreementBody } from './api'
import { mitraQueries } from './queries'
import type { Mitra, MitraBody } from './rules'

const termsOf = ({ mou_nomor, mou_status, ...mitra }: Mitra): AgreementBody => ({
  mou_nomor: mou_nomor || null,
  mou_status,
  mou_tanggal_mulai: mitra.mou_tanggal_mulai || null,
  mou_tanggal_berakhir: mitra.mou_tanggal_berakhir || null,
  mou_url: mitra.mou_url || null,
})

const lastDay = ({ mou_tanggal_berakhir }: MitraBody) => dayOf(mou_tanggal_berakhir)

/** Enters an agreement in the history, unless it is there. */
async function keepAgreement(mitraId: string, agreement: AgreementBody) {
  const history = await hubinApi.getMoUHistory(mitraId)
  const isKept = history.some(
    (entry) => entry.mou_nomor === agreement.mou_nomor && lastDay(entry) === lastDay(agreement),
  )
  if (!isKept) await hubinApi.createMoUHistory(mitraId, agreement)
}

/** `before` is the partner as it was: many type the next agreement over the one that ends. */
async function saveMitra({ id, record, before }: { id?: string; record: MitraBody; before?: Mitra }) {
  if (!id) return hubinApi.createMitra(record)
  const isNextTerm =
    !!before?.mou_nomor &&
    lastDay(record) > lastDay(before) &&
    dayOf(record.mou_tanggal_mulai) > dayOf(before.mou_tanggal_mulai)
  if (isNextTerm) await keepAgreement(id, termsOf(before))
  return hubinApi.updateMitra(id, record)
}

export const useSaveMitra = (done = 'Data mitra berhasil disimpan') =>
  useWrite(saveMitra, ['mitra'], { done, failed: 'Gagal menyimpan data mitra' })

/** The agreement that ends last becomes the partner's own. The one before it may stand in the profile alone. */
async function renewAgreement(opened: Mitra, agreement: AgreementBody) {
  // A colleague may have renewed it since the page was opened.
  const { rows } = await cache.fetchQuery({ ...mitraQueries.register(), staleTime: 0 })
  const mitra = rows.find(({ id }) => id === opened.id) ?? opened
  if (mitra.mou_nomor && lastDay(agreement) > lastDay(mitra)) await keepAgreement(mitra.id, termsOf(mitra))
  await keepAgreement(mitra.id, agreement)
  if (lastDay(agreement) >= lastDay(mitra) || mitra.mou_status === 'EXPIRED')
    await hubinApi.updateMitra(mitra.id, agreement)
}

export const useRenewAgreement = (mitra: Mitra) =>
  useWrite((agreement: AgreementBody) => renewAgreement(mitra, agreement), ['mitra'], { done: 'MoU berhasil dicatat' })

export const useDeleteAgreement = () =>
  useWrite(({ id }: { id: string }) => hubinApi.deleteMoUHistory(id), ['mitra'], {
    done: 'Riwayat MoU dihapus',
    failed: 'Gagal menghapus riwayat MoU',
  })

const deletion = { done: 'Mitra berhasil dihapus', failed: 'Gagal menghapus mitra' }

export const useDeleteMitra = () => useWrite(({ id }: { id: string }) => hubinApi.deleteMitra(id), ['mitra'], deletion)

export const useDeleteManyMitra = () => useWrite(hubinApi.bulkDeleteMitra, ['mitra'], deletion)
