/*
 * Checks the cadet grading rules as plain functions, with no rendering and no server. Scores are
 * weighed into a sum and letter, spreadsheet blocks are turned into cell edits, keys are mapped to
 * cells, and rows become certificate and mail merge records. The expected sums rest on
 * DEFAULT_SKEMA unless a test passes other weights, so a changed default changes these numbers
 * too.
 */
import { expect, test } from 'vitest'

import { offeredTeachers, roleOf, titleAfterChoosing } from './committee'
import { certificateData, mailMergeFileName, mailMergeRecord, withWorkingScores } from './papers'
import { DEFAULT_SKEMA, gradeItem, gradeOf, nextCell, pastedScore, readPaste, scoreFields, withGrades } from './scores'

/**
 * One number fills all four pillars, and further arguments replace single ones: scores(71, 71, 71,
 * 70.8) lowers mental alone.
 */
const scores = (samapta: number, pbb = samapta, disiplin = samapta, mental = samapta) => ({
  samapta,
  pbb,
  disiplin,
  mental,
})

// The first case is (80 × 25 + 80 × 20 + 90 × 30 + 90 × 25) / 100 = 85.5, just short of an A. The
// third weighs 70.95, which is rounded to 71 before the letter is chosen, hence B and not C. Four
// zeros mean ungraded and get a dash, while a single point in one pillar already earns a D.
test.each([
  [scores(80, 80, 90, 90), 85.5, 'B'],
  [scores(86), 86, 'A'],
  [scores(71, 71, 71, 70.8), 71, 'B'],
  [scores(56), 56, 'C'],
  [scores(55.9), 55.9, 'D'],
  [scores(1, 0, 0, 0), 0.3, 'D'],
  [scores(0), 0, '-'],
])('%o weighs %d, which is %s', (given, final, letter) => {
  expect(gradeOf(given)).toMatchObject({ final, letter })
})

test('a pasted score stays as it is, and a word is none', () => {
  // Out-of-range numbers must survive so that the sheet can mark them. A blank or a dash is 0, but
  // a word gives undefined, which leaves the cell alone.
  expect(['85,5', '120', '-5', '-', '', '77.25 poin', 'sakit'].map(pastedScore)).toEqual([
    85.5,
    120,
    -5,
    0,
    0,
    77.3,
    undefined,
  ])
})

/**
 * Number, NIS, name, four scores and description, in the order of an exported line. The closing
 * line break adds an empty last line once the text is split.
 */
const exported = '1\t2401\tAni Lestari\t80\t81\t82\t83\tTekun\n'
const cadets = [
  { siswa_id: 'a', nis: '2401', nama_siswa: 'Ani Lestari' },
  { siswa_id: 'b', nis: '2402', nama_siswa: 'Budi Santoso' },
]

// The numbers after each text are the row and column of the cell pasted into. In the second case
// that is pbb, so nothing is stripped: 1 lands in pbb, 2401 in disiplin, the name is no score for
// mental, and 80 is refused as a description.
test.each([
  [
    'an exported line loses number, NIS and name',
    exported,
    0,
    0,
    'a samapta 80, a pbb 81, a disiplin 82, a mental 83, a deskripsi_cp Tekun',
  ],
  ['but only in the first column', exported, 0, 1, 'a pbb 1, a disiplin 2401'],
  [
    'a final score is no description',
    '80\t81\t82\t83\t81,5\tB',
    0,
    0,
    'a samapta 80, a pbb 81, a disiplin 82, a mental 83',
  ],
  ['lines beyond the last row are dropped', '70\n71\n72', 1, 2, 'b disiplin 70'],
  ['a word leaves its score, an empty cell is 0', 'sakit\t\t90\n\n', 0, 0, 'a pbb 0, a disiplin 90'],
  [
    'a pillar that is blank for all stays',
    '90\t\t\t\n80\t\t70\t',
    0,
    0,
    'a samapta 90, a disiplin 0, b samapta 80, b disiplin 70',
  ],
  ['blanks are nothing', ' \n', 0, 0, ''],
  [
    'numbers and headings decide, in whatever order',
    'NIS\tNama\tMental\tPBB\n2402\tBudi S.\t72\t62\n2409\tCitra\t1\t1\n2401\tAni\t71\t61',
    0,
    0,
    'b mental 72, b pbb 62, a mental 71, a pbb 61',
  ],
])('paste: %s', (_, text, row, column, expected) => {
  const block = text.split('\n').map((line) => line.split('\t'))
  // No fourth argument is given, so the shown cadets are the whole list.
  const { edits } = readPaste(block, { row, column }, cadets)
  expect(edits.map(({ row, column, value }) => `${row} ${column} ${value}`).join(', ')).toBe(expected)
})

// Each case gives the key, the cell as row and column, the selection, and the target. Undefined
// means that the browser keeps the key, as at the edge of the grid or with the caret inside the
// text.
test.each<[string, [number, number], [number, number], number[] | undefined]>([
  ['Enter', [0, 2], [0, 0], [1, 2]],
  ['Shift Enter', [1, 2], [0, 0], [0, 2]],
  ['Enter', [1, 4], [0, 0], undefined],
  ['Tab', [0, 4], [0, 0], [1, 0]],
  ['Tab', [1, 4], [0, 0], undefined],
  ['Shift Tab', [1, 0], [0, 0], [0, 4]],
  ['ArrowRight', [0, 0], [1, 1], undefined],
  ['ArrowRight', [0, 0], [0, 2], [0, 1]],
  ['ArrowLeft', [0, 1], [0, 2], [0, 0]],
  ['ArrowLeft', [0, 1], [2, 2], undefined],
])('%s in cell %j with the selection %j leads to %j', (keys, place, [selectionStart, selectionEnd], to) => {
  const key = { key: keys.replace('Shift ', ''), shiftKey: keys.startsWith('Shift') }
  // The value has two characters, so a selection from 0 to 2 covers it all, and there are two
  // rows, so row 1 is the last.
  expect(nextCell(key, { selectionStart, selectionEnd, value: '85' }, place, 2)).toEqual(to)
})

const cadet = { siswa_id: 'a', nama_siswa: 'Ani' }
const context = {
  skema: DEFAULT_SKEMA,
  today: '2026-01-05',
  kelasId: 'k',
  kelasNama: 'X TKJ 1',
  jurusanNama: '',
  tahun: '',
  semester: '',
}

test('a certificate prints saved scores alone, and judges nothing that is missing', () => {
  const row = {
    ...cadet,
    nilai_samapta: 80,
    nilai_pbb: 80,
    nilai_mental: 80,
    nilai_akhir: 0,
    predikat: '-',
    presensi: { rekomendasi_disiplin: 88 },
  }
  // Attendance recommends 88 for disiplin, but a recommendation is not a saved score: the pillar
  // prints as 0, and the final score stays undefined.
  expect(certificateData(row, { ...context, city: 'Subang' })).toMatchObject({
    nomor_sertifikat: '421.5/KETARUNAAN/2026/001',
    tanggal_terbit: 'Subang, 5 Januari 2026',
    tahun_pelajaran: '-',
    siswa: { jenis_kelamin: '-' },
    penilaian: { nilai_disiplin: 0, nilai_akhir: undefined, predikat: '-', deskripsi_rapor: '-' },
  })
  // The locked sum stays, also when the weights have changed since.
  const heavier = { ...context, city: 'Subang', skema: { ...DEFAULT_SKEMA, bobot_samapta: 45, bobot_disiplin: 10 } }
  // Under the heavier weights the scores give (4500 + 1600 + 800 + 2000) / 100 = 89. The locked
  // row keeps its stored 85.
  const kept = { ...cadet, ...scoreFields(scores(100, 80, 80, 80)), nilai_akhir: 85, predikat: 'B' }
  const sums = [false, true].map((is_locked) => certificateData({ ...kept, is_locked }, heavier).penilaian.nilai_akhir)
  expect(sums).toEqual([89, 85])
  // The new sum is known before the school has been asked again.
  const [saved] = withGrades([{ ...row, nilai_akhir: 60, predikat: 'C' }], [gradeItem(row, scores(90))])
  expect(certificateData(saved!, { ...context, city: 'Subang' }).penilaian).toMatchObject({
    nilai_akhir: 90,
    predikat: 'A',
  })
  // With disiplin saved the set is complete: (2000 + 1600 + 2640 + 2000) / 100 = 82.4. The stored
  // 0 and dash do not win over it.
  const graded = certificateData({ ...row, nilai_disiplin: 88 }, { ...context, city: 'Subang' })
  expect(graded.penilaian).toMatchObject({ nilai_disiplin: 88, nilai_akhir: 82.4, predikat: 'B' })
  const weak = withGrades([row], [gradeItem(row, scores(40))])[0]!
  expect(certificateData(weak, { ...context, city: 'Subang' }).penilaian.deskripsi_rapor).toMatch(/^Perlu pembinaan/)
})

test('a mail merge row reads the class name, and leaves open what the school has not recorded', () => {
  // The class name X TKJ 1 supplies both level and department, because jurusanNama is empty. The 7
  // is the running number, padded to 007.
  const record = mailMergeRecord(cadet, scores(90), 7, context, {})
  expect(record).toMatchObject({
    tingkat: 'X',
    jurusan: 'TKJ',
    kode_jurusan: 'TKJ',
    jk: '-',
    jk_label: '-',
    tahun_pelajaran: '-',
  })
  expect(record.nomor_sertifikat).toBe('421.5/KETARUNAAN/2026/007')
  // The three texts are joined, so a single character other than a dot in one of them fails the
  // check.
  expect(record.nama_sekolah + record.kepala_sekolah + record.nip_kepala_sekolah).toMatch(/^\.+$/)
  // NaN is not 0, so the row does not count as ungraded; the dash comes from predicateOf, which
  // refuses NaN.
  expect(mailMergeRecord(cadet, scores(Number.NaN), 1, context, {}).predikat).toBe('-')
  expect(withWorkingScores(record, scores(40), DEFAULT_SKEMA)).toMatchObject({
    predikat: 'D',
    keterangan: 'BELUM MEMENUHI',
  })
  expect(mailMergeFileName('2025/2026', 'X TKJ 1')).toBe('Nilai_Ketarunaan_MailMerge_X_TKJ_1_2025-2026')
})

test('the committee’s roles bring their titles, unless one was typed', () => {
  // The first title is replaced because it is a role's own title; Komandan was typed, so it stays.
  expect(titleAfterChoosing('SEKRETARIS', 'Pembina Pos Lapangan Taruna')).toBe('Sekretaris Kepanitiaan Taruna')
  expect(titleAfterChoosing('KORLAP', 'Komandan')).toBe('Komandan')
  expect([roleOf({ is_leader: true }).code, roleOf({}).code]).toEqual(['KETUA', 'PEMBINA_POS'])
  expect(
    offeredTeachers(
      Array.from({ length: 120 }, () => ({ nama_guru: 'Budi' })),
      ' BU ',
    ),
  ).toHaveLength(50)
})
