/*
 * Turns workbooks into rows and rows into records, and checks both steps. The tests on content
 * pass a Blob to readSheet and hand its rows to sheetRecords, with withMergedCells in between
 * where cells are merged. Their files are built in memory, except for one sample that is read by a
 * path relative to the working directory. The remaining tests expect readSheet to reject, and
 * compare part of the message.
 */
import { readFileSync } from 'node:fs'

import { utils, write } from '@e965/xlsx'
import { zipSync } from 'fflate'
import { writeXlsx, type WriteSheet } from 'hucre/xlsx'
import { expect, test } from 'vitest'

import { readSheet, sheetRecords, sheetText, withMergedCells } from './sheets'

const workbook = async (...sheets: WriteSheet[]) => new Blob([new Uint8Array(await writeXlsx({ sheets }))])

// Cell keys are row and column counted from zero. The three entries of `rows` take 0 to 2, so
// '3,0' is the first cell below the heads.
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
  // Ujang at index 5 makes six rows. The empty cell at 25000 has only a style and must not stretch
  // the sheet, and the hidden sheet is missing from the names.
  expect({ name, names, rows: rows.length }).toEqual({ name: 'Siswa', names: ['Siswa', 'Petunjuk'], rows: 6 })
  // Searching for 'nis' finds ' NIS ', and the key comes out without its spaces. The value under
  // the blank head is dropped, and so is the empty row before Ujang.
  const [first, second, ...others] = sheetRecords(rows, 'nis').records
  expect(first).toEqual({
    Nama: 'Raden Ajeng',
    NIS: '00123',
    Lahir: new Date('2009-12-05'),
    Jumlah: 3,
    NIK: 3201234567890123,
  })
  // Sixteen digits starting with 32 are still below 2^53, about 9.007e15, so this number is exact
  // and its row is kept.
  expect([sheetText(first?.Lahir), sheetText(first?.NIK)]).toEqual(['2009-12-05', '3201234567890123'])
  expect([second, others]).toEqual([{ Nama: 'Ujang' }, []])

  // A pick function decides by name and takes the place of the default, the first visible sheet.
  expect((await readSheet(file, (all) => all.find((one) => one.startsWith('Pet')))).rows).toEqual([['Halo']])
})

/**
 * The number formats matter here: 81117340 under ten zeros shows as 0081117340, and 0.3125 of a
 * day is 7.5 hours, shown as 07:30.
 */
const teachers: WriteSheet = {
  name: 'Input Data',
  rows: [
    ['• Isi semua kolom'],
    [],
    ['Nama Lengkap', 'NIP', 'No. HP', 'Lahir', 'Jam', 'Email', 'JK (L/P)', 'Status Kepegawaian'],
  ],
  cells: new Map([
    ['3,0', { value: 'Laras Wening' }],
    ['3,1', { value: '198501012010011003' }],
    ['3,2', { value: 81117340, style: { numFmt: '0000000000' } }],
    ['3,3', { value: new Date('1985-01-01'), style: { numFmt: 'dd/mm/yyyy' } }],
    ['3,4', { value: 0.3125, style: { numFmt: 'hh:mm' } }],
    ['5,0', { value: 'Ujang' }],
    ['5,1', { value: Number('198501012010011000') }],
  ]),
}

test.each([
  ['xlsx', () => workbook({ name: 'REFERENSI', rows: [['JURUSAN']], hidden: true }, teachers)],
  // The same workbook, saved by LibreOffice.
  ['xls', () => new Blob([new Uint8Array(readFileSync('tests/samples/guru.xls'))])],
])('in an %s file zeros that are shown stay, and a rounded number costs its row', async (_, file) => {
  const { rows, names } = await readSheet(await file())
  const { records, refused } = sheetRecords(rows, 'nip')
  expect(names).toEqual(['Input Data'])
  // Three heads have nothing below them. Blank cells are left out of a record, so five values
  // remain, in the order of the columns.
  expect(records.map((record) => Object.values(record).map(sheetText))).toEqual([
    ['Laras Wening', '198501012010011003', '0081117340', '1985-01-01', '07:30'],
  ])
  // Eighteen digits stored as a number exceed what a double holds exactly, so Ujang is refused.
  // His index is 5, and the row number counts from one as in the file.
  expect(refused).toEqual([{ row: 6, message: expect.stringContaining('"NIP" telah dibulatkan') }])
})

test.each(['xlsx', 'xls'] as const)('in an %s file merged cells hold for each of their rows', async (bookType) => {
  const sheet = utils.aoa_to_sheet([
    ['Plotting'],
    ['Nama', 'Tempat', 'Alamat'],
    [null, '(DUDI)'],
    ['Eka', 'PT Maju'],
    ['Adi'],
    ['Budi', 'CV Dua', 'Jl. Merdeka'],
    [null, null, 'Bandung'],
  ])
  // A2:A3 repeats the head beside '(DUDI)', which lets that row be skipped as a second row of
  // heads. B4:B5 gives Adi the place of Eka. A6:A7 merges a person, so row 7 is a further line of
  // Budi and gets neither his name nor his place.
  sheet['!merges'] = ['A1:B1', 'A2:A3', 'B4:B5', 'A6:A7', 'B6:B7'].map((range) => utils.decode_range(range))
  const file = new Blob([write({ SheetNames: ['PKL'], Sheets: { PKL: sheet } }, { type: 'array', bookType })])
  const { records } = sheetRecords(withMergedCells(await readSheet(file), 'nama'), 'nama')
  expect(records).toEqual([
    { Nama: 'Eka', Tempat: 'PT Maju' },
    { Nama: 'Adi', Tempat: 'PT Maju' },
    { Nama: 'Budi', Tempat: 'CV Dua', Alamat: 'Jl. Merdeka' },
    // His second line is not another Budi.
    { Alamat: 'Bandung' },
  ])
})

test('a small file that unpacks to a huge one is refused, also when it keeps its size to itself', async () => {
  // Sixty million zero bytes compress to very little, so the size of the upload itself gives no
  // hint.
  const file = zipSync({ 'xl/sharedStrings.xml': new Uint8Array(60_000_000) }, { level: 1 })
  await expect(readSheet(new Blob([file]))).rejects.toThrow('terlalu besar')
  const view = new DataView(file.buffer)
  // The end record of a ZIP without a comment is 22 bytes long and holds the directory's offset at
  // byte 16, hence length minus 6. Byte 24 of a directory entry is the unpacked size. With 0
  // written there, the refusal has to come from something other than that declared size.
  const directory = view.getUint32(file.length - 6, true)
  view.setUint32(directory + 24, 0)
  await expect(readSheet(new Blob([file]))).rejects.toThrow('terlalu besar')
})

test('refuses what it would read wrongly', async () => {
  // One row more than the 20,000 that the message names.
  const long = await workbook({ name: 'Siswa', rows: Array.from({ length: 20_001 }, () => ['x']) })
  await expect(readSheet(long)).rejects.toThrow('lebih dari 20.000 baris')
  await expect(readSheet(new Blob(['nama;nis']))).rejects.toThrow('tidak dapat dibaca')
})

test('a file that was corrected since it was chosen has to be chosen anew', async () => {
  // It has to be a File: for a plain Blob, readSheet passes the read error on unchanged instead of
  // asking for a new choice.
  const file = new File([''], 'plotting.xlsx')
  // So a browser answers for a file that was saved meanwhile.
  Object.assign(file, { arrayBuffer: () => Promise.reject(new DOMException('', 'NotReadableError')) })
  await expect(readSheet(file)).rejects.toThrow('Pilih berkasnya sekali lagi')
})
