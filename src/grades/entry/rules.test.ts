import { expect, test } from 'vitest'

import {
  buildSheetRows,
  compareGradeSheetRows,
  getShortMapelName,
  mergeComparedGrades,
  parseGradeSheetPaste,
  placeBlock,
  scoresToSave,
  sheetAsText,
  toSaveRow,
  withEdits,
  withoutOldFinal,
} from './rules'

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
  return edits.filter(({ value }) => value).map((edit) => `${edit.row} ${edit.column} ${edit.value}`)
}

test('one who has left does not hide an ungraded class, but a class that has moved on stands alone', () => {
  const students = ['Citra', 'Dewi'].map((nama_siswa) => ({ id: nama_siswa, nama_siswa }))
  const listed = [[budi!], graded].map((stored) => buildSheetRows(students, stored).map(({ nama }) => nama))
  expect(listed).toEqual([
    ['Budi Santoso', 'Citra', 'Dewi'],
    ['Ani Lestari', 'Budi Santoso'],
  ])
})

test("the sheet's own copy lands where it came from: whole, without its heading, or sorted otherwise", () => {
  const [head, first, second] = sheetAsText(graded, 'sumatif').split('\n')
  const same = ['s1 deskripsi_cp Baik', 's1 sumatif_1 80', 's1 sumatif_2 90', 's1 sumatif_akhir 70', 's2 sumatif_1 60']
  for (const lines of [
    [head, first, second],
    [first, second],
    [second, first],
  ]) {
    expect(pasted(lines.join('\n')).toSorted()).toEqual(same)
  }
  const corrected = { ...graded[1]!, nilai: 50, nilai_rapor_final: 50 }
  expect(sheetAsText([corrected], 'kategori', [{ ...corrected, sumatif_1: 50 }])).toContain('Budi Santoso\t60\t')
})

test.each([
  ['85,5\t101\tx\t7.25\n\n', 1, 0, ['s2 sumatif_1 85.5', 's2 sumatif_2 101', 's2 sumatif_4 7.3']],
  ['UH 1\n70\n71\n72', 0, 1, ['s1 sumatif_2 70', 's2 sumatif_2 71']],
  ['Praktik\n70\n71', 0, 1, ['s1 sumatif_2 70', 's2 sumatif_2 71']],
  ['Praktik\tTeori\n70\t71', 0, 0, ['s1 sumatif_1 70', 's1 sumatif_2 71']],
  [
    'No\tNama\tSumatif Lingkup Materi\t\tSumatif Akhir\t\n\t\tS-1\tS-2\tNon Tes\tTes\n1\tBudi Santoso\t70\t71\t\t72',
    0,
    0,
    ['s2 sumatif_1 70', 's2 sumatif_2 71', 's2 sumatif_akhir 72'],
  ],
  [
    'NO\tNIS\tNAMA\tSumatif\t\tSAS\n\t\t\t1\t2\t\n1\t\tBudi Santoso\t70\t71\t72',
    0,
    0,
    ['s2 sumatif_1 70', 's2 sumatif_2 71', 's2 sumatif_akhir 72'],
  ],
  [
    '\t\t\tNilai\t\t\nNO\tNIS\tNAMA\tTP1\tTP2\tSAS\n1\t\tBudi Santoso\t70\t71\t72',
    0,
    0,
    ['s2 sumatif_1 70', 's2 sumatif_2 71', 's2 sumatif_akhir 72'],
  ],
  ['No\tNama\tKKM\tNilai 1\n1\tBudi Santoso\t75\t88', 0, 0, ['s2 sumatif_1 88']],
  ['Nama Wali\tNama Siswa\tNilai 1\nPak Adi\tBudi Santoso\t88', 0, 0, ['s2 sumatif_1 88']],
  ['1\tCitra\t70\n2\tDewi\t71', 0, 0, ['s1 sumatif_1 70', 's2 sumatif_1 71']],
  [
    '\t\t\t\t#DIV/0!\t70\n80\t90\t\t\t85\t88',
    0,
    0,
    ['s1 sumatif_akhir 70', 's2 sumatif_1 80', 's2 sumatif_2 90', 's2 sumatif_akhir 88'],
  ],
  ['Catatan Capaian\nNilai baik\nCukup', 0, 5, ['s1 deskripsi_cp Nilai baik', 's2 deskripsi_cp Cukup']],
  ['Nilai baik\nCukup', 0, 5, ['s1 deskripsi_cp Nilai baik', 's2 deskripsi_cp Cukup']],
  ['1\t999\tCitra\t75\t\t', 1, 0, ['s2 sumatif_1 75']],
])('pasting %j at %i, %i', (text, row, column, cells) => expect(pasted(text, row, column)).toEqual(cells))

test.each([
  '80\t90\t70\t75\t78,8\t88\t83',
  // The mean as it was before the scores were corrected.
  '80\t90\t70\t75\t60\t88\t83',
  '80\t90\t70\t75\t88\t83',
  '80\t90\t70\t75\t88\t\t\t',
])('scores alone are pasted without their mean and report value: %j', (text) => {
  const scores = ['sumatif_1 80', 'sumatif_2 90', 'sumatif_3 70', 'sumatif_4 75', 'sumatif_akhir 88']
  expect(pasted(text)).toEqual(scores.map((score) => `s1 ${score}`))
})

test.each([
  ['the mean of four daily tests', '80\t90\t70\t75\t78,8', 0],
  ['a final summative like all the others', '80\t80\t80\t80\t80', 3],
])('behind the scores stands %s', (_, line, finals) => {
  const students = sheetOf('Ani Lestari', 'Budi Santoso', 'Citra Dewi')
  const { edits } = placeBlock(Array(3).fill(line.split('\t')), { row: 0, column: 0 }, students, 'sumatif')
  expect(edits.filter(({ column }) => column === 'sumatif_akhir')).toHaveLength(finals)
})

test('a blank cell empties its own, but a column that is blank for all empties nothing', () => {
  const block = [
    ['80', '', '', '', '', ''],
    ['', '', '70', '', '', ''],
  ]
  const { edits, untouched } = placeBlock(block, { row: 0, column: 0 }, graded, 'sumatif')
  expect(untouched).toEqual(['sumatif_2', 'sumatif_4', 'sumatif_akhir'])
  const told = edits.map(({ row, column, value }) => `${row} ${column} ${value}`)
  expect(told).toEqual(['s1 sumatif_1 80', 's1 sumatif_3 ', 's2 sumatif_1 ', 's2 sumatif_3 70'])
})

test('values with their descriptions are no names', () => {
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

test('a description is pasted under any of its names', () => {
  const block = [
    ['Nama', 'Nilai', 'Keterangan'],
    ['Budi Santoso', '80', 'Tekun'],
  ]
  const { edits } = placeBlock(block, { row: 0, column: 0 }, graded, 'kategori')
  expect(edits.map(({ row, value }) => `${row} ${value}`)).toEqual(['s2 80', 's2 Tekun'])
})

test('numbers with points lead to their students, too', () => {
  const rows = graded.map((row, place) => ({ ...row, nis: `2425.10.00${place + 1}` }))
  const { edits } = placeBlock([['2425.10.002', '80']], { row: 0, column: 0 }, rows, 'sumatif')
  expect(edits).toEqual([{ row: 's2', column: 'sumatif_1', value: '80' }])
})

test('one who stands with his NISN does not keep the others from being found by name', () => {
  const names = ['Ani Lestari', 'Budi Santoso', 'Citra Dewi']
  const students = sheetOf(...names).map((row, place) => (place ? row : { ...row, nis: '0089123450' }))
  const block = names.map((name, place) => [`008912345${place}`, name, '80'])
  expect(placeBlock(block, { row: 0, column: 0 }, students, 'sumatif').edits).toHaveLength(3)
})

test('of two with one number, the name tells which', () => {
  const students = sheetOf('Ani Lestari', 'Budi Santoso').map((row) => ({ ...row, nis: '100001' }))
  const block = students.map(({ nis, nama }) => [nis, nama, '80'])
  expect(placeBlock(block, { row: 0, column: 0 }, students, 'sumatif').edits).toHaveLength(2)
})

test("another class's block is pasted in order, and says so", () => {
  const isUnmatched = (nis: string, nama: string) =>
    placeBlock([['1', nis, nama, '75', '', '']], { row: 0, column: 0 }, graded, 'sumatif').isUnmatched
  expect([isUnmatched('999', 'Citra'), isUnmatched('100002', 'Citra'), isUnmatched('', 'Budi Santoso')]).toEqual([
    true,
    false,
    false,
  ])
})

test.each([
  [
    'who has left the class moves nobody, and is named',
    '1\t100001\tAni\t90\t\t\n2\t99\tBayu\t10\t\t\n3\t100002\tBudi\t80\t\t',
    0,
    ['s1 sumatif_1 90', 's2 sumatif_1 80'],
    { strangers: ['Bayu'], unused: [] },
  ],
  [
    'who has another’s number is left to the user',
    '1\t100001\tAni Lestari\t90\t\t\n2\t100001\tBudi Santoso\t80\t\t',
    0,
    ['s1 sumatif_1 90'],
    { strangers: ['Budi Santoso'] },
  ],
  [
    'of two with one name and no number neither is guessed',
    'Budi Santoso\t80\nAni Lestari\t70\nBudi Santoso\t60',
    0,
    ['s1 sumatif_1 70'],
    { strangers: ['Budi Santoso', 'Budi Santoso'] },
  ],
  [
    'headings decide',
    'Nama\tSAS\tUH 2\tPTS\nBudi Santoso\t60\t82\t1',
    0,
    ['s2 sumatif_akhir 60', 's2 sumatif_2 82'],
    { strangers: [], unused: ['PTS'] },
  ],
  [
    'also beside names alone',
    'Nama\tLM 2\tLM 3\tLM 4\nBudi Santoso\t82\t83\t84',
    0,
    ['s2 sumatif_2 82', 's2 sumatif_3 83', 's2 sumatif_4 84'],
    { strangers: [] },
  ],
  [
    'names alone lead to their students',
    'Budi Santoso\t80\t\nAni Lestari\t70\t60',
    0,
    ['s2 sumatif_1 80', 's1 sumatif_1 70', 's1 sumatif_2 60'],
    {},
  ],
  ['so do numbers', '100002\t80', 0, ['s2 sumatif_1 80'], {}],
  [
    "another class's names take no score's place",
    'Zaki\t80\nYuda\t70',
    0,
    ['s1 sumatif_1 80', 's2 sumatif_1 70'],
    { isUnmatched: true },
  ],
  [
    'nor do its numbers',
    '26271001\tZaki\t80\n26271002\tYuda\t70',
    0,
    ['s1 sumatif_1 80', 's2 sumatif_1 70'],
    { isUnmatched: true },
  ],
  [
    'nor do those alone',
    '0089123456\t80\n0089123457\t70',
    0,
    ['s1 sumatif_1 80', 's2 sumatif_1 70'],
    { isUnmatched: true },
  ],
  [
    'what a class list tells besides takes no score',
    '1\t100002\t0089123456\tBudi Santoso\tL\t80\t81\t82\t83\t60',
    0,
    ['s2 sumatif_1 80', 's2 sumatif_2 81', 's2 sumatif_3 82', 's2 sumatif_4 83', 's2 sumatif_akhir 60'],
    {},
  ],
  [
    'the heading is found below a title, the subject and the pass mark',
    'NILAI SUMATIF AKHIR\t\t\t\t\nKKM\t:\t75\t\t\nNo\tNama\tPTS\tUlangan Harian 1\tPAT\n1\tBudi Santoso\t70\t80\t60',
    0,
    ['s2 sumatif_1 80', 's2 sumatif_akhir 60'],
    { strangers: [], unused: ['PTS'] },
  ],
  [
    'also above a table of three columns',
    'DAFTAR NILAI\t\t\nKelas\t:\tX AKL 1\nKKM\t:\t75\n\t\t\nNo\tNama\tNilai\n1\tBudi Santoso\t80',
    0,
    ['s2 sumatif_1 80'],
    { strangers: [] },
  ],
  [
    'students are found from any cell on, if the block has headings',
    'No\tNama\tUH 2\n1\tBudi Santoso\t82\n2\tAni Lestari\t81',
    1,
    ['s2 sumatif_2 82', 's1 sumatif_2 81'],
    { unused: [] },
  ],
  [
    'and told without',
    'Budi Santoso\t82\nAni Lestari\t81',
    1,
    ['s1 sumatif_3 82', 's2 sumatif_3 81'],
    { isAside: true },
  ],
  ['also from their own cell on', 'UH 3\tSAS\n83\t60', 2, ['s1 sumatif_3 83', 's1 sumatif_akhir 60'], {}],
  [
    'two for one slot are not both pasted',
    'Tugas 1\tUH 1\tSAS\n71\t81\t60',
    0,
    ['s1 sumatif_1 71', 's1 sumatif_akhir 60'],
    { unused: ['UH 1'] },
  ],
  [
    'the predicate is neither a score nor a text',
    '80\t90\t70\t75\t78,8\t88\tB\tTekun',
    0,
    ['sumatif_1 80', 'sumatif_2 90', 'sumatif_3 70', 'sumatif_4 75', 'sumatif_akhir 88', 'deskripsi_cp Tekun'].map(
      (score) => `s1 ${score}`,
    ),
    { unused: ['rata-rata', 'predikat'] },
  ],
  ['a letter among the scores is a missing one', '80\tA\t90', 0, ['s1 sumatif_1 80', 's1 sumatif_3 90'], {}],
  [
    'what numbers the tests is no student',
    'Nilai Harian\t\tRata-rata\n1\t2\t\n80\t90\t85\n70\t60\t65',
    0,
    ['s1 sumatif_1 80', 's1 sumatif_2 90', 's2 sumatif_1 70', 's2 sumatif_2 60'],
    { beyond: 0, unused: [] },
  ],
  ['short headings are none either', 'S3\tSA\n80\t90', 0, ['s1 sumatif_3 80', 's1 sumatif_akhir 90'], { beyond: 0 }],
  [
    'the mean of two tests keeps the final summative in its place',
    '70\t80\t75\t60\n71\t82\t76,5\t61' + '\n90\t60\t75\t62'.repeat(4),
    0,
    [
      's1 sumatif_1 70',
      's1 sumatif_2 80',
      's1 sumatif_akhir 60',
      's2 sumatif_1 71',
      's2 sumatif_2 82',
      's2 sumatif_akhir 61',
    ],
    { unused: ['rata-rata'] },
  ],
  [
    'a third test that is close to the first two is no mean',
    '80\t81\t80\t85' + '\n80\t81\t81\t86\n80\t81\t80\t87'.repeat(3),
    0,
    ['80', '81', '80', '85']
      .map((score, n) => `s1 sumatif_${n + 1} ${score}`)
      .concat(['s2 sumatif_1 80', 's2 sumatif_2 81', 's2 sumatif_3 81', 's2 sumatif_4 86']),
    { unused: [] },
  ],
  [
    'a mid-term examination is not taken for the final one',
    '70\t80\t75\t60\t40\t95',
    0,
    ['s1 sumatif_1 70', 's1 sumatif_2 80', 's1 sumatif_3 75', 's1 sumatif_4 60'],
    { unused: ['Kolom 5', 'Kolom 6'] },
  ],
  [
    'scores with two decimals are no numbers of students',
    '85.00\t90.00\n86.00\t91.00',
    0,
    ['s1 sumatif_1 85', 's1 sumatif_2 90', 's2 sumatif_1 86', 's2 sumatif_2 91'],
    { isUnmatched: false },
  ],
  [
    'headings that say nothing are told',
    'Nama\tPraktik\nBudi Santoso\t80',
    0,
    ['s2 sumatif_1 80'],
    { assumed: ['Praktik'] },
  ],
  [
    'of an online form only the score counts, and no answer is a competence text',
    'Skor\tNama\tApa sebabnya?\n16 / 20\tBudi Santoso\tKarena angin',
    1,
    ['s2 sumatif_2 80'],
    {},
  ],
  [
    'over names a heading needs no other word that is known',
    'Nama\tPraktik\tTeori\nBudi Santoso\t71\t72',
    1,
    ['s2 sumatif_2 71', 's2 sumatif_3 72'],
    { isAside: false },
  ],
  [
    'of the results of an examination only the score counts',
    'Nama\tBenar\tSalah\tNilai\tStatus\nBudi Santoso\t32\t8\t80\tSelesai',
    0,
    ['s2 sumatif_1 80'],
    { assumed: [], unused: [] },
  ],
  [
    'its students are found, whatever their column is called',
    'No\t\tUH 1\n1\tBudi Santoso\t82\n2\tAni Lestari\t81',
    0,
    ['s2 sumatif_1 82', 's1 sumatif_1 81'],
    { unused: [] },
  ],
  [
    'tests that are merely numbered may leave one out',
    'No\tNama\t1\t3\tSAS\n1\tBudi Santoso\t81\t83\t60',
    0,
    ['s2 sumatif_1 81', 's2 sumatif_3 83', 's2 sumatif_akhir 60'],
    { strangers: [], unused: [] },
  ],
  [
    'whoever else stands beside a student neither takes nor moves the score',
    'Ketua\tNama\tUH 1\nAni Lestari\tBudi Santoso\t82',
    2,
    ['s2 sumatif_3 82'],
    { unused: ['Ketua'] },
  ],
  [
    'who may be a namesake from another class is told',
    'NIS\tNama\tUH 1\n100077\tBudi Santoso\t82\n0089123456\tAni Lestari\t81',
    0,
    ['s2 sumatif_1 82', 's1 sumatif_1 81'],
    { renumbered: ['Budi Santoso'] },
  ],
  [
    'of the parts of a score only the whole counts',
    'Nama\tPG\tUraian\tNilai\nBudi Santoso\t30\t50\t80',
    0,
    ['s2 sumatif_1 80'],
    { unused: ['PG', 'Uraian'] },
  ],
  ['lines past the last student are counted', '\n'.repeat(graded.length) + '9\t9', 0, [], { beyond: 1 }],
  ['unknown ones say nothing', 'Nilai A\tNilai B\n71\t72', 0, ['s1 sumatif_1 71', 's1 sumatif_2 72'], { unused: [] }],
])('a pasted block: %s', (_, text, column, cells, told) => {
  const block = text.split('\n').map((line) => line.split('\t'))
  const { edits, ...rest } = placeBlock(block, { row: 0, column }, graded, 'sumatif')
  expect(edits.filter(({ value }) => value).map((edit) => `${edit.row} ${edit.column} ${edit.value}`)).toEqual(cells)
  expect(rest).toMatchObject(told)
})

test('whoever has no grade is not saved, unless it has just been emptied', () => {
  const sent = scoresToSave([ani!, budi!, graded[0]!], [{ row: 's2' }])
  expect(sent.map(({ siswa_id, sumatif_1 }) => [siswa_id, sumatif_1])).toEqual([
    ['s2', null],
    ['s1', 80],
  ])
})

test('what is saved follows what was typed', () => {
  const stored = { ...graded[1]!, nilai: 60, nilai_rapor_final: 60 }
  for (const blank of ['', '0']) {
    const row = withEdits(stored, (field) => (field === 'sumatif_1' ? blank : undefined))
    expect(toSaveRow(row).nilai_rapor_final).toBeNull()
  }
  const corrected = withEdits(stored, (field) => (field === 'sumatif_1' ? '90' : undefined))
  expect(toSaveRow(withoutOldFinal(corrected, stored))).toMatchObject({ sumatif_1: 90, nilai_rapor_final: null })
  const typed = { nilai: '88', deskripsi_cp: 'Tekun' } as Record<string, string>
  expect(toSaveRow(withEdits({ ...stored, sumatif_1: null }, (field) => typed[field]))).toMatchObject({
    nilai_rapor_final: 88,
    catatan_deskripsi: 'Tekun',
  })
})

test.each([
  [
    'No\tNIS\tNama\tUH1\tUH 2\tPTS\tSUM AKHIR\tDeskripsi\n1',
    'NO NIS NAMA SUMATIF_1 SUMATIF_2 UNKNOWN SUMATIF_AKHIR DESKRIPSI_CP',
  ],
  ['NIS\tTugas 1\tUH 1\tSAS\n1', 'NIS SUMATIF_1 UNKNOWN SUMATIF_AKHIR'],
  [
    'DAFTAR NILAI\nMapel\t: MTK\t\tKelas\t: X AKL 1\nNo\tNama\tNilai\t\tSAS\n\t\t1\t2\t\n1\tAni\t80\t70\t60',
    'NO NAMA SUMATIF_1 SUMATIF_2 SUMATIF_AKHIR',
  ],
  ['Muhammad Rizki, 80', 'NAMA SUMATIF_1'],
  ['Nama\tSLM 1\tNH 2\tSAT\nAni\t80\t90\t70', 'NAMA SUMATIF_1 SUMATIF_2 SUMATIF_AKHIR'],
  // The first test has not been written yet.
  ['1\t2401\tAni\tL\t\t80\n2\t2402\tBudi\tP\t\t70', 'NO NIS NAMA UNKNOWN SUMATIF_1 SUMATIF_2'],
  ['X AKL 1\tAni\t80\nX AKL 1\tBudi\t70', 'UNKNOWN NAMA SUMATIF_1'],
  ['Ani;85,5\nBudi;90,5', 'NAMA SUMATIF_1'],
  ['Ani\t80\t90\t70\t75\t78,8\t88', 'NAMA SUMATIF_1 SUMATIF_2 SUMATIF_3 SUMATIF_4 RATA2 SUMATIF_AKHIR'],
  ['Ani\t80\t90\t70\t75\t60\t88\t83', 'NAMA SUMATIF_1 SUMATIF_2 SUMATIF_3 SUMATIF_4 RATA2 SUMATIF_AKHIR NILAI_RAPOR'],
  [
    'Ani\t\t\t\t\t#DIV/0!\t70\nBudi\t80\t90\t\t\t85\t88',
    'NAMA SUMATIF_1 SUMATIF_2 SUMATIF_3 SUMATIF_4 RATA2 SUMATIF_AKHIR',
  ],
  ['Ani;;80;"a;b"\nBudi;70;75', 'NAMA SUMATIF_1 SUMATIF_2 DESKRIPSI_CP'],
  ['Ani\t80\tB\tTekun', 'NAMA SUMATIF_1 UNKNOWN DESKRIPSI_CP'],
  ['Nama\tS1\tCP\nAni\t80,5\tMembaca peta, skala, legenda, dan arah', 'NAMA SUMATIF_1 DESKRIPSI_CP'],
  ['Nama;S1;CP\nAni;80,5;Membaca peta, skala, legenda, dan arah', 'NAMA SUMATIF_1 DESKRIPSI_CP'],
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
  const text =
    'NIS\tNama\tSum 1\n\tAni Lestari\t80\n\tAni Lestary\t10\n\tBudi Santoso\t50\n00100003\tB\t70\n\tCitra Permatta\t90'
  const { rows } = compareGradeSheetRows(parseGradeSheetPaste(text).rows, sheet)
  const merged = mergeComparedGrades(
    sheet,
    rows.filter(({ selectedToApply }) => selectedToApply),
    'sumatif',
  )
  expect(merged.rows.map(({ sumatif_1 }) => sumatif_1)).toEqual([80, null, 70, 90])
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
  const compared = compareGradeSheetRows(rows, sheetOf('Ani Lestari', 'Budi Santoso')).rows
  expect(compared.filter(({ excelRow }) => excelRow).map(({ selectedToApply }) => selectedToApply)).toEqual(ticked)
})

test.each([
  ['Matematika Tingkat Lanjut', 'MTK Lanjut'],
  ['Matematika Tingkat Lanjut (Peminatan)', 'MTK'],
  ['Pendidikan Lingkungan Hidup', 'Pend. Lingkungan Hidup'],
  [' ', '—'],
])('"%s" is shortened to %s', (name, short) => expect(getShortMapelName(name)).toBe(short))
