/*
 * Pins down the report card helpers, which are called directly with no setup or mocks. Most tests
 * are tables whose rows hold the inputs and the expected result, and the title is filled in from
 * the same row, so the order of the columns has to fit both title and parameters.
 */
import { expect, test } from 'vitest'

import {
  buildCompetencyDescription,
  formatAlamatDuaBaris,
  formatAngkaTerbilang,
  getJenjangLines,
  getRaporMapelOrder,
  withoutOtherReligions,
} from './rules'

// The place depends on group and level as well as on the subject. Matematika alone is 40 in SD, 70
// in SMK, 100 with no level, 110 under Kejuruan and 999 in a group that is not recognised.
test.each([
  [10, 'Pendidikan Agama Islam dan Budi Pekerti', 'Kelompok Umum', 'SMP'],
  [30, 'Indonesia', 'Umum', 'SMA'],
  [70, 'Matematika', 'Umum', 'SMK'],
  [40, 'Matematika', 'Umum', 'SD'],
  [50, 'Ilmu Pengetahuan Alam dan Sosial', 'Umum', 'SD'],
  [100, 'Seni Rupa', 'Umum', 'SMP'],
  [100, 'Matematika', 'Umum', null],
  [110, 'Matematika', 'Kejuruan', 'SMK'],
  [150, 'Dasar-Dasar Otomotif', 'Kejuruan', 'SMK'],
  [190, 'Bahasa Jepang', 'Peminatan', 'SMA'],
  [210, 'Koding', 'Pilihan', 'SMP'],
  [320, 'Lingkungan Hidup', 'Muatan Lokal', 'SD'],
  [999, 'Matematika', 'Lainnya', 'SMK'],
])('%i is the place of %s in %s at %s', (place, subject, group, level) => {
  expect(getRaporMapelOrder(subject, group, level)).toBe(place)
})

// Without an explicit order this subject gets 70, so 70 here means that the order was ignored:
// 900, 0 and the text '5' are, while the number 5 is used.
test.each([
  [5, 5],
  [900, 70],
  [0, 70],
  ['5', 70],
])('an explicit order of %j gives %i', (order, place) => {
  expect(getRaporMapelOrder('Matematika', 'Umum', 'SMK', order)).toBe(place)
})

test("another religion's empty row is left out, once the student's own is known", () => {
  // Inner arrays without a second item stand for subjects that have no grade yet.
  const taught = [['Agama Islam'], ['Agama Kristen', 85], ['Praktik Agama Kristen'], ['Matematika']]
  const rows = taught.map(([mapel_name, nilai]) => ({
    mapel_name: String(mapel_name),
    nilai,
  }))
  const namesIn = (all: typeof rows) =>
    withoutOtherReligions(all, ({ nilai }) => !!nilai).map(({ mapel_name }) => mapel_name)
  // The grade in one religion settles which is the student's own. Its ungraded practical subject
  // stays, the other religion's empty row goes, and a subject outside religion is untouched.
  expect(namesIn(rows)).toEqual(['Agama Kristen', 'Praktik Agama Kristen', 'Matematika'])
  // With only the ungraded row left, nothing tells the student's religion, so the row has to stay.
  expect(namesIn(rows.slice(0, 1))).toEqual(['Agama Islam'])
})

const report = { capaian_kompetensi: 'Menyusun laporan' }
const missingText = '[Capaian kompetensi belum diisi oleh guru mata pelajaran]'
// With no score passed, the row's final value of 90 is used. With pass marks, 80 against 78 and 10
// against 0 both read 'baik'. Competence texts lose their capital and final full stop inside a
// sentence, yet 'HTML' keeps its capitals, and a text that is already a sentence is left alone.
// 'Belum ada' counts as missing only beside a score.
test.each([
  [{ ...report, nilai_akhir: 90 }, undefined, 'Siswa menunjukkan penguasaan yang sangat baik dalam menyusun laporan'],
  [{ ...report, kkm: 78 }, 80, 'Siswa menunjukkan penguasaan yang baik dalam menyusun laporan'],
  [{ ...report, kkm: 0 }, 10, 'Siswa menunjukkan penguasaan yang baik dalam menyusun laporan'],
  [report, '70', 'Siswa cukup mampu dalam menyusun laporan, perlu bimbingan lebih lanjut.'],
  [{ capaian_kompetensi: 'HTML dan CSS.' }, 70, 'Siswa cukup mampu dalam HTML dan CSS, perlu bimbingan lebih lanjut.'],
  [{ catatan_kompetensi: 'Peserta didik mampu menulis' }, 70, 'Peserta didik mampu menulis'],
  [{ ...report, nilai_akhir: 0 }, '-', 'Menyusun laporan'],
  [{ catatan_deskripsi: 'Belum ada' }, 70, missingText],
  [{ catatan_deskripsi: 'Belum ada' }, null, 'Belum ada'],
  [{ catatan_deskripsi: 'NULL' }, null, '[Penilaian dan capaian kompetensi belum diinput]'],
])('%j with the score %j reads "%s"', (row, score, text) => {
  // Worked out from the inputs to keep the table short. '-' and undefined convert to NaN and null
  // to 0, none of which is above 0. The `in` test is needed because only some rows have a final
  // value.
  const hasScore = Number(score) > 0 || ('nilai_akhir' in row && row.nilai_akhir > 0)
  // Both placeholder texts open with a bracket, which is how the expected `isFallback` is told.
  expect(buildCompetencyDescription(row, score)).toEqual({ text, hasScore, isFallback: text.startsWith('[') })
})

// A stated level wins, with MTs treated as SMP and MA as SMA. Without a profile the grade decides,
// even as text, and with neither the result is SMK.
test.each([
  [{ jenjang: 'SMK' }, 11, '(SMK)'],
  [{ jenjang: 'MTs' }, 8, '(SMP)'],
  [null, 8, '(SMP)'],
  [null, '3', '(SD)'],
  [{ jenjang: 'MA' }, 12, '(SMA)'],
  [null, null, '(SMK)'],
])('a school of %j with grade %j is %s', (profile, tingkat, short) => {
  expect(getJenjangLines(profile, null, { tingkat }).jenjangLine2).toBe(short)
})

// Separate parts get their titles, and an empty RW beside RT 3 is written as 01. A street that
// already contains the district is split in front of it, and the RT is then left out. Without a
// street, a short address stays on one line and a long one is broken between words.
test.each([
  [
    ['Jl. Melati 1', '', '3', '', 'Sukamaju', 'Kec. Cibiru', 'Kab. Garut'],
    'Jl. Melati 1 RT 3 RW 01 Desa Sukamaju\nKecamatan Cibiru Kabupaten Garut',
  ],
  [['Jl. Melati 1 Kec. Cibiru Kab. Garut', '', '3'], 'Jl. Melati 1\nKec. Cibiru Kab. Garut'],
  [['', '', '', '', '', 'Cibiru', 'Kota Bandung'], 'Kecamatan Cibiru Kota Bandung'],
  [
    ['', '', '', '', '', 'Nagrak Selatan Pasir Datar Indah Sukamulya Wangi'],
    'Kecamatan Nagrak Selatan Pasir\nDatar Indah Sukamulya Wangi',
  ],
  [[''], '-'],
])('the address %j is written %j', ([street, ...rest], text) => {
  expect(formatAlamatDuaBaris(street, ...rest)).toBe(text)
})

// In these cases the word is added for 3 and 10, also when other text follows the number, but not
// for 11 or 0. Empty input gives a dash.
test.each([
  [3, '3 (Tiga)'],
  ['10 bersaudara', '10 (Sepuluh)'],
  [11, '11'],
  [0, '0'],
  ['', '-'],
])('%j is written %s', (value, text) => {
  expect(formatAngkaTerbilang(value)).toBe(text)
})
