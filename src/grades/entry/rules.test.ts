/*
 * Checks what pasting, comparing, copying and saving make of a grade sheet. Paste tests run blocks
 * through `placeBlock` against the two students in `graded` and look at the edits and warnings.
 * Comparison tests take a longer path: `parseGradeSheetPaste` types the columns,
 * `compareGradeSheetRows` pairs lines with students and ticks some, and `mergeComparedGrades`
 * writes the ticked ones.
 */
import { expect, test } from 'vitest'

import {
  buildSheetRows,
  compareGradeSheetRows,
  getShortMapelName,
  mergeComparedGrades,
  parseGradeSheetPaste,
  placeBlock,
  sheetAsText,
  toSaveRow,
  withEdits,
} from './rules'

/**
 * Ids and NIS follow the order of the arguments, but `buildSheetRows` sorts by name. Pass names
 * alphabetically, or the first row is no longer s1 with 100001.
 */
const sheetOf = (...names: string[]) =>
  buildSheetRows(
    names.map((nama_siswa, n) => ({ id: `s${n + 1}`, nama_siswa, nis: `10000${n + 1}` })),
    [],
  )
const [ani, budi] = sheetOf('Ani Lestari', 'Budi Santoso')
const graded = [
  { ...ani!, sumatif_1: 80, sumatif_2: 90, sumatif_akhir: 70, deskripsi_cp: 'Baik' },
  { ...budi!, sumatif_1: 60 },
]

function pasted(text: string, row = 0, column = 0) {
  const { edits } = placeBlock(
    text.split('\n').map((line) => line.split('\t')),
    { row, column },
    graded,
    'sumatif',
  )
  // Edits that empty a cell are dropped here, so the expected lists hold only what is written. The
  // blank-cell test calls `placeBlock` itself for that reason.
  return edits.filter(({ value }) => value).map((edit) => `${edit.row} ${edit.column} ${edit.value}`)
}

test('one who has left does not hide an ungraded class, but a class that has moved on stands alone', () => {
  const students = ['Citra', 'Dewi'].map((nama_siswa) => ({ id: nama_siswa, nama_siswa }))
  // One stored row is not more than half of two students, so the class joins Budi. Two stored rows
  // are more than half and share no id with the class, so they stand alone.
  const listed = [[budi!], graded].map((stored) => buildSheetRows(students, stored).map(({ nama }) => nama))
  expect(listed).toEqual([
    ['Budi Santoso', 'Citra', 'Dewi'],
    ['Ani Lestari', 'Budi Santoso'],
  ])
})

test("the sheet's own copy lands where it came from: whole, without its heading, or sorted otherwise", () => {
  const [head, first, second] = sheetAsText(graded, 'sumatif').split('\n')
  const same = ['s1 deskripsi_cp Baik', 's1 sumatif_1 80', 's1 sumatif_2 90', 's1 sumatif_akhir 70', 's2 sumatif_1 60']
  // Without its heading, the copy is known by its eleven cells a line and a mean in the eighth
  // that fits the four before it, such as 85.0 for 80 and 90. Reversed lines still reach their
  // students by NIS and name. Edits follow the lines, hence the sorting.
  for (const lines of [
    [head, first, second],
    [first, second],
    [second, first],
  ]) {
    expect(pasted(lines.join('\n')).toSorted()).toEqual(same)
  }
  // The stored final value of 50 belongs to a stored score of 50. The score is now 60, so
  // `finalOf` no longer takes the 50 and the copy shows a computed 60.
  const corrected = { ...graded[1]!, nilai: 50, nilai_rapor_final: 50 }
  expect(sheetAsText([corrected], 'kategori', [{ ...corrected, sumatif_1: 50 }])).toContain('Budi Santoso\t60\t')
})

// Scores are rounded to one decimal, 7.25 to 7.3, and 101 passes because `placeBlock` checks no
// range. A heading overrules the start column, except a single one pasted away from the first
// column: 'UH 1' at column 1 fills sumatif_2. A blank first line still counts as a student's line,
// so '\n80' reaches s2, while blank lines at the end are dropped.
test.each([
  ['85,5\t101\tx\t7.25\n\n', 1, 0, ['s2 sumatif_1 85.5', 's2 sumatif_2 101', 's2 sumatif_4 7.3']],
  ['Ulangan Harian 2\n70\n71', 0, 0, ['s1 sumatif_2 70', 's2 sumatif_2 71']],
  ['UH 1\n70\n71\n72', 0, 1, ['s1 sumatif_2 70', 's2 sumatif_2 71']],
  ['SAS\n70\n71', 0, 0, ['s1 sumatif_akhir 70', 's2 sumatif_akhir 71']],
  ['Nama\tSAS\tUH 2\tPTS\nBudi Santoso\t60\t82\t1', 0, 0, ['s2 sumatif_akhir 60', 's2 sumatif_2 82']],
  ['DAFTAR NILAI\t\t\nKKM\t:\t75\nNo\tNama\tUH 1\n1\tBudi Santoso\t80', 0, 0, ['s2 sumatif_1 80']],
  ['No\tNama\tUH 2\n1\tBudi Santoso\t82\n2\tAni Lestari\t81', 0, 1, ['s2 sumatif_2 82', 's1 sumatif_2 81']],
  ['Budi Santoso\t80\t\nAni Lestari\t70\t60', 0, 0, ['s2 sumatif_1 80', 's1 sumatif_1 70', 's1 sumatif_2 60']],
  ['\n80', 0, 0, ['s2 sumatif_1 80']],
  ['Budi Santoso\tL\t80', 0, 0, ['s2 sumatif_1 80']],
  ['Budi Santoso\t\nAni Lestari\t70', 0, 0, ['s1 sumatif_1 70']],
  ['No\tNama\tL/P\tNilai\n1\tBudi Santoso\tL\t80', 0, 1, ['s2 sumatif_2 80']],
  ['UH 1\t\t\t\t\tCatatan\n80\t\t\t\t\tBaik', 0, 0, ['s1 sumatif_1 80', 's1 deskripsi_cp Baik']],
  ['Nilai baik\nCukup', 0, 5, ['s1 deskripsi_cp Nilai baik', 's2 deskripsi_cp Cukup']],
])('pasting %j at %i, %i', (text, row, column, cells) => expect(pasted(text, row, column)).toEqual(cells))

/**
 * Stands alone when the whole block is refused. Other patterns look for the label or person named
 * in a narrower warning.
 */
const unclear = /^Tidak ada yang ditempel/
// Some refusals rest on arithmetic: 85 is the mean of 80 and 90, and 79 is the rounded mean of 80,
// 90, 70 and 75, so the figures behind them would land one column off. Others rest on identity:
// 100001 beside Budi's name fits no single student, and 100077 is as long as Budi's own NIS but
// differs. If two columns name one slot, the first is kept and the second is told.
test.each([
  ['names of another class', 'Zaki\t80\nYuda\t70', [], unclear],
  ['their numbers', '0089123456\t80\n0089123457\t70', [], unclear],
  ['one of their whole lines', '1\t999\tCitra\t75\t\t', [], /Citra/],
  ['a title that says nothing', 'Praktik\n70\n71', [], unclear],
  ['a heading of two lines', 'Sumatif 1\tSumatif 2\nAljabar\tGeometri\n80\t70', [], unclear],
  ['one that numbers the tests', 'Sumatif\t\tSAS\n1\t2\t\n80\t90\t85\n70\t60\t65', [], unclear],
  ['running numbers', '1\t80\n2\t70', [], unclear],
  ['a mean', '80\t90\t85\t70\n70\t75\t73\t60', [], unclear],
  ["another sheet's row", '1\t100001\tAni Lestari\tL\t81\t70\t75\t88\t70\t80\t90', [], unclear],
  [
    'scores with their maximum',
    'Nama\tKelas\tSkor\nAni Lestari\tX AKL 1\t16 / 20\nBudi Santoso\tX AKL 1\t8 / 20',
    [],
    unclear,
  ],
  ['who has left', '1\t100001\tAni\t90\t\t\n2\t99\tBayu\t10\t\t', ['s1 90'], /: Bayu/],
  [
    "a classmate's number",
    '1\t100001\tAni Lestari\t90\t\t\n2\t100001\tBudi Santoso\t80\t\t',
    ['s1 90'],
    /: Budi Santoso/,
  ],
  ['a namesake from another class', 'NIS\tNama\tUH 1\n100077\tBudi Santoso\t82', [], /: Budi Santoso/],
  ['numbers that nobody here has', 'NISN\tUH 1\n0089123456\t82', [], /: 0089123456/],
  ['one name twice', 'Budi Santoso\t80\nAni Lestari\t70\nBudi Santoso\t60', ['s1 70'], /: Budi Santoso, Budi Santoso/],
  ["a form's roll numbers", 'Skor\tNama\tNo Absen\n80\tBudi Santoso\t2', [], /: No Absen/],
  ['two for one slot', 'Tugas 1\tUH 1\n71\t81', ['s1 71'], /: UH 1/],
  ["one student's mean before the final score", '80\t90\t70\t75\t79\t88', [], unclear],
  ['lines past the last student', '70\n71\n72', ['s1 70', 's2 71'], /^1 baris terakhir/],
])('a paste tells and does not write %s', (_, text, cells, told) => {
  const block = text.split('\n').map((line) => line.split('\t'))
  const { edits, warnings } = placeBlock(block, { row: 0, column: 0 }, graded, 'sumatif')
  expect(edits.map(({ row, value }) => `${row} ${value}`)).toEqual(cells)
  expect(warnings.join()).toMatch(told)
})

test('a blank cell empties its own, but a column that is blank for all empties nothing', () => {
  // The second column is blank in both lines, so Ani's stored 90 stays. The first holds 80 in one
  // line, so the blank below it empties Budi's 60.
  const block = [
    ['80', '', '', '', '', ''],
    ['', '', '70', '', '', ''],
  ]
  const { edits } = placeBlock(block, { row: 0, column: 0 }, graded, 'sumatif')
  const told = edits.map(({ row, column, value }) => `${row} ${column} ${value}`)
  expect(told).toEqual(['s1 sumatif_1 80', 's1 sumatif_3 ', 's2 sumatif_1 ', 's2 sumatif_3 70'])
})

test('values with their descriptions are no names', () => {
  // No cell matches a student's name and the lines are too short for a class list, so they go to
  // the students in order and the second column is the description.
  const block = [
    ['80', 'Memahami peta'],
    ['81', 'Membaca peta'],
  ]
  const { edits } = placeBlock(block, { row: 0, column: 0 }, graded, 'kategori')
  expect(edits.map(({ column, value }) => `${column} ${value}`)).toEqual([
    'nilai 80',
    'deskripsi_cp Memahami peta',
    'nilai 81',
    'deskripsi_cp Membaca peta',
  ])
})

test('what is saved follows what was typed', () => {
  // `nilai` has to be cleared along with the final value, since `toSaveRow` falls back on it and
  // would save the old 60 again.
  const stored = { ...graded[1]!, nilai: 60, nilai_rapor_final: 60 }
  for (const blank of ['', '0']) {
    const row = withEdits(stored, (field) => (field === 'sumatif_1' ? blank : undefined))
    expect(toSaveRow(row).nilai_rapor_final).toBeNull()
  }
  // The new final value is not computed on saving: 90 replaces 60, and the old value is only
  // withdrawn.
  const corrected = withEdits(stored, (field) => (field === 'sumatif_1' ? '90' : undefined))
  expect(toSaveRow(corrected)).toMatchObject({ sumatif_1: 90, nilai_rapor_final: null })
  const typed = { nilai: '88', deskripsi_cp: 'Tekun' } as Record<string, string>
  expect(toSaveRow(withEdits({ ...stored, sumatif_1: null }, (field) => typed[field]))).toMatchObject({
    nilai_rapor_final: 88,
    catatan_deskripsi: 'Tekun',
  })
})

// A comma separates cells in 'Muhammad Rizki, 80' but marks decimals where semicolons or tabs
// separate. Without a heading, a mean is found by its figures: 80 and 91 give 85,5, so the 70
// behind it is the final score. In 80, 80, 85 nothing fits a mean, and all three are scores.
test.each([
  [
    'No\tNIS\tNama\tUH1\tUH 2\tPTS\tSUM AKHIR\tDeskripsi\n1',
    'NO NIS NAMA SUMATIF_1 SUMATIF_2 UNKNOWN SUMATIF_AKHIR DESKRIPSI_CP',
  ],
  ['DAFTAR NILAI\nKelas\t: X AKL 1\nNo\tNama\tUH 1\n1\tAni\t80', 'NO NAMA SUMATIF_1'],
  ['Nama\tSumatif Lingkup Materi 1\tLM 2\tSumatif Akhir Semester\nAni', 'NAMA SUMATIF_1 SUMATIF_2 SUMATIF_AKHIR'],
  ['Muhammad Rizki, 80', 'NAMA SUMATIF_1'],
  ['Ani;85,5\nBudi;90,5', 'NAMA SUMATIF_1'],
  ['Ani;;80;"a;b"\nBudi;70;75', 'NAMA SUMATIF_1 SUMATIF_2 DESKRIPSI_CP'],
  ['Ani;80;91;85,5;70\nBudi;70;75;72,5;60', 'NAMA SUMATIF_1 SUMATIF_2 RATA2 SUMATIF_AKHIR'],
  ['Ani;L;80;80;85\nBudi;P;75;75;70', 'NAMA UNKNOWN SUMATIF_1 SUMATIF_2 SUMATIF_3'],
  ['Nama\tS1\tCP\nAni\t80,5\tMembaca peta, skala, legenda, dan arah', 'NAMA SUMATIF_1 DESKRIPSI_CP'],
])('the columns of %j', (text, types) => {
  expect(
    parseGradeSheetPaste(text)
      .columns.map(({ type }) => type)
      .join(' '),
  ).toBe(types)
})

test('a competence text with a line break stays whole in a comparison', () => {
  const { rows } = parseGradeSheetPaste('Nama\tS1\tCP\nAni\t80\t"Memahami ""HTML""\nserta CSS"\nBudi\t70\tCukup')
  expect(rows.map(({ deskripsi_cp }) => deskripsi_cp)).toEqual(['Memahami "HTML" serta CSS', 'Cukup'])
})

test('a comparison gives no grade to a namesake, and unticks a similar name beside the exact one', () => {
  const sheet = sheetOf('Ani Lestari', 'Budi Santoso', 'Budi Santoso', 'Citra Permata')
  // The two students named Budi Santoso have different numbers. The line without one fits both and
  // gets no match, while 00100003 loses its zeros and finds the second, whatever name stands
  // beside it.
  const text =
    'NIS\tNama\tSum 1\n\tAni Lestari\t80\n\tAni Lestary\t10\n\tBudi Santoso\t50\n00100003\tB\t70\n\tCitra Permatta\t90'
  const { rows } = compareGradeSheetRows(parseGradeSheetPaste(text).rows, sheet)
  const merged = mergeComparedGrades(
    sheet,
    rows.filter(({ selectedToApply }) => selectedToApply),
    'sumatif',
  )
  expect(merged.rows.map(({ sumatif_1 }) => sumatif_1)).toEqual([80, null, 70, 90])
  // A row without a match method shows its status instead. The last one is the first Budi, whom no
  // line reached, which is why his merged score is null.
  expect(rows.map(({ matchMethod, status }) => matchMethod ?? status)).toEqual([
    'NAMA',
    'SIMILARITY',
    'HANYA_DI_EXCEL',
    'NIS',
    'SIMILARITY',
    'BELUM_DINILAI',
  ])
})

test.each([
  ['a namesake from another class', '100001\tAni Lestari\t80\n999\tAni Lestari\t10', [true, false]],
  ['two namesakes without numbers', '\tAni Lestari\t80\n\tAni Lestari\t10', [false, false]],
  ["one with a classmate's number", '100001\tBudi Santoso\t80', [false]],
  ['one whose name is written otherwise', '100001\tA. Lestari\t80', [true]],
])('a comparison leaves to the user: %s', (_, text, ticked) => {
  const { rows } = parseGradeSheetPaste(`NIS\tNama\tSum 1\n${text}`)
  // Students without a pasted line are listed too, so the filter keeps only rows that came from
  // the text.
  const compared = compareGradeSheetRows(rows, sheetOf('Ani Lestari', 'Budi Santoso')).rows
  expect(compared.filter(({ excelRow }) => excelRow).map(({ selectedToApply }) => selectedToApply)).toEqual(ticked)
})

// A name of nothing but spaces counts as missing and gives a dash.
test.each([
  ['Matematika Tingkat Lanjut', 'MTK Lanjut'],
  ['Matematika Tingkat Lanjut (Peminatan)', 'MTK'],
  ['Pendidikan Lingkungan Hidup', 'Pend. Lingkungan Hidup'],
  [' ', '—'],
])('"%s" is shortened to %s', (name, short) => expect(getShortMapelName(name)).toBe(short))
