/*
 * Times one refresh of the permits while four panels with different filters show them, against a
 * single panel. Requests are answered one at a time after 40 ms each, so panels that asked
 * separately would miss the goal.
 */
import { dataChanged } from '@/core/cache'
import { getTenantToday } from '@/core/time'
import { usePiketIzinKeluarOptions } from '@/student-affairs/duty-desk/queries'

import { show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

type Filter = Parameters<typeof usePiketIzinKeluarOptions>[0]

const data = Array.from({ length: 40 }, (_, n) => ({ id: `izin-${n}`, status: 'DISETUJUI', nama_siswa: `Siswa ${n}` }))

/** A weak network carries one answer after the other, so each further request shows in the time. */
let line: Promise<unknown> = Promise.resolve()
async function slowFetch() {
  // Each call joins the end of the line: of two made together, the second is answered after about
  // 80 ms, twice the time of one.
  await (line = line.then(() => new Promise((resolve) => setTimeout(resolve, 40))))
  return Response.json({ success: true, data })
}

const Panel = ({ filter }: { filter: Filter }) => <p>{usePiketIzinKeluarOptions(filter).activeCount}</p>

const polling = (filters: Filter[]) => async () => {
  window.fetch = slowFetch
  await show(filters.map((filter, n) => <Panel key={n} filter={filter} />))
  // A first refresh is awaited here, before the timed ones.
  await dataChanged('piket')
  return () => dataChanged('piket')
}

export default {
  title: 'One poll of the permits, shown by four panels',
  goal: 1.3,
  against: 'one panel',
  runs: 7,
  ours: polling([{}, { refetchInterval: 3000 }, { status: 'DISETUJUI' }, { date: getTenantToday() }]),
  reference: polling([{}]),
} satisfies Benchmark
