/*
 * Builds the hooks through which the product, category and stock count screens write to the
 * server. Each pairs an API call with the kinds of data that the write touches and the texts to
 * show, and hands all three to `useWrite`. Writes that can move stock or its value name the long
 * list, category edits the catalogue, and unfinished counts just `coop-opname`.
 */
import { invalidateCoopAccounting, invalidateCoopProducts } from '@/cooperative/rules'
import { useWrite, type Kind } from '@/core/cache'

import { opnameApi, productApi, productCategoryApi, type CategoryValues } from './api'
import type { ProductFormData } from './rules'

const catalogue: Kind[] = [...invalidateCoopProducts, 'coop-product-categories']

/** The stock's value stands in the books, and receipts name their products. */
export const changedWithStock: Kind[] = [
  ...catalogue,
  ...invalidateCoopAccounting,
  'coop-opname',
  'coop-stock-in',
  'coop-setup',
]

/**
 * The presence of `id` picks both the call and the texts: with one the product is updated, without
 * one it is created.
 */
export const useSaveProduct = (id?: string) =>
  useWrite(
    (values: ProductFormData) => (id ? productApi.update(id, values) : productApi.create(values)),
    changedWithStock,
    id
      ? { done: 'Produk berhasil diperbarui', failed: 'Gagal memperbarui produk' }
      : { done: 'Produk baru berhasil dibuat', failed: 'Gagal membuat produk' },
  )

export const useDeleteProduct = () =>
  useWrite(productApi.remove, changedWithStock, { done: 'Produk berhasil dihapus', failed: 'Gagal menghapus produk' })

export const useAdjustStock = () =>
  useWrite(productApi.adjust, changedWithStock, {
    done: 'Stok berhasil disesuaikan',
    failed: 'Gagal menyesuaikan stok',
  })

/**
 * The `id` goes on to the API even when undefined, so one call serves new and existing categories.
 * Stock and books are not among the kinds named.
 */
export const useSaveProductCategory = (id?: string) =>
  useWrite((values: CategoryValues) => productCategoryApi.save(id, values), catalogue, {
    done: 'Kategori berhasil disimpan',
  })

export const useDeleteProductCategory = () =>
  useWrite(productCategoryApi.remove, catalogue, {
    done: 'Kategori berhasil dihapus',
    failed: 'Gagal menghapus kategori',
  })

export const useStartOpname = () => useWrite(opnameApi.start, ['coop-opname'], { failed: 'Gagal memulai stock opname' })

export const useCountProduct = () => useWrite(opnameApi.count, ['coop-opname'], { failed: 'Gagal menyimpan hitungan' })

/**
 * Completing is the step of a count that names the stock and accounting kinds; starting, counting
 * and dropping name `coop-opname` alone.
 */
export const useCompleteOpname = () =>
  useWrite(opnameApi.complete, changedWithStock, {
    done: 'Stock opname selesai dan stok telah disesuaikan',
    failed: 'Gagal menyelesaikan stock opname',
  })

export const useDropOpname = () =>
  useWrite(opnameApi.remove, ['coop-opname'], {
    done: 'Stock opname dibatalkan',
    failed: 'Gagal membatalkan stock opname',
  })
