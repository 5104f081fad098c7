/*
 * Joins each write to the cache it makes outdated and to its messages for success and failure.
 * Supplier writes share one invalidation, while receiving goods has its own, and callers can still
 * add an onSuccess for each call.
 */
import { invalidateCoopStockIn, invalidateCoopSuppliers } from '@/cooperative/rules'
import { useWrite } from '@/core/cache'

import { stockInApi, supplierApi } from './api'

export const useAddSupplier = () =>
  useWrite(supplierApi.create, invalidateCoopSuppliers, {
    done: 'Supplier baru berhasil ditambahkan',
    failed: 'Gagal menambahkan supplier',
  })

export const useUpdateSupplier = () =>
  useWrite(supplierApi.update, invalidateCoopSuppliers, {
    done: 'Data supplier berhasil diperbarui',
    failed: 'Gagal memperbarui supplier',
  })

export const useDeactivateSupplier = () =>
  useWrite(supplierApi.deactivate, invalidateCoopSuppliers, {
    done: 'Supplier dinonaktifkan',
    failed: 'Gagal menonaktifkan supplier',
  })

export const useStockIn = () =>
  useWrite(stockInApi.create, invalidateCoopStockIn, {
    done: 'Penerimaan barang masuk berhasil disimpan',
    failed: 'Gagal menyimpan barang masuk',
  })
