/*
 * Times ten rounds of making rows, listing them and computing their statistics, for 1,400 people
 * against 700. Work that grows in step with the people gives a ratio near 2 and work that grows
 * with their square one near 4, so a goal of 2.5 tells them apart.
 */
import { listedRows, studentRowOf } from '@/dashboards/platform-compliance/rules'
import { computeComplianceStats } from '@/dashboards/platform-compliance/scores'
import type { Siswa } from '@/students/rules'

import type { Benchmark } from './harness/measure.ts'

const filter = {
  searchTerm: 'a',
  statusFilter: 'ALL',
  selectedIssueFilter: '',
  sortBy: 'nama',
  sortOrder: 'asc',
} as const

function report(length: number) {
  // The multiplication scatters the names, 0, 919, 838 and so on, so that sorting has work to do.
  const students = Array.from({ length }, (_, n) => ({
    id: `${n}`,
    nama_siswa: `Ahmad ${(n * 7919) % 1000}`,
    no_rfid: n % 3 ? `${n}` : '',
    no_hp_ortu: n % 5 ? '081234567890' : '',
    User: { last_login: new Date(Date.now() - (n % 30) * 86_400_000).toISOString() },
  })) as Siswa[]
  return () => () => {
    for (let round = 0; round < 10; round++) {
      const rows = students.map(studentRowOf)
      computeComplianceStats([], listedRows(rows, filter))
    }
  }
}

export default {
  title: 'The compliance report of 1,400 people',
  goal: 2.5,
  against: 'that of 700',
  ours: report(1400),
  reference: report(700),
} satisfies Benchmark
