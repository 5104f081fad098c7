/*
 * Draws headings and letterheads into PDF documents and reads the printed texts back with their
 * page, position, size and weight; the functions that only build a string are called directly.
 * School year and signing date depend on today, and the programme on the signed-in user's type of
 * school, so the clock is fixed before each test and the user is removed after it. Font size tells
 * the parts of a heading apart when they are read back: title, subtitle and year are larger than
 * 9, the class facts are 8.5.
 */
import { readPdf } from '@tests/pdf'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { useAuthStore } from '@/core/session'
import { NO_TOWN } from '@/print/letterhead/town'

import {
  drawClassDocumentHeading,
  resolveProgramKeahlianName,
  resolveSchoolYearLabel,
  signingPlaceAndDate,
} from './headings'
import { drawPdfKopSurat } from './letterhead'
import { openPdf } from './writer'

beforeEach(() => {
  // Only `Date` is faked: real timers keep running for the asynchronous work of opening and
  // reading a PDF.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2025-12-21T18:00:00Z') }) // already the 22nd at school
})
afterEach(() => {
  vi.useRealTimers()
  // Without a user the type of school falls back to `SMK`, which the programme cases below rely
  // on.
  useAuthStore.setState({ user: null })
})

// `XI RPL 1` has neither `TE` nor `ELEKTRONIKA` in its name, so the recorded Teknik Elektronika
// gives way to the programme its name shows. `XI A` shows none, so the same record is kept. `VII
// TERATAI` contains `TE`, but a grade below 10 is never matched by name.
test.each([
  [{ nama_kelas: 'XI TKJ 2' }, 'Teknik Komputer dan Jaringan'],
  [{ nama_kelas: 'XI TKJ 2', tingkat: 'XI' }, 'Teknik Komputer dan Jaringan'],
  [{ nama_kelas: 'XI RPL 1', Jurusan: { nama: 'Teknik Elektronika' } }, 'Rekayasa Perangkat Lunak'],
  [{ nama_kelas: 'XI TE 1', Jurusan: { nama_jurusan: ' Teknik Elektronika ' } }, 'Teknik Elektronika'],
  [{ nama_kelas: 'XI A', jurusan_nama: 'Teknik Elektronika' }, 'Teknik Elektronika'],
  [{ nama_kelas: 'XI TKJ 2', jurusan: 'Animasi' }, 'Animasi'],
  [{ nama_kelas: 'XI A', jurusan: 12 }, '-'],
  [{ nama_kelas: 'VII TERATAI', tingkat: 7 }, '-'],
  [undefined, '-'],
])('the programme of %j is %s', (kelas, name) => {
  expect(resolveProgramKeahlianName(kelas)).toBe(name)
})

test.each([
  [
    'SMK',
    { nama_kelas: 'X TERATAI', tingkat: 10 },
    'Program Keahlian : Teknik Elektronika Tingkat/Konsentrasi Keahlian',
  ],
  ['SMA', { nama_kelas: 'X TERATAI', tingkat: 10 }, 'Kelas : X TERATAI'],
  ['SMA', { nama_kelas: 'XI 2', tingkat: 11, jurusan: 'IPA' }, 'Kelas : XI 2 Jurusan : IPA'],
  ['SMP', { nama_kelas: 'VII TERATAI', tingkat: 7 }, 'Kelas : VII TERATAI'],
])('a class heading at an %s: %j', async (jenjang, kelas, facts) => {
  useAuthStore.setState({ user: { tenant: { jenjang } } as never })
  const doc = await openPdf()
  drawClassDocumentHeading(doc, 'Rekap', kelas, 40, 210)
  const { texts } = await readPdf(doc.output('blob'))
  const drawn = texts.filter(({ size }) => size < 9).map(({ text }) => text)
  // At an SMK four texts are drawn, and the first three leave out the class name `: X TERATAI`.
  // Elsewhere all of them are compared, so a `Jurusan` line too many would be noticed.
  expect(drawn.slice(0, facts.startsWith('P') ? 3 : undefined).join(' ')).toBe(facts)
})

// A school year starts in July: month 3 of 2025 still belongs to 2024/2025. `Juli 2025` doesn't
// begin with year and month, so it gives the year before today's, 2024, whatever the month.
test.each([
  [undefined, '2025/2026'],
  ['2025-03-01', '2024/2025'],
  ['2025-07', '2025/2026'],
  ['Juli 2025', '2024/2025'],
])('%s lies in the school year %s', (date, year) => {
  expect(resolveSchoolYearLabel(date)).toBe(year)
})

// A `kota` goes before the address, and `-` counts as none. In the last two cases the tenant's
// record supplies the town, once even though the school's own address names another.
test.each([
  [{ kota: 'Garut', alamat: 'Cimahi, Jl. Melati 1' }, 'Garut'],
  [{ alamat: 'Cimahi, Jl. Melati 1' }, 'Cimahi'],
  [{ kota: 'Kabupaten garut 44151' }, 'Garut'],
  [{ alamat: 'Jl. Pasifik Permai No. 3, Jayapura' }, 'Jayapura'],
  [{ alamat: 'Jl. Raya 5, Lembang, Kab. Bandung Barat, Jawa Barat 40391' }, 'Bandung Barat'],
  [{ alamat: 'Jl. Raya 5 Kota Cirebon Jawa Barat 45111' }, 'Cirebon'],
  [{ kota: '-', alamat: 'Jl. Raya 5, Gg. Mawar, plered, Jawa Barat' }, 'Plered'],
  [{ alamat: 'Jln Merdeka 5' }, NO_TOWN],
  [null, NO_TOWN],
  [{ kota: '-', alamat: 'Cimahi, Jl. Melati 1' }, 'Garut', { kabupaten: 'Kab. Garut' }],
  [{ alamat: '' }, 'Jayapura', { address: 'Jl. Merdeka 1, Kel. Gurabesi, Jayapura, Papua 99111' }],
])('documents of %j are signed in %s', (sekolah, city, tenantInfo?: object) => {
  expect(signingPlaceAndDate({ sekolah, tenantInfo })).toBe(`${city}, 22 Desember 2025`)
})

test('a class heading names the year once: in the semester line or on its own', async () => {
  const doc = await openPdf()
  const kelas = { nama_kelas: 'XI TKJ 2' }
  const ends = [undefined, 'Bulan Juli', 'Semester Ganjil 2025/2026'].map((subtitle) => {
    const end = drawClassDocumentHeading(
      doc,
      'Rekap',
      kelas,
      40,
      210,
      { current_year: { tahun: '2025/2026' } },
      subtitle,
    )
    // A page for each heading, so that the page number tells below which texts belong to which
    // subtitle.
    doc.addPage()
    return end
  })
  const { texts } = await readPdf(doc.output('blob'))
  const titles = [1, 2, 3].map((page) =>
    texts.filter((entry) => entry.page === page && entry.size > 9).map((entry) => entry.text),
  )
  expect(titles).toEqual([
    ['REKAP', 'TAHUN PELAJARAN 2025/2026'],
    ['REKAP', 'BULAN JULI', 'TAHUN PELAJARAN 2025/2026'],
    ['REKAP', 'SEMESTER GANJIL 2025/2026'],
  ])
  // From y 40 the line under the title stands at 50 and the end is 15 further, at 65. A month adds
  // a line of 4; a semester takes the place of the year line and adds nothing.
  expect(ends).toEqual([65, 69, 65])
})

/**
 * Draws without logo pictures, so the end depends on the lines alone and isn't moved down to clear
 * a logo.
 */
const letterhead = async (
  ...[sekolah, tenant]: [Parameters<typeof drawPdfKopSurat>[2], Parameters<typeof drawPdfKopSurat>[3]]
) => {
  const doc = await openPdf()
  const end = drawPdfKopSurat(doc, 210, sekolah, tenant, null, null, true)
  return { end, texts: (await readPdf(doc.output('blob'))).texts }
}

test('a letterhead prints the default lines with what the school has recorded', async () => {
  const { end, texts } = await letterhead({ nama: 'SMK Cakrawala', alamat: 'Jl. Melati 1', email: 'a@b.test' }, null)
  expect(texts.map(({ text, size, bold }) => [text, size, bold])).toEqual([
    ['PEMERINTAH DAERAH PROVINSI JAWA BARAT', 7.5, false],
    ['DINAS PENDIDIKAN', 7.5, false],
    ['KANTOR CABANG DINAS PENDIDIKAN WILAYAH IV', 8.5, true],
    ['SMK CAKRAWALA', 11, true],
    ['Jl. Melati 1', 7.5, false],
    ['Email: a@b.test', 6.5, false],
  ])
  // The first line stands at 13. Each line then adds its size * 0.35 + 1.2: twice 3.825 for 7.5,
  // 4.175 for 8.5 and 5.05 for 11. Address and contact add 3.2 and 3, and 2.5 follows the rule.
  expect(end).toBeCloseTo(13 + 2 * 3.825 + 4.175 + 5.05 + 3.2 + 3 + 2.5)
})

test("a school's large name stands clear of a small line above it", async () => {
  const lines = ['{"text":"Izin","fontSize":9}', '{"text":"SMK","fontSize":24}']
  const [small, large] = (await letterhead(null, { print_header_lines: lines })).texts
  // The height of the capitals in millimetres, a point being about 0.353 mm. At 24 * 0.7 = 16.8
  // points they are some 4.3 mm high, more than the 3.4 mm step of the small line above.
  const capitals = 0.72 * large!.size * 0.353
  expect(large!.y - capitals).toBeGreaterThan(small!.y + 0.5)
})

test("a school's own lines keep their looks, and long ones stay between the logos", async () => {
  const name = 'Sekolah Menengah Kejuruan Negeri 1 Pertanian dan Teknologi Kabupaten Bandung Barat'
  const lines = ['Yayasan', '{"text":"Cabang","bold":false,"fontSize":14}', name]
  const { texts } = await letterhead(null, { print_header_lines: lines, phone: '022' })
  expect(texts.slice(0, 2)).toMatchObject([
    { text: 'YAYASAN', size: 7.5, bold: false },
    { text: 'CABANG', size: 9.8, bold: false },
  ])
  // The phone number isn't among the texts: it is only printed behind an address.
  expect(
    texts
      .slice(2)
      .map(({ text }) => text)
      .join(' '),
  ).toBe(name.toUpperCase())
  expect(texts.slice(2).every(({ x, size, bold }) => x > 31 && size === 11 && bold)).toBe(true)
})
