/*
 * Times generating exam sessions and assigning proctors to them, for 12 exam days against 6.
 * Classes, question banks and staff are shared by both sides, while days and matrix are prepared
 * per side before the clock starts. 38 classes with three slots on 12 days make the 1,368 sessions
 * of the title.
 */
import { buildDefaultExamDays, buildDefaultRoomMappings, cellKey, generateJadwalPayloads } from '@/exams/planning/rules'
import { autoPlotPengawas } from '@/exams/proctors/autoPlot'
import type { BankSoal, JadwalUjian } from '@/exams/rules'

import type { Benchmark } from './harness/measure.ts'

const roomMappings = buildDefaultRoomMappings(
  Array.from({ length: 38 }, (_, n) => ({ id: `k${n}`, tingkat: 10 + (n % 3) })),
)
/**
 * 40 and 3 share no factor, so the 120 banks cover each pair of subject and grade exactly once.
 */
const bankList = Array.from(
  { length: 120 },
  (_, n) =>
    ({
      id: `b${n}`,
      judul: 'Soal',
      mapel_id: `m${n % 40}`,
      tingkat: String(10 + (n % 3)),
      jumlah_soal: 40,
    }) as BankSoal,
)

const staff = Array.from({ length: 110 }, (_, n) => ({ id: `g${n}`, nama_guru: `Guru ${n}` }))

function planning(count: number) {
  const days = buildDefaultExamDays('2026-11-30', count)
  // All three grades sit the same subject in a slot, and no two slots share one: day 2, slot 1
  // gives m7, and slot 2 gives m8.
  const cells = days.flatMap(({ day_index }) =>
    [1, 2, 3].flatMap((slot) =>
      [10, 11, 12].map((grade) => [cellKey(day_index, slot, grade), `m${day_index * 3 + slot}`]),
    ),
  )
  const matrix = Object.fromEntries(cells)
  return () => {
    const sessions = generateJadwalPayloads({
      eventPrefix: 'PSAS',
      days,
      matrix,
      bankList,
      roomMappings,
      generationMode: 'per_rombel_ruang',
    }).map((body, n) => ({ ...body, id: `s${n}` }) as JadwalUjian)
    autoPlotPengawas(sessions, {}, staff, {
      roomStrategy: 'STAY_ROOM',
      candidateScope: 'ALL_STAFF',
      onlyUnassigned: true,
    })
  }
}

/**
 * Both sides get through 48 exam days in one timing. On a busy machine short work slips through between two
 * interruptions and longer work does not, which would read as a cost that grows faster than the sessions.
 */
function timed(days: number) {
  // 12 days are planned 4 times and 6 days 8 times. Dividing by times below gives the cost of a
  // single plan.
  const [plan, times] = [planning(days), 48 / days]
  return () => {
    const start = performance.now()
    for (let n = 0; n < times; n++) plan()
    return { milliseconds: (performance.now() - start) / times }
  }
}

export default {
  title: 'Generating and plotting 1,368 exam sessions',
  goal: 2.5,
  against: 'half as many',
  ours: () => timed(12),
  reference: () => timed(6),
} satisfies Benchmark
