/*
 * Checks the partner rules at their edges: when places are full, when an agreement is ending or
 * lapsed, which agreement takes over, and how a list of majors is read.
 */
import { expect, test } from 'vitest'

import { competenciesOf, getMouState, isOutlivedBy, mitraLabel, quotaState, type Agreement } from './rules'

// The label calls both full and exceeded 'PENUH', while the quota state tells them apart. Without
// a quota the label counts interns, as there are no free places to subtract from.
test.each([
  [10, 10, 'PT Maju (Otomotif) • [PENUH: 10/10]', 'Penuh (10)'],
  [5, 7, 'PT Maju (Otomotif) • [PENUH: 7/5]', 'Over (7/5)'],
  [10, 7, 'PT Maju (Otomotif) • (Sisa 3/10 slot)', 'Sisa 3 Slot'],
  [0, 3, 'PT Maju (Otomotif) • (3 siswa aktif)', 'Belum Diset'],
  [0, 0, 'PT Maju (Otomotif)', 'Belum Diset'],
])('with %i places and %i interns a partner is offered as %s', (kuota_pkl, SiswaPkl, label, state) => {
  const mitra = { nama: 'PT Maju', bidang: 'Otomotif', kuota_pkl, _count: { SiswaPkl } }
  expect(mitraLabel(mitra)).toBe(label)
  expect(quotaState(mitra).label).toBe(state)
})

// The clock stands at 23:59 on 29 June. Midnight of 30 June is one minute away and is rounded up
// to 1 day; 29 July gives 30, the last value that is 'ending', and 30 July gives 31. With no last
// day the agreement stays active.
test.each([
  [{ mou_tanggal_berakhir: '2026-06-30T00:00:00Z' }, { state: 'ending', daysLeft: 1 }],
  [{ mou_tanggal_berakhir: '2026-06-29T00:00:00Z' }, { state: 'lapsed' }],
  [{ mou_tanggal_berakhir: '2026-07-29T00:00:00Z' }, { state: 'ending', daysLeft: 30 }],
  [{ mou_tanggal_berakhir: '2026-07-30T00:00:00Z' }, { state: 'active' }],
  [{ mou_tanggal_berakhir: '2027-07-30T00:00:00Z', mou_status: 'EXPIRED' }, { state: 'lapsed' }],
  [{ mou_tanggal_berakhir: '2027-07-30T00:00:00Z', mou_nomor: '' }, { state: 'none' }],
  [{}, { state: 'active' }],
])('the agreement %j is %j', (terms, state) => {
  expect(getMouState({ mou_nomor: '1', ...terms }, Date.parse('2026-06-29T23:59:00Z'))).toEqual(state)
})

// An own agreement that is marked expired or has no number gives way even to one that ends
// earlier.
test.each([
  ['ends later', {}, '2028-01-01', true],
  ['ends earlier', {}, '2026-01-01', false],
  ['follows one that was ended early', { mou_status: 'EXPIRED' }, '2026-01-01', true],
  ['is the first', { mou_nomor: '' }, '2026-01-01', true],
])("whether an agreement that %s becomes the partner's own", (_, terms, mou_tanggal_berakhir, isNext) => {
  const own = { mou_nomor: '1', mou_tanggal_berakhir: '2027-01-01T00:00:00.000Z', ...terms } as Agreement
  expect(isOutlivedBy(own, { mou_tanggal_berakhir } as Agreement)).toBe(isNext)
})

// Blank items are dropped, and a broken JSON list is split at its commas with the bracket left in.
test.each([
  ['TKJ, RPL,  , MM', ['TKJ', 'RPL', 'MM']],
  ['["TKJ","RPL"]', ['TKJ', 'RPL']],
  ['[TKJ, RPL', ['[TKJ', 'RPL']],
])('the majors in %s', (text, items) => expect(competenciesOf(text)).toEqual(items))
