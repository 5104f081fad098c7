/*
 * Checks the asset rules as plain functions on small made-up records, without a server or a
 * screen.
 */
import { expect, test } from 'vitest'

import { assetNamedBy, detectDenahNodeTingkat, fromCatalog, unitsLeft, type Asset, type CatalogItem } from './rules'

// A set grade outside 10 to 13 is passed over, so 9 gives way to the XII in the label. "10A" names
// none, because no word ends between the 0 and the A.
test.each([
  [{ tingkat: 11, label_sub: 'X TJKT 1' }, 11],
  [{ tingkat: 9, label_sub: 'xii mplb 1' }, 12],
  [{ label_sub: 'Kelas XIII' }, 13],
  [{ label_sub: '10A' }, null],
  [{ label_sub: 'X TJKT 1', catatan: 'R.12' }, 12],
])('the grade of %j is %s', (room, grade) => expect(detectDenahNodeTingkat(room)).toBe(grade))

test('a scanned text is a code before it is a serial number, and that before an id', () => {
  const assets = [
    { id: 'A-1', kode: '', serial_number: '' },
    { id: 'second', kode: '', serial_number: 'A-1' },
    { id: 'third', kode: 'a-1', serial_number: '' },
    { id: '6da4d25b-17a6', kode: '', serial_number: '' },
  ]
  // The space and the capital are ignored, and the code wins although the two assets that match
  // otherwise come earlier.
  expect(assetNamedBy('A-1 ', assets)?.id).toBe('third')
  expect(assetNamedBy('A-1', assets.slice(0, 2))?.id).toBe('second')
  expect(assetNamedBy('6da4d25b', assets)?.id).toBe('6da4d25b-17a6')
  // Part of a code or id is not enough.
  expect(assetNamedBy('A', assets)).toBeUndefined()
  // A-10 stands first, so a match by prefix would wrongly find it for A-1.
  const numbered = ['A-10', 'A-1'].map((kode) => ({ id: `aset-${kode}`, kode, serial_number: '' }))
  expect(['A-1', 'A-10'].map((text) => assetNamedBy(text, numbered)?.kode)).toEqual(['A-1', 'A-10'])
})

// In the second case APPROVED and OVERDUE each hold a unit: 3 - 0 - 2 = 1. In the third it is 3 -
// 1 - 1 = 1.
test.each([
  [{ tersedia: 0 }, [], 0],
  [{}, ['APPROVED', 'OVERDUE', 'PENDING', 'RETURNED'], 1],
  [{ rusak: 1 }, ['ACTIVE'], 1],
  [{ kondisi: 'PERBAIKAN', tersedia: 3 }, [], 0],
])('of three units %j with the loans %j, %i are left', (asset, loans, left) => {
  const three = { kondisi: 'BAIK', jumlah: 3, rusak: 0, tersedia: null, ...asset } as Asset
  expect(
    unitsLeft(
      three,
      loans.map((status) => ({ status })),
    ),
  ).toBe(left)
})

// Either name may contain the other, whatever the case of the letters.
test.each([
  ['Peralatan Elektronik', { category_id: '1' }],
  ['elektro', { category_id: '1' }],
  ['Mebel', {}],
])('a catalogue item gives only what it says, beside the category %s', (nama, category) => {
  const item = {
    nama: 'Laptop',
    category_name: 'Elektronik',
    brand: '',
    deskripsi: '',
    is_loanable: null,
  } as CatalogItem
  expect(fromCatalog(item, [{ id: '1', nama }])).toEqual({ nama: 'Laptop', ...category })
})
