/*
 * Checks the letterhead's rules on fixed inputs: which source wins for a field, how large a line
 * is and how logos grow. The last test renders the whole header to static markup and reads it back
 * as a page.
 */
import { renderToStaticMarkup } from 'react-dom/server'
import { expect, test } from 'vitest'

import { DEFAULT_PROVINCE_LOGO_DATA_URL } from './emblem'
import { PrintHeader } from './PrintHeader'
import { logoSize, resolveLetterhead, sheetLines, type LetterheadSources } from './rules'

test.each<[string, LetterheadSources, object]>([
  [
    'nothing known',
    {},
    {
      name: 'SMK NEGERI KELVORA',
      logo_url: '/logo.png',
      logo_daerah_url: DEFAULT_PROVINCE_LOGO_DATA_URL,
      print_header_lines: [
        'PEMERINTAH DAERAH PROVINSI JAWA BARAT',
        'DINAS PENDIDIKAN',
        'CABANG DINAS PENDIDIKAN WILAYAH IV',
        'SMK NEGERI KELVORA',
      ],
    },
  ],
  [
    'an empty text is no name, but it is a wish for no logo',
    { overrides: { name: '', logo_url: '' }, tenant: { name: 'SMK Cakrawala', logo_url: '/cakrawala.png' } },
    { name: 'SMK Cakrawala', logo_url: '' },
  ],
  [
    'a school of another province wears no emblem',
    { tenant: { nama_dinas_atas: 'Pemerintah Provinsi Papua' }, sekolah: { alamat: 'Jl. Merdeka 1, Jayapura' } },
    { logo_daerah_url: null, address: 'Jl. Merdeka 1, Jayapura' },
  ],
  [
    'a list of lines counts, also an empty one',
    { tenant: { print_header_lines: [] }, sekolah: { print_header_lines: ['YAYASAN'], logo: '/lama.png' } },
    { print_header_lines: [], logo_url: '/lama.png' },
  ],
])('the letterhead of a school: %s', (_, sources, found) => {
  // Compares only the fields that a case names, but a list of lines must match in full, so the
  // empty list really has to stay empty.
  expect(resolveLetterhead(sources)).toMatchObject(found)
})

test('lines take their size from their place, or bring their own', () => {
  const sizes = (...lines: string[]) => sheetLines({ print_header_lines: lines }).map((line) => line.fontSize)
  expect(sizes('A', 'B')).toEqual([11, 11])
  // The last line has 40 characters, more than the 32 that fit at 13.5 points, so it drops to
  // 12.5.
  expect(sizes('A', 'B', 'C', 'D', 'SMK NEGERI 1 KARANGSARI KABUPATEN SUBANG')).toEqual([11, 11, 11, 13.5, 12.5])
  // The second entry is JSON without a text, so it is treated as plain and gets 11 by its place.
  // The third is a valid line without a size and takes 13 for being last.
  expect(sizes('{"text":"A","fontSize":16}', '{"name":"B"}', '{"text":"C"}')).toEqual([16, 11, 13])
})

// In the last case, six lines and two contact rows make eight: 70 + 4 × 9 = 106, held at the most
// allowed, 95.
test.each([
  [4, false, { height: 88, column: 84, width: 77 }],
  [4, true, { height: 109, column: 104, width: 96 }],
  [6, false, { height: 95, column: 90, width: 84 }],
])('logos beside %i lines and two of contacts', (lines, isLandscape, size) => {
  expect(logoSize({ address: 'Jl. Raya', email: 'a@b' }, lines, isLandscape)).toEqual(size)
})

test('a complete letterhead becomes static markup without the application around it', () => {
  const lines = ['{"text":"Yayasan Bina Nusa","bold":false,"fontSize":16}', 'SMK Cakrawala']
  // The name together with the address is what makes this record complete. Without them the header
  // would turn to queries, which need a provider.
  const tenantInfo = {
    name: 'SMK Cakrawala',
    address: 'Jl. Raya 1',
    email: 'tu@cakrawala.sch.id',
    print_header_lines: lines,
  }
  const page = new DOMParser().parseFromString(
    renderToStaticMarkup(<PrintHeader tenantInfo={tenantInfo} />),
    'text/html',
  )
  const line = [...page.querySelectorAll('div')].find((div) => div.textContent === 'Yayasan Bina Nusa')!
  expect([line.style.fontSize, line.style.fontWeight]).toEqual(['16pt', '400'])
  expect(page.body.textContent).toContain('Email: tu@cakrawala.sch.id')
  // The record has no school logo, so the right cell stays empty and the emblem is the one
  // picture.
  expect([...page.images].map((image) => image.alt)).toEqual(['Logo Kiri Daerah'])
})
