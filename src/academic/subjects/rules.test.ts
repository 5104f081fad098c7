/*
 * Checks how subject names are shortened, told apart and coloured, mostly with names that come
 * close to a wrong rule.
 */
import { expect, test } from 'vitest'

import {
  cellNamesAmong,
  getMapelCellName,
  getMapelColor,
  getMapelShortName,
  getNameHashColor,
  mapelNames,
  type Mapel,
} from './rules'

// 'Tata Boga Dasar 1' has 17 characters, one over the limit, and is cut to two words; 'Tata Boga
// Utama' has 15 and stays. A single long word keeps 15 letters and gets dots.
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

// 'Praktik' contains 'tik', but not at the start of a word, so it is not taken for TIK.
test.each([
  ['Ilmu Pengetahuan Alam', 'IPA'],
  ['Ilmu Pengetahuan Sosial', 'IPS'],
  ['Projek Ilmu Pengetahuan Alam dan Sosial', 'IPAS'],
  ['Pendidikan Agama Kristen dan Budi Pekerti', 'PA KRISTEN'],
  ['Pendidikan Agama dan Budi Pekerti', 'PAI'],
  ['Praktik Kerja Lapangan', 'Praktik Kerja'],
  ['TIK', 'INFORMATIKA'],
  ['Sejarah Indonesia', 'SEJARAH'],
  ['Pengolahan dan Penyajian Makanan Indonesia', 'Pengolahan Penyajian'],
  ['Bhs. Indonesia', 'B. INDONESIA'],
])('the timetable does not take %j for another subject', (name, short) => {
  expect(getMapelCellName(name)).toBe(short)
})

// The names are doubled to show that a repeated name does not clash with itself. Both trades would
// shorten to 'Teknik Pemesinan'; `slice(3)` looks at the second round.
test('where two subjects of a sheet would share a short name, both are written out', () => {
  const names = ['Teknik Pemesinan Bubut', 'Teknik Pemesinan Frais', 'Bahasa Indonesia']
  expect([...names, ...names].map(cellNamesAmong([...names, ...names])).slice(3)).toEqual([
    ...names.slice(0, 2),
    'B. INDONESIA',
  ])
})

// 'abc' gives the hash 96354, and 96354 % 360 is 234. A blank name gets the fixed grey.
test('names keep their colour, also where the number behind it outgrows 32 bits', () => {
  expect(getNameHashColor('abc').dotHex).toBe('hsl(234, 75%, 48%)')
  expect(getNameHashColor('Matematika').dotHex).toBe('hsl(324, 75%, 48%)')
  expect(getNameHashColor('  ').dotHex).toBe('#94A3B8')
  expect(getMapelColor('FISIKA ')).toEqual(getMapelColor('Fisika'))
})

// The code comes before the grade; Sejarah has a code but stands alone, so it is not added.
test('subjects of one name say their code or grade, others only their name', () => {
  const subject = { id: '', kelompok: '', jp_per_minggu: null }
  const all: Mapel[] = [
    { ...subject, nama_mapel: 'Matematika', kode_mapel: 'MTK10', tingkat: 10 },
    { ...subject, nama_mapel: 'Matematika', kode_mapel: '', tingkat: 11 },
    { ...subject, nama_mapel: 'Sejarah', kode_mapel: 'SEJ', tingkat: null },
  ]
  expect(all.map(mapelNames(all))).toEqual(['Matematika (MTK10)', 'Matematika (Kelas 11)', 'Sejarah'])
})
