/*
 * Tests the rules that turn records into printed values, without a server or a PDF. Small base
 * records are spread and overridden, so each case shows just the fields that decide it. Many cases
 * are about dates and signers: which of several settings wins, and what is left empty instead of
 * guessed. Several run the same settings through more than one kind of card, because the papers of
 * a semester must agree.
 */
import { expect, test } from 'vitest'

import type { P5NilaiSiswa, P5Projek } from '@/grades/p5/rules'
import { blankRaporSettings, type RaporDetail, type RaporMapelRow } from '@/grades/rules'

import {
  absenceFacts,
  biodataDayOf,
  breakAddress,
  buildSumatifRow,
  faseOf,
  formatP5PredikatLabel,
  getLegerMapelShortName,
  groupSubjects,
  issueDayOf,
  issuerOf,
  p5CardOf,
  periodNamesOf,
  semesterCardOf,
  sumatifCardOf,
} from './rules'

/**
 * A subject without marks, named Matematika unless the case says otherwise. The cast lets the
 * fields that these rules do not need stay away.
 */
const subject = (fields: Partial<RaporMapelRow>) =>
  ({
    mapel_name: 'Matematika',
    kelompok_mapel: '',
    urutan: null,
    nilai_components: [],
    nilai_akhir: null,
    rata_rata_sumatif: null,
    sumatif_1: null,
    sumatif_2: null,
    sumatif_3: null,
    sumatif_4: null,
    ...fields,
  }) as RaporMapelRow

/**
 * No settings are included, so each case must add its own or pass null.
 */
const garut = { nama: '', alamat: '', kota: 'Garut', jenjang: '', principal: { nama: 'Dra. Sri', nip: '1969' } }
const detail = {
  siswa: {},
  semester: {},
  tahun_pelajaran: {},
  absensi: {},
  keputusan_transisi: '',
  nilai_akademik: [],
  ekstrakurikuler: [],
} as unknown as RaporDetail

// Grades 1, 4 and 6 give A, B and C, 7 and 9 both D, 10 gives E, and whatever lies beyond the
// table F. An unknown grade is a dash.
test('the phase follows the grade at every school level', () => {
  expect([1, 4, 6, 7, 9, 10, 11, 13, null].map(faseOf).join('')).toBe('ABCDDEFF-')
})

// The break replaces the space but keeps a comma before it. Kotabaru stays whole because `Kota`
// must end as a word.
test.each([
  ['Jl. Raya 5, Kabupaten Garut', 'Jl. Raya 5,\nKabupaten Garut'],
  ['Jl. Raya 5 Kota Bandung', 'Jl. Raya 5\nKota Bandung'],
  ['Jl. Kotabaru 5', 'Jl. Kotabaru 5'],
])('the address %s', (address, lines) => expect(breakAddress(address)).toBe(lines))

// The mean is rounded, 79.5 to 80, while a slot keeps its mark as given. A mark of 0 fills its
// slot, a missing one leaves it empty. Components fill the slots where there are no summative
// marks, and a lone final mark of 78.6 takes the first.
test.each<[Partial<RaporMapelRow>, string, string]>([
  [{ sumatif_1: 80, sumatif_3: 0, rata_rata_sumatif: 79.5 }, '80', '80,,0,'],
  [{ nilai_components: [{ nilai: 70 }, { nilai: 90 }], nilai_akhir: 80 }, '80', '70,90,,'],
  [{ nilai_akhir: 78.6 }, '79', '78.6,,,'],
  [{}, '-', ',,,'],
])('the summative row of %j', (fields, mean, slots) => {
  expect(buildSumatifRow(subject(fields))).toMatchObject({ mean, slots: slots.split(',') })
})

// Sejarah leads through its own number 50, then come religion and Indonesian in the usual order,
// and Etika before Tata Krama by name. Matematika is a general subject at an SMP but stands in a
// second group at an SMK.
test("subjects stand in the school's own order, then in the usual one, then by name", () => {
  const names = ['Tata Krama', 'Bahasa Indonesia', 'Etika', 'Pendidikan Agama']
  const rows = [
    ...names.map((mapel_name) => subject({ mapel_name })),
    subject({ mapel_name: 'Sejarah', urutan: 50 }),
    subject({}),
  ]
  expect(groupSubjects([subject({ mapel_name: 'Matematika' })], 'SMP').map(({ group }) => group)).toEqual([
    'Mata Pelajaran Umum',
  ])
  expect(groupSubjects(rows, 'SMK').map(({ subjects }) => subjects.map(({ mapel_name }) => mapel_name))).toEqual([
    ['Sejarah', 'Pendidikan Agama', 'Bahasa Indonesia', 'Etika', 'Tata Krama'],
    ['Matematika'],
  ])
})

// The first date not before the admission wins. One who comes on 4 January is past 18 December and
// gets June, and one who comes after both dates gets none.
test.each([
  ['2026-07-13', '2026-12-18'],
  ['2027-01-04', '2027-06-18'],
  ['2027-06-21', undefined],
])('the biodata page of one admitted on %s is dated %s', (admitted, day) => {
  const settings = { ...blankRaporSettings, tanggal_rapor_ganjil: '2026-12-18', tanggal_rapor_genap: '2027-06-18' }
  expect(biodataDayOf(settings, admitted)).toBe(day)
})

// A given short name is trimmed and used, but `N/A` and one of 16 characters are passed over. A
// name without a known abbreviation is cut to 14 characters, here ending in a space.
test.each([
  ['Matematika', ' Mat ', 'Mat'],
  ['Pendidikan Agama Islam', 'N/A', 'PAI'],
  ['Produk Kreatif dan Kewirausahaan', 'LIMA BELAS HURUF', 'PKK'],
  ['Gambar Teknik Mesin 2', '', 'GAMBAR TEKNIK '],
  [null, null, ''],
])("the ledger's label of %s", (name, short, label) => expect(getLegerMapelShortName(name, short)).toBe(label))

// In the active year the profile's principal signs, although the settings name Drs. Lama. In an
// earlier year he signs, without a NIP, since 1969 belongs to Dra. Sri.
test.each([
  [true, 'Dra. Sri', '1969'],
  [false, 'Drs. Lama', ''],
])('report cards of a year that is active (%s) are signed by %s', (is_active, nama, nip) => {
  const settings = { ...blankRaporSettings, is_active, kepsek_nama: 'Drs. Lama' }
  const school = { ...garut, settings }
  expect(issuerOf(school)).toEqual({ place: 'Garut', principal: { nama, nip } })
  // Both cards must name the same signer as the rule itself.
  const cards = [sumatifCardOf(detail, school), p5CardOf({ detail, projects: [], ratings: [] }, school)]
  expect(cards.map(({ signing }) => signing.principal)).toEqual([
    { nama, nip },
    { nama, nip },
  ])
})

test("a report card bears its semester's own date, else the year's general one", () => {
  const settings = { ...blankRaporSettings, tanggal_rapor_genap: '2026-06-20', tanggal_rapor: '2025-01-02' }
  const dateOf = (semesterNama: string) => semesterCardOf(detail, { ...garut, settings }, { semesterNama }).signing.date
  expect(['Genap', 'Ganjil'].map(dateOf)).toEqual(['20 Juni 2026', '02 Januari 2025'])
  // For 2026/2027 the border between the semesters is `2027-03`. 18 December lies before it, so
  // the general date serves the first semester and leaves the second empty.
  const ofFirst = { ...blankRaporSettings, tahun_ajaran: '2026/2027', tanggal_rapor: '2026-12-18' }
  expect([false, true].map((isGenap) => issueDayOf(ofFirst, isGenap))).toEqual(['2026-12-18', ''])
})

// With null as the school's settings, the card's own must be used by all three papers.
test('where the settings cannot be read, those that came with a report card date it', () => {
  const known = { ...detail, rapor_settings: { ...blankRaporSettings, tanggal_rapor: '2026-06-20' } }
  const school = { ...garut, settings: null }
  const p5 = p5CardOf({ detail: known, projects: [], ratings: [] }, school)
  const dates = [semesterCardOf(known, school), sumatifCardOf(known, school), p5].map(({ signing }) => signing.date)
  expect(dates).toEqual(['20 Juni 2026', '20 Juni 2026', '20 Juni 2026'])
})

// The report has no semester id here, so the given one is compared. An id that does not match
// yields an empty name, not a guessed `Ganjil`.
test("the year's settings tell which semester is the even one where the report does not", () => {
  const settings = { ...blankRaporSettings, genap_semester_id: 'dua' }
  const semesterOf = (semesterId: string) => periodNamesOf(detail, { semesterId }, settings).semester
  expect(['satu', 'dua'].map(semesterOf)).toEqual(['', 'Genap'])
})

// The same code reads differently in a final year: `NAIK` in grade 12 is a graduation, unless the
// student's own major lasts four years. That the school has such a major is not enough.
test.each([
  ['SMK', 11, '', 'NAIK', 'Naik ke kelas berikutnya'],
  ['SMK', 12, '', 'NAIK', 'Lulus'],
  ['SMK', 12, 'Pemesinan', 'NAIK', 'Naik ke kelas berikutnya'],
  ['SMP', 9, '', 'MENETAP', 'Tidak lulus'],
])('the year of an %s in grade %i %s ends with %s as "%s"', (jenjang, tingkat, major, keputusan_transisi, printed) => {
  const siswa = { ...detail.siswa, tingkat, konsentrasi_keahlian: major }
  const majors = [{ nama: 'Pemesinan', durasi_jurusan: '4_TAHUN' }]
  const school = { ...garut, jenjang, majors, has_4_tahun_jurusan: true, settings: null }
  const ended = { ...detail, siswa, is_genap: true, keputusan_transisi }
  expect(semesterCardOf(ended, school).decision).toBe(printed)
})

// The P5 date is set once for the whole year and counts only for the semester it falls in. June is
// therefore refused for the first semester, and an empty one leaves the second with its own 25
// June.
test.each([
  ['Ganjil', '2026-12-18', '18 Desember 2026'],
  ['Ganjil', '2027-06-18', '22 Desember 2026'],
  ['Genap', '2027-06-18', '18 Juni 2027'],
  ['Genap', '', '25 Juni 2027'],
])("the %s semester's P5 report, with %s set, is of %s", (nama_semester, tanggal_rapor_p5, date) => {
  const of = { ...detail, semester: { id: '', nama_semester }, tahun_pelajaran: { id: '', tahun: '2026/2027' } }
  const school = { ...garut, settings: { ...blankRaporSettings, tanggal_rapor_genap: '2027-06-25', tanggal_rapor_p5 } }
  expect(p5CardOf({ detail: of, projects: [], ratings: [] }, school).signing.date).toBe(date)
})

// The second semester has a date of its own and must not take December's. The first has only the
// general one.
test.each([
  ['Ganjil', '18 Desember 2026'],
  ['Genap', '25 Juni 2027'],
])("a year's one general date in December dates the %s semester's papers %s", (semesterNama, date) => {
  const days = { tanggal_rapor: '2026-12-18', tanggal_rapor_genap: '2027-06-25' }
  const school = { ...garut, settings: { ...blankRaporSettings, ...days } }
  const given = { semesterNama, tahunPelajaranNama: '2026/2027' }
  const p5 = p5CardOf({ detail, projects: [], ratings: [] }, school, given)
  expect([sumatifCardOf(detail, school, given), p5].map(({ signing }) => signing.date)).toEqual([date, date])
})

// The project names two dimensions in its description. Ratings are matched to them loosely, so
// `Bergotong Royong` and `Kemandirian` stay in their own spelling and order, while `Kreatif`
// matches neither and goes.
test('a dimension that its P5 project has given up is not printed, whatever its name is spelt like', () => {
  const project = { id: 'p', deskripsi: '[Dimensi: Gotong Royong|Mandiri]', tim: [] } as unknown as P5Projek
  const ratings = ['Bergotong Royong', 'Kreatif', 'Mandiri', 'Kemandirian'].map(
    (dimensi) => ({ dimensi, Projek: { id: 'p' } }) as P5NilaiSiswa,
  )
  const [page] = p5CardOf({ detail, projects: [project], ratings }, { ...garut, settings: null }).pages
  expect(page!.dimensions.map(({ dimensi }) => dimensi)).toEqual(['Bergotong Royong', 'Mandiri', 'Kemandirian'])
})

// Null and a field that is absent both become a dash.
test('days that nobody has recorded are no 0', () => {
  expect(absenceFacts({ sakit: null, izin: 0 }).map(([, days]) => days)).toEqual(['- hari', '0 hari', '- hari'])
})

// Codes are matched without regard to case or outer spaces. An unknown word is printed as it is,
// but `FALSE` and an empty text count as no rating.
test('a rating is spelt out where its code is known', () => {
  expect([' bsh ', 'FALSE', '', 'Baik'].map(formatP5PredikatLabel)).toEqual([
    'Berkembang Sesuai Harapan (BSH)',
    '-',
    '-',
    'Baik',
  ])
})
