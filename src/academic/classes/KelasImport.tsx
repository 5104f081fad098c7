import { refreshData } from '@/academic/queries'
import { useJenjang } from '@/academic/state'
import { ExcelImportModal } from '@/ui/dialog/ExcelImportModal'

import { kelasApi } from './api'
import { downloadTemplate } from './sheets'

/** A dialog of its own. */
export default function KelasImport({ onClose }: { onClose: () => void }) {
  const jenjang = useJenjang()
  return (
    <ExcelImportModal
      isOpen
      title="Import Data Kelas"
      sampleDataHint="Pastikan nama kelas, tingkat, dan jurusan sudah sesuai dengan data sekolah."
      onDownloadTemplate={() => downloadTemplate(jenjang)}
      onImport={kelasApi.importKelasFromExcel}
      onSuccess={() => void refreshData('kelas')}
      onClose={onClose}
    />
  )
}
