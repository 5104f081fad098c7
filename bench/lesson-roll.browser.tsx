import { sesiApi } from '@/attendance/lesson/api'
import { normalizeKbmSession, type SesiAttendance } from '@/attendance/lesson/rules'
import SesiAttendanceList from '@/attendance/lesson/SesiAttendanceList'

import { painted, show } from './harness/browser.ts'
import type { Benchmark } from './harness/measure.ts'

/** Marks the first student present and absent in turns, and fails when another row is drawn with him. */
async function markIn(size: number) {
  const drawn = new Set<number>()
  const records = Array.from({ length: size }, (_, n): SesiAttendance => {
    const Siswa = {
      nama_siswa: `Siswa ${n}`,
      // Only a row that is being drawn asks for it.
      get nis() {
        drawn.add(n)
        return String(n)
      },
    }
    return { id: `row-${n}`, Siswa }
  })
  sesiApi.tapSiswaInSesi = () => Promise.resolve({ success: true, data: {} })
  const sesi = normalizeKbmSession({ id: `sesi-${size}`, status: 'BERLANGSUNG' })
  await show(<SesiAttendanceList sesi={sesi} records={records} />)
  let count = 0
  return async () => {
    drawn.clear()
    document
      .querySelector<HTMLElement>(`[aria-label="Status Siswa 0"] [aria-label="${count++ % 2 ? 'Alpa' : 'Hadir'}"]`)!
      .click()
    await painted()
    if (drawn.size !== 1) throw new Error(`${drawn.size} rows were drawn.`)
  }
}

export default {
  title: 'Marking one student of 40 redraws one row',
  goal: 3,
  against: 'a class of one',
  slowdown: 4,
  ours: () => markIn(40),
  reference: () => markIn(1),
} satisfies Benchmark
