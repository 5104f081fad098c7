/*
 * Runs the print page of the student office and gathers the records that its documents need. The
 * template calls the page's generator with a request; the generator settles the period, loads
 * records, signers and the PDF code side by side, and passes them on as one set of data. Class
 * recaps and the ceremony roster are read through the shared query cache, while the summons letter
 * needs the closed days instead. The order of work is period first, since the roster's records
 * depend on its semester.
 */
import { useCallback } from 'react'

import { readClosedDays } from '@/academic/calendar/queries'
import { cache } from '@/core/cache'
import { CetakBerkasTemplate } from '@/documents/embeds'
import { chosenClasses, type DocumentOption, type GenerationRequest, type PdfGenerator } from '@/documents/rules'
import type { PrintData } from '@/print/pdf/request'
import { signersOfYear } from '@/print/signers/pastYear'
import { pembinaUpacaraQueries } from '@/schedule/rosters/queries'
import { kesiswaanQueries } from '@/student-affairs/queries'

/**
 * The values are compared literally in `generateOf` and `collect`, so renaming one here means
 * renaming it there. One without a case in `collect` gets no records.
 */
const documents: DocumentOption[] = [
  { value: 'jadwal_pembina_upacara', label: '1. DAFTAR JADWAL PEMBINA & PETUGAS UPACARA BENDERA' },
  { value: 'letter_summons', label: '2. SURAT PANGGILAN ORANG TUA / WALI SISWA', requireClass: true },
  { value: 'recap_violations', label: '3. REKAPITULASI PELANGGARAN KELAS', requireClass: true },
  { value: 'recap_achievements', label: '4. REKAPITULASI PRESTASI SISWA KELAS', requireClass: true },
  { value: 'osis_sk', label: '5. SK KEPENGURUSAN OSIS (COMING SOON)' },
]

/** The semester whose ceremonies are printed; without one, that at work. */
type Period = { semesterId?: string; semesterNama?: string; tahunPelajaranNama?: string }

/** The student office's print centre. */
export default function CetakBerkasKesiswaanPage({
  hideLayout = false,
  semesterId,
  semesterNama,
  tahunPelajaranNama,
}: Period & { hideLayout?: boolean }) {
  // The generator stays the same function until the period changes, so a re-render alone gives the
  // template no new one. The template's own arguments follow the period unchanged.
  const generate = useCallback<PdfGenerator>(
    (...asked) => generateOf({ semesterId, semesterNama, tahunPelajaranNama }, ...asked),
    [semesterId, semesterNama, tahunPelajaranNama],
  )
  return (
    <CetakBerkasTemplate
      module="kesiswaan"
      title="Cetak Berkas Kesiswaan"
      description="Buat dan cetak dokumen administrasi kesiswaan secara otomatis — menggantikan proses manual menggunakan Excel."
      breadcrumbs={[{ label: 'Kesiswaan', path: '/kesiswaan/piket' }, { label: 'Cetak Berkas' }]}
      instruction={instruction}
      hardeningModuleKey="cetak_berkas_kesiswaan"
      hideHeaderAndBreadcrumbs={hideLayout}
      docOptions={documents}
      defaultPrintType="letter_summons"
      pdfGenerator={generate}
    />
  )
}

/**
 * Can stand below the component because it is read only at render, after the whole module has run.
 */
const instruction = {
  title: 'Panduan Cetak Berkas Kesiswaan',
  description: (
    <>
      <p>Halaman ini mengotomasi pencetakan surat pemanggilan orang tua dan rekapitulasi data kesiswaan.</p>
      <p>
        <b>Fungsi:</b> Mencetak surat pemanggilan orang tua dan rekap pelanggaran/prestasi.
      </p>
      <p>
        <b>Waktu Penggunaan:</b> Kebutuhan insidental kesiswaan atau pelaporan berkala.
      </p>
    </>
  ),
  items: [
    'Pilih jenis berkas kesiswaan yang ingin di-render.',
    'Sesuaikan filter kelas siswa yang ditargetkan.',
    'Pilih nama siswa jika mencetak Surat Panggilan Orang Tua.',
    'Periksa kembali data pratinjau sebelum melakukan pencetakan fisik.',
  ].map((text) => ({ text })),
}

async function generateOf(period: Period, ...[request, options]: Parameters<PdfGenerator>): ReturnType<PdfGenerator> {
  // What is named here is kept out of `rest`: classes and students go into `filterData` instead,
  // and `gurus` is dropped.
  const { selectedPrintType: printType, classes, students, gurus: _gurus, checklistData, ...rest } = request
  // Only the ceremony roster follows the page's period, and only if both the semester's id and the
  // year's name are known. With the id alone, it falls back to the checklist's current semester.
  const isOfPeriod = printType === 'jadwal_pembina_upacara' && !!period.semesterId && !!period.tahunPelajaranNama
  // All three values come from one source, so the printed semester and year cannot differ from the
  // semester whose records are read.
  const { semesterId, semesterNama, tahunPelajaranNama } = isOfPeriod
    ? period
    : {
        semesterId: checklistData?.current_semester?.id,
        semesterNama: checklistData?.current_semester?.nama_semester,
        tahunPelajaranNama: checklistData?.current_year?.tahun,
      }
  // None of the three waits for another. A failed import or record read rejects the whole
  // document, whereas a failed signer read goes to `onMissing`. Outside a chosen period the third
  // entry is simply false.
  const [{ generateCetakBerkasPdf }, records, signers] = await Promise.all([
    import('@/print/pdf/cetakBerkas'),
    printType === 'letter_summons'
      ? readClosedDays(options.onMissing).then((closedDays) => ({ closedDays }))
      : collect(request, semesterId),
    isOfPeriod &&
      signersOfYear(period.tahunPelajaranNama!).catch(() => options.onMissing('kepala sekolah pada tahun itu')),
  ])
  // `records` is spread first, so the fields named after it win. `selectedStudent` is undefined if
  // no student has the requested id.
  const filterData = {
    ...records,
    classes,
    students,
    selectedStudent: students.find(({ id }) => id === request.selectedStudentId),
    tahunAjaranNama: tahunPelajaranNama,
    semesterNama,
  }
  // `signers` comes after `rest` and so overrides it; spreading false adds nothing.
  return generateCetakBerkasPdf(
    { ...rest, ...signers, checklistData, module: 'kesiswaan', printType, filterData },
    options,
  )
}

/** A failed read stops the document, or its sample rows would pass for an empty list. */
async function collect(request: GenerationRequest, semester_id?: string): Promise<PrintData> {
  const { selectedPrintType, selectedClassId, classes } = request
  // Reads the chosen classes in parallel and keys the rows by class id: classes 'a' and 'b' give
  // `{ a: rows, b: rows }`. One failed read rejects the whole map.
  const byClass = async <Row,>(read: (kelas_id: string) => Promise<Row[]>) =>
    Object.fromEntries(
      await Promise.all(chosenClasses(classes, selectedClassId).map(async ({ id }) => [id, await read(id)] as const)),
    )
  // Once a document is drawn anew before it is printed, its records are read anew, too.
  const staleTime = 60_000
  switch (selectedPrintType) {
    // `staleTime` is set after the spread and so beats the query's own. Rows less than a minute
    // old come from the cache, older ones are fetched.
    case 'recap_violations':
      return {
        violationsMap: await byClass((kelas_id) =>
          cache.fetchQuery({ ...kesiswaanQueries.pelanggaran.whole({ kelas_id }), staleTime }),
        ),
      }
    case 'recap_achievements':
      return {
        achievementsMap: await byClass((kelas_id) =>
          cache.fetchQuery({ ...kesiswaanQueries.prestasi.whole({ kelas_id }), staleTime }),
        ),
      }
    // Uses the semester settled in `generateOf`, which is undefined if the checklist names none
    // either.
    case 'jadwal_pembina_upacara':
      return { schedules: await cache.fetchQuery({ ...pembinaUpacaraQueries.list({ semester_id }), staleTime }) }
    default:
      return {}
  }
}
