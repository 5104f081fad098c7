/*
 * Pins down the rules for classifying, ordering, plotting and printing subjects with small tables
 * of cases. They call the functions directly, without a screen or a server. `subject` and
 * `standard` build the least data that the rules need, using the code as the id.
 */
import { expect, test } from 'vitest'

import { plottingOf } from './plotting'
import type { StandardReference } from './rules'
import { getSemesterJp, sheetGroups } from './sheetRows'
import { resolveStandardJp } from './standards'
import { classifyMapelKelompok, getMapelOrderRank, isMapelForTingkat, isOtherJurusanMapel, KELOMPOK } from './subjects'

const subject = (kode_mapel: string, nama_mapel = 'Umum') => ({ id: kode_mapel, kode_mapel, nama_mapel })
/**
 * The name `#` occurs in none of the subject names used here, so a standard row can be found by
 * its code but not by its name.
 */
const standard = (kode_mapel: string, tingkat: number, jp_per_minggu: number): StandardReference => ({
  id: kode_mapel,
  jenjang: 'SMK',
  category: 'UMUM',
  nama_mapel: '#',
  kode_mapel,
  tingkat,
  jp_per_minggu,
})

test.each([
  ['ING', 'Bahasa Inggris', 'MI', 'PILIHAN'],
  ['ING', 'Bahasa Inggris', '', 'UMUM'],
  ['PW-RPL', 'Pemrograman Web', '', 'KEJURUAN'],
  ['M-TA', 'Tahfiz', '', 'MULOK'],
  ['SB', 'Seni Budaya', '', 'UMUM'],
  ['SM', 'Seni Musik', '', 'PILIHAN'],
] as const)('%s "%s" at level "%s" is %s', (code, name, level, group) =>
  expect(classifyMapelKelompok(code, name, level)).toBe(KELOMPOK[group]),
)

// Without standard rows the defaults answer. DDPK has one for grade 10 alone, so grade 11 falls to
// the final 2, as does religion in grade 7. In the last case the name leads to the KK row, whose
// 15 beats the default of 18.
test.each([
  ['DDPK', 'Otomotif', 10, [], 12],
  ['DDPK', 'Otomotif', 11, [], 2],
  ['KK', 'Konsentrasi Keahlian', 12, [], 22],
  ['PAI', 'Pendidikan Agama Islam', 7, [], 2],
  ['X', 'Konsentrasi Keahlian Mesin', 11, [standard('KK', 11, 15)], 15],
])('%s "%s" in grade %i has its standard hours', (code, name, grade, rows, jp) =>
  expect(resolveStandardJp(code, name, grade, rows, true)).toBe(jp),
)

// KL is among the majors on purpose: PKL ends in the same letters and still must not count as that
// major's subject, while KK-KL must.
test.each([
  ['DDPKTKJ', 'RPL', true],
  ['DDPKTKJ', 'TKJ', false],
  ['PKL', 'RPL', false],
  ['KK-KL', 'RPL', true],
])('%s, seen from %s, belongs to another major: %s', (code, selected, isOther) => {
  const majors = ['RPL', 'TKJ', 'KL'].map((kode) => ({ id: kode, kode }))
  expect(isOtherJurusanMapel(subject(code), true, majors, selected)).toBe(isOther)
})

test.each([
  [subject('A', 'Fisika Kelas XI'), [11]],
  [subject('FIS-XII'), [12, 13]],
  [subject('PKL'), [12, 13]],
  [subject('PJOK'), [10, 11]],
])('%o is taught in %o', (one, grades) =>
  expect([10, 11, 12, 13].filter((grade) => isMapelForTingkat(one, grade, true, () => false))).toEqual(grades),
)

test('grade 12 has its internship first and its vocational lessons after it', () => {
  // Both semesters of one subject at 22 hours. The results are strings, with a dash for the
  // semester in which it is not taught.
  const halves = (code: string, grade: number) =>
    ([1, 2] as const).map((half) => getSemesterJp('', code, grade, half, 22))
  expect([halves('PKL', 12), halves('KK', 12), halves('KK', 13)]).toEqual([
    ['22', '-'],
    ['-', '22'],
    ['22', '22'],
  ])
})

test('subjects have their national order', () =>
  expect(['PAKatB', 'DASAR-KEJURUAN', 'KODING-AI', 'X'].map((code) => getMapelOrderRank(subject(code)))).toEqual([
    1, 12, 13, 15,
  ]))

test("a major's own row overrides the one for all, and other majors' rows stay off its sheet", () => {
  const row = (jurusan_id: string | null, jp_per_minggu: number) => ({
    ...subject('MTK', 'Matematika'),
    tahun_pelajaran_id: 't',
    mapel_id: 'MTK',
    tingkat: 10,
    jurusan_id,
    jp_per_minggu,
  })
  // All three rows share one `mapel_id` and so merge into one line. The row of major `a` comes
  // last and replaces whatever hours grade 10 has by then, which leaves 6.
  const { A } = sheetGroups([row('b', 9), row(null, 4), row('a', 6)], {
    isByMajor: true,
    major: { id: 'a' },
    majors: [],
  })
  expect(A.map(({ jp }) => jp)).toEqual([{ 10: 6 }])
})

test.each([
  ['KEJURUAN', 'B'],
  [KELOMPOK.PILIHAN, 'C'],
  ['Kelompok Lama', 'A'],
  [null, 'A'],
])('the printed structure puts a subject of group %s under %s', (kelompok, group) => {
  // A group that matches no known one, or none at all, falls back to classification by code and
  // name, which puts Matematika under A.
  const row = { ...subject('MTK', 'Matematika'), tahun_pelajaran_id: 't', mapel_id: 'MTK', tingkat: 10, kelompok }
  const groups = Object.entries(sheetGroups([row], { isByMajor: false, majors: [] }))
  expect(groups.filter(([, rows]) => rows.length).map(([name]) => name)).toEqual([group])
})

test("auto-plot takes the grade's subjects of one group, and with a standard only those that it names", () => {
  const subjects = ['DDPK', 'PKL', 'KK', 'GT-K', 'MTK'].map((code) => subject(code))
  const school = {
    subjects,
    yearRows: [],
    majors: [],
    tingkat: 10,
    jenjang: 'SMK',
    kurikulum: 'MERDEKA',
    isVocational: true,
  }
  // PKL belongs to later grades and MTK to another group, so neither is taken.
  expect(Object.keys(plottingOf({ ...school, standards: [] }).preset('KEJURUAN'))).toEqual(['DDPK', 'GT-K'])
  // The standard names DDPK alone, so GT-K drops out, and its 10 hours replace the default of 12.
  expect(plottingOf({ ...school, standards: [standard('DDPK', 10, 10)] }).preset('KEJURUAN')).toEqual({
    DDPK: { jp_per_minggu: 10, kelompok: KELOMPOK.KEJURUAN },
  })
})
