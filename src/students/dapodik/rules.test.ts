/*
 * Checks four rules on small literal rows: the proposal of classes, the records of an update, the
 * two values of a difference, and the division of a sheet into pages.
 */
import { expect, test } from 'vitest'

import { autoMapRombels, buildDapodikUpdateRecords, paginateVerifikasiSheets, withBothValues } from './rules'

// Covers a grade in digits, a renamed programme, a prefix with a hyphen, a grade below 10, and the
// name that stands for no class.
test.each([
  ['10 TKJ 1', 'X TJKT 1'],
  ['11 TKJ 1', 'XI TJKT 1'],
  ['Kelas 12 TKJ-1', 'XII TJKT 1'],
  ['8-A', 'VIII A'],
  ['Tanpa Rombel', ''],
])('%s is proposed "%s"', (dapodikRombel, proposed) => {
  // The same programme appears in three grades with X first, so a rule that ignored the grade
  // would give "11 TKJ 1" the class "X TJKT 1" and fail.
  const classes = ['X TJKT 1', 'XI TJKT 1', 'XII TJKT 1', 'VII A', 'VIII A'].map((name) => ({
    value: name,
    label: name,
  }))
  expect(autoMapRombels([{ dapodikRombel }], classes)).toEqual({ [dapodikRombel]: proposed })
})

test('an update leaves out whom only Dapodik knows, and keeps what Dapodik lacks', () => {
  // The second row has a blank NISN in Dapodik but "1" of its own, and the expected record keeps
  // the "1".
  const rows = [
    { id: 'a', status: 'DAPODIK_ONLY', dapodikRaw: { nama: 'Baru' } },
    { id: 'b', nisn: '1', dapodikRaw: { nisn: ' ', nama: 'Eka' }, kelvoraRaw: { id: 's' } },
  ]
  expect(buildDapodikUpdateRecords(rows)).toEqual([{ kelvoraId: 's', nisn: '1', nama: 'Eka' }])
})

test('both values of a difference are taken from the records', () => {
  const diffs = ['nama', 'nis'].map((field) => ({ field, label: field }))
  // The NIS of Dapodik sits one level deeper and is called `nipd`.
  const dapodikRaw = { nama: 'Eka P', registrasi_peserta_didik: { nipd: '12' } }
  expect(
    withBothValues({ id: 's', nis: '1', diffs, dapodikRaw, kelvoraRaw: { nama_siswa: 'Eka' } }).diffs,
  ).toMatchObject([
    { kelvora: 'Eka', dapodik: 'Eka P' },
    { kelvora: '1', dapodik: '12' },
  ])
})

// The signatures share a page with at most 10 students, so 11 need a second page that holds no
// student. The first page takes 15 and later ones 18: 33 fill two pages and still need an empty
// third, which for 34 holds one student.
test.each([
  [0, [0]],
  [10, [10]],
  [11, [11, 0]],
  [33, [15, 18, 0]],
  [34, [15, 18, 1]],
])('%i students fill pages of %j', (length, sizes) => {
  const pages = paginateVerifikasiSheets(
    Array.from({ length }, (_, id) => ({ id: String(id) })),
    false,
  )
  expect(pages.map(({ lines }) => lines.length)).toEqual(sizes)
  // Exactly one page carries the signatures, and it is the last.
  expect(pages.filter(({ hasSignatures }) => hasSignatures)).toEqual([pages.at(-1)])
})
