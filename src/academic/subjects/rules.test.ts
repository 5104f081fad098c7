import { expect, test } from 'vitest'

import { getMapelColor, getMapelShortName, getNameHashColor } from './rules'

test.each([
  [' ', 'KBM'],
  ['Matematika Terapan', 'MATEMATIKA'],
  // The first rule that fits decides.
  ['Produk Kreatif dan Kewirausahaan', 'PKWU'],
  ['Dasar-Dasar Teknik Komputer dan Informatika', 'INFORMATIKA'],
  ['Dasar-Dasar Desain Komunikasi Visual', 'DDDKV'],
  ['Mata Pelajaran Pilihan', 'Pilihan'],
  ['Tata Boga Dasar 1', 'Tata Boga'],
  ['Tata Boga Utama', 'Tata Boga Utama'],
  ['Elektromekanikawan', 'Elektromekanika...'],
])('the subject %j is called %s in a narrow cell', (name, short) => {
  expect(getMapelShortName(name)).toBe(short)
})

test('names keep their colour, also where the number behind it outgrows 32 bits', () => {
  expect(getNameHashColor('abc').dotHex).toBe('hsl(234, 75%, 48%)')
  expect(getNameHashColor('Matematika').dotHex).toBe('hsl(324, 75%, 48%)')
  expect(getNameHashColor('  ').dotHex).toBe('#94A3B8')
  expect(getMapelColor('FISIKA ')).toEqual(getMapelColor('Fisika'))
})
