/*
 * Checks how a plotting sheet becomes placements: its free-text periods are parsed, its rows
 * matched to students, partners and teachers, decisions about places applied, and rows that cannot
 * or need not be placed held back. The later tests chain these steps as `matchPlottingRows`, then
 * `applyIdukaDecisions` or `markPlaced`, then `toPlottingItems`. The lists of people and partners
 * are shared and hold near misses on purpose.
 */
import { expect, onTestFinished, test, vi } from 'vitest'

import { getTenantToday } from '@/core/time'

import {
  applyIdukaDecisions,
  groupIdukaRows,
  markPlaced,
  matchPlottingRows,
  plottingStats,
  toPlottingItems,
} from './plotting'
import { parseDurasiPkl } from './plottingPeriod'

/**
 * The year in which the usual period is expected when a text cannot be read.
 */
const thisYear = getTenantToday().slice(0, 4)

// A year written once, at the end, serves both days, but the first day must not fall after the
// last: "1 Oktober s.d 31 Maret 2026" begins in 2025. In the last case the leading "3 bulan" must
// not be taken for a day.
test.each([
  ['1 Juli - 31 Oktober 2025', '2025-07-01', '2025-10-31'],
  ['01/07/2025 - 31/10/2025', '2025-07-01', '2025-10-31'],
  ['01-07-2025 sampai 31-10-2025', '2025-07-01', '2025-10-31'],
  ['1 Desember 2025 - 31 Maret 2026', '2025-12-01', '2026-03-31'],
  ['1 Oktober s.d 31 Maret 2026', '2025-10-01', '2026-03-31'],
  ['5 Jan. s.d. 30 Nopember 2026', '2026-01-05', '2026-11-30'],
  ['3 bulan (5 Jan. - 31 Mar. 2026)', '2026-01-05', '2026-03-31'],
])('the period "%s"', (text, tanggal_mulai, tanggal_selesai) =>
  expect(parseDurasiPkl(text)).toEqual({ tanggal_mulai, tanggal_selesai, is_period_sure: true }),
)

// Months without days are both read as the first, so October ends on 2025-10-01 and the period is
// marked unsure.
test('a last day that nobody wrote is told', () =>
  expect(parseDurasiPkl('Juli s/d Oktober 2025')).toEqual({
    tanggal_mulai: '2025-07-01',
    tanggal_selesai: '2025-10-01',
    is_period_sure: false,
  }))

// June has 30 days, so "31 Juni" voids the whole text. Its 2025 is dropped as well, and the usual
// months of this year are expected.
test.each(['3 bulan', '', '1 - 31 Juni 2025'])(
  'the period "%s" cannot be read, and is taken for the usual one',
  (text) =>
    expect(parseDurasiPkl(text)).toEqual({
      tanggal_mulai: `${thisYear}-07-01`,
      tanggal_selesai: `${thisYear}-10-31`,
      is_period_sure: false,
    }),
)

/**
 * The dash is what sheets write for a missing number. As several students share it, it must not
 * count as a match.
 */
const student = (id: string, nama_siswa: string, nisn: string | null = '-') => ({
  id,
  nama_siswa,
  nisn,
  nis: '-',
  kelas_nama: '',
})
/**
 * The longer name stands first, so taking the first name that contains "Dewi Lestari" would pick
 * the wrong student.
 */
const students = [
  student('longer', 'Dewi Lestari Putri'),
  student('equal', 'Dewi Lestari'),
  student('zero', 'Ani Sari', '0081234567'),
]
const partners = ['-', 'Sinar Jaya Abadi', 'Sinar Jaya'].map((nama) => ({ id: nama, nama, alamat: null }))
/**
 * A title alone and a very short name are here to catch loose matching: "ani" also occurs inside
 * "Hani Handayani", who must stay unmatched.
 */
const teachers = [
  { id: 'title', nama_guru: 'Drs.', nip: null },
  { id: 'guru', nama_guru: 'Drs. Nama Guru, M.Pd', nip: '1980 0101' },
  { id: 'short', nama_guru: 'Ani, S.Pd.', nip: null },
]

// Only the fields named on the right are compared. The number 81234567 is what a spreadsheet
// leaves of 0081234567, so the lost zeros have to be made up for.
test.each([
  [{ 'NAMA SISWA': 'DEWI LESTARI' }, { siswa_id: 'equal' }],
  [{ NISN: '-', NIS: '-', 'NAMA SISWA': 'Dewi Lestari Putri' }, { siswa_id: 'longer' }],
  [{ 'NAMA SISWA': 'Lestari Putri' }, { siswa_id: 'longer' }],
  [{ 'NAMA SISWA': 'Ani' }, { siswa_match_type: 'UNMATCHED' }],
  [{ NISN: 81_234_567 }, { siswa_id: 'zero', siswa_match_type: 'NISN_EXACT' }],
  [{ 'TEMPAT PKL': 'PT. Sinar Jaya' }, { mitra_id: 'Sinar Jaya', mitra_match_type: 'FUZZY' }],
  [{ 'TEMPAT PKL': 'Jaya Abadi' }, { mitra_id: 'Sinar Jaya Abadi', mitra_match_type: 'FUZZY' }],
  [{ 'TEMPAT PKL': 'Bengkel Maju Motor' }, { mitra_id: null, mitra_match_type: 'NEW' }],
  [{ 'PEMBIMBING SEKOLAH': 'NAMA GURU' }, { pembimbing_id: 'guru' }],
  [{ 'PEMBIMBING SEKOLAH': 'Hani Handayani' }, { pembimbing_id: null }],
  [{ NIP: '19800101' }, { pembimbing_match_type: 'NIP_EXACT' }],
])('the row %o is matched as %o', (row, matched) =>
  expect(matchPlottingRows([row], students, partners, teachers)[0]).toMatchObject(matched),
)

test('of two students, teachers or partners of one name somebody chooses, unless the class tells the student', () => {
  const both = ['1', '2']
  const pupils = both.map((id) => ({ ...student(id, 'Ahmad Fauzi'), kelas_nama: `XI AKL ${id}` }))
  const tutors = both.map((id) => ({ id, nama_guru: 'Maya Sari', nip: id }))
  const branches = both.map((id) => ({ id, nama: 'Toko Maju', alamat: id }))
  const sheet = [{ 'NAMA SISWA': 'AHMAD FAUZI', 'TEMPAT PKL': 'Toko Maju', 'PEMBIMBING SEKOLAH': 'Maya Sari' }]
  expect(matchPlottingRows(sheet, pupils, branches, tutors)).toMatchObject([
    { siswa_id: null, mitra_id: null, mitra_match_type: 'UNCLEAR', pembimbing_id: null },
  ])
  // The class is written with hyphens here and with spaces in the list, yet has to tell the two
  // apart.
  expect(matchPlottingRows([{ ...sheet[0], KELAS: 'XI-AKL-2' }], pupils, [], [])).toMatchObject([{ siswa_id: '2' }])
})

test("a place's decision reaches its rows, and rows without student, place or a possible period are not sent", () => {
  // Only the first row can be sent. The second has no place, the third no student, and the last
  // ends before it begins.
  const sheet = [
    { NISN: '0081234567', 'TEMPAT PKL': 'Sinar Jaya' },
    { 'NAMA SISWA': 'Dewi Lestari' },
    { 'TEMPAT PKL': 'Sinar Jaya' },
    { 'NAMA SISWA': 'Dewi Lestari', 'TEMPAT PKL': 'Sinar Jaya', 'DURASI PKL': '5 Januari 2026 - 31 Maret 2025' },
  ]
  const [group] = groupIdukaRows(sheet, partners)
  // The group counts three rows of this place, including the one without a student and the one
  // with the impossible period.
  expect(group).toMatchObject({ siswa_count: 3, action: 'USE_EXISTING' })
  const rows = applyIdukaDecisions(matchPlottingRows(sheet, students, partners, []), [
    { ...group!, action: 'CREATE_NEW' },
  ])
  expect(toPlottingItems(rows)).toMatchObject([{ siswa_id: 'zero', mitra_id: undefined, mitra_nama: 'Sinar Jaya' }])
})

test('a sheet that is read again places nobody a second time, nor does that of July in January', () => {
  // Only `Date` is faked, so real timers keep running. The clock is put back even if an
  // expectation fails.
  vi.useFakeTimers({ now: new Date('2027-01-11T08:00+07:00'), toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const [siswa_id, status] = ['equal', 'SELESAI']
  const standing = [{ siswa_id, status, tanggal_mulai: '2026-07-06', tanggal_selesai: '2026-10-30T00:00:00.000Z' }]
  const isSent = (period: string, placements = standing) => {
    const sheet = [{ 'NAMA SISWA': 'Dewi Lestari', 'TEMPAT PKL': 'Sinar Jaya', 'DURASI PKL': period }]
    return toPlottingItems(markPlaced(matchPlottingRows(sheet, students, partners, []), placements)).length === 1
  }
  // A period that is empty or lacks a year is held back by last July's placement. One beginning in
  // January, or naming 2027, is a new placement and is sent.
  expect(
    ['', '1 Juli - 31 Oktober', '1 Juli - 31 Oktober 2026', '11 Januari - 30 April', '1 Juli - 31 Oktober 2027'].map(
      (period) => isSent(period),
    ),
  ).toEqual([false, false, false, true, true])
  // Without a standing placement the same empty period is sent, so it was the placement that held
  // it back.
  expect(isSent('', [])).toBe(true)
})

test('whom a company has not accepted is told before they are placed there', () => {
  const sheet = ['', 'Diterima', 'ACC', 'DITOLAK', 'Belum diterima'].map((STATUS) => ({
    'NAMA SISWA': 'Dewi Lestari',
    'TEMPAT PKL': 'Sinar Jaya',
    STATUS,
  }))
  // Two of the five rows count. "Belum diterima" contains the word for accepted but denies it, so
  // finding that word is not enough.
  expect(plottingStats(matchPlottingRows(sheet, students, partners, []), []).undecided).toHaveLength(2)
})
