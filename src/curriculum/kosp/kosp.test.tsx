/*
 * Tests the KOSP document from its tables up to the page. The table tests turn the built HTML into
 * plain rows and compare the wording and sums. Others check that chapters written by two people
 * merge, and that a year without a document reads as empty. The last one drives the real page
 * through a failed read, a retry and a reset, with prepared answers in place of some requests.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, requests, signIn, visit } from '@tests/app'
import { answer, press } from '@tests/screen'
import { expect, test } from 'vitest'

import type { StrukturTree } from '@/academic/organisation/rules'
import { tahunPelajaranApi } from '@/academic/periods/api'
import { mergeEdits } from '@/core/edits'
import type { StrukturKurikulum } from '@/curriculum/structure/rules'

import { kospConfigApi } from './api'
import { buildKospDudiTable, buildKospTeamTable, DOTS } from './blocks'
import { chaptersOf, KOSP_SECTIONS } from './rules'
import { buildKospJurusanTable } from './structureTable'
import { buildKospPages } from './template'

/**
 * Parses the markup in a detached element and joins the cells of each body row with '|'. Since it
 * reads `textContent`, escaped markup comes back as the text it stood for, while a real element
 * inside a cell would add no tag to the row.
 */
const rowsOf = (innerHTML: string) =>
  [...Object.assign(document.createElement('div'), { innerHTML }).querySelectorAll('tbody tr')].map((row) =>
    [...row.children].map((cell) => cell.textContent).join('|'),
  )

test('a major’s table lists all that it sums, and its own hours before those for all', () => {
  const hours = (nama_mapel: string, kelompok: string, jp_per_minggu: number, jurusan_id?: string) =>
    ({ mapel_id: nama_mapel, nama_mapel, kelompok, tingkat: 10, jp_per_minggu, jurusan_id }) as StrukturKurikulum
  // Mathematics is there twice, for the major and for all; Accounting belongs to another major.
  // 'LAIN' is a group without a heading of its own in the table.
  const rows = [
    hours('Matematika', 'UMUM', 6, 'tkj'),
    hours('Matematika', 'UMUM', 4),
    hours('Sejarah', 'LAIN', 2),
    hours('Akuntansi', 'KEJURUAN', 9, 'akl'),
  ]
  // The major's 6 hours replace the general 4, and 'LAIN' is listed under A, so 2 + 6 = 8. Each
  // grade fills two columns; grade 11 has no hours, which reads as a dash in the groups but as 0
  // in the grand total.
  expect(rowsOf(buildKospJurusanTable({ id: 'tkj' }, rows, [10, 11]))).toEqual([
    'A. MATA PELAJARAN UMUM',
    '1. Sejarah|2|2|-|-',
    '2. Matematika|6|6|-|-',
    'Jumlah Jam Kelompok A|8|8|-|-',
    'B. MATA PELAJARAN KEJURUAN',
    'Jumlah Jam Kelompok B + C|-|-|-|-',
    'TOTAL BEBAN BELAJAR (A + B + C)|8|8|0|0',
  ])
})

test('a school without majors has no vocational group', () => {
  const hours = (nama_mapel: string, kelompok: string) =>
    ({ mapel_id: nama_mapel, nama_mapel, kelompok, tingkat: 7, jp_per_minggu: 2 }) as StrukturKurikulum
  // Without a major the second group is for electives and local content, the local subject gets
  // its suffix, and the total is 2 + 2 = 4.
  expect(rowsOf(buildKospJurusanTable(undefined, [hours('IPA', 'UMUM'), hours('Bahasa Biak', 'MULOK')], [7]))).toEqual([
    'A. MATA PELAJARAN UMUM',
    '1. IPA|2|2',
    'Jumlah Jam Kelompok A|2|2',
    'B. MATA PELAJARAN PILIHAN & MUATAN LOKAL',
    '1. Bahasa Biak (Muatan Lokal)|2|2',
    'Jumlah Jam Kelompok B|2|2',
    'TOTAL BEBAN BELAJAR|4|4',
  ])
})

test('only a vocational school’s document speaks of internships', () => {
  const [kepsek, school] = [{ personName: 'Yohana' }, { name: 'SMP Samudra', address: 'Jayapura', titimangsa: '' }]
  const people = { kepsek, waka: {}, team: [], tree: {} }
  // Both runs get the same empty data and the same grades 7 to 9, so only `isVocational` can make
  // the difference. 'Kelas X' in the pattern also catches a grade that was not translated.
  const nothing = { majors: [], structure: [], calendar: [], partners: [], gradesOf: () => [7, 8, 9] }
  const textOf = (isVocational: boolean) =>
    buildKospPages({ year: '2026/2027', school: { ...school, isVocational }, ...people, ...nothing })
      .map(({ html }) => html)
      .join()
  expect([true, false].map((isVocational) => /PKL|DUDI|Kaprog|SMK|Kelas X/.test(textOf(isVocational)))).toEqual([
    true,
    false,
  ])
})

test('partners and team state only what is on record, as text', () => {
  // An end date far ahead keeps this agreement in force whenever the test runs; the second partner
  // overrides it with one in the past.
  const agreed = { mou_nomor: '1', mou_tanggal_berakhir: '2999-01-01' }
  const partners = [
    { ...agreed, nama: '<img src=x>' },
    { ...agreed, nama: 'Lama', mou_tanggal_berakhir: '2020-01-01' },
  ]
  expect(rowsOf(buildKospDudiTable(partners))).toEqual([
    '1|<img src=x>|Industri / Jasa|-|AKTIF (MoU)',
    '2|Lama|Industri / Jasa|-|TIDAK AKTIF',
  ])
  // The tree knows only `TU`, while the tenth row asks for TU_KEPALA, so 'Tati' proves the lookup
  // by twin. It also shows that the member named 'Unknown' is passed over.
  const tree = { TU: [{ members: [{ name: 'Unknown' }, { name: 'Tati' }] }] } as unknown as StrukturTree
  const names = rowsOf(buildKospTeamTable('Bambang', '', [], tree)).map((row) => row.split('|')[1])
  expect([names[0], names[2], names[3], names[9]]).toEqual(['Bambang', DOTS, DOTS, 'Tati'])
})

test('of two people who write at once, each keeps his chapter, with its further pages', () => {
  // A page without a label belongs to the chapter before it. One person adds `more` to the first
  // chapter while the other rewrites the second, so the merge has to hold both changes and report
  // no conflict.
  const [one, two] = [{ label: 'Bab I', html: 'satu' }, { html: 'lanjutan' }]
  const [three, more, other] = [{ label: 'Bab II', html: 'tiga' }, { html: 'tambahan' }, { label: 'Bab II', html: '3' }]
  const { merged, conflicts } = mergeEdits({
    before: chaptersOf([one, two, three]),
    mine: chaptersOf([one, two, more, three]),
    theirs: chaptersOf([one, two, other]),
  })
  expect([Object.values(merged).flat(), conflicts]).toEqual([[one, two, more, other], []])
})

test('a year without a saved document has no pages', async () => {
  await signIn('kurikulum@sekolah.test')
  answerOnce('get', '/kurikulum/kosp-config', { status: 404 })
  expect(await kospConfigApi.getConfigByTahun('tp-2026')).toMatchObject({ pages: [] })
})

test('a reset replaces the saved text after asking, and never with data that could not be read', async () => {
  await signIn('kurikulum@sekolah.test')
  // The year that is active is used because the page selects it by itself; the test never touches
  // the picker.
  const { id } = (await tahunPelajaranApi.getAll({})).find(({ is_active }) => is_active)!
  await kospConfigApi.upsertConfig({ tahun_pelajaran_id: id, pages: [{ html: '<p>Lama</p>' }], tim_penyusun: [] })
  // Only the partners fail, and only once. The stored text can still be read, but the reset stays
  // disabled until the retry has completed the sources.
  answerOnce('get', '/hubin/mitra', { status: 403 })
  visit('/kurikulum/kosp')
  const retry = await screen.findByText(/Coba lagi/i)
  expect(screen.getByText('Reset ke Template').closest('button')!.disabled).toBe(true)
  retry.click()
  await waitFor(() => expect(screen.getByText('Reset ke Template').closest('button')!.disabled).toBe(false))
  await press('Reset ke Template')
  // The one request so far is the save that prepared the test: pressing the button has only raised
  // the question.
  expect(requests('put')).toHaveLength(1)
  await answer('Ya, Reset ke Template Master')
  await screen.findByText('Dokumen KOSP tersimpan')
  const { pages } = await kospConfigApi.getConfigByTahun(id)
  // Pages without a label are skipped by `flatMap`, so this compares the chapter openings alone.
  // The old page had no label, and the full list shows that the template has been stored.
  expect(pages.flatMap(({ label }) => label ?? [])).toEqual(KOSP_SECTIONS)
})
