/*
 * Sets up the page on which attendance documents are printed. It keeps no state: it hands a shared
 * print template the kinds of document on offer, the guide text and the function that generates
 * the PDF.
 */
import { CetakBerkasTemplate } from '@/documents/embeds'

import { generateAttendanceDocument } from './documents'
import { halfYearOf } from './rules'

/**
 * The default print type below has to be the `value` of one of these. Class documents are marked
 * with `requireClass`; the teachers' report goes without a class.
 */
const documents = [
  {
    value: 'monthly_recap',
    label: '1. REKAP KEHADIRAN & ABSENSI BULANAN KELAS',
    requireClass: true,
    // Gives the month from which a document tells, out of the chosen one. For the monthly recap
    // both are the same.
    tellsFrom: (month: string) => month,
  },
  {
    value: 'semester_recap',
    label: '2. REKAP KEHADIRAN SEMESTER KELAS (LEGER ABSENSI)',
    requireClass: true,
    // The ledger covers a half-year, so it tells from the first month of that, however late in it
    // the chosen month lies.
    tellsFrom: (month: string) => halfYearOf(month)[0]!,
  },
  { value: 'blank_attendance', label: '3. BLANKO DAFTAR HADIR MANUAL KELAS', requireClass: true },
  { value: 'attendance_warning', label: '4. SURAT PERINGATAN KETIDAKHADIRAN SISWA (SP)', requireClass: true },
  { value: 'teacher_attendance', label: '5. LAPORAN KEHADIRAN & JAM MENGAJAR GURU' },
]

const instruction = {
  title: 'Panduan Cetak Berkas Absensi',
  description: (
    <>
      <p>Halaman ini mengotomasi pembuatan berkas rekapitulasi presensi bulanan siswa.</p>
      <p>
        <b>Fungsi:</b> Mencetak laporan bulanan kehadiran per kelas.
      </p>
      <p>
        <b>Waktu Penggunaan:</b> Setiap akhir bulan atau akhir periode pelaporan nilai.
      </p>
    </>
  ),
  items: [
    { text: 'Pilih kelas sasaran yang ingin dicetak rekap absensinya.' },
    { text: 'Gunakan filter bulan untuk menarik data absensi yang sesuai.' },
    { text: 'Pratinjau PDF akan digenerasikan otomatis untuk mempermudah pemeriksaan awal.' },
  ],
}

export default function CetakBerkasAbsensiPage() {
  return (
    <CetakBerkasTemplate
      module="attendance"
      title="Cetak Berkas Absensi"
      description="Buat dan cetak rekapitulasi kehadiran siswa secara otomatis — menggantikan rekap manual Excel."
      breadcrumbs={[{ label: 'Presensi', path: '/attendance' }, { label: 'Cetak Berkas Absensi' }]}
      instruction={instruction}
      hardeningModuleKey="cetakberkasabsensipage"
      docOptions={documents}
      defaultPrintType="monthly_recap"
      pdfGenerator={generateAttendanceDocument}
    />
  )
}
