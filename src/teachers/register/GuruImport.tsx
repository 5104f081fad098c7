/*
 * Joins the shared Excel import dialog to the teachers' API and supplies the template people fill
 * in. A successful import reports 'guru' as changed, so that lists already read can catch up.
 */
import { dataChanged } from '@/core/cache'
import { downloadStyledImportTemplate } from '@/print/xlsx/excel-advanced.utils'
import { offerTemplate } from '@/print/xlsx/offerTemplate'
import { guruApi } from '@/teachers/api'
import { ExcelImportModal } from '@/ui/dialog/ExcelImportModal'

/** A dialog of its own. */
const GuruImport = ({ onClose }: { onClose: () => void }) => (
  <ExcelImportModal
    title="Import Data Guru"
    sampleDataHint="Isi NIP bila ada: baris dengan NIP yang sama memperbarui data yang sudah tersimpan."
    onDownloadTemplate={() => offerTemplate(saveTemplate)}
    onImport={guruApi.importGuruFromExcel}
    onSuccess={() => void dataChanged('guru')}
    onClose={onClose}
  />
)
export default GuruImport

/**
 * Declared below the component, which works because it is first read when the download is clicked,
 * long after the module has run. Each refKey must match a key of referenceData: the column with
 * refKey 'JK' offers L and P. The instructions repeat in words which column is required, so change
 * them together with the flags.
 */
const saveTemplate = () =>
  downloadStyledImportTemplate(
    [
      { header: 'Nama Lengkap', key: 'nama_guru', width: 35, required: true },
      { header: 'NIP', key: 'nip', width: 20 },
      { header: 'Email', key: 'email', width: 30 },
      { header: 'No. HP', key: 'no_hp', width: 15 },
      { header: 'JK (L/P)', key: 'jenis_kelamin', width: 10, dropdown: { refKey: 'JK' } },
      { header: 'Status Kepegawaian', key: 'status_kepegawaian', width: 20, dropdown: { refKey: 'STATUS' } },
    ],
    {
      fileName: 'template_impor_guru',
      instructions: [
        'Nama Lengkap wajib diisi.',
        'NIP dapat diisi jika memiliki.',
        'Pilih Jenis Kelamin dan Status Kepegawaian dari dropdown jika ingin diisi.',
        'Kolom Kuning Emas wajib diisi.',
      ],
      referenceData: { JK: ['L', 'P'], STATUS: ['PNS', 'PPPK', 'GTY', 'GTT', 'HONORER'] },
    },
  )
