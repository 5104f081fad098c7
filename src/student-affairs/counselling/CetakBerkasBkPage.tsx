/*
 * Sets up the shared print template for counselling documents and supplies the function that makes
 * the PDF. The template gets the document list, the guide and a renderer for the choices. When it
 * calls generate with a request, that gathers the student's sessions and, for one letter, the
 * closed days, and passes them to the PDF maker, which is imported at that point and not with the
 * page.
 */
import { readClosedDays } from '@/academic/calendar/queries'
import { CetakBerkasTemplate } from '@/documents/embeds'
import type { PdfGenerator } from '@/documents/rules'

import { bpbkApi } from './api'
import { PrintChoices } from './PrintChoices'

/**
 * The map gives each entry requireClass, so a document added to the list gets it too. generate
 * looks for letter_bk_call by name: renamed here alone, that letter would lose its closed days.
 */
const documents = [
  { value: 'bk_consult', label: '1. KARTU KONSULTASI & LAYANAN BK SISWA' },
  { value: 'letter_bk_call', label: '2. SURAT PANGGILAN ORANG TUA / WALI SISWA (BK)' },
  { value: 'student_attendance_card', label: '3. KARTU KONTROL KEHADIRAN SISWA TERBINA (BK)' },
  { value: 'bk_minutes', label: '4. BERITA ACARA PERTEMUAN WALI SISWA (BK)' },
  { value: 'bk_statement', label: '5. SURAT PERNYATAAN / PERJANJIAN WALI SISWA (BK)' },
].map((document) => ({ ...document, requireClass: true }))

/** The counsellors' print centre. */
export default function CetakBerkasBkPage({ hideLayout = false }) {
  return (
    <CetakBerkasTemplate
      module="bpbk"
      title="Cetak Berkas BK"
      description="Buat dan cetak kartu layanan BK, laporan perkembangan, dan surat pemanggilan secara otomatis."
      breadcrumbs={[{ label: 'BP/BK', path: '/bpbk/dashboard' }, { label: 'Cetak Berkas' }]}
      instruction={instruction}
      hardeningModuleKey="cetak_berkas_bk"
      hideHeaderAndBreadcrumbs={hideLayout}
      docOptions={documents}
      defaultPrintType="bk_consult"
      docFormRenderer={(form) => <PrintChoices {...form} />}
      pdfGenerator={generate}
    />
  )
}

const instruction = {
  title: 'Panduan Cetak Berkas BK',
  description: (
    <>
      <p>Halaman ini mengotomasi pembuatan lembar konsultasi siswa dan berkas rekam jejak konseling.</p>
      <p>
        <b>Fungsi:</b> Mencetak kartu bimbingan konseling dan rujukan kasus siswa.
      </p>
      <p>
        <b>Waktu Penggunaan:</b> Penanganan berkala atau tindak lanjut laporan bimbingan.
      </p>
    </>
  ),
  items: [
    'Pilih jenis berkas BK yang ingin dicetak.',
    'Pilih kelas dan siswa untuk mempermudah pencarian rekam jejak siswa.',
    'Pratinjau visual PDF akan langsung diperbarui saat pengaturan diubah.',
  ].map((text) => ({ text })),
}

const generate: PdfGenerator = async (request, options) => {
  // gurus and checklistData are taken out so that rest doesn't carry them on to the PDF maker. The
  // print type goes on under the name printType.
  const { selectedPrintType: printType, classes, students, gurus: _gurus, checklistData: _period, ...rest } = request
  // No match gives undefined. The sessions are then not read at all, and counselings below becomes
  // an empty list.
  const selectedStudent = students.find(({ id }) => id === request.selectedStudentId)
  // A failed read stops the document: a card without its sessions would pass for a student who had none.
  const [{ generateCetakBerkasPdf }, sessions, closedDays] = await Promise.all([
    import('@/print/pdf/cetakBerkas'),
    selectedStudent && bpbkApi.getKonseling({ siswa_id: selectedStudent.id, limit: 100 }),
    printType === 'letter_bk_call' ? readClosedDays(options.onMissing) : undefined,
  ])
  // counselings holds up to the 100 sessions asked for above. closedDays stays undefined for
  // documents other than letter_bk_call.
  const filterData = { counselings: sessions?.rows ?? [], selectedStudent, classes, students, closedDays }
  return generateCetakBerkasPdf({ ...rest, module: 'bpbk', printType, filterData }, options)
}
