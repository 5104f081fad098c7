/*
 * Checks the label of a partner when it is full, partly filled, without a quota and without
 * interns, by passing it through withPlaces and then mitraLabel.
 */
import { expect, test } from 'vitest'

import { mitraLabel, withPlaces } from './rules'

// Ten places less seven interns leave 3/10; with a quota of 0 the label counts interns instead, or
// adds nothing when there are none.
test.each([
  [10, 10, 'PT Maju (Otomotif) • [PENUH: 10/10]'],
  [10, 7, 'PT Maju (Otomotif) • (Sisa 3/10 slot)'],
  [0, 3, 'PT Maju (Otomotif) • (3 siswa aktif)'],
  [0, 0, 'PT Maju (Otomotif)'],
])('with %i places and %i interns a partner is offered as %s', (kuota_pkl, SiswaPkl, label) => {
  const mitra = { id: 'm', nama: 'PT Maju', bidang: 'Otomotif', kuota_pkl, _count: { SiswaPkl } }
  expect(mitraLabel(withPlaces(mitra))).toBe(label)
})
