/*
 * Builds a roster of 35 students over five weekdays and hands the landscape sheet to the shared
 * capture benchmark, with seven runs set over whatever that returns.
 */
import { RosterTable } from '@/dashboards/homeroom/papers/RosterPrint'
import { regusOf } from '@/dashboards/homeroom/rules'
import { PrintDocumentSheet } from '@/print/preview/PrintDocumentSheet'

import { againstBareCapture } from './samples/capture.ts'

const students = Array.from({ length: 35 }, (_, n) => ({
  id: String(n),
  nama_siswa: `Siswa Nomor ${n}`,
  nis: `2526006${n}`,
}))
const days = ['Senin', 'Selasa', 'Rabu', 'Kamis', 'Jumat'].map((name, n) => ({ index: n + 1, name }))
/**
 * Seven students a day use up all 35. Selasa has n = 1, so its key is 2 and its members are
 * students 7 to 13.
 */
const regus = Object.fromEntries(
  days.map(({ index }, n) => [index, { members: students.slice(n * 7, n * 7 + 7).map(({ id }) => id) }]),
)

export default {
  ...againstBareCapture(
    "A class's cleaning roster",
    <PrintDocumentSheet orientation="landscape">
      <RosterTable regus={regusOf({ posts: {}, regus }, students, days)} />
    </PrintDocumentSheet>,
    { orientation: 'landscape' },
  ),
  runs: 7,
}
