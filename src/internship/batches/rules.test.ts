/*
 * Checks how interns are split into batches by their dates, and whom a collective letter names.
 */
import { expect, test, vi } from 'vitest'

import { cleanPenempatan } from '@/internship/placements/api'

import { assignedWith, batchesOf } from './rules'

/**
 * Two interns with equal dates, the core of the first batch in each case.
 */
const first = 'a 2026-07-13 2026-12-18, b 2026-07-13 2026-12-18'

// Others are written as id, first day and last day; the result joins the ids of a batch and puts a
// space between batches. In the second case `c` shares 5 days with stays of 159, far from half,
// and so opens a new batch.
test.each([
  ['one arrives on the day on which the other leaves', 'c 2026-12-18 2027-05-28, d 2026-12-18 2027-05-28', 'ab cd'],
  ['one arrives some days before the other leaves', 'c 2026-12-14 2027-05-28, d 2026-12-14', 'ab cd'],
  ['somebody makes up for days', 'c 2026-07-13 2027-01-29, d 2027-01-04, e 2027-01-04', 'abc de'],
  ['a partner has other dates', 'c 2026-08-03 2027-01-29, d 2027-01-04, e 2027-01-04', 'abc de'],
  ['one leaves early, and another comes after that', 'c 2026-07-13 2026-07-31, d 2026-08-10 2026-12-18', 'abcd'],
  ['somebody changes companies for the last weeks', 'c 2026-11-30 2026-12-18', 'abc'],
  ['nobody has entered a last day', 'c 2026-07-13, d 2027-01-04', 'abc d'],
  ['days are missing or wrong', 'c, d 2026-07-13 2025-12-18, e kelak, f 2027-01-04', 'abcde f'],
])('of two batches, %s', (_, others, batches) => {
  // Parts left out become undefined, which is how a case leaves out a date.
  const interns = `${first}, ${others}`.split(', ').map((intern) => {
    const [id, tanggal_mulai, tanggal_selesai] = intern.split(' ')
    return { id, tanggal_mulai, tanggal_selesai }
  })
  const found = batchesOf(interns).map((batch) => batch.map(({ id }) => id).join(''))
  expect(found.join(' ')).toBe(batches)
})

test('a collective letter names who leaves some days later, but neither the next batch nor who is back', () => {
  vi.setSystemTime('2026-07-14')
  const placed = (id: string, tanggal_mulai: string, more = {}) =>
    cleanPenempatan({ id, mitra_id: 'a', tanggal_mulai, ...more })
  // `2` lies wholly within the stay of `1`, while `3` begins after both have left. The single day
  // of `4` also lies within that stay, so only its status keeps it out; `5` is at another partner.
  const all = [
    placed('1', '2026-07-13', { tanggal_selesai: '2026-10-30' }),
    placed('2', '2026-07-20', { tanggal_selesai: '2026-10-30' }),
    placed('3', '2026-11-02'),
    placed('4', '2026-07-13', { tanggal_selesai: '2026-07-13', status: 'SELESAI' }),
    placed('5', '2026-07-13', { mitra_id: 'b' }),
  ]
  expect(assignedWith(all[0]!, all).map(({ id }) => id)).toEqual(['1', '2'])
})
