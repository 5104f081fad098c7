/*
 * Pins down the preset rules with small tables of cases: which presets are offered, which are
 * present already, and how majors, categories and codes are read.
 */
import { expect, test } from 'vitest'

import type { MapelPreset } from '@/academic/presets/rules'

import { categoryColour, competencyOf, offeredPresets, presenceTest } from './presetRules'
import { codeProblem, type Mapel } from './rules'

/**
 * The code doubles as id and, by default, as name. The cast is needed because fields such as the
 * level are left out.
 */
const preset = (kode_mapel: string, category = 'UMUM', nama_mapel = kode_mapel) =>
  ({ id: kode_mapel, kode_mapel, category, nama_mapel }) as MapelPreset

// K13 drops the category SENI_PILIHAN; otherwise a school that is not vocational loses the code
// SENI. The lower-case 'smk' must still count as vocational.
test.each([
  ['SMA', 'K13', ['SENI']],
  ['SMA', 'MERDEKA', ['SRPA']],
  ['smk', 'MERDEKA', ['SENI', 'SRPA']],
])('of the arts, a school (%s, %s) is offered %j', (jenjang, kurikulum, codes) => {
  const arts = [preset('SENI'), preset('SRPA', 'SENI_PILIHAN')]
  expect(offeredPresets(arts, { jenjang, kurikulum }).map(({ kode_mapel }) => kode_mapel)).toEqual(codes)
})

// 'AK' alone does not fit, so the name decides. 'TPM' fails because TP must be a whole word.
test.each([
  [{ singkatan: 'AK', kode: '', nama: 'Akuntansi' }, 'AKL'],
  [{ singkatan: 'TM', kode: '', nama: 'Teknik Mesin Industri' }, 'TP'],
  // The earlier rule decides.
  [{ singkatan: 'RPL', kode: '', nama: 'Multimedia' }, 'RPL'],
  [{ singkatan: 'TPM', kode: '', nama: 'Perbankan' }, undefined],
])('%j has the competency %s', (jurusan, key) => {
  expect(competencyOf(jurusan)).toBe(key)
})

// The last case shows that names are compared whole: 'Sejarah Dunia' is not 'Sejarah'.
test.each([
  [preset('mtk', '', 'Berhitung'), true],
  [preset('BIN', '', 'Bahasa Nasional'), true], // stored as BIN-CAKR
  [preset('XX', '', 'sejarah '), true],
  [preset('SEJ', '', 'Sejarah Dunia'), false],
])('the school has %j already: %s', (wanted, isPresent) => {
  const school = [
    { kode_mapel: 'MTK', nama_mapel: 'Matematika' },
    { kode_mapel: 'BIN-CAKR', nama_mapel: 'Bahasa Indonesia' },
    { kode_mapel: '', nama_mapel: 'Sejarah' },
  ] as Mapel[]
  expect(presenceTest(school, 'cakrawala')(wanted)).toBe(isPresent)
})

// KEAGAMAAN fits no family and falls back to slate.
test.each([
  ['UMUM_KELAS10', 'indigo'],
  ['kejuruan', 'emerald'],
  ['MULOK', 'sky'],
  ['SENI_PILIHAN', 'amber'],
  ['KEAGAMAAN', 'slate'],
])('the category %s is %s', (category, hue) => {
  expect(categoryColour(category)).toContain(hue)
})

// 'ABCDEFGHIJK' has 11 characters, one over the limit.
test.each([
  ['', undefined],
  ['A', 'Kode mata pelajaran minimal 2 karakter'],
  ['ABCDEFGHIJK', 'Kode mata pelajaran maksimal 10 karakter'],
  ['MTK-1', 'Kode mata pelajaran hanya boleh huruf kapital dan angka'],
])('the code %j: %s', (code, problem) => {
  expect(codeProblem(code)).toBe(problem)
})
