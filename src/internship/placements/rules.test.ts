import { expect, test } from 'vitest'

import { getPklSeasonPhase } from '@/internship/desk/season'
import { competenciesOf, getMouState, mitraLabel, quotaState } from '@/internship/partners/rules'

import { addMonthsIso, getPenempatanStatusInfo, readVisits } from './rules'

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
  ['TKJ, RPL,  , MM', ['TKJ', 'RPL', 'MM']],
  ['["TKJ","RPL"]', ['TKJ', 'RPL']],
  ['[TKJ, RPL', ['[TKJ', 'RPL']],
])('the majors in %s', (text, items) => expect(competenciesOf(text)).toEqual(items))

test.each([
  [{}, 'Aktif Praktik'],
  [{ status: 'selesai' }, 'Selesai Praktik'],
  [{ status: 'DITUNDA' }, 'DITUNDA'],
  [{ tanggal_selesai: '2026-06-30T00:00:00Z' }, 'Aktif Praktik'],
  [{ tanggal_selesai: '2026-06-29T00:00:00Z' }, 'Periode Berakhir'],
  [{ tanggal_selesai: 'kelak' }, 'Aktif Praktik'],
])('at one in the morning, %j shows %s', (placement, label) => {
  expect(getPenempatanStatusInfo(placement, new Date('2026-06-30T01:00:00+07:00')).label).toBe(label)
})

test.each([
  [{ pklAktif: 12, pklOverdue: 3, pklSelesai: 5 }, 'Fase: Pelaksanaan Campuran (12 Aktif • 8 Selesai)'],
  [{ fasePkl: 'ROLLING_MIXED' }, 'Fase: Pelaksanaan Campuran (0 Aktif • 0 Selesai)'],
  [{ pklAktif: 4, totalSiswaPkl: 4 }, 'Fase: Pelaksanaan Aktif (4 Siswa di DUDI)'],
  [{ totalSiswaPkl: 20, penilaianStats: { belumDinilai: 4 } }, 'Fase: Evaluasi Akhir & Penyelesaian Nilai'],
  [{}, 'Fase: Persiapan & Plotting DUDI'],
])('the season of %j is %s', (stats, badge) => expect(getPklSeasonPhase(stats).badgeText).toBe(badge))

test.each([
  ['2024-01-31', 1, '2024-02-29'],
  ['2026-10-31T00:00:00Z', 4, '2027-02-28'],
  ['2026-03-31', -1, '2026-02-28'],
  ['kelak', 1, ''],
  ['', 1, ''],
])('%s and %i months is %s', (date, months, day) => expect(addMonthsIso(date, months)).toBe(day))

test('visits are read from a list or its text', () => {
  expect(['[{"id":1}]', '{}', '[', '', null].map(readVisits)).toEqual([[{ id: 1 }], [], [], [], []])
})
