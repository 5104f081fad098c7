import { useWrite } from '@/core/cache'
import { hubinApi } from '@/internship/api'

import type { MitraBody } from './rules'

export const useSaveMitra = (done = 'Data mitra berhasil disimpan') =>
  useWrite(
    ({ id, record }: { id?: string; record: MitraBody }) =>
      id ? hubinApi.updateMitra(id, record) : hubinApi.createMitra(record),
    ['mitra'],
    { done, failed: 'Gagal menyimpan data mitra' },
  )

const deletion = { done: 'Mitra berhasil dihapus', failed: 'Gagal menghapus mitra' }

export const useDeleteMitra = () => useWrite(({ id }: { id: string }) => hubinApi.deleteMitra(id), ['mitra'], deletion)

export const useDeleteManyMitra = () => useWrite(hubinApi.bulkDeleteMitra, ['mitra'], deletion)
