import { QueryClientProvider } from '@tanstack/react-query'
import { useState } from 'react'

import { cache } from '@/core/cache'
import { buildSheetRows } from '@/grades/entry/rules'
import { ScoreGridTable } from '@/grades/entry/ScoreGridTable'
import { useInputNilaiSheet } from '@/grades/entry/useInputNilaiSheet'

import { keystroke, painted, show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const sheetKey = { kelas_id: 'kelas', mapel_id: 'mapel', tahun_pelajaran_id: 'tahun', semester_id: 'semester' }

function Sheet({ students }: { students: number }) {
  const [rows] = useState(() =>
    buildSheetRows(
      Array.from({ length: students }, (_, n) => ({ id: `${n}`, nama_siswa: `Siswa ${n}` })),
      [],
    ),
  )
  return <ScoreGridTable sheet={useInputNilaiSheet({ sheetKey, rows, entryMode: 'sumatif', isReadOnly: false })} />
}

/** Types a digit and takes it back, in turns. */
async function typeInto(students: number) {
  await show(
    <QueryClientProvider client={cache}>
      <Sheet students={students} />
    </QueryClientProvider>,
  )
  document.getElementById('input-grid-0-1')!.focus()
  await painted()
  let count = 0
  return () => keystroke(count++ % 2 ? 'Backspace' : '7')
}

export default {
  title: 'A key in the grade sheet of 36 students',
  goal: 2,
  against: 'a sheet of one row',
  slowdown: 4,
  runs: 15,
  ours: () => typeInto(36),
  reference: () => typeInto(1),
} satisfies Benchmark
