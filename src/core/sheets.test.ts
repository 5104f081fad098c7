import { writeXlsx, type WriteSheet } from 'hucre/xlsx'
import { expect, test } from 'vitest'

import { readSheet, sheetRecords, sheetText } from './sheets'

const workbook = async (...sheets: WriteSheet[]) => new Blob([new Uint8Array(await writeXlsx({ sheets }))])

test('reads what the first visible sheet shows, however far down it is formatted', async () => {
  const file = await workbook(
    { name: 'REFERENSI', rows: [['Jurusan']], hidden: true },
    {
      name: 'Siswa',
      rows: [['PETUNJUK: Isi semua kolom'], [], ['Nama', ' NIS ', 'Lahir', 'Jumlah', 'NIK', '']],
      cells: new Map([
        ['3,0', { richText: [{ text: 'Raden ' }, { text: 'Ajeng', font: { bold: true } }], value: 'Raden Ajeng' }],
        ['3,1', { value: '00123' }],
        ['3,2', { value: new Date('2009-12-05') }],
        ['3,3', { formula: '1+2', formulaResult: 3 }],
        ['3,4', { value: 3201234567890123 }],
        ['3,5', { value: 'Kolom tanpa judul' }],
        ['5,0', { value: 'Ujang' }],
        ['25000,0', { value: null, style: { font: { bold: true } } }],
      ]),
    },
    { name: 'Petunjuk', rows: [['Halo']] },
  )
  const { name, names, rows } = await readSheet(file)
  expect({ name, names, rows: rows.length }).toEqual({ name: 'Siswa', names: ['Siswa', 'Petunjuk'], rows: 6 })
  const [first, second, ...others] = sheetRecords(rows, 'nis')
  expect(first).toEqual({
    Nama: 'Raden Ajeng',
    NIS: '00123',
    Lahir: new Date('2009-12-05'),
    Jumlah: 3,
    NIK: 3201234567890123,
  })
  expect([sheetText(first?.Lahir), sheetText(first?.NIK)]).toEqual(['2009-12-05', '3201234567890123'])
  expect([second, others]).toEqual([{ Nama: 'Ujang' }, []])

  expect((await readSheet(file, (all) => all.find((one) => one.startsWith('Pet')))).rows).toEqual([['Halo']])
})

test('refuses what it would read wrongly', async () => {
  const long = await workbook({ name: 'Siswa', rows: Array.from({ length: 20_001 }, () => ['x']) })
  await expect(readSheet(long)).rejects.toThrow('lebih dari 20.000 baris')
  await expect(readSheet(new Blob(['nama;nis']))).rejects.toThrow('tidak dapat dibaca')
})
