/*
 * Measures how long an open list takes to catch up after 600 taps that each ask it to read again.
 * A stub of window.fetch serves the list from waiting, which loses one student per tap, and notes
 * when each read began. The list is current once its length equals that of waiting.
 */
import { useEffect } from 'react'

import { usePendingSiswaData } from '@/attendance/gate/queries'
import { cache } from '@/core/cache'

import { show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

const TAPS = 600
const LATENCY = 80
const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

function List({ onDrawn }: { onDrawn: (list: ReturnType<typeof usePendingSiswaData>) => void }) {
  const list = usePendingSiswaData({ tenantId: 'sekolah' })
  // With no dependency list the effect runs after every drawing, so rush() holds the latest list
  // and its latest fetchNotPresent.
  useEffect(() => {
    onDrawn(list)
  })
  return list.notPresent.length
}

/** The morning's minute in three seconds. Every tap asks the open list to read again, as its event does. */
async function rush() {
  let waiting = Array.from({ length: TAPS + 50 }, (_, place) => ({ id: `${place}`, nama_siswa: `Siswa ${place}` }))
  let reads: number[] = []
  window.fetch = async (address) => {
    const { pathname, searchParams: params } = address as URL
    const offset = Number(params.get('offset'))
    const isList = pathname.endsWith('/belum-hadir')
    // A read can take several pages; only the one at offset 0 marks its beginning.
    if (isList && !offset) reads.push(performance.now())
    // Cut before the wait, so an answer shows the list as it was when asked for, and taps during
    // those 80 ms are missing from it.
    const data = isList ? waiting.slice(offset, offset + Number(params.get('limit'))) : {}
    await wait(LATENCY)
    return Response.json({ success: true, data })
  }
  cache.clear()
  let list: ReturnType<typeof usePendingSiswaData> | undefined
  await show(<List onDrawn={(drawn) => (list = drawn)} />)
  const isCurrent = () => list?.notPresent.length === waiting.length
  while (!isCurrent()) await wait(10)

  // The opening read is done and does not count towards the spacing.
  reads = []
  for (let tap = 0; tap < TAPS; tap++) {
    waiting = waiting.slice(1)
    void list?.fetchNotPresent()
    await wait(5)
  }
  const end = performance.now()
  // Gives up after ten seconds, and the time returned then shows it.
  while (!isCurrent() && performance.now() - end < 10_000) await wait(10)
  if (reads.some((at, place) => place > 0 && at - reads[place - 1]! < 1000)) throw new Error('Two reads in a second')
  return { milliseconds: performance.now() - end }
}

export default {
  title: 'A list read at most once a second is current after 600 taps',
  goal: 1.1,
  against: 'one pause between two reads',
  runs: 1,
  ours: () => rush,
  // Nothing is run here: the yardstick is fixed at 1000 + 2 * 80 = 1160 ms.
  reference: () => () => ({ milliseconds: 1000 + 2 * LATENCY }),
} satisfies Benchmark
