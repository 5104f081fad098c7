/*
 * Offers the import of partners from a spreadsheet. The majors are handed to the template when it
 * is downloaded, the picked file goes to the API, and a successful import announces that partner
 * data has changed.
 */
import { useJurusanOptions } from '@/academic/majors/queries'
import { dataChanged } from '@/core/cache'
import { hubinApi } from '@/internship/api'
import { offerTemplate } from '@/print/xlsx/offerTemplate'
import { ExcelImportModal } from '@/ui/dialog/ExcelImportModal'

import { downloadMitraImportTemplate } from './sheets'

export default function MitraImport({ onClose }: { onClose: () => void }) {
  // Read here because the template builder is a plain function and cannot call the hook itself.
  const majors = useJurusanOptions().rawList
  return (
    <ExcelImportModal
      title="Import Mitra Industri"
      sampleDataHint="Kolom Nama Mitra wajib diisi. Mitra yang namanya sudah terdaftar akan diperbarui; cabang dibedakan oleh alamat dan nomor teleponnya."
      onDownloadTemplate={() => offerTemplate(() => downloadMitraImportTemplate(majors), 'Template')}
      onImport={hubinApi.importMitraFromExcel}
      onSuccess={() => void dataChanged('mitra')}
      onClose={onClose}
    />
  )
}
