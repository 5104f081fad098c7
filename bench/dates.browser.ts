/*
 * Words 1,300 days in a row, from 1 January 2026, through formatTanggal and, as the yardstick,
 * through a single Intl formatter that is built once and reused.
 */
import { formatTanggal } from '@/core/dates'

import type { Benchmark } from './harness/measure.ts'

const days = Array.from({ length: 1300 }, (_, i) => new Date(Date.UTC(2026, 0, 1 + i)).toISOString())
const bare = new Intl.DateTimeFormat('id-ID', { dateStyle: 'medium', timeZone: 'Asia/Jakarta' })

export default {
  title: 'Wording 1,300 dates',
  goal: 5,
  against: 'one formatter',
  ours: () => () => days.map((day) => formatTanggal(day)),
  reference: () => () => days.map((day) => bare.format(new Date(day))),
} satisfies Benchmark
