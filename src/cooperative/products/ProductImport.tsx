/*
 * Joins the shared Excel import dialog to the product template and import calls, and reports the
 * data listed in changedWithStock as changed after a successful import.
 */
import { dataChanged } from '@/core/cache'
import { saveFile } from '@/core/files'
import { ExcelImportModal } from '@/ui/dialog/ExcelImportModal'

import { productApi } from './api'
import { changedWithStock } from './writes'

/**
 * isOpen is fixed because ProductCatalogTab mounts this only while the import is wanted; onClose
 * must unmount it.
 */
export default function ProductImport({ onClose }: { onClose: () => void }) {
  return (
    <ExcelImportModal
      isOpen
      title="Impor Produk"
      onClose={onClose}
      sampleDataHint="Kode, nama, kategori, dan harga jual wajib diisi. Kode yang sudah ada diperbarui; stoknya tidak diubah."
      onDownloadTemplate={async () => saveFile(await productApi.template(), 'Template_Impor_Produk.xlsx')}
      onImport={productApi.import}
      onSuccess={() => void dataChanged(...changedWithStock)}
    />
  )
}
