/*
 * Offers the Excel import of students, with a template to fill in and a follow-up once the import
 * has succeeded. The template is built when asked for, because its class dropdown comes from the
 * current active classes. After an import the student data is announced as changed, and a separate
 * count tells of students whom the usual status filter hides.
 */
import toast from 'react-hot-toast'

import { kelasQueries } from '@/academic/classes/queries'
import { cache, dataChanged } from '@/core/cache'
import { downloadStyledImportTemplate } from '@/print/xlsx/excel-advanced.utils'
import { offerTemplate } from '@/print/xlsx/offerTemplate'
import { importSiswaFromExcel } from '@/students/api'
import { fetchSiswaList } from '@/students/identity/api'
import { studentStatusLabels } from '@/students/rules'
import { ExcelImportModal } from '@/ui/dialog/ExcelImportModal'

export default function SiswaImport({ onClose }: { onClose: () => void }) {
  return (
    <ExcelImportModal
      title="Impor Data Siswa"
      sampleDataHint="Baris yang NISN atau NIS-nya sudah terdaftar memperbarui siswa tersebut; baris lain menambah siswa baru."
      onDownloadTemplate={() => offerTemplate(saveTemplate)}
      onImport={importSiswaFromExcel}
      onSuccess={() => {
        // Neither call is awaited, so the dialog does not wait for lists to reload or for the
        // count.
        void dataChanged('siswa')
        void tellOfWaiting().catch(() => {}) // the import itself has been told of
      }}
      onClose={onClose}
    />
  )
}

/** The register opens without those who are yet to begin: a whole intake would seem lost. */
async function tellOfWaiting() {
  // One row is enough, as total carries the count. It covers everybody with this status, including
  // those who were waiting before this import.
  const { total } = await fetchSiswaList({ status: 'AKTIF_PPDB', limit: 1 })
  if (!total) return
  const filter = `saringan Status "${studentStatusLabels.AKTIF_PPDB}"`
  toast(`${total} siswa baru menunggu hari pertamanya. Lihat dengan ${filter}.`, { duration: 8000 })
}

async function saveTemplate() {
  // Goes through the shared cache, so a class list that is still fresh need not be fetched again.
  const classes = await cache.fetchQuery(kelasQueries.whole({ is_active: true }))
  // Each dropdown's refKey must match a key of referenceData below: JK offers L and P, KELAS the
  // class names. Only the name is marked required; that NIS or NISN must go with it is told in the
  // instructions, since neither column alone is compulsory.
  await downloadStyledImportTemplate(
    [
      { header: 'Nama Lengkap', key: 'nama_siswa', width: 32, required: true },
      { header: 'NIS', key: 'nis', width: 15 },
      { header: 'NISN', key: 'nisn', width: 15 },
      { header: 'JK', key: 'jenis_kelamin', width: 6, dropdown: { refKey: 'JK' } },
      { header: 'Kelas', key: 'kelas', width: 16, dropdown: { refKey: 'KELAS' } },
      { header: 'NIK', key: 'nik', width: 20 },
      { header: 'Tempat Lahir', key: 'tempat_lahir', width: 18 },
      { header: 'Tanggal Lahir', key: 'tanggal_lahir', width: 15 },
      { header: 'Alamat Lengkap', key: 'alamat', width: 36 },
      { header: 'No HP Siswa', key: 'no_hp', width: 16 },
      { header: 'Sekolah Asal', key: 'sekolah_asal', width: 24 },
      { header: 'Nama Ayah', key: 'nama_ayah', width: 24 },
      { header: 'Nama Ibu', key: 'nama_ibu', width: 24 },
      { header: 'No HP Orang Tua', key: 'no_hp_ortu', width: 18 },
      { header: 'Tanggal Masuk', key: 'tanggal_masuk', width: 15 },
    ],
    {
      fileName: 'template_impor_siswa',
      instructions: [
        'Nama Lengkap wajib diisi, bersama NIS atau NISN.',
        'Pilih JK dan Kelas dari dropdown.',
        'Tulis Tanggal Lahir dan Tanggal Masuk sebagai tahun-bulan-tanggal: 2010-08-17.',
        'Untuk siswa yang baru mulai tahun depan, isi Tanggal Masuk dengan hari pertamanya. Sampai hari itu ia belum masuk daftar kelas.',
      ],
      referenceData: { JK: ['L', 'P'], KELAS: classes.map(({ nama_kelas }) => nama_kelas) },
    },
  )
}
