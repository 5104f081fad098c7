import { cache, useWrite } from '@/core/cache'
import { dayOf } from '@/core/records'
import { errorText } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { hubinApi } from '@/internship/api'

import type { AgreementBody } from './api'
import { mitraQueries } from './queries'
import type { MitraBody } from './rules'

export const useSaveMitra = (done = 'Data mitra berhasil disimpan') =>
  useWrite(
    ({ id, record }: { id?: string; record: MitraBody }) =>
      id ? hubinApi.updateMitra(id, record) : hubinApi.createMitra(record),
    ['mitra'],
    { done, failed: 'Gagal menyimpan data mitra' },
  )

/** Not every server takes the agreement that ends last into the partner's profile. */
async function renewAgreement(id: string, agreement: AgreementBody) {
  await hubinApi.createMoUHistory(id, agreement)
  try {
    const { rows } = await cache.fetchQuery({ ...mitraQueries.register(), staleTime: 0 })
    const now = rows.find((mitra) => mitra.id === id)
    const isNewest = !!now && dayOf(agreement.mou_tanggal_berakhir) > dayOf(now.mou_tanggal_berakhir)
    if (isNewest) await hubinApi.updateMitra(id, agreement)
  } catch (error) {
    // The agreement itself is in the history: entered again it would stand there twice.
    toastWarning(`MoU tercatat, tetapi profil mitra belum diperbarui. ${errorText(error)}`)
  }
}

export const useRenewAgreement = (id: string) =>
  useWrite((agreement: AgreementBody) => renewAgreement(id, agreement), ['mitra'], { done: 'MoU berhasil dicatat' })

const deletion = { done: 'Mitra berhasil dihapus', failed: 'Gagal menghapus mitra' }

export const useDeleteMitra = () => useWrite(({ id }: { id: string }) => hubinApi.deleteMitra(id), ['mitra'], deletion)

export const useDeleteManyMitra = () => useWrite(hubinApi.bulkDeleteMitra, ['mitra'], deletion)
