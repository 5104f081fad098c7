/*
 * Measures keys typed into one row of a sheet of 36 cadets against a sheet of one. The rows are
 * made once, before the sheet is shown, and a getter on each name notes which of them were read,
 * for typingInOneRow to judge.
 */
import { CadetGrid } from '@/student-affairs/cadet/CadetGrid'
import { DEFAULT_SKEMA, type KetarunaanNilaiRow } from '@/student-affairs/cadet/scores'
import { useCadetSheet } from '@/student-affairs/cadet/useCadetSheet'

import { painted, show, typingInOneRow } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const Sheet = ({ rows }: { rows: KetarunaanNilaiRow[] }) => (
  <CadetGrid sheet={useCadetSheet({ rows, skema: DEFAULT_SKEMA, isReadOnly: false })} onCertificate={() => {}} />
)

/** Types a digit and takes it back, in turns. */
async function typeInto(cadets: number) {
  const drawn = new Set<number>()
  const rows = Array.from({ length: cadets }, (_, n) => ({
    siswa_id: `${n}`,
    get nama_siswa() {
      drawn.add(n)
      return `Taruna ${n}`
    },
  }))
  await show(<Sheet rows={rows} />)
  document.getElementById('ketarunaan-grid-0-1')!.focus()
  // What the first drawing and the focus set off is painted before the typing begins.
  await painted()
  return typingInOneRow(drawn)
}

export default {
  title: 'A key in the cadet sheet of 36 students, which redraws one row',
  goal: 2,
  against: 'a sheet of one row',
  slowdown: 4,
  runs: 15,
  ours: () => typeInto(36),
  reference: () => typeInto(1),
} satisfies Benchmark
