/*
 * Starts the printing of a student's report papers or a class's ledger and reports each job's
 * progress through `runRender`. A document comes by one of two routes: `draw` awaits a loader from
 * the embeds and calls the PDF builder it yields, while `fromServer` reads a finished file through
 * `raporApi`. Both routes end in `run`, which keeps the document's title in state while the job
 * lasts, so that the screen can tell which one is busy. Checks on the student, class and period
 * come before `run`, so a refused click opens no progress at all.
 */
import { useState } from 'react'

import { toastWarning } from '@/core/toasts'
import { raporApi } from '@/grades/api'
import { loadBiodata, loadLedger, loadP5Report, loadSemesterReport, loadSumatifReport } from '@/grades/papers/embeds'
import { pdfName, type JobPeriod, type PeriodNames, type RaporPdf, type StudentJob } from '@/grades/papers/rules'
import type { RaporSigner } from '@/grades/rules'

import { runRender, type RenderJob } from './state'

/**
 * A document without its own `rendering` line, such as the semester report or P5, shows the
 * general `official` one at that step.
 */
type Texts = { title: string; opening: 'Menyiapkan' | 'Mengambil data'; processing: string; rendering?: string }

const official = 'Merender dokumen PDF resmi...'

const texts = {
  cover: {
    title: 'Cover Rapor',
    opening: 'Menyiapkan',
    processing: 'Memuat format sampul resmi...',
    rendering: 'Merender sampul dokumen...',
  },
  biodata: {
    title: 'Biodata Siswa (Buku Induk)',
    opening: 'Menyiapkan',
    processing: 'Memuat data diri dan orang tua...',
    rendering: 'Merender lembar biodata...',
  },
  semester: {
    title: 'Rapor Semester (CK1 & CK2)',
    opening: 'Mengambil data',
    processing: 'Mengolah data dan menyusun format nilai...',
  },
  sumatif: {
    title: 'Rapor Penilaian Sumatif',
    opening: 'Menyiapkan',
    processing: 'Memuat capaian kompetensi sumatif...',
    rendering: 'Merender rapor sumatif...',
  },
  p5: { title: 'Rapor Projek P5', opening: 'Mengambil data', processing: 'Mengolah data penilaian projek...' },
  leger: {
    title: 'Buku Leger (Landscape)',
    opening: 'Mengambil data',
    processing: 'Menyusun rekapitulasi nilai...',
    rendering: 'Merender buku leger...',
  },
} satisfies Record<string, Texts>

/** One action for each of a student's documents, and the class's ledger. Each takes the screen's period unless given one. */
export function useRaporPrintActions(current: JobPeriod & PeriodNames) {
  const [activePrintingDoc, setActive] = useState<string>()

  // `work` receives the job to report its steps on and must resolve to the PDF. The title does
  // double duty as the label in the messages and as the value of `activePrintingDoc`.
  async function run(title: string, opening: string, work: (job: RenderJob) => Promise<RaporPdf>) {
    setActive(title)
    await runRender({
      title,
      opening,
      percent: 30,
      announced: `Menyiapkan ${title}...`,
      work,
      done: () => [`${title} berhasil dikompilasi!`, `${title} berhasil dibuka`],
    })
    setActive(undefined)
  }

  // The bar goes from 30 at the opening to 65 while the builder loads and works, then to 95 once
  // the PDF exists. For the cover the opening line reads "Menyiapkan Cover Rapor...".
  const draw = ({ title, opening, processing, rendering = official }: Texts, build: () => Promise<RaporPdf>) =>
    run(title, `${opening} ${title}...`, async (job) => {
      job.step('processing', 65, processing)
      const pdf = await build()
      job.step('rendering', 95, rendering)
      return pdf
    })

  /** The screen's names go only with its own period: an earlier semester's report brings its own. */
  const periodOf = (tahunPelajaranId = current.tahunPelajaranId, semesterId = current.semesterId) =>
    tahunPelajaranId === current.tahunPelajaranId && semesterId === current.semesterId
      ? current
      : { tahunPelajaranId, semesterId }

  // An empty string counts as not chosen. The warning is shown from here, so callers need only
  // stop on false.
  function isChosen({ tahunPelajaranId, semesterId }: JobPeriod) {
    if (!tahunPelajaranId || !semesterId) toastWarning('Pilih Tahun Pelajaran dan Semester terlebih dahulu')
    return !!tahunPelajaranId && !!semesterId
  }

  // The words and the builder are fixed once per document; the function returned is the action
  // that the screen calls with a student.
  const report =
    (words: Texts, build: (job: StudentJob) => Promise<RaporPdf>) =>
    async (siswaId: string, tahunPelajaranId?: string, semesterId?: string) => {
      // An argument left undefined takes the screen's value, so a semester given alone is paired
      // with the screen's year. An empty string is not replaced, and `isChosen` then stops it.
      const period = periodOf(tahunPelajaranId, semesterId)
      if (isChosen(period)) await draw(words, () => build({ ...period, siswaId }))
    }

  const fromServer = (title: string, read: (siswaId: string) => Promise<Blob>) => async (siswaId: string) => {
    if (!siswaId) return
    await run(title, `Mengambil berkas ${title} dari server...`, async (job) => {
      job.step('processing', 65, `Mengolah data dan stempel ${title}...`)
      const file = await read(siswaId)
      job.step('rendering', 90, official)
      // Slicing from 0 to the full size keeps all the bytes but gives the blob the PDF type,
      // whatever type the response carried, so that the browser opens it as a PDF.
      return { blobUrl: URL.createObjectURL(file.slice(0, file.size, 'application/pdf')), filename: pdfName(title) }
    })
  }

  return {
    activePrintingDoc,
    // The cover asks only for a student: a period that is not chosen does not stop it, unlike the
    // reports.
    async printCover(siswaId: string, tahunPelajaranId?: string, semesterId?: string) {
      const job = { ...periodOf(tahunPelajaranId, semesterId), siswaId }
      if (siswaId) await draw(texts.cover, async () => (await loadBiodata()).buildRaporCoverPdf(job))
    },
    // Takes no period of its own, so the builder is given the screen's period and names.
    printBiodata: async (siswaId: string) => {
      const job = { ...current, siswaId }
      if (siswaId) await draw(texts.biodata, async () => (await loadBiodata()).buildBiodataSiswaPdf(job))
    },
    printRaporSemester: report(texts.semester, async (job) => (await loadSemesterReport()).buildRaporSemesterPdf(job)),
    printRaporSumatif: report(texts.sumatif, async (job) => (await loadSumatifReport()).buildRaporSumatifPdf(job)),
    printP5: report(texts.p5, async (job) => (await loadP5Report()).buildRaporP5Pdf(job)),
    async printLeger(
      kelasId: string,
      tahunPelajaranId?: string,
      semesterId?: string,
      kelasNama?: string,
      waliKelas?: RaporSigner,
    ) {
      // The class is checked before the period, so that only one warning appears when both are
      // missing.
      if (!kelasId) return void toastWarning('Pilih Rombel / Kelas terlebih dahulu')
      const job = { ...periodOf(tahunPelajaranId, semesterId), kelasId, kelasNama, waliKelas }
      if (isChosen(job)) await draw(texts.leger, async () => (await loadLedger()).buildLegerPdf(job))
    },
    printSkl: fromServer('Surat Keterangan Lulus (SKL)', raporApi.getPdfSklBlob),
    printUkk: fromServer('Sertifikat Uji Kompetensi Keahlian (UKK)', raporApi.getPdfUkkBlob),
    printPkl: fromServer('Rapor Praktik Kerja Lapangan (PKL)', raporApi.getPdfPklBlob),
  }
}
