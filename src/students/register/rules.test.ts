/*
 * Pins down the number checks, the numbering of classes, the account requests and the export
 * workbook. Records pass through cleanSiswa first where a whole student is needed, so the cases
 * name only the fields that matter.
 */
import { expect, test } from 'vitest'

import { cleanSiswa } from '@/students/rules'

import { accountProblem, accountRequest, checkNumbers, firstNumbers, type AccountChoices } from './rules'
import { registerWorkbook } from './sheets'

test('numbers that are missing, temporary, malformed or shared are found', () => {
  // Rows 3 and 4 share NIS 26 once the space is trimmed, and rows 1 and 4 share a NISN in the same
  // way. The two dashes are missing numbers, not a shared one. Row 1 is both malformed, for its
  // leading space, and a sharer.
  const numbers = [
    ['-', '009100488'],
    ['-', ' 0091004880'],
    ['11110001', '9999000001'],
    [' 26', '00910048A0'],
    ['26', '0091004880'],
  ]
  const report = checkNumbers(numbers.map(([nis, nisn], i) => cleanSiswa({ id: String(i), nis, nisn })))
  expect(report.missingNis.map(({ id }) => id)).toEqual(['0', '1', '2'])
  expect(report.missingNisn.map(({ id }) => id)).toEqual(['0', '1', '2', '3'])
  expect(report.duplicateNis).toMatchObject([{ nis: '26', students: [{ id: '3' }, { id: '4' }] }])
  expect(report.duplicateNisn).toMatchObject([{ nisn: '0091004880' }])
})

test('the count goes on from class to class, past an empty one', () => {
  const classes = [32, 0, 30].map((jumlahSiswa) => ({ kelasId: '', namaKelas: '', namaJurusan: '', jumlahSiswa }))
  // The first class takes 1 to 32, so the next number is 33. The empty class adds nothing, and the
  // third therefore starts at 33 as well.
  expect(firstNumbers('P', classes)).toEqual(['P00001', 'P00033', 'P00033'])
})

/**
 * The password is one character too short and a class is filled in on purpose: both must vanish
 * from a request for NISN and ALL, and count once mode or scope asks for them.
 */
const choices: AccountChoices = {
  mode: 'NISN',
  customPassword: '12345',
  targetScope: 'ALL',
  status: 'AKTIF',
  tingkat: '',
  jurusan_id: '',
  kelas_id: 'x-1',
}

test('a request carries only what its mode and scope need', () => {
  expect(accountRequest(choices, ['a'])).toEqual({ mode: 'NISN', targetScope: 'ALL', status: 'AKTIF' })
})

// An undefined count means that it is not known yet and raises no problem, unlike 0. The empty
// selection has 0 too, but its own message comes first.
test.each<[Partial<AccountChoices>, number | undefined, string | undefined]>([
  [{ mode: 'CUSTOM' }, 3, 'Kata sandi kustom minimal 6 karakter.'],
  [{ targetScope: 'TINGKAT' }, undefined, 'Silakan pilih tingkat target terlebih dahulu.'],
  [{ targetScope: 'SELECTED' }, 0, 'Tidak ada siswa yang dipilih.'],
  [{ targetScope: 'KELAS' }, 0, 'Tidak ada siswa yang sesuai dengan filter target.'],
  [{ targetScope: 'KELAS' }, undefined, undefined],
])('%j for %s students: %s', (changes, count, problem) => {
  expect(accountProblem(accountRequest({ ...choices, ...changes }, []), count)).toBe(problem)
})

test('the export parts those at school from former students', () => {
  const students = ['aktif', 'CALON', 'TIDAK_AKTIF', ''].map((status) =>
    cleanSiswa({ id: status, status, tinggi_badan: 0 }),
  )
  const { sheets, fileName, active, former } = registerWorkbook(students, 'Tata Boga')
  expect([active, former, ...sheets.map(({ name }) => name)]).toEqual([2, 2, 'Siswa Aktif', 'Alumni & Lulus'])
  expect(fileName).toMatch(/^Laporan_Siswa_Tata_Boga_\d{8}\.xlsx$/)
  expect(sheets[0]?.rows[0]?.values[0]).toMatch(
    /^DATA MASTER PESERTA DIDIK — JURUSAN TATA BOGA — SISWA AKTIF \| Diekspor: \d\d \w{3} \d{4}$/,
  )
  // Index 3 is the first student, after title, blank row and headers. The height of 0 survives,
  // while the unknown weight becomes a dash.
  expect(sheets[0]?.rows[3]?.values.slice(0, 9)).toEqual([1, null, '-', '-', null, null, '-', 0, '-'])
  expect(registerWorkbook(students.slice(0, 1)).sheets).toHaveLength(1)
})
