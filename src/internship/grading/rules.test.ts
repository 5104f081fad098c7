/*
 * Pins down the grading rules with literal rows: means and weights, final words, exemptions, what
 * a stored placement turns into and back, and how a company's pasted list finds its columns and
 * students. The fixtures at the top are spread into new rows by several tests, so changing one of
 * their numbers shifts expected scores further down. The storage tests read a raw placement
 * through `toGradeRow` and look at what `toScoreItem` would send.
 */
import { expect, test } from 'vitest'

import { columnNamed } from './headings'
import { readPaste } from './paste'
import {
  computeNilaiAkhirPkl,
  countedAbsences,
  effectiveScheme,
  evaluateDudiScoreCompleteness,
  evaluateSidangScore,
  getPklExemption,
  INDUSTRY_COMPONENTS,
  PKL_SCORES,
  scoreText,
  shownAverage,
  toGradeRow,
  toScoreItem,
  withEdit,
} from './rules'

/**
 * Scores are given by place, in the order of `PKL_SCORES`, and places left out become null.
 * `graded(90)` therefore fills the first component alone. Reordering the components would change
 * which field each number below lands in.
 */
const graded = (...scores: (number | string | null)[]) =>
  Object.fromEntries(PKL_SCORES.map((field, place) => [field, scores[place] ?? null]))

/**
 * These add up to 686, so the mean is 85.75, shown as 85.8.
 */
const industry = graded(80, 85, 90, 88, 84, 86, 88, 85)
const names = { penanggung_jawab_nama: 'Bu Rina', instruktur_nama: 'Pak Adi' }
/**
 * By their weights: 90 × 20 + 85 × 40 + 80 × 25 + 88 × 15 = 8520, and over 100 that is 85.2.
 */
const sidang = { sidang_portofolio: 90, sidang_materi: 85, sidang_komunikasi: 80, sidang_sikap: 88 }
const all = { ...industry, ...sidang, nilai_laporan: 80 }

// A name of blanks is a missing name. The text '85' counts as a score, while 'abc' and 0 count as
// unfilled, so the third row averages six scores of 85 and lacks the second and eighth. Eight
// zeros with no names are not even partial.
test.each([
  [{ ...industry, ...names }, 85.8, [], false],
  [{ ...industry, ...names, instruktur_nama: ' ' }, 85.8, ['Nama Instruktur'], true],
  [{ ...graded('85', 'abc', 85, 85, 85, 85, 85, 0), ...names }, 85, ['2 Komponen Nilai (K3LH, T.Jawab)'], true],
  [graded(0, 0, 0, 0, 0, 0, 0, 0), null, ['Nama Pimpinan DUDI', 'Nama Instruktur', '8 Komponen Nilai DUDI'], false],
])('the industry grades %j average %s and lack %j', (row, avgScore, missingItems, isPartial) => {
  // Complete and lacking something exclude each other, so the table need not say both.
  const isComplete = !missingItems.length
  expect(evaluateDudiScoreCompleteness(row)).toMatchObject({ avgScore, missingItems, isPartial, isComplete })
})

test('an examination is weighed among the aspects that are filled', () => {
  expect(evaluateSidangScore(sidang)).toMatchObject({ computedScore: 85.2, isComplete: true })
  // The 0 is unfilled, which leaves the weights 20 and 40: (1800 + 3200) / 60 = 83.3.
  expect(evaluateSidangScore({ sidang_portofolio: 90, sidang_materi: 80, sidang_sikap: 0 })).toMatchObject({
    computedScore: 83.3,
    isPartial: true,
    missingItems: ['Tanya Jawab/Komunikasi', 'Sikap & Etika'],
  })
})

// Weights default to 70/30 and 70/15/15. So 85.8 and 85.2 give 8562 / 100 = 85.6, and with the
// report of 80 it is 8484 / 100 = 84.8. A report given as text is passed over, which leaves
// industry alone at 85.8. With `weightDudi` 0 the examination decides alone, and where that is
// missing too, no weight remains and there is no score.
test.each([
  [all, undefined, 85.8, 'Baik'],
  [all, { assessmentMode: 'DUDI_SIDANG' }, 85.6, 'Baik'],
  [all, { assessmentMode: 'COMPOSITE' }, 84.8, 'Baik'],
  [{ ...industry, nilai_laporan: '10' }, { assessmentMode: 'COMPOSITE' }, 85.8, 'Baik'],
  [all, { assessmentMode: 'DUDI_SIDANG', weightDudi: 0 }, 85.2, 'Baik'],
  [industry, { assessmentMode: 'DUDI_SIDANG', weightDudi: 0 }, null, '-'],
  [graded(90), undefined, 90, 'Amat Baik'],
  [graded(70), undefined, 70, 'Cukup'],
  [graded(69.9), undefined, 69.9, 'Kurang'],
])('final score %#', (row, scheme, nilai_akhir_pkl, predikat_pkl) => {
  expect(computeNilaiAkhirPkl(row, scheme)).toEqual({ nilai_akhir_pkl, predikat_pkl })
})

// Were the current scheme applied, the edit would lower the examination to 55.2 and the final
// score to 76.6. It stays at the industry mean because the row carries its own mode.
test("who went on over the summer is scored by the scheme of the internship's own year", () => {
  const row = toGradeRow({ ...industry, id: 'p', assessment_mode: 'DUDI_ONLY', nilai_json: sidang })
  const now = effectiveScheme({ assessmentMode: 'DUDI_SIDANG' })
  expect(withEdit(row, { sidang_materi: 10 }, now).nilai_akhir_pkl).toBe(85.8)
})

// Two scores are given here, so (80 + 0) / 2 = 40, where `meanScore` would leave the 0 out and say
// 80.
test('halves go up, and the shown average counts a 0', () => {
  expect(scoreText(81.05)).toBe('81,1')
  expect(shownAverage(graded(80, 0))).toBe(40)
})

// Letter case and outer blanks in the status do not matter. A student who has left is exempt for
// that reason even when a claim is active as well. An unknown reason code is shown as it stands, a
// claim without one gets a general label, and a rejected claim exempts nobody although it is still
// active.
test.each([
  [{ siswa_status: 'aktif ' }, ''],
  [{ siswa_status: 'NAIK' }, ''], // waits for the new semester
  [
    { siswa_status: 'KELUAR', siswa_alasan_keluar: 'Bekerja', pkl_sanggah: { active: true } },
    'Status Siswa: KELUAR (Bekerja)',
  ],
  [{ pkl_sanggah: { active: true, alasan: 'TIDAK_HADIR_TOTAL' } }, 'Tidak Pernah Hadir'],
  [{ pkl_sanggah: { active: true, alasan: 'SAKIT' } }, 'SAKIT'],
  [{ pkl_sanggah: { active: true } }, 'Disanggah Guru'],
  [{ pkl_sanggah: { active: true, status: 'REJECTED' } }, ''],
  [{ pkl_sanggah: { active: false } }, ''],
] as const)('%j is exempt as "%s"', (row, reasonLabel) => {
  expect(getPklExemption(row)).toMatchObject({ reasonLabel, exempted: !!reasonLabel })
})

// The third argument holds what was typed. Without it the counted 3 must not even appear as a key.
test('counted absences are stored only where somebody has typed them', () => {
  const row = toGradeRow({ id: 'p', auto_sakit: 3 })
  expect(toScoreItem(row, {})).not.toHaveProperty('sakit_pkl')
  expect(toScoreItem({ ...row, sakit_pkl: 2 }, {}, { sakit_pkl: 2 })).toMatchObject({ sakit_pkl: 2 })
})

// An empty result means that nothing was counted, so the typed 3 stands. Once attendance has been
// counted, a missing `auto_sakit` means 0 days and overrides it.
test('typed absences stay where nobody has checked in, as at a company that keeps its own list', () => {
  const typed = { id: 'p', sakit_pkl: 3 }
  expect(countedAbsences(toGradeRow(typed))).toEqual({})
  expect(countedAbsences(toGradeRow({ ...typed, auto_hadir: 60 }))).toMatchObject({ sakit_pkl: 0 })
})

test('a save in another year or semester leaves an internship in its own', () => {
  const [before, now] = ['2025', '2026'].map((tahun) => ({ tahun_pelajaran_id: tahun, semester_id: `${tahun} genap` }))
  // The three placements have a year and semester, a year without a semester, and neither.
  const sent = [before, { ...before, semester_id: null }, {}].map((own) => {
    const { tahun_pelajaran_id, semester_id } = toScoreItem(toGradeRow({ id: 'p', ...own }), now!)
    return { tahun_pelajaran_id, semester_id }
  })
  // Year and semester go together: a placement with its own year does not borrow the current
  // semester, and one without a year takes both from `now`. `toEqual` treats an undefined property
  // like an absent one, but a null here would fail.
  expect(sent).toEqual([before, { ...before, semester_id: undefined }, now])
})

// Only an address that the placement itself carries is sent. Sending the partner's would freeze a
// copy in the placement.
test("a partner's address and objectives are not stored with the grades", () => {
  const partner = { deskripsi_tp: 'Menyambung serat optik', Mitra: { alamat: 'Jl. Lama' } }
  const sent = (alamat_dudi?: string) => toScoreItem(toGradeRow({ alamat_dudi, ...partner }), {})
  expect(sent().alamat_dudi).toBeUndefined()
  expect(sent()).not.toHaveProperty('deskripsi_tp')
  expect(sent('Gudang 2').alamat_dudi).toBe('Gudang 2')
})

// The line beginning with 'Mutasi:' is hidden when the row is read and put back under the new
// remark when it is sent. The last expectation closes the circle: reading the sent text again
// yields the remark alone, so repeated saves do not pile the line up.
test("a transfer's reason is kept behind the remark, which alone the supervisor writes", () => {
  const catatan_pkl = 'Mutasi: dari PT Maju (sering bolos)'
  const row = toGradeRow({ id: 'p', catatan_pkl })
  expect(row.catatan_pkl).toBe('')
  const sent = toScoreItem(withEdit(row, { catatan_pkl: 'Rajin' }, effectiveScheme()), {})
  expect(sent.catatan_pkl).toBe(`Rajin\n${catatan_pkl}`)
  expect(toGradeRow({ id: 'p', ...sent }).catatan_pkl).toBe('Rajin')
})

// A stored 0 gives way to the counted 3, but a stored 2 stands against a counted 3.
test('a row takes counted absences over a stored 0, and its major from the list', () => {
  const placement = { id: 'p', sakit_pkl: 0, auto_sakit: 3, izin_pkl: 2, auto_izin: 3, Siswa: { jurusan_id: 'j' } }
  expect(toGradeRow(placement, [{ id: 'j', nama: 'Akuntansi', kode: 'AKL' }])).toMatchObject({
    sakit_pkl: 3,
    izin_pkl: 2,
    singkatan_jurusan: 'AKL',
    mitra_nama: '-',
  })
})

// One shared word is not enough: 'Etos Kerja' and 'Kompetensi Sosial' stay unmatched, and the
// letters of SOP inside 'Kesopanan' do not count. 'K3' outweighs 'Teknis', whereas the digit of
// 'Kolom 3' says nothing.
test.each([
  ['Disiplin Kerja', 'soft_kedisiplinan'],
  ['Kerja Sama Tim', 'soft_kerjasama'],
  ['Aspek Sikap Jujur', 'soft_kejujuran'],
  ['Aspek Teknis K3', 'hard_sop_k3lh'],
  ['SOP', 'hard_sop_k3lh'],
  ['Kesopanan', undefined],
  ['Etos Kerja', undefined],
  ['Kolom 3', undefined],
  ['Aspek Teknis: Kerapian', undefined],
  ['Kerjasama: Angka', 'soft_kerjasama'],
  ['Nilai Non Teknis', undefined],
  ['Kompetensi Sosial', undefined],
])("a company's heading %s means %s", (heading, field) => {
  expect(columnNamed(heading, INDUSTRY_COMPONENTS)?.field).toBe(field)
})

// Beside K1 and K2, K3 is just the third column. Without those neighbours it could be taken for
// K3LH.
test('columns that are merely counted have no names', () => {
  expect(columnNamed('K3', INDUSTRY_COMPONENTS, [['Nama', 'K1', 'K2', 'K3']])).toBeUndefined()
})

// The same two lines, names and scores, are placed by name at column 0, though in the opposite
// order to the rows, and refused at column 3. Bare scores at column 3 go down the rows in order
// without a warning.
test.each([
  [
    'foreign aspects',
    'Nama\tHard Skill\tSoft Skill\nBudi\t81\t82',
    0,
    [],
    /^Kolom tidak ditempel: Hard Skill, Soft Skill/,
  ],
  ["one student's form", 'Aspek\tNilai\nKompetensi Teknis\t81\nK3LH\t82', 0, [], /^Kolom tidak ditempel/],
  ['names before another column', 'Budi\t81\nAni\t82', 3, [], /^Tidak ada yang ditempel/],
  ['names without headings', 'Budi\t81\nAni\t82', 0, ['Budi 81', 'Ani 82'], /menurut urutan/],
  ['the company behind a single name', 'Budi\tPT Maju Jaya\t81', 0, ['Budi 81'], /menurut urutan/],
  ['scores alone', '81\n82', 3, ['Ani 81', 'Budi 82'], /^$/],
])("of a company's list, %s", (_, text, column, placed, told) => {
  // Each row's id is the student's name, so the edits below can be read as 'Budi 81'.
  const rows = ['Ani', 'Budi'].map((nama_siswa) => toGradeRow({ id: nama_siswa, Siswa: { nama_siswa } }))
  const block = text.split('\n').map((line) => line.split('\t'))
  const { edits, warnings } = readPaste(block, { row: 0, column }, { columns: INDUSTRY_COMPONENTS, rows, before: 0 })
  expect(edits.map(({ row, value }) => `${row} ${value}`)).toEqual(placed)
  expect(warnings.join()).toMatch(told)
})
