/*
 * Sends the taps of 600 students from four terminals to the school's engine and times them against
 * the same requests on another path. Each rush opens a trial of its own, removes the departures
 * already there and returns what was accepted and stored. The measured side fails unless each
 * student was accepted and stored exactly once.
 */
import { openTrial } from '../school/engine/trial.ts'
import type { Benchmark } from './harness/measure.ts'

const TAPS = 600
const TERMINALS = 4

/** Several terminals send at once. Every tenth card is also held to the next terminal. */
async function rush(path: string) {
  const { login, send, records } = openTrial()
  const { token } = (await login('gerbang')).data
  const students = records.find('academic/siswa', { status: 'AKTIF' }).slice(0, TAPS)
  // Places 0, 10, 20 and so on appear twice, side by side, which makes 660 codes for 600 students.
  const codes = students.flatMap(({ id, no_rfid }, place) => Array<string>(place % 10 ? 1 : 2).fill(no_rfid ?? id))
  const departures = () => records.find('attendance/gerbang', { arah: 'GERBANG_PULANG' })
  // The day's own.
  for (const { id } of departures()) records.remove('attendance/gerbang', id)
  let accepted = 0
  async function terminal() {
    // The terminals share one list. pop() runs without a pause, so no two of them take the same
    // entry, and each stops when the list is empty.
    for (let code = codes.pop(); code; code = codes.pop()) {
      const tap = { siswa_id: code, rfid: code, arah: 'GERBANG_PULANG' }
      if ((await send(token, 'POST', path, tap)).success) accepted += 1
    }
  }
  const start = performance.now()
  await Promise.all(Array.from({ length: TERMINALS }, terminal))
  return { milliseconds: performance.now() - start, accepted, stored: departures() }
}

export default {
  title: '600 taps from four terminals, each stored once',
  goal: 5,
  against: 'as many refused requests',
  runs: 1,
  ours: () => async () => {
    const { milliseconds, accepted, stored } = await rush('attendance/gerbang/tap')
    const people = new Set(stored.map(({ orang_id }) => orang_id)).size
    // 660 taps were sent, so 600 accepted means that the 60 repeats were turned down.
    if ([accepted, stored.length, people].some((count) => count !== TAPS)) {
      throw new Error(`${accepted} taps accepted, ${stored.length} stored, of ${people} people`)
    }
    return { milliseconds }
  },
  reference: () => () => rush('attendance/gerbang/status-manual'),
} satisfies Benchmark
