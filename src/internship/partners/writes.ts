import { useWrite } from '@/core/cache'
import { hubinApi } from '@/internship/api'

import type { AgreementBody } from './api'
import type { MitraBody } from './rules'

type Saving = { id?: string; record: MitraBody }

export const useSaveMitra = (done = 'Data mitra berhasil disimpan') =>
  useWrite(
    ({ id, record }: Saving) => (id ? hubinApi.updateMitra(id, record) : hubinApi.createMitra(record)),
    ['mitra'],
    { done, failed: 'Gagal menyimpan data mitra' },
  )

/** The agreement that ends last becomes the partner's own. */
export const useRenewAgreement = (mitraId: string) =>
  useWrite((agreement: AgreementBody) => hubinApi.createMoUHistory(mitraId, agreement), ['mitra'], {
    done: 'MoU berhasil dicatat',
  })

export const useDeleteAgreement = () =>
  useWrite(({ id }: { id: string }) => hubinApi.deleteMoUHistory(id), ['mitra'], {
    done: 'Riwayat MoU dihapus',
    failed: 'Gagal menghapus riwayat MoU',
  })

const deletion = { done: 'Mitra berhasil dihapus', failed: 'Gagal menghapus mitra' }

export const useDeleteMitra = () => useWrite(({ id }: { id: string }) => hubinApi.deleteMitra(id), ['mitra'], deletion)

export const useDeleteManyMitra = () => useWrite(hubinApi.bulkDeleteMitra, ['mitra'], deletion)
