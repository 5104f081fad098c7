/*
 * Pins how addresses, amounts, file sizes, initials and headings are written out, with `-` or an
 * empty text for what is not known.
 */
import { expect, test } from 'vitest'

import { buildAlamatLengkap, formatAlamat, formatFileSize, formatInitials, formatRupiah, inSentence } from './format'

const home = { alamat: 'Jl. Melati 4', rt: '03', rw: '07', kelurahan: 'Gayam', kecamatan: 'Bendo', provinsi: 'Jatim' }

// Only the full address falls back on `kota`, so Kediri is missing from the short one. A postcode
// alone fills the full address, while the short one needs another part before it.
test.each([
  [
    { ...home, kota: 'Kediri', kode_pos: 64100 },
    'Jl. Melati 4, RT 03 / RW 07, Desa/Kel. Gayam, Kec. Bendo, Kediri, Jatim, 64100',
    'Jl. Melati 4, RT 03 / RW 07, Desa/Kel. Gayam, Kec. Bendo, Prov. Jatim 64100',
  ],
  [{ ...home, alamat_lengkap: ' Asrama Putri ' }, 'Asrama Putri', formatAlamat(home)],
  [{ alamat: '', dusun: 'Krajan', rw: '2' }, 'RW 2, Dsn. Krajan', 'Krajan, RW 2'],
  [{ kode_pos: '64100' }, '64100', '-'],
  [{}, '', '-'],
  [null, '', '-'],
])('%j as an address of documents and of profiles', (record, full, short) => {
  expect([buildAlamatLengkap(record), formatAlamat(record)]).toEqual([full, short])
})

test.each([
  [1250000, 'Rp 1.250.000'],
  ['150000.5', 'Rp 150.000,5'],
  [-1250, '-Rp 1.250'],
  [0, 'Rp 0'],
  [null, '-'],
  ['', '-'],
])('%j rupiah', (amount, text) => {
  expect(formatRupiah(amount)).toBe(text)
})

test.each([
  [900, '900 B'],
  [1_258_291, '1,2 MB'],
  [350_000, '342 KB'],
  [null, '-'],
])('%j bytes', (bytes, text) => {
  expect(formatFileSize(bytes)).toBe(text)
})

test.each([
  [' raden ajeng  Kartika Sari', 'RA'],
  ['Suparman', 'S'],
  ['-', ''],
  [null, ''],
])('the initials of %j', (name, initials) => {
  expect(formatInitials(name)).toBe(initials)
})

// A capital is lowered only where small letters alone follow to the word's end, so the second
// capital protects `WhatsApp`.
test('a heading within a sentence keeps its abbreviations', () => {
  expect(['Data PKL', 'Pesan WhatsApp', 'Sesi KBM Hari Ini'].map(inSentence)).toEqual([
    'data PKL',
    'pesan WhatsApp',
    'sesi KBM hari ini',
  ])
})
