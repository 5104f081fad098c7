/*
 * Maps each kind of whole-class document to the Indonesian texts shown while it is made and to the
 * function that builds its PDF. A caller picks an entry by key and awaits `build`, which first
 * loads the module that does the work and then hands it the job.
 */
import { loadBiodata, loadP5Report, loadSemesterReport, loadSumatifReport } from '@/grades/papers/embeds'
import type { ClassJob, RaporPdf } from '@/grades/papers/rules'

type Compilation = {
  title: string
  /** This and the following stand inside sentences with the number of students. */
  preparing: string
  /**
   * Follows the number of students in the opening toast: 32 of them give "Memproses cetak massal
   * 32 Rapor P5 Siswa...".
   */
  announced: string
  /**
   * `classProgress` puts the count behind it, as in "Merender Rapor P5 (3/32)...".
   */
  rendering: string
  name: string
  /**
   * Ends in a colon and a space because the reason is joined directly to it.
   */
  failed: string
  build: (job: ClassJob) => Promise<RaporPdf>
}

/** The documents that hold a whole class. */
export const compilations = {
  rapor_semester: {
    title: 'Kompilasi Rapor Semester Sekelas (CK1-CK2)',
    preparing: 'Menyiapkan kompilasi cetak massal',
    announced: 'Rapor Semester',
    rendering: 'Merender Rapor Siswa',
    name: 'Rapor Sekelas',
    failed: 'Gagal membuat PDF Batch Rapor: ',
    build: async (job) => (await loadSemesterReport()).buildRaporSemesterClassPdf(job),
  },
  biodata: {
    title: 'Kompilasi Biodata & Cover Rapor Sekelas',
    preparing: 'Menyiapkan cetak biodata 17 butir',
    announced: 'Biodata & Cover Siswa',
    rendering: 'Merender Biodata Siswa',
    name: 'Biodata Sekelas',
    failed: 'Gagal membuat PDF Batch Biodata: ',
    build: async (job) => (await loadBiodata()).buildBiodataCoverClassPdf(job),
  },
  sumatif: {
    title: 'Kompilasi Rapor Penilaian Sumatif Sekelas',
    preparing: 'Menyiapkan rekap nilai sumatif',
    announced: 'Rapor Sumatif Siswa',
    rendering: 'Merender Rapor Sumatif',
    name: 'Rapor Sumatif Sekelas',
    failed: 'Gagal membuat PDF Batch Rapor Sumatif: ',
    build: async (job) => (await loadSumatifReport()).buildRaporSumatifClassPdf(job),
  },
  p5: {
    title: 'Kompilasi Rapor Projek P5 Sekelas',
    preparing: 'Menyiapkan matriks P5',
    announced: 'Rapor P5 Siswa',
    rendering: 'Merender Rapor P5',
    name: 'Rapor P5 Sekelas',
    failed: 'Gagal membuat PDF Batch Rapor P5: ',
    build: async (job) => (await loadP5Report()).buildRaporP5ClassPdf(job),
  },
  bundel: {
    title: 'Kompilasi Bundel Lengkap Rapor Sekelas',
    preparing: 'Menyiapkan bundel lengkap (Cover + Bio + Nilai)',
    announced: 'Bundel Rapor Lengkap Siswa',
    rendering: 'Merender Bundel Rapor',
    name: 'Bundel Rapor Sekelas',
    failed: 'Gagal membuat PDF Bundel Rapor: ',
    // The bundle is built by the semester report's module and has no loader of its own.
    build: async (job) => (await loadSemesterReport()).buildRaporBundleClassPdf(job),
  },
} satisfies Record<string, Compilation>

/**
 * `satisfies` keeps the keys literal, so this is a union of the entries' names and not plain
 * `string`.
 */
export type CompilationType = keyof typeof compilations
