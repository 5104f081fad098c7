/*
 * Tests the record's pages and the list rules by calling them directly with small made-up rows,
 * without drawing anything.
 */
import { expect, test } from 'vitest'

import { recordPages } from './recordPages'
import { klapperSheets, lastRegistration, pageButtons } from './rules'

test.each([
  ['SMK', true],
  ['SMP', false],
])("an %s's record tells of internships: %s", (jenjang, isTold) => {
  const titles = recordPages({} as never, jenjang).flatMap((sections) => sections.map(({ title }) => title))
  expect(titles.some((title) => /PKL|UKK/.test(title))).toBe(isTold)
})

// Page 9 would begin at 7, but is held back to 6 so that five buttons still fit before page ten.
test.each([
  [9, 6],
  [5, 3],
  [2, 1],
])('page %i of ten begins its buttons at %i', (page, first) => {
  expect(pageButtons(page, 10)[0]).toBe(first)
})

test.each([
  ['A'.repeat(29), [30]],
  ['A'.repeat(30), [30, 1]],
  [`${'A'.repeat(28)}BB`, [31, 1]],
])('the klapper of %s has sheets of %j', (initials, sizes) => {
  expect(
    klapperSheets(initials.split('').map((nama_siswa) => ({ id: '', nama_siswa }))).map((lines) => lines.length),
  ).toEqual(sizes)
})

test('a grade that has been entered is printed, also before the report value is stored', () => {
  const NilaiSiswa = [{ nilai_rapor_final: 80, sumatif_1: 60 }, { nilai_rapor_final: null, sumatif_1: 70 }, {}]
  const [semester] = recordPages({ SiswaAkademik: [{ NilaiSiswa }] } as never)[2]![0]!.blocks
  expect(semester!.list?.body.map(([, , value]) => value)).toEqual(['80', '70', null])
})

test('the last class of whoever has been promoted is not that of the year to come', () => {
  const SiswaAkademik = ['2027/2028', '2026/2027', '2025/2026'].map((tahun) => ({ TahunPelajaran: { tahun } }))
  expect(lastRegistration({ SiswaAkademik }, '2026/2027')).toBe(SiswaAkademik[1])
})
