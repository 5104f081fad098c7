/*
 * Turns the desk's print and export actions into jobs. Each handler first checks that the period,
 * and where needed the class and its students, are known, and refuses with a toast before anything
 * starts. PDFs then go through `runRender`, with the student's key or the batch's type marked as
 * loading meanwhile. The ledger export does without the dialog and keeps to one toast.
 */
import { useState, type Dispatch, type SetStateAction } from 'react'
import toast from 'react-hot-toast'

import { saveFile } from '@/core/files'
import { errorText } from '@/core/request'
import { raporApi } from '@/grades/api'
import { loadP5Report, loadSemesterReport } from '@/grades/papers/embeds'
import type { JobPeriod, PeriodNames } from '@/grades/papers/rules'

import { compilations, type CompilationType } from './compilations'
import { legerFileName, type RaporCetakStudent } from './rules'
import { classProgress, runRender } from './state'

/** The single documents that are being made, by keys such as `p5_` and the student's id. */
export type PdfLoading = Record<string, boolean>
export type SetPdfLoading = Dispatch<SetStateAction<PdfLoading>>

/**
 * Expects a promise that never rejects, as those of `runRender` do: a rejection would skip the
 * last step and leave the button loading for good.
 */
export async function whileLoading(setPdfLoading: SetPdfLoading, key: string, run: Promise<void>) {
  // Both changes start from the latest map, so documents that are made at the same time do not
  // erase each other's keys.
  setPdfLoading((others) => ({ ...others, [key]: true }))
  await run
  // Takes the key out instead of setting it to false: when `p5_1` ends, `{ p5_1, rapor_2 }`
  // becomes `{ rapor_2 }`.
  setPdfLoading(({ [key]: _ended, ...others }) => others)
}

type Desk = {
  selectedKelas: string
  kelasNama: string
  period: JobPeriod & Required<PeriodNames>
  /**
   * Class documents hold just these: if a search leaves 4 of 30 students, 4 are printed.
   */
  filteredStudents: RaporCetakStudent[]
}

export function useRaporCetakHandlers({ selectedKelas, kelasNama, period, filteredStudents: students }: Desk) {
  const [pdfLoading, setPdfLoading] = useState<PdfLoading>({})
  // Undefined while no class document is being made.
  const [batchLoadingType, setBatch] = useState<CompilationType>()
  const { tahunPelajaranId, semesterId } = period

  // Answers true, or shows the refusal and answers false. This works because `toast.error` returns
  // the new toast's id, a string that is not empty, which `!` turns into false.
  const holds = (condition: unknown, refusal: string) => !!condition || !toast.error(refusal)
  const hasPeriod = () => holds(tahunPelajaranId && semesterId, 'Tahun pelajaran / semester belum tersedia')
  const hasClass = () =>
    holds(selectedKelas && tahunPelajaranId && semesterId, 'Pilih kelas, tahun pelajaran, dan semester terlebih dahulu')

  async function handlePrintRapor({ id, nama_siswa: name }: RaporCetakStudent) {
    if (!hasPeriod()) return
    const run = runRender({
      title: `Rapor Semester - ${name}`,
      opening: `Mengambil data capaian ${name}...`,
      percent: 25,
      // The percentages are fixed marks and not measurements: the bar opens at 25, goes to 60
      // before the build and to 90 after it, and `finishRender` sets 100.
      work: async (job) => {
        job.step('processing', 60, 'Menyusun narasi Capaian Pembelajaran & nilai...')
        const pdf = await (await loadSemesterReport()).buildRaporSemesterPdf({ ...period, siswaId: id })
        job.step('rendering', 90, 'Merender tata letak 2 halaman PDF...')
        return pdf
      },
      done: () => [`Rapor Semester ${name} siap!`, `Pratinjau Rapor ${name} dibuka di tab baru`],
      failed: 'Gagal membuat PDF Rapor: ',
    })
    await whileLoading(setPdfLoading, `rapor_${id}`, run)
  }

  // Takes the same course as `handlePrintRapor`, with its own module, texts and key.
  async function handlePrintP5({ id, nama_siswa: name }: RaporCetakStudent) {
    if (!hasPeriod()) return
    const run = runRender({
      title: `Rapor P5 - ${name}`,
      opening: 'Mengambil dimensi & instrumen projek P5...',
      percent: 30,
      work: async (job) => {
        job.step('processing', 65, 'Menghitung capaian elemen profil kelulusan...')
        const pdf = await (await loadP5Report()).buildRaporP5Pdf({ ...period, siswaId: id })
        job.step('rendering', 90, 'Merender tata letak matriks P5...')
        return pdf
      },
      done: () => [`Rapor P5 ${name} siap!`, `Pratinjau Rapor P5 ${name} dibuka di tab baru`],
      failed: 'Gagal membuat PDF P5: ',
    })
    await whileLoading(setPdfLoading, `p5_${id}`, run)
  }

  // Returns the handler for one kind of document, so every class document shares the same checks
  // and texts. The total is fixed when the job starts, and the closing message repeats it even if
  // the search has changed since.
  const compile = (type: CompilationType) => async () => {
    const total = students.length
    // The checks stop at the first refusal, so only one toast appears.
    if (!hasClass() || !holds(total, 'Tidak ada siswa di kelas ini untuk dicetak.')) return
    const { title, preparing, announced, rendering, name, failed, build } = compilations[type]
    setBatch(type)
    await runRender({
      title,
      total,
      opening: `${preparing} ${total} siswa...`,
      percent: 10,
      announced: `Memproses cetak massal ${total} ${announced}...`,
      // The bar starts at 10 and follows the students: 16 of 32 give 10 + 0.5 × 88 = 54.
      work: (job) => build({ ...period, students, kelasNama, onProgress: classProgress(job, rendering, 10) }),
      done: () => [
        `Kompilasi ${name} (${total} Siswa) berhasil dibuat!`,
        `Pratinjau ${name} (${total} Siswa) dibuka di tab baru`,
      ],
      failed,
    })
    // Runs after failures as well, so the batch buttons come free again.
    setBatch(undefined)
  }

  // Sends only the class and period, so unlike the printed compilations the export takes no notice
  // of the search.
  async function handleExportLeger() {
    if (!hasClass()) return
    // The id lets the result replace this toast instead of adding a second one.
    const id = toast('Menyiapkan ekspor file Excel Leger Kelas...')
    try {
      const file = await raporApi.exportLegerBlob({
        kelas_id: selectedKelas,
        tahun_pelajaran_id: tahunPelajaranId,
        semester_id: semesterId,
      })
      const type = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet'
      // Slicing from start to end keeps the bytes and gives the blob the type of an Excel
      // workbook.
      await saveFile(
        file.slice(0, file.size, type),
        legerFileName(kelasNama, period.tahunPelajaranNama, period.semesterNama),
      )
      toast.success('File Excel Leger Kelas berhasil diunduh', { id })
    } catch (error) {
      toast.error(errorText(error, 'Gagal mengekspor file Excel Leger Kelas.'), { id })
    }
  }

  return {
    pdfLoading,
    setPdfLoading,
    isBatchPrinting: !!batchLoadingType,
    batchLoadingType,
    handlePrintRapor,
    handlePrintP5,
    handleExportLeger,
    handleBatchPrintRapor: compile('rapor_semester'),
    handleBatchPrintBiodata: compile('biodata'),
    handleBatchPrintRaporSumatif: compile('sumatif'),
    handleBatchPrintP5: compile('p5'),
    handleBatchPrintBundelLengkap: compile('bundel'),
  }
}
