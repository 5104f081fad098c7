import { expect, test } from 'vitest'

import { getMapelColor, getMapelShortName, getNameHashColor, mapelNames, type Mapel } from './rules'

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

test('subjects of one name say their code or grade, others only their name', () => {
  const subject = { id: '', kelompok: '', jp_per_minggu: null }
  const all: Mapel[] = [
    { ...subject, nama_mapel: 'Matematika', kode_mapel: 'MTK10', tingkat: 10 },
    { ...subject, nama_mapel: 'Matematika', kode_mapel: '', tingkat: 11 },
    { ...subject, nama_mapel: 'Sejarah', kode_mapel: 'SEJ', tingkat: null },
  ]
  expect(all.map(mapelNames(all))).toEqual(['Matematika (MTK10)', 'Matematika (Kelas 11)', 'Sejarah'])
})
