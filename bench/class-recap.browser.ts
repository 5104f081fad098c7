/*
 * Compares the full PDF of 38 class recaps with bare grids of the same cells. The data is built
 * once at load, and one recap of 35 students serves every class, so both sides draw the same rows
 * 38 times.
 */
import { generateCetakBerkasPdf } from '@/print/pdf/cetakBerkas'
import { drawGrid, type GridColumn } from '@/print/pdf/grid'
import { openPdf } from '@/print/pdf/writer'

import type { Benchmark } from './harness/measure.ts'

const classes = Array.from({ length: 38 }, (_, place) => ({ id: `${place}`, nama_kelas: `XI TKR ${place + 1}` }))
const days = Array.from({ length: 31 }, (_, place) => place + 1)
const recap = Array.from({ length: 35 }, (_, place) => ({
  nis: `26271${1000 + place}`,
  nama: `MUHAMMAD RIZKY ${place}`,
  hadir: 22,
  sakit: 2,
  izin: 1,
  dailyMap: Object.fromEntries(days.map((day) => [day, day % 7 ? 'HHHHHHSHHI'[(day + place) % 10]! : ''])),
}))

const matrix = () =>
  generateCetakBerkasPdf({
    module: 'attendance',
    printType: 'monthly_matrix',
    selectedClassId: 'all',
    includeSchoolLogo: true,
    sekolah: { nama: 'SMK Negeri 7 Cakrawala', alamat: 'Jl. Merdeka 5, Bandung' },
    eventDetails: { bulanRekap: '2026-10' },
    filterData: { classes, rekapMap: Object.fromEntries(classes.map(({ id }) => [id, recap])) },
  })

/**
 * The 31 days share a width of 151, which makes 8 + 18 + 48 + 151 + 42 = 267 in all.
 */
const columns: GridColumn[] = [
  { title: 'NO', width: 8 },
  { title: 'NIS', width: 18 },
  { title: 'NAMA SISWA', width: 48, align: 'left' },
  ...days.map((day) => ({ title: `${day}`, width: 151 / 31 })),
  ...['H', 'T', 'S', 'I', 'A', '%'].map((title) => ({ title, width: 7 })),
]
/**
 * Object.values lists whole-number keys in ascending order, so the days fall under their columns:
 * 3 + 31 + 6 = 40 cells for 40 columns.
 */
const rows = recap.map(({ nis, nama, dailyMap }, place) => [
  `${place + 1}`,
  nis,
  nama,
  ...Object.values(dailyMap),
  ...'22 0 2 1 0 88%'.split(' '),
])

/** The same cells, without letterhead, heading, sums or a pause between classes. */
async function bareGrids() {
  const doc = await openPdf('landscape')
  for (const place of classes.keys()) {
    if (place) doc.addPage()
    drawGrid(doc, 15, { columns, rows, until: 198, size: 6 })
  }
  return doc.output('blob')
}

export default {
  title: 'The PDF of 38 class recaps',
  goal: 1.3,
  against: 'the bare grid',
  runs: 5,
  ours: () => matrix,
  reference: () => bareGrids,
} satisfies Benchmark
