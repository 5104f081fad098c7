/*
 * Prints the PKL report and certificate for one student or a class, and looks up a student's
 * placement. The print handlers choose the run, while `printOne` and `printAll` supply the texts
 * and pass it to `runRender`, which shows the progress and reports failures. A single document
 * marks its key in the loading map that the caller shares; a class job has a busy flag of its own
 * instead.
 */
import { useState } from 'react'
import toast from 'react-hot-toast'

import { errorText } from '@/core/request'
import { toastWarning } from '@/core/toasts'
import { NothingToPrint, type RaporPdf } from '@/grades/papers/rules'
import { loadPklRuns } from '@/grades/pkl/embeds'
import { findPklPlacement } from '@/grades/pkl/queries'
import type { PklClass, PklStudent } from '@/grades/pkl/rules'
import { useRightLogo } from '@/grades/pkl/state'

import { runRender, type RenderJob } from './state'
import { whileLoading, type SetPdfLoading } from './useRaporCetakHandlers'

type Paper = 'Rapor PKL' | 'Sertifikat PKL'
/**
 * Gets the loaded functions together with the job's handle, through which they can report
 * progress.
 */
type Work<Pdf> = (runs: Awaited<ReturnType<typeof loadPklRuns>>, job: RenderJob) => Promise<Pdf>

/** The internship's report and certificate, for one student or for all of the class who were placed. */
export function usePklDocumentHandlers(of: PklClass, students: PklStudent[], setPdfLoading: SetPdfLoading) {
  const [isBatchPklPrinting, setReportsBusy] = useState(false)
  const [isBatchSertifikatPrinting, setCertificatesBusy] = useState(false)
  const logo = useRightLogo()
  const isLogoOn = logo.showLogoKananSertifikat

  const printOne = (paper: Paper, { nama_siswa: name }: PklStudent, percent: number, work: Work<RaporPdf>) =>
    runRender({
      title: `${paper} - ${name}`,
      opening: `Mengambil data penempatan PKL ${name}...`,
      percent,
      // Loading happens inside the job, so a module that fails to load ends in the dialog and a
      // toast like any other failure.
      work: async (job) => work(await loadPklRuns(), job),
      done: () => [`${paper} ${name} berhasil dibuat!`, `Pratinjau ${paper} ${name} (2 Halaman) dibuka di tab baru`],
      failed: `Gagal membuat PDF ${paper}: `,
    })

  async function printAll(paper: Paper, setBusy: (isBusy: boolean) => void, work: Work<RaporPdf & { total: number }>) {
    // Checked before the busy flag is set, so this early return leaves nothing to undo.
    if (!of.kelasId) return void toast.error('Pilih rombel / kelas terlebih dahulu')
    setBusy(true)
    await runRender({
      title: `Kompilasi ${paper} Sekelas`,
      opening: 'Menghubungkan ke pangkalan data Hubin...',
      percent: 15,
      announced: `Menyiapkan kompilasi ${paper} Sekelas...`,
      work: async (job) => work(await loadPklRuns(), job),
      // The number comes from the finished PDF and not from the length of `students`.
      done: ({ total }) => [
        `Kompilasi ${paper} Sekelas (${total} Siswa) berhasil dibuat!`,
        `Pratinjau ${paper} Sekelas (${total} Siswa, 2 Halaman per Siswa) dibuka di tab baru`,
      ],
      failed: `Gagal membuat PDF Batch ${paper}: `,
    })
    // Also reached after a failed job, because `runRender` never rejects.
    setBusy(false)
  }

  return {
    ...logo,
    isBatchPklPrinting,
    isBatchSertifikatPrinting,
    // The job has already started when `whileLoading` gets it; that only marks the button until
    // the promise settles.
    handlePrintRaporPkl: (row: PklStudent) => {
      const run = printOne('Rapor PKL', row, 25, (runs, job) => runs.printRaporPkl(job, row, of))
      return whileLoading(setPdfLoading, `pkl_${row.id}`, run)
    },
    // The key begins with `cert_`, as the certificate button expects. The logo setting goes only
    // to certificates, never to reports.
    handlePrintSertifikatPkl: (row: PklStudent) => {
      const run = printOne('Sertifikat PKL', row, 20, (runs, job) => runs.printSertifikatPkl(job, row, of, isLogoOn))
      return whileLoading(setPdfLoading, `cert_${row.id}`, run)
    },
    handleBatchPrintRaporPkl: () =>
      printAll('Rapor PKL', setReportsBusy, (runs, job) => runs.printClassRaporPkl(job, students, of)),
    handleBatchPrintSertifikatPkl: () =>
      printAll('Sertifikat PKL', setCertificatesBusy, (runs, job) =>
        runs.printClassSertifikatPkl(job, students, of, isLogoOn),
      ),
    /** The student's placement, or nothing after a toast that says why. */
    async handleOpenSertifikatPkl(row: PklStudent) {
      try {
        const { placement, id } = await findPklPlacement(row, of)
        // `id` is written last so that it wins over an `id` within the placement.
        return { ...placement, id }
      } catch (error) {
        // A missing placement is an expected answer whose message already suits the user, so it is
        // shown as a warning. Anything else is an error and gets a prefix that says what was being
        // tried.
        if (error instanceof NothingToPrint) toastWarning(error.message)
        else toast.error(`Gagal memeriksa data penempatan PKL: ${errorText(error)}`)
        return undefined
      }
    },
  }
}
