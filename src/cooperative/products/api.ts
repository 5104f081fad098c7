/*
 * Holds the store's requests for products, categories and stock counts, and fills the gaps in what
 * the server sends so that screens need not check for missing fields. Reads go through `getList`,
 * most with a cleaner, and writes through `storeRequest`. A stock count is started first, since
 * the id it returns is part of the path for counting, completing and removing.
 */
import { STORE, storeRequest } from '@/cooperative/api'
import { amountOf } from '@/cooperative/savings/rules'
import { Failure } from '@/core/client'
import { getList } from '@/core/lists'
import { fill, type Raw } from '@/core/records'
import { downloadFileBlob, uploadFileWithSocket } from '@/core/request'
import { uploadLooseFile } from '@/core/uploads'
import type { ImportResult } from '@/ui/dialog/ImportResultStats'

import type { CoopOpname, CoopProduct, CoopProductCategory, CoopStockMovement, ProductFormData } from './rules'

type Named = { id: string }
export type CategoryValues = Omit<CoopProductCategory, 'id'>

const categories = `${STORE}/categories`
const counts = `${STORE}/opname`

/**
 * An empty `unit` or `productType` also takes the default, because of `||`. With `??` an explicit
 * `useStock: false` survives, and only a missing one becomes true.
 */
export const cleanProduct = (raw: Raw<CoopProduct>): CoopProduct => ({
  id: raw.id,
  code: raw.code ?? '',
  name: raw.name ?? '',
  category: raw.category ?? '',
  unit: raw.unit || 'pcs',
  price: amountOf(raw.price),
  costPrice: amountOf(raw.costPrice),
  stock: amountOf(raw.stock),
  minStock: amountOf(raw.minStock),
  useStock: raw.useStock ?? true,
  imageUrl: raw.imageUrl ?? '',
  weight: amountOf(raw.weight),
  discount: amountOf(raw.discount),
  productType: raw.productType || 'Default',
})

export const productApi = {
  list: () => getList(STORE, { clean: cleanProduct }),
  create: async (data: ProductFormData) =>
    cleanProduct((await storeRequest<Raw<CoopProduct>>('post', STORE, { data })).data),
  // Resolves to the values sent plus the id, not to the server's answer. `create` must read the
  // answer, as the id is made there.
  update: async (id: string, data: ProductFormData) => {
    await storeRequest('put', `${STORE}/${id}`, { data })
    return { ...data, id }
  },
  remove: ({ id }: Named) => storeRequest('delete', `${STORE}/${id}`),
  // The id goes into the path and is kept out of the body.
  adjust: ({ id, ...data }: Named & { newStock: number; reason: string }) =>
    storeRequest('put', `${STORE}/${id}/stock`, { data }),
  movements: (id: string) => getList<CoopStockMovement>(`${STORE}/${id}/movements`),
  exported: () => downloadFileBlob(`${STORE}/export`),
  template: () => downloadFileBlob(`${STORE}/template`),
  import: (file: File, onProgress: (percent: number) => void, socketId?: string) =>
    uploadFileWithSocket<ImportResult>(`${STORE}/import`, file, onProgress, socketId),
  // An empty address is turned into a failure, so a caller's success handler never receives a
  // blank photo.
  uploadPhoto: async (file: File) => {
    const url = await uploadLooseFile(file)
    if (!url) throw new Failure('Server tidak mengembalikan alamat foto.')
    return url
  },
}

export const productCategoryApi = {
  list: () =>
    getList(categories, {
      clean: (raw: Raw<CoopProductCategory>) => fill<CoopProductCategory>(raw, { name: '', code: '', description: '' }),
    }),
  // Without an id the category is created, with one it is replaced at its own path.
  save: (id: string | undefined, data: CategoryValues) =>
    id ? storeRequest('put', `${categories}/${id}`, { data }) : storeRequest('post', categories, { data }),
  remove: ({ id }: Named) => storeRequest('delete', `${categories}/${id}`),
}

export const opnameApi = {
  list: () =>
    getList(counts, {
      clean: (raw: Raw<CoopOpname>) => fill<CoopOpname>(raw, { opnameNumber: '', status: '', date: '', items: [] }),
    }),
  start: async () => (await storeRequest<Named>('post', counts)).data,
  count: ({ id, ...data }: Named & { productId: string; physicalStock: number }) =>
    storeRequest('put', `${counts}/${id}/items`, { data }),
  complete: ({ id }: Named) => storeRequest('post', `${counts}/${id}/complete`),
  remove: ({ id }: Named) => storeRequest('delete', `${counts}/${id}`),
}
