/*
 * Times a real key press in a score cell of an editable grade sheet, with 36 students against one.
 * Each row's name is a getter that notes the row whenever it is read, and the timed work throws
 * unless exactly one row was noted for a key. The sheet is shown, focused and painted before the
 * work is returned, so none of that counts.
 */
import { buildSheetRows } from '@/grades/entry/rules'
import { ScoreGridTable } from '@/grades/entry/ScoreGridTable'
import { useInputNilaiSheet } from '@/grades/entry/useInputNilaiSheet'
import type { NilaiRapor } from '@/grades/rules'

import { painted, show, typingInOneRow } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const sheetKey = { kelas_id: 'kelas', mapel_id: 'mapel', tahun_pelajaran_id: 'tahun', semester_id: 'semester' }

function Sheet({ rows }: { rows: NilaiRapor[] }) {
  return <ScoreGridTable sheet={useInputNilaiSheet({ sheetKey, rows, entryMode: 'sumatif', isReadOnly: false })} />
}

/** Types a digit and takes it back, in turns. */
async function typeInto(students: number) {
  const drawn = new Set<number>()
  const listed = Array.from({ length: students }, (_, n) => ({ id: `${n}`, nama_siswa: `Siswa ${n}` }))
  const rows = buildSheetRows(listed, []).map((row, n) => ({
    ...row,
    // Written after the spread, for spreading a row reads its getters and keeps plain values.
    get nama() {
      drawn.add(n)
      return row.nama
    },
  }))
  await show(<Sheet rows={rows} />)
  document.getElementById('input-grid-0-1')!.focus()
  await painted()
  return typingInOneRow(drawn)
}

export default {
  title: 'A key in the grade sheet of 36 students, which redraws one row',
  goal: 2,
  against: 'a sheet of one row',
  slowdown: 4,
  runs: 15,
  ours: () => typeInto(36),
  reference: () => typeInto(1),
} satisfies Benchmark
