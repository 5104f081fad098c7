import { CadetGrid } from '@/student-affairs/activities/cadet/CadetGrid'
import { DEFAULT_SKEMA, type KetarunaanNilaiRow } from '@/student-affairs/activities/cadet/rules'
import { useCadetSheet } from '@/student-affairs/activities/cadet/useCadetSheet'

import { keystroke, painted, show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const Sheet = ({ rows }: { rows: KetarunaanNilaiRow[] }) => (
  <CadetGrid sheet={useCadetSheet({ rows, skema: DEFAULT_SKEMA, isReadOnly: false })} onCertificate={() => {}} />
)

/** Types a digit and takes it back, in turns. */
async function typeInto(cadets: number) {
  await show(
    <Sheet rows={Array.from({ length: cadets }, (_, n) => ({ siswa_id: `${n}`, nama_siswa: `Taruna ${n}` }))} />,
  )
  document.getElementById('ketarunaan-grid-0-1')!.focus()
  await painted()
  let count = 0
  return () => keystroke(count++ % 2 ? 'Backspace' : '7')
}

export default {
  title: 'A key in the cadet sheet of 36 students',
  goal: 2,
  against: 'a sheet of one row',
  slowdown: 4,
  runs: 15,
  ours: () => typeInto(36),
  reference: () => typeInto(1),
} satisfies Benchmark
