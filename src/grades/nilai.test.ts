/*
 * Pins down the final grade, the grouping of subjects and the tags in project descriptions with
 * small tables of input and result.
 */
import { expect, test } from 'vitest'

import { formatP5Deskripsi, parseP5Deskripsi } from '@/grades/p5/rules'

import { computeNilaiRaporFinal, resolveSubjectGroup } from './rules'

// 80 and 90 average 85, and with 70 that gives 77.5, rounded to 78. A 0 is blank among the
// formative scores but counts as the final one: (80 + 0) / 2 = 40.
test.each([
  [{ sumatif_1: 80, sumatif_2: '90', sumatif_akhir: 70 }, 78],
  [{ sumatif_1: 80, sumatif_2: 0, sumatif_akhir: 0 }, 40],
  [{ sumatif_1: 80, sumatif_akhir: '' }, 80],
  [{ nilai_rapor_final: 88.5 }, 89],
  [{}, null],
])('the final value of %o is %s', (row, final) => expect(computeNilaiRaporFinal(row)).toBe(final))

// "B" without a dot, colon or space after it is no known group, so the name decides.
test.each([
  ['', 'Bahasa Sunda', 'Muatan Lokal', 'Kelompok Umum'],
  ['', 'Dasar AI', 'Mata Pelajaran Pilihan', 'Kelompok Kejuruan'],
  ['', 'Ilmu Pengetahuan Alam', 'Mata Pelajaran Umum', 'Kelompok Umum'],
  ['Muatan Lokal', 'Matematika', 'Muatan Lokal', 'Kelompok Umum'],
  ['B', 'Sains', 'Mata Pelajaran Umum', 'Kelompok Umum'],
  ['Umum', 'Bahasa Daerah', 'Mata Pelajaran Umum', 'Kelompok Umum'],
])('"%s" %s stands under %s, or %s', (group, name, ofFour, ofTwo) => {
  expect([resolveSubjectGroup(false, group, name), resolveSubjectGroup(true, group, name)]).toEqual([ofFour, ofTwo])
})

test('a project description carries its tags there and back', () => {
  const text = formatP5Deskripsi('Kebekerjaan', 'Fase E', ' Magang. ', ['Mandiri', 'Kreatif'])
  expect(parseP5Deskripsi(text)).toEqual({
    tema: 'Kebekerjaan',
    fase: 'Fase E',
    dimensiList: ['Mandiri', 'Kreatif'],
    cleanDesc: 'Magang.',
  })
  // Without a theme tag the default theme is expected.
  expect(parseP5Deskripsi('[dimensi: Kreatif, Mandiri] x')).toMatchObject({
    tema: 'Kewirausahaan',
    dimensiList: ['Kreatif', 'Mandiri'],
  })
})
