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
import { namesLastDay, parseDurasiPkl } from './plottingPeriod'

const thisYear = getTenantToday().slice(0, 4)

test.each([
  ['1 Juli - 31 Oktober 2025', '2025-07-01', '2025-10-31'],
  [`1 Juli ${thisYear.slice(2)} - 31 Okt ${thisYear.slice(2)}`, `${thisYear}-07-01`, `${thisYear}-10-31`],
  ['1/7 - 31/10/2025 (4 (empat) bulan)', '2025-07-01', '2025-10-31'],
  ['Juli s/d Oktober 2025', '2025-07-01', '2025-10-01'],
  ['07/2026 - 12/2026', '2026-07-01', '2026-12-01'],
  ['01/07/2025 - 31/10/2025', '2025-07-01', '2025-10-31'],
  ['01-07-2025 sampai 31-10-2025', '2025-07-01', '2025-10-31'],
  ['1 Juli 2025 s/d. 31 Desember 2025', '2025-07-01', '2025-12-31'],
  ['2025-08-04 s/d 2025-11-28', '2025-08-04', '2025-11-28'],
  ['1 Desember - 31 Maret 2026', '2025-12-01', '2026-03-31'],
  ['1 Jan – 31 Juni 2026', '2026-01-01', '2026-06-30'],
  ['5 Januari s.d. 30 April 2026', '2026-01-05', '2026-04-30'],
  ['2 - 27 Maret 2026', '2026-03-02', '2026-03-27'],
  ['3 bulan (5 Jan. - 31 Mar. 2026)', '2026-01-05', '2026-03-31'],
  ['05/01/26 s/d 31/03/26', '2026-01-05', '2026-03-31'],
  ['1 Sept. - 30 Nopember 2026', '2026-09-01', '2026-11-30'],
  ['3 Ags - 30 Okt 2026', '2026-08-03', '2026-10-30'],
  ['3 Agustus s.d.30 Oktober 2026', '2026-08-03', '2026-10-30'],
  ['3 Agustus hingga 30 Oktober 2026', '2026-08-03', '2026-10-30'],
])('the period "%s"', (text, tanggal_mulai, tanggal_selesai) =>
  expect(parseDurasiPkl(text)).toEqual({ tanggal_mulai, tanggal_selesai }),
)

test('a last day that nobody wrote is told from one that stands there', () => {
  const periods = ['1 Juli - 31 Oktober 2025', '01/07/2025 - 31/10/2025', '1 Juli s/d Oktober 2025', '3 bulan', '']
  expect(periods.map(namesLastDay)).toEqual([true, true, false, false, false])
})

const student = (id: string, nama_siswa: string, nisn: string | null = '-') => ({
  id,
  nama_siswa,
  nisn,
  nis: '-',
  kelas_nama: '',
})
const students = [
  student('longer', 'Dewi Lestari Putri'),
  student('equal', 'Dewi Lestari'),
  student('zero', 'Ani Sari', '0081234567'),
]
const partners = ['-', 'Sinar Jaya Abadi', 'Sinar Jaya'].map((nama) => ({ id: nama, nama, alamat: null }))
const teachers = [
  { id: 'title', nama_guru: 'Drs.', nip: null },
  { id: 'guru', nama_guru: 'Drs. Nama Guru, M.Pd', nip: '1980 0101' },
  { id: 'short', nama_guru: 'Ani, S.Pd.', nip: null },
]

test.each([
  [{ 'NAMA SISWA': 'DEWI LESTARI' }, { siswa_id: 'equal' }],
  [{ NISN: '-', NIS: '-', 'NAMA SISWA': 'Dewi Lestari Putri' }, { siswa_id: 'longer' }],
  [{ 'NAMA SISWA': 'Lestari Putri' }, { siswa_id: 'longer' }],
  [{ 'NAMA SISWA': 'Ani' }, { siswa_match_type: 'UNMATCHED' }],
  [{ NISN: 81_234_567 }, { siswa_id: 'zero', siswa_match_type: 'NISN_EXACT' }],
  [{ 'TEMPAT PKL': 'PT. Sinar Jaya' }, { mitra_id: 'Sinar Jaya', mitra_match_type: 'FUZZY' }],
  [{ 'TEMPAT PKL': 'Bengkel Maju Motor' }, { mitra_id: null, mitra_match_type: 'NEW' }],
  [{ 'PEMBIMBING SEKOLAH': 'NAMA GURU' }, { pembimbing_id: 'guru' }],
  [{ 'PEMBIMBING SEKOLAH': 'Hani Handayani' }, { pembimbing_id: null }],
  [{ NIP: '19800101' }, { pembimbing_match_type: 'NIP_EXACT' }],
])('the row %o is matched as %o', (row, matched) =>
  expect(matchPlottingRows([row], students, partners, teachers)[0]).toMatchObject(matched),
)

test.each(['Ahmad Fauzi', 'Ahmad Fauzi Rahman'])('two who are called %s are told apart by their class', (name) => {
  const both = ['XI TKRO 1', 'XI AKL 2'].map((kelas_nama) => ({ ...student(kelas_nama, name), kelas_nama }))
  const sheet = ['XI-AKL-2', 'xi tkro 1', 'XI DKV 1', ''].map((KELAS) => ({ 'NAMA SISWA': 'AHMAD FAUZI', KELAS }))
  expect(matchPlottingRows(sheet, both, [], []).map(({ siswa_id }) => siswa_id)).toEqual([
    'XI AKL 2',
    'XI TKRO 1',
    null,
    null,
  ])
})

test('whoever has a row is not meant by a part of the name in another', () => {
  const sheet = ['Lestari Putri', 'Dewi Lestari Putri'].map((name) => ({ 'NAMA SISWA': name }))
  expect(matchPlottingRows(sheet, students, [], []).map(({ siswa_id }) => siswa_id)).toEqual([null, 'longer'])
})

test('two teachers of one name, and branches that the address does not tell apart, are left to be chosen', () => {
  const both = ['1', '2'].map((id) => ({ id, nama_guru: 'Maya Sari', nip: id }))
  const branches = ['Jl. Merdeka 5', 'Jl. Asia 1'].map((alamat) => ({ id: alamat, nama: 'Toko Maju', alamat }))
  const sheet = ['Jl Merdeka 5', 'Jl. Asia 1', 'Jl. Lain'].map((ALAMAT) => ({
    'TEMPAT PKL': 'Toko Maju',
    ALAMAT,
    'PEMBIMBING SEKOLAH': 'Maya Sari',
  }))
  const rows = applyIdukaDecisions(matchPlottingRows(sheet, [], branches, both), groupIdukaRows(sheet, branches))
  expect(rows.map(({ mitra_id, pembimbing_id }) => [mitra_id, pembimbing_id])).toEqual([
    ['Jl. Merdeka 5', null],
    ['Jl. Asia 1', null],
    [null, null],
  ])
})

test("a place's decision reaches its rows, and rows without student, place or a possible period are not sent", () => {
  const sheet = [
    { NISN: '0081234567', 'TEMPAT PKL': 'Sinar Jaya' },
    { 'NAMA SISWA': 'Dewi Lestari' },
    { 'TEMPAT PKL': 'Sinar Jaya' },
    { 'NAMA SISWA': 'Dewi Lestari', 'TEMPAT PKL': 'Sinar Jaya', 'DURASI PKL': '5 Januari 2026 - 31 Maret 2025' },
  ]
  const [group] = groupIdukaRows(sheet, partners)
  expect(group).toMatchObject({ siswa_count: 3, action: 'USE_EXISTING' })
  const rows = applyIdukaDecisions(matchPlottingRows(sheet, students, partners, []), [
    { ...group!, action: 'CREATE_NEW' },
  ])
  expect(toPlottingItems(rows)).toMatchObject([{ siswa_id: 'zero', mitra_id: undefined, mitra_nama: 'Sinar Jaya' }])
})

test('in January, a sheet of July that names no year places nobody a second time', () => {
  vi.useFakeTimers({ now: new Date('2027-01-11T08:00+07:00'), toFake: ['Date'] })
  onTestFinished(() => void vi.useRealTimers())
  const [siswa_id, status] = ['equal', 'SELESAI']
  const standing = [{ siswa_id, status, tanggal_mulai: '2026-07-06', tanggal_selesai: '2026-10-30T00:00:00.000Z' }]
  const isSent = (period: string, placements = standing) => {
    const sheet = [{ 'NAMA SISWA': 'Dewi Lestari', 'TEMPAT PKL': 'Sinar Jaya', 'DURASI PKL': period }]
    return toPlottingItems(markPlaced(matchPlottingRows(sheet, students, partners, []), placements)).length === 1
  }
  expect(
    ['', '4 bulan', '1 Juli - 31 Oktober', '11 Januari - 30 April', '1 Juli - 31 Oktober 2027'].map((period) =>
      isSent(period),
    ),
  ).toEqual([false, false, false, true, true])
  expect(isSent('', [])).toBe(true)
})

test('whom a company has not accepted is told before they are placed there', () => {
  const sheet = ['', 'Diterima', 'DITOLAK', 'Belum diterima'].map((STATUS) => ({
    'NAMA SISWA': 'Dewi Lestari',
    'TEMPAT PKL': 'Sinar Jaya',
    STATUS,
  }))
  expect(plottingStats(matchPlottingRows(sheet, students, partners, []), []).undecided).toHaveLength(2)
})
