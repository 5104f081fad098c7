/*
 * Checks the placement rules: shown status, month arithmetic, a student's current placement,
 * stored visits and partner names. The cases bring their own dates, so the day of the run does not
 * matter.
 */
import { expect, test } from 'vitest'

import { addMonthsIso, getPenempatanStatusInfo, currentPerStudent, readVisits, formatMitraName } from './rules'

test.each([
  [{}, 'Aktif Praktik'],
  [{ status: 'selesai' }, 'Selesai Praktik'],
  [{ status: 'DITUNDA' }, 'DITUNDA'],
  [{ tanggal_selesai: '2026-06-30T00:00:00Z' }, 'Aktif Praktik'],
  [{ tanggal_selesai: '2026-06-29T00:00:00Z' }, 'Periode Berakhir'],
  [{ tanggal_selesai: 'kelak' }, 'Aktif Praktik'],
])('at one in the morning, %j shows %s', (placement, label) => {
  // This moment is still 29 June in UTC. The placement that ended on the 29th is over only if the
  // school's own calendar day is used.
  expect(getPenempatanStatusInfo(placement, new Date('2026-06-30T01:00:00+07:00')).label).toBe(label)
})

test.each([
  ['2024-01-31', 1, '2024-02-29'],
  ['2026-10-31T00:00:00Z', 4, '2027-02-28'],
  ['2026-03-31', -1, '2026-02-28'],
  ['kelak', 1, ''],
  ['', 1, ''],
])('%s and %i months is %s', (date, months, day) => expect(addMonthsIso(date, months)).toBe(day))

/**
 * The two share 10 March, the last day of one and the first of the other.
 */
const [old, next] = [
  { id: 'old', siswa_id: 'ani', status: 'AKTIF', tanggal_mulai: '2026-01-05', tanggal_selesai: '2026-03-10' },
  { id: 'next', siswa_id: 'ani', status: 'AKTIF', tanggal_mulai: '2026-03-10', tanggal_selesai: '2026-06-30' },
]

// The lists come in both orders, so that position alone cannot decide.
test.each([
  ['2026-01-01', 'old', [next, old]],
  ['2026-03-09', 'old', [next, old]],
  ['2026-03-10', 'next', [old, next]],
  [
    '2026-01-05',
    'next',
    [
      { ...old, tanggal_selesai: old.tanggal_mulai },
      { ...next, tanggal_mulai: old.tanggal_mulai },
    ],
  ],
  ['2026-07-01', 'next', [next, old]],
  ['2026-03-11', 'old', [old, { ...next, status: 'BATAL' }]],
])('on %s the placement %s counts, among others of one student', (date, id, placements) => {
  // A second student shows that one placement is kept for each.
  const other = { ...old, id: 'budi', siswa_id: 'budi' }
  expect(currentPerStudent([...placements, other], date).map((one) => one.id)).toEqual([id, 'budi'])
})

test('visits are read from a list or its text', () => {
  expect(['[{"id":1}]', '{}', '[', '', null].map(readVisits)).toEqual([[{ id: 1 }], [], [], [], []])
})

test("a partner's legal form stays in capitals", () => {
  expect(['PT. ABC JAYA', 'SMKS 2', 'cv sinar-terang'].map(formatMitraName)).toEqual([
    'PT. Abc Jaya',
    'Smks 2',
    'CV Sinar-Terang',
  ])
})
