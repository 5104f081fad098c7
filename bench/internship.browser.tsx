/*
 * Times the matching of plotting rows with students, partners and teachers, and the capture of the
 * printed monthly recap. The first compares 500 rows with 250, so time that grows evenly with the
 * rows gives 2 and stays under the goal of 2.5. All sample data is built once, when the module
 * loads.
 */
import { matchPlottingRows } from '@/internship/placements/plotting'
import { RecapTable } from '@/internship/recap/RecapTable'
import { cleanRecapRow, recapSheets } from '@/internship/recap/rules'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'

import type { Benchmark } from './harness/measure.ts'
import { againstBareCapture } from './samples/capture.ts'

const upTo = (length: number) => Array.from({ length }, (_, place) => place + 1)

const students = upTo(1300).map((n) => ({
  id: `s${n}`,
  nama_siswa: `Siswa Nomor ${n} Putra`,
  nisn: String(1e9 + n),
  nis: null,
  kelas_nama: 'XII',
}))
const partners = upTo(200).map((n) => ({ id: `m${n}`, nama: `PT Mitra ${n} Jaya`, alamat: null }))
const teachers = upTo(110).map((n) => ({ id: `g${n}`, nama_guru: `Guru ${n} Santoso, S.Pd`, nip: null }))

/** Every other row matches nothing, and so walks all the lists. */
function matching(count: number) {
  // Row 1 has the name of student 1 in capitals, while row 2 has `Tidak Dikenal 2`, which no
  // student is called.
  const rows = upTo(count).map((n) => ({
    'NAMA SISWA': n % 2 ? `SISWA NOMOR ${n} PUTRA` : `Tidak Dikenal ${n}`,
    'TEMPAT PKL': `CV Tempat ${n % 60}`,
    'DURASI PKL': '1 Juli - 31 Oktober 2026',
    'PEMBIMBING SEKOLAH': `Pembimbing ${n % 40}`,
  }))
  // The outer function has nothing left to prepare. The inner one is timed, and matches ten times
  // over.
  return () => () => upTo(10).map(() => matchPlottingRows(rows, students, partners, teachers))
}

/**
 * The marks repeat after nine days: day 4 gets the letter at place 4, T, and day 9 starts again at
 * place 0 with H.
 */
const dailyMap = Object.fromEntries(upTo(31).map((day) => [day, 'HHHHTSIAD'.charAt(day % 9)]))
const recap = upTo(96).map((n) =>
  cleanRecapRow({ siswa_pkl_id: `p${n}`, nama_siswa: 'Muhammad Rizky Ramadhan', dailyMap }),
)

export default [
  {
    title: 'Matching 500 plotting rows with 1,300 students',
    goal: 2.5,
    against: '250 rows',
    ours: matching(500),
    reference: matching(250),
  },
  againstBareCapture(
    'Capturing the monthly recap of 96 interns',
    recapSheets(recap, 'landscape').map((sheet) => (
      <PrintDocumentSheet key={sheet.first} orientation="landscape">
        <RecapTable {...sheet} dayNumbers={upTo(31)} period="Desember 2026" />
      </PrintDocumentSheet>
    )),
    { orientation: 'landscape' },
  ),
] satisfies Benchmark[]
