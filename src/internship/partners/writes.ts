import { cache, useWrite } from '@/core/cache'
import { dayOf } from '@/core/records'
import { errorText } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { hubinApi } from '@/internship/api'

import type { AgreementBody } from './api'
import { mitraQueries } from './queries'
import { isNextAgreement, isNextTerm, type Mitra, type MitraBody, type MouEntry } from './rules'

const termsOf = ({ mou_nomor, mou_status, ...mitra }: Mitra): AgreementBody => ({
  mou_nomor: mou_nomor || null,
  mou_status,
  mou_tanggal_mulai: mitra.mou_tanggal_mulai || null,
  mou_tanggal_berakhir: mitra.mou_tanggal_berakhir || null,
  mou_url: mitra.mou_url || null,
})

/** As it is by now: a colleague may have renewed its agreement since the page was opened. */
export async function latestOf(mitra: Mitra) {
  const { rows } = await cache.fetchQuery({ ...mitraQueries.register(), staleTime: 0 })
  return rows.find(({ id }) => id === mitra.id)
}

// Some servers take whichever agreement is entered last into the partner's profile: so that is written after it.

/** One that was typed into the profile may stand nowhere else. Tells whether it had to be entered. */
async function keepAgreement(mitra: Mitra) {
  const isKept = (entry: MouEntry) => entry.mou_nomor === mitra.mou_nomor && !isNextTerm(entry, mitra)
  if (!mitra.mou_nomor || (await hubinApi.getMoUHistory(mitra.id)).some(isKept)) return false
  await hubinApi.createMoUHistory(mitra.id, termsOf(mitra))
  return true
}

/** `before` is the partner as it was. The next agreement may be typed over the one in the profile. */
async function saveMitra({ id, record, before }: { id?: string; record: MitraBody; before?: Mitra }) {
  if (!id) return hubinApi.createMitra(record)
  if (before && isNextTerm(record, before)) {
    try {
      const now = await latestOf(before)
      if (now && isNextTerm(record, now)) await keepAgreement(now)
    } catch (error) {
      toastWarning(`MoU lama ${before.mou_nomor} belum tercatat dalam riwayat. ${errorText(error)}`)
    }
  }
  return hubinApi.updateMitra(id, record)
}

export const useSaveMitra = (done = 'Data mitra berhasil disimpan') =>
  useWrite(saveMitra, ['mitra'], { done, failed: 'Gagal menyimpan data mitra' })

/** Not every server takes a new agreement into the partner's profile, and who does may drop the one before it. */
async function renewAgreement(opened: Mitra, deleted: string[], agreement: AgreementBody) {
  const mitra = (await latestOf(opened)) ?? opened
  await hubinApi.createMoUHistory(mitra.id, agreement)
  try {
    const now = await latestOf(mitra)
    const isTaken =
      now?.mou_nomor === agreement.mou_nomor &&
      dayOf(now.mou_tanggal_berakhir) === dayOf(agreement.mou_tanggal_berakhir)
    const before = isTaken ? mitra : now
    if (!before) return
    if (!isNextAgreement(agreement, before)) {
      if (isTaken) await hubinApi.updateMitra(mitra.id, termsOf(mitra))
      return
    }
    const isCorrected = before.mou_nomor === agreement.mou_nomor && !isNextTerm(agreement, before)
    const isAdded = !isCorrected && !deleted.includes(before.mou_nomor) && (await keepAgreement(before))
    if (isAdded || !isTaken) await hubinApi.updateMitra(mitra.id, agreement)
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
