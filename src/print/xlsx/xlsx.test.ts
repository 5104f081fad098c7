/*
 * Checks the spreadsheets by a round trip: each test builds a file through the public functions,
 * opens the result with the library's reader and compares values, styles and rules. Saved files
 * are picked up by catchDownloads, while the grade sheet is read straight from its Blob. Cell keys
 * such as `3,0` are row and column counted from 0, whereas ranges such as `B7:B3000` count rows
 * from 1.
 */
import { catchDownloads } from '@tests/files'
import { readXlsx } from 'hucre/xlsx'
import { expect, test } from 'vitest'

import { buildNilaiRaporImportWorkbook, downloadStyledImportTemplate } from './excel-advanced.utils'
import { downloadImportTemplate, exportToExcel, type ExportColumn } from './export.utils'

/**
 * Without readStyles the checks of fills and number formats would have nothing to compare.
 */
const open = async (file: Blob | undefined) =>
  (await readXlsx(new Uint8Array(await file!.arrayBuffer()), { readStyles: true })).sheets

type Siswa = { nama: string; nis?: string }
const columns: ExportColumn<Siswa>[] = [
  { header: 'Nama', accessor: ({ nama }) => nama, required: true },
  { header: 'Nomor Induk Siswa', accessor: ({ nis }) => nis },
]

test('an exported list keeps texts as texts', async () => {
  const downloads = catchDownloads()
  // Wrapped in a function because the empty list throws at once instead of returning a rejected
  // promise.
  expect(() => exportToExcel([], columns, 'Siswa')).toThrow('Tidak ada data untuk diekspor')
  await exportToExcel(
    [{ nama: '=HYPERLINK("http://jahat.test")', nis: '0012' }, { nama: '#REF!' }],
    columns,
    'Siswa',
    'SISWA',
  )

  expect(downloads.map(({ name }) => name)).toEqual(['Siswa.xlsx'])
  const [sheet] = await open(downloads[0]?.file)
  // The first width comes from the longest text: 31 characters, 0.3 more for each of its 9
  // capitals, plus 1, is 34.7 and rounds up to 35. The second comes from its heading, 17
  // characters plus 2. The missing number of the second student becomes an empty text.
  expect(sheet).toMatchObject({
    name: 'Laporan',
    rows: [
      ['SISWA', null],
      [null, null],
      ['Nama', 'Nomor Induk Siswa'],
      ['=HYPERLINK("http://jahat.test")', '0012'],
      ['#REF!', ''],
    ],
    merges: [{ startRow: 0, startCol: 0, endRow: 0, endCol: 1 }],
    columns: [{ width: 35 }, { width: 19 }],
  })
  expect(sheet?.cells?.get('3,0')?.formula).toBeUndefined()
  // Rich text keeps the library from writing this value as an error.
  expect(sheet?.cells?.get('4,0')?.type).toBe('richText')
})

test('a plain template marks what must be filled', async () => {
  const downloads = catchDownloads()
  await downloadImportTemplate(columns, [{ nama: 'Ujang' }], 'Template')
  const [sheet] = await open(downloads[0]?.file)
  expect(sheet?.rows).toEqual([
    ['Nama', 'Nomor Induk Siswa'],
    ['Ujang', ''],
  ])
  // Gold for the required column, dark for the other; the alpha part of the colours is dropped
  // when written.
  const fills = ['0,0', '0,1'].map((place) => sheet?.cells?.get(place)?.style?.fill)
  expect(fills).toMatchObject([{ fgColor: { rgb: 'FFD700' } }, { fgColor: { rgb: '0F172A' } }])
})

test('a styled template offers its lists on every row that can be filled in', async () => {
  const downloads = catchDownloads()
  await downloadStyledImportTemplate(
    [
      { header: 'Nama', key: 'nama', required: true },
      { header: 'Kelas', key: 'kelas', dropdown: { refKey: 'kelas' } },
      { header: 'Jurusan', key: 'jurusan', dropdown: { refKey: 'jurusan' } },
      { header: 'Agama', key: 'agama', dropdown: { refKey: 'agama' } },
    ],
    {
      fileName: 'Impor.xlsx',
      instructions: ['Satu', 'Dua', 'Tiga', 'Empat'],
      referenceData: { jurusan: [], kelas: Array.from({ length: 12 }, (_, number) => `X TE ${number + 1}`) },
    },
  )
  expect(downloads[0]?.name).toBe('Impor.xlsx')
  const [input, references] = await open(downloads[0]?.file)
  // Index 5, after four instructions and a blank row.
  expect(input?.rows[5]).toEqual(['NAMA', 'KELAS', 'JURUSAN', 'AGAMA'])
  expect(input?.freezePane).toEqual({ rows: 6 })
  // Row index 2999 is row 3000 in Excel, the last prepared one; the next line makes sure that
  // nothing follows it.
  expect(input?.cells?.get('2999,3')?.style?.numFmt).toBe('@')
  expect(input?.cells?.has('3000,0')).toBe(false)
  // Neither a list that is missing nor an empty one may lock its column.
  expect(input?.dataValidations).toMatchObject([{ range: 'B7:B3000', formula1: "'REFERENSI'!$B$2:$B$13" }])
  expect(references).toMatchObject({ name: 'REFERENSI', hidden: true })
  // The lists stand in the order of referenceData, not of the form's columns, and the empty one
  // still keeps its heading.
  expect(references?.rows.slice(0, 2)).toEqual([
    ['JURUSAN', 'KELAS'],
    [null, 'X TE 1'],
  ])
})

test('a grade sheet keeps the leading zeros of student numbers', async () => {
  const file = await buildNilaiRaporImportWorkbook({
    nama_mapel: 'Matematika',
    nama_kelas: 'X TE 1',
    tahun_pelajaran: '2026/2027',
    semester: 'Ganjil',
    students: [{ nis: '0012', nama: 'Ujang' }],
  })
  const [sheet] = await open(file)
  expect(sheet?.rows[0]?.[0]).toBe('FORMAT IMPOR NILAI RAPOR — MATEMATIKA (X TE 1)')
  // Index 4 is the first student's row, below heading, period, blank row and column headings.
  expect(sheet?.rows[4]?.slice(0, 3)).toEqual([1, '0012', 'Ujang'])
  expect(sheet?.cells?.get('4,1')?.style?.numFmt).toBe('@')
})
