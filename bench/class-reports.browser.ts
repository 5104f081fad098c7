/*
 * Measures printing 36 report cards through printClass against drawing the same pages directly.
 * The printed run builds each card from its record as it goes, while the bare one uses cards made
 * at load, so the ratio also holds the cost of the records, the progress calls and the pauses.
 * Messages posted on each progress call count the turns the page was given.
 */
import { printClass } from '@/grades/papers/classRun'
import { semesterCardOf, type RaporSchool } from '@/grades/papers/rules'
import { renderRaporSemesterPages } from '@/grades/papers/semesterDrawing'
import type { RaporDetail } from '@/grades/rules'
import { openPdf } from '@/print/pdf/writer'

import type { Benchmark } from './harness/measure.ts'

const signer = { nama: 'Dra. Hj. Siti Nurhaliza, M.Pd.', nip: '196801011994032005' }
const school: RaporSchool = {
  nama: 'SMK Negeri 7 Cakrawala',
  alamat: 'Jl. Merdeka 5, Kota Bandung',
  kota: 'Bandung',
  jenjang: 'SMK',
  principal: signer,
  settings: null,
}
const students = Array.from({ length: 36 }, (_, place) => ({ id: `${place}`, nama_siswa: `Muhammad Rizky ${place}` }))

/**
 * Fourteen subjects, seven in each group, with marks from 75 to 88. The cast goes through unknown
 * because only some of the fields are filled in.
 */
const detailOf = (siswa: object) =>
  ({
    siswa: { ...siswa, kelas: 'XI TKR 1', tingkat: 11 },
    semester: { nama_semester: 'Ganjil' },
    tahun_pelajaran: { tahun: '2026/2027' },
    nilai_akademik: Array.from({ length: 14 }, (_, place) => ({
      mapel_name: `Mata Pelajaran ${place}`,
      kelompok_mapel: place < 7 ? 'Umum' : 'Kejuruan',
      nilai_akhir: 75 + place,
      nilai_components: [],
      capaian_kompetensi: 'Menganalisis dan menyajikan hasil pengamatan secara runtut. '.repeat(2),
    })),
    ekstrakurikuler: [],
    absensi: { sakit: 1, izin: 0, alpa: 0 },
    catatan_wali: 'Pertahankan semangat belajarmu. '.repeat(15),
    keputusan_transisi: '',
    wali_kelas: signer,
  }) as unknown as RaporDetail

async function classRun() {
  // A message arrives only while the page has its turn.
  const { port1, port2 } = new MessageChannel()
  let turns = 0
  // Assigning onmessage also starts the port; a listener added with addEventListener would need a
  // call of start() first.
  port1.onmessage = () => turns++
  const { blobUrl } = await printClass(
    { students, onProgress: () => port2.postMessage(undefined) },
    {
      filename: 'Rapor.pdf',
      complaint: '',
      failed: '',
      prepare: async (doc) => async (student) =>
        renderRaporSemesterPages(doc, semesterCardOf(detailOf(student), school)),
    },
  )
  port1.close()
  // The address keeps the whole PDF in memory until it is revoked, which would add up over the
  // runs.
  URL.revokeObjectURL(blobUrl)
  // 36 students have 35 gaps between them, and a message posted after the last one may still be on
  // its way here.
  if (turns < students.length - 1) throw new Error(`The page had ${turns} turns.`)
}

const cards = students.map((student) => semesterCardOf(detailOf(student), school))

/** The same pages from finished records, without a pause between students. */
async function barePages() {
  const doc = await openPdf()
  for (const [place, card] of cards.entries()) {
    // The first card goes on the page that the document opens with.
    if (place) doc.addPage()
    renderRaporSemesterPages(doc, card)
  }
  return doc.output('blob')
}

export default {
  title: 'The report cards of 36 students, with a turn for the page between them',
  goal: 1.3,
  against: 'drawing their pages',
  runs: 5,
  ours: () => classRun,
  reference: () => barePages,
} satisfies Benchmark
