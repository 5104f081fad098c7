/*
 * Pins down the member rules that are easiest to upset: classification, payout sums, profile cards
 * and PIN typing.
 */
import { expect, test } from 'vitest'

import { account, member } from './fixtures'
import { memberClassification, payoutOf, profileBalances, typedPin } from './rules'

// The second row has type `GENERAL` and still prints as staff, because a link to the school's
// records outranks the type.
test.each([
  [{ type: ' siswa ' }, 'SISWA'],
  [{ type: 'GENERAL', guruId: 'g' }, 'GURU/STAF'],
  [{ type: 'STAFF' }, 'GURU/STAF'],
  [{ type: 'EXTERNAL' }, 'UMUM'],
])('%o prints as %s', (known, printed) => expect(memberClassification(known)).toBe(printed))

test('the payout holds savings of every kind', () => {
  const savings = [account('POKOK', 50_000), account('HARI_RAYA', 7000), account('WISATA', 3000)]
  expect(payoutOf(member({ savings }))).toEqual({ pokok: 50_000, wajib: 0, sukarela: 0, other: 10_000, total: 60_000 })
})

// In the first case the name makes `KHUSUS` count as Wajib, and the empty `RAYA` adds no fourth
// card.
test.each([
  [[account('KHUSUS', 9, { name: 'Simpanan Wajib Khusus' }), account('RAYA')], [0, 9, 0], 'Sukarela'],
  [[account('RAYA', 5, { name: 'Hari Raya' })], [0, 0, 0, 5], 'Hari Raya'],
  [[account('RAYA', 5), account('WISATA', 1)], [0, 0, 0, 6], 'Simpanan Lainnya'],
])("a profile's cards, case %#", (savings, amounts, lastLabel) => {
  const cards = profileBalances(savings)
  expect([cards.map(({ amount }) => amount), cards.at(-1)!.label]).toEqual([amounts, lastLabel])
})

// Seven digits leave the earlier "12" standing instead of becoming "123456".
test('a PIN field drops letters and takes no more than six digits', () => {
  expect([typedPin('', '1a2'), typedPin('12', '1234567')]).toEqual(['12', '12'])
})
