/*
 * Times a semester programme of 40 goals made into a PDF, against drawing only its main table. The
 * goal of 1.3 thus limits what everything around the table may cost. Goals, weeks and ticks are
 * prepared once, when the module loads.
 */
import { buildPaperPdf, drawTable } from '@/curriculum/planning/paperPdf'
import { promesPaper } from '@/curriculum/planning/papers'
import { blankGoal } from '@/curriculum/planning/rules'
import { proposeTicks, weeksOfSemester } from '@/curriculum/planning/weeks'
import { openPdf } from '@/print/pdf/writer'

import type { Benchmark } from './harness/measure.ts'

const goals = Array.from({ length: 40 }, (_, i) => ({
  ...blankGoal([]),
  key: `tp-${i}`,
  judul_materi: `Materi pokok ke-${i + 1}`,
}))
const context = { subject: 'Matematika', fase: 'E', tahun: '2026/2027', teacher: 'Guru', nip: '', source: 'ATP', goals }
const signers = { kepsekNama: 'Kepala', kepsekNip: '-', wakaNama: 'Waka', wakaNip: '-', kota: '', sekolahNama: 'SMK' }
const weeks = weeksOfSemester(context.tahun, 'GANJIL', [])
const ticks = proposeTicks(goals, weeks)
const paper = () => promesPaper(context, 'Ganjil', weeks, ticks)

export default {
  title: 'A semester programme of 40 goals as PDF',
  goal: 1.3,
  against: 'its bare table',
  // The paper is composed anew in each run, so that its making is timed as well.
  ours: () => async () => (await buildPaperPdf(paper(), signers)).output('arraybuffer'),
  reference: () => {
    // Here the paper is composed beforehand, and the runs only open a document, draw its first
    // table and write it out.
    const { tables } = paper()
    return async () => {
      const doc = await openPdf('landscape')
      drawTable(doc, tables[0]!, 43)
      return doc.output('arraybuffer')
    }
  },
} satisfies Benchmark
