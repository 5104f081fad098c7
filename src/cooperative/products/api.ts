import { cleanProduct, STORE } from '@/cooperative/store/api'
import type { CoopProduct, CoopProductCategory } from '@/cooperative/store/rules'
import { Failure } from '@/core/client'
import { getList } from '@/core/lists'
import { fill, type Raw } from '@/core/records'
import { apiRequest, downloadFileBlob, uploadFileWithSocket } from '@/core/request'
import { uploadLooseFile } from '@/core/uploads'
import type { ImportResult } from '@/ui/dialog/ImportResultStats'

import type { CoopOpname, CoopStockMovement, ProductFormData } from './rules'

type Named = { id: string }
export type CategoryValues = Omit<CoopProductCategory, 'id'>

const categories = `${STORE}/categories`
const counts = `${STORE}/opname`

export const productApi = {
  create: async (data: ProductFormData) =>
    cleanProduct((await apiRequest<Raw<CoopProduct>>('post', STORE, { data, bare: true })).data),
  update: async (id: string, data: ProductFormData) =>
    cleanProduct((await apiRequest<Raw<CoopProduct>>('put', `${STORE}/${id}`, { data })).data),
  remove: ({ id }: Named) => apiRequest('delete', `${STORE}/${id}`),
  adjust: ({ id, ...data }: Named & { newStock: number; reason: string }) =>
    apiRequest('put', `${STORE}/${id}/stock`, { data }),
  movements: (id: string) => getList<CoopStockMovement>(`${STORE}/${id}/movements`),
  exported: () => downloadFileBlob(`${STORE}/export`),
  template: () => downloadFileBlob(`${STORE}/template`),
  import: (file: File, onProgress: (percent: number) => void, socketId?: string) =>
    uploadFileWithSocket<ImportResult>(`${STORE}/import`, file, onProgress, socketId),
  uploadPhoto: async (file: File) => {
    const url = await uploadLooseFile(file)
    if (!url) throw new Failure('Server tidak mengembalikan alamat foto.')
    return url
  },
}

export const productCategoryApi = {
  save: (id: string | undefined, data: CategoryValues) =>
    id ? apiRequest('put', `${categories}/${id}`, { data }) : apiRequest('post', categories, { data }),
  remove: ({ id }: Named) => apiRequest('delete', `${categories}/${id}`),
}

export const opnameApi = {
  list: () =>
    getList(counts, {
      clean: (raw: Raw<CoopOpname>) => fill<CoopOpname>(raw, { opnameNumber: '', status: '', date: '', items: [] }),
    }),
  start: async () => (await apiRequest<Named>('post', counts)).data,
  count: ({ id, ...data }: Named & { productId: string; physicalStock: number }) =>
    apiRequest('put', `${counts}/${id}/items`, { data }),
  complete: ({ id }: Named) => apiRequest('post', `${counts}/${id}/complete`),
  remove: ({ id }: Named) => apiRequest('delete', `${counts}/${id}`),
}
