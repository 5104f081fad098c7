/*
 * Checks rules of the office by their results: archived documents, the desk's tiles, certificates,
 * meetings and the papers handed to graduates. The tables make each row a test of its own, so a
 * failing case is named by its title. No screen is rendered, and no test builds on the outcome of
 * another.
 */
import { expect, test } from 'vitest'

import { formatDocumentSize, normalizeDocumentCategory } from '@/office/archive/rules'
import { usualCertificate } from '@/office/certificates/rules'
import { buildTuSummaryTiles } from '@/office/desk/rules'
import { documentNames } from '@/office/graduation/rules'
import { cleanRapat, presenceText, rapatFileName, rapatPayload, rapatProblem } from '@/office/meetings/rules'

// The rows sit on both sides of a change of unit. 1023 is still counted in bytes, and 1,048,575,
// one byte short of a megabyte, rounds to 1024 KB and not to 1 MB. An unknown size is a dash,
// which keeps it apart from a real 0.
test.each([
  [0, '0 B'],
  [1023, '1023 B'],
  [1536, '1.5 KB'],
  [10_240, '10 KB'],
  [1_048_575, '1024 KB'],
  [1_048_576, '1 MB'],
  [undefined, '-'],
])('%s bytes are %s', (bytes, expected) => expect(formatDocumentSize(bytes)).toBe(expected))

test.each([
  [' legal - document ', 'LEGAL'],
  ['company', 'ADMINISTRATIVE'],
  ['Semua Dokumen', 'ALL'],
  ['billing', 'ALL'],
  [null, 'ALL'],
])('the category "%s" is %s', (text, expected) => expect(normalizeDocumentCategory(text)).toBe(expected))

test.each([
  [/outbox\.view/, 'surat-masuk mutasi ijazah'],
  [/./, 'siswa-induk surat-masuk mutasi ijazah'],
  [/dapodik|finance|sarpras/, 'siswa-induk ptk keuangan-spp sarpras-aset'],
])('the tiles for the rights %s', (held, expected) => {
  // The expression plays the user's rights, and a right is held if it matches anywhere in the
  // code. Even `/./`, which matches whatever is asked, gives four tiles and leaves out `ptk`,
  // which the third row does show.
  const tiles = buildTuSummaryTiles({}, (code) => held.test(code))
  expect(tiles.map(({ id }) => id).join(' ')).toBe(expected)
})

test('without new letters the tile says 0, and not the month’s count', () => {
  // 0 is falsy, so a fallback with `||` would pass over it and show 19.
  const stats = { suratMasuk: { baru: 0 }, persuratan: { totalSuratBulanIni: 19 } }
  expect(buildTuSummaryTiles(stats, (code) => code === 'correspondence.inbox.view')).toMatchObject([{ value: '0' }])
})

test.each([
  ['AKTIF', 'SISWA_AKTIF'],
  ['NAIK', 'SISWA_AKTIF'],
  ['LULUS', 'SKKB'],
])('whoever is %s is mostly given a %s certificate', (status, type) => expect(usualCertificate(status)).toBe(type))

test('a meeting’s form is trimmed, and an emptied field is cleared only where one is stored', () => {
  const stored = cleanRapat({ id: 'r', judul_rapat: 'Rapat Dinas 1/2026', notulis: 'Sri' })
  const typed = { ...stored, tempat: ' ', notulis: '', agenda: ' Buka \n\nTutup', autoPopulatePeserta: true }
  expect(rapatProblem({ ...typed, judul_rapat: ' ' })).toBe('Judul rapat wajib diisi')
  // With nothing stored, an emptied `notulis` is left out as undefined. With 'Sri' stored it has
  // to be null, or the old name would stay.
  expect(rapatPayload(typed)).toMatchObject({ tempat: 'Aula Utama', agenda: ['Buka', 'Tutup'], notulis: undefined })
  expect(rapatPayload(typed, stored)).toMatchObject({ notulis: null, deskripsi: undefined, autoPopulatePeserta: false })
  expect(rapatFileName('QR_', stored)).toBe('QR_Rapat_Dinas_1_2026.pdf')
})

// Times are read at UTC+7, so 01:46Z is 08.46. The second row was entered by hand a day after the
// meeting and loses its time, while the scan at 17:30Z keeps 00.30 although it is past midnight.
test.each([
  ['MANUAL', '2026-12-28T01:46:00Z', 'Hadir 08.46 (Manual)'],
  ['MANUAL', '2026-12-29T07:30:00Z', 'Hadir (Manual)'],
  ['QR_MANDIRI', '2026-12-28T17:30:00Z', 'Hadir 00.30 (QR)'],
  ['MANUAL', null, undefined],
] as const)('at a meeting of 28 December, %s at %s reads %s', (metode, waktu_hadir, text) => {
  const meeting = { tanggal_rapat: '2026-12-28' }
  expect(presenceText({ id: 'p', nama: 'Sri', metode, waktu_hadir }, meeting)).toBe(text)
})

test.each([
  ['Ijazah Asli', ['Ijazah Asli']],
  [
    ['Ijazah Asli', 'Transkrip'],
    ['Ijazah Asli', 'Transkrip'],
  ],
  [[{ id: 'a1', nama: 'Ijazah Asli', jumlah: 1 }], ['Ijazah Asli']],
  [null, []],
])('the papers handed over are read from %j', (given, names) => {
  expect(documentNames(given)).toEqual(names)
})
