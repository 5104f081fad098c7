/*
 * Checks the recap's dates and labels, and who counts as holding a duty post.
 */
import { expect, test } from 'vitest'

import type { StrukturUnit } from '@/academic/organisation/rules'

import { holdsDutyPost, recapPeriodOf } from './rules'

// A month reaches 30 days back, from 31 to 1 March. A range without chosen dates falls back to
// today.
test.each([
  ['yesterday', { date: '2026-03-30' }, 'Senin, 30 Maret 2026', '30 Maret 2026'],
  ['month', { startDate: '2026-03-01', endDate: '2026-03-31' }, '1 Maret 2026 - 31 Maret 2026', '31 Maret 2026'],
  ['range', { date: '2026-03-31' }, 'Selasa, 31 Maret 2026', '31 Maret 2026'],
] as const)('the recap of "%s" on 31 March', (period, dates, label, signedOn) => {
  expect(recapPeriodOf(period, '2026-03-31')).toEqual({ dates, label, signedOn })
})

test('a duty post is held by its teacher or account, and by nobody without an id', () => {
  const units: StrukturUnit[] = [
    { id: 'u', kode: 'TIM', nama: 'Tim Piket', organizationalAssigns: [{ id: 'a', guru_id: 'g' }] },
  ]
  // The holder has no `user_id`, so an empty person would match it if undefined ids were compared.
  expect([{ guruId: 'g' }, { guruId: 'x' }, {}].map((person) => holdsDutyPost(units, person))).toEqual([
    true,
    false,
    false,
  ])
})
