/*
 * Compares redrawing a table of 50 students after one row has changed with redrawing it after all
 * 50 have. The component hands its state setter out through `onReady`, so that the returned
 * function can replace the rows from outside React.
 */
import { useEffect, useState } from 'react'
import { flushSync } from 'react-dom'

import { siswaColumns } from '@/students/register/SiswaColumns'
import { cleanSiswa, type Siswa } from '@/students/rules'
import { Table } from '@/ui/data/Table'

import { show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const students = Array.from({ length: 50 }, (_, n) =>
  cleanSiswa({ id: String(n), nama_siswa: `Siswa ${n}`, nis: `2627${n}`, nisn: `0091${n}` }),
)
const columns = siswaColumns(true, true, () => {})

function Register({ onReady }: { onReady: (setRows: (rows: Siswa[]) => void) => void }) {
  const [rows, setRows] = useState(students)
  useEffect(() => onReady(setRows), [onReady])
  return <Table data={rows} columns={columns} />
}

/** The list after a correction, as the cache hands it on: rows that have not changed are the same as before. */
const corrected = (count: number) => async () => {
  let setRows: (rows: Siswa[]) => void
  await show(<Register onReady={(set) => (setRows = set)} />)
  return () => {
    // A new time on each run makes the corrected rows differ from those of the run before.
    const nis = String(performance.now())
    // `flushSync` has React finish the update before this returns; otherwise the drawing could
    // fall after the function's end.
    flushSync(() => setRows(students.map((siswa, n) => (n < count ? { ...siswa, nis } : siswa))))
  }
}

export default {
  title: 'Correcting one of 50 students',
  goal: 0.5,
  against: 'drawing all rows again',
  ours: corrected(1),
  reference: corrected(students.length),
} satisfies Benchmark
