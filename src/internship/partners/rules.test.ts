import { expect, test } from 'vitest'

import { competenciesOf, getMouState, isNextAgreement, isNextTerm, mitraLabel, quotaState } from './rules'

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

test.each([
  ['ends later', { mou_tanggal_berakhir: '2097-06-30' }, true],
  ['ends earlier', { mou_tanggal_berakhir: '2095-06-30' }, false],
  ['ends earlier, after one that was ended', { mou_tanggal_berakhir: '2095-06-30' }, true, { mou_status: 'EXPIRED' }],
  ['was ended itself', { mou_tanggal_berakhir: '2097-06-30', mou_status: 'EXPIRED' }, false],
  ['has a corrected number', { mou_tanggal_berakhir: '2096-06-30' }, true],
  ['has a corrected end', { mou_tanggal_berakhir: '2095-06-30', mou_nomor: '1' }, true],
  [
    'is a former term',
    { mou_tanggal_mulai: '2001-07-01', mou_tanggal_berakhir: '2004-06-30', mou_nomor: '1' },
    false,
    { mou_tanggal_mulai: '2093-07-01' },
  ],
])('an agreement that %s becomes the one in force: %j', (_, terms, isNext, now: object = {}) => {
  const current = { mou_nomor: '1', mou_tanggal_berakhir: '2096-06-30T00:00:00.000Z', ...now }
  expect(isNextAgreement({ mou_nomor: '2', ...terms }, current)).toBe(isNext)
})

test.each([
  ['1', '2026-12-31', '2029-12-30', true],
  ['1', '2024-01-01', '2027-06-30', false],
  ['1', '', '2029-12-30', false],
  ['2', '', '2029-12-30', true],
  ['2', '', '2026-12-30', false],
])('number %s from "%s" to %s follows number 1, of which only the last day is known: %s', (mou_nomor, ...rest) => {
  const [mou_tanggal_mulai, mou_tanggal_berakhir, isNext] = rest
  const now = { mou_nomor: '1', mou_tanggal_berakhir: '2026-12-30T00:00:00.000Z' }
  expect(isNextTerm({ mou_nomor, mou_tanggal_mulai, mou_tanggal_berakhir }, now)).toBe(isNext)
})

test.each([
  ['TKJ, RPL,  , MM', ['TKJ', 'RPL', 'MM']],
  ['["TKJ","RPL"]', ['TKJ', 'RPL']],
  ['[TKJ, RPL', ['[TKJ', 'RPL']],
])('the majors in %s', (text, items) => expect(competenciesOf(text)).toEqual(items))
