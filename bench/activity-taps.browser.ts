/*
 * Times 40 awaited taps in a row while the list query is observed, against the same taps with that
 * query disabled. A stub of window.fetch answers list reads after 60 ms and all else after 10, and
 * counts both in one shared object, which is checked once the timing is over.
 */
import { QueryObserver } from '@tanstack/react-query'

import { cache } from '@/core/cache'
import { terminalFeedQuery } from '@/student-affairs/terminal/queries'
import { sendTap } from '@/student-affairs/terminal/writes'

import type { Benchmark } from './harness/measure.ts'

const TAPS = 40
const meeting = { jenis_kegiatan: 'KETARUNAAN' }
const wait = (milliseconds: number) => new Promise((resolve) => setTimeout(resolve, milliseconds))

/** A queue at the terminal, on a network where the list takes longer than several taps. */
const queue = (showsList: boolean) => () => async () => {
  const seen = { writes: 0, reading: 0, mostAtOnce: 0 }
  window.fetch = async (address) => {
    const isList = (address instanceof Request ? address.url : String(address)).includes('terminal-feed')
    // The count rises before the wait and falls after it, so a second read begun within those 60
    // ms would lift the peak to 2.
    if (isList) seen.mostAtOnce = Math.max(seen.mostAtOnce, ++seen.reading)
    else seen.writes++
    await wait(isList ? 60 : 10)
    if (isList) seen.reading--
    return Response.json({ success: true, siswa: { nama_siswa: 'Ani' }, data: { feed: [] } })
  }
  const stop = new QueryObserver(cache, { ...terminalFeedQuery(meeting), enabled: showsList }).subscribe(() => {})
  const start = performance.now()
  for (let n = 0; n < TAPS; n++) await sendTap({ ...meeting, rfid_token: `${n}` })
  const milliseconds = performance.now() - start
  await wait(200)
  stop()
  // Number(showsList) is 1 or 0, so the run with the list also fails if no read took place, and
  // the reference fails on a single one.
  if (seen.writes !== TAPS || seen.mostAtOnce !== Number(showsList)) throw new Error(JSON.stringify(seen))
  return { milliseconds }
}

export default {
  title: '40 activity taps: one write each, and one list read under way at most',
  goal: 1.3,
  against: 'a terminal without its list',
  runs: 3,
  ours: queue(true),
  reference: queue(false),
} satisfies Benchmark
