/*
 * Pins down the whole path from pasted text to the changes a record receives: cleaning cells,
 * reading a paste, pairing its rows with students, and following a row. Most pairing tests start
 * from raw text through `compare`, so a change in the parser can break them as well. Students are
 * made up with only the fields that matching needs, and an empty string stands for a number the
 * record lacks.
 */
import { expect, test } from 'vitest'

import {
  changesToFollow,
  cleanIdCell,
  cleanTextCell,
  hasOthersNumber,
  matchExcelRowsToSiswa,
  nameMatchKey,
  parsePastedSiswaRows,
  stripLeadingZeros,
} from './rules'

// Pasted cells carry marks the eye misses, such as a byte order mark, no-break spaces and
// zero-width spaces. A lone dash counts as empty, while a number made only of zeros keeps them
// all.
test.each([
  [cleanIdCell, "\uFEFF''00 91\u00A023 ", '009123'],
  [cleanIdCell, ' - ', ''],
  [cleanTextCell, ' Siti \n Aminah\u200B', 'Siti Aminah'],
  [cleanTextCell, null, ''],
  [stripLeadingZeros, '0012', '12'],
  [stripLeadingZeros, '000', '000'],
  [nameMatchKey, 'M. Al-Fa’tih (Ali)', 'm al fa tih ali'],
])('%o makes %j into %j', (clean, text, cleaned) => expect(clean(text)).toBe(cleaned))

test.each([
  ['tabs win over commas', '1\t2\tAdi, Jr.', [['1', '2', 'Adi, Jr.']], { delimiter: 'TAB', headerDetected: false }],
  ['quotes keep a comma', '1,2,"Adi, ""Jr."""', [['1', '2', 'Adi, "Jr."']], { delimiter: 'COMMA' }],
  [
    'a header names the columns',
    'No;NISN;NIS;Nama Siswa\r\n\r\n1;22;11;Adi\r\n2;-;;',
    [['11', '22', 'Adi']],
    { delimiter: 'SEMICOLON', detectedOrder: 'NISN_NIS_NAMA', skippedNoColumn: true, skippedEmptyRows: 2 },
  ],
  ['gender is no NIS', 'Jenis Kelamin\tNISN\tNama\nL\t22\tAdi', [['', '22', 'Adi']], { detectedOrder: undefined }],
  [
    'a running number is skipped',
    '1.\t11\t22\tAdi\n2\t33\t44\tBudi',
    [
      ['11', '22', 'Adi'],
      ['33', '44', 'Budi'],
    ],
    { skippedNoColumn: true },
  ],
  [
    'unless one line is short',
    '1\t11\t22\tAdi\n2\t33\t44',
    [
      ['1', '11', '22'],
      ['2', '33', '44'],
    ],
    { skippedNoColumn: false },
  ],
  ['the national register’s heading', 'Nama\tNIPD\nAdi\t12', [['12', '', 'Adi']], { headerDetected: true }],
  ['nothing', ' \n', [], { skippedEmptyRows: 2 }],
])('a paste: %s', (_, text, rows, facts) => {
  const paste = parsePastedSiswaRows(text)
  // Compared as nis, nisn, nama whatever the order in the paste, so '22;11' under 'NISN;NIS' is
  // expected as '11', '22'.
  expect(paste.rows.map(({ nis, nisn, nama }) => [nis, nisn, nama])).toEqual(rows)
  expect(paste).toMatchObject(facts)
})

const student = (id: string, nis: string, nisn: string, nama_siswa: string) => ({ id, nis, nisn, nama_siswa })
/**
 * No order is passed on, so a line without a header reads NIS, NISN, name: two leading tabs mean a
 * name alone.
 */
const compare = (text: string, ...students: ReturnType<typeof student>[]) =>
  matchExcelRowsToSiswa(parsePastedSiswaRows(text).rows, students)

test('the surest sign pairs first, and what needs attention is listed first', () => {
  const { results, summary } = compare(
    ['\t\tADI', '12\t\tAdi', "\t\tMA'RUF AMIN", '\t91\tLain', '\t55\tEka', '\t55\tAsing'].join('\n'),
    student('a', '12', '', 'Adi'),
    student('b', '', '', 'Adi'),
    student('c', '', '', 'Maruf Amin'),
    student('d', '', '0091', 'Dewi'),
    student('e', '', '55', 'Eka'),
    student('z', '', '', 'Zaki'),
  )
  // The number in a key is the row's place counted from 0. Row 1 claims student a by NIS '12',
  // which leaves namesake b to row 0, although row 0 comes first. Differing pairs lead, then rows
  // and students left alone, then matches.
  expect(results.map(({ key, status, matchMethod }) => [key, status, matchMethod])).toEqual([
    ['pair-2-c', 'BEDA_DATA', 'SIMILARITY'],
    ['pair-3-d', 'BEDA_DATA', 'SIMILARITY'],
    ['excel-only-5', 'HANYA_DI_EXCEL', undefined],
    ['db-only-z', 'HANYA_DI_SISTEM', undefined],
    ['pair-0-b', 'COCOK', 'NAMA'],
    ['pair-1-a', 'COCOK', 'NIS'],
    ['pair-4-e', 'COCOK', 'NISN'],
  ])
  expect(results[1]).toMatchObject({ note: 'Angka NISN sama (beda nol di depan)', diffs: { leadingZeroNisn: true } })
  // 'ADI' against 'Adi' is marked as a difference in case, yet the pair still counts as matching.
  expect(results[4]?.diffs.caseOnlyNama).toBe(true)
  // NISN '55' is pasted twice: row 4 gets the student, row 5 stays unpaired, and the number is
  // reported once.
  expect(summary).toMatchObject({ cocok: 3, bedaData: 2, duplicateExcelNisn: ['55'] })
})

test('a number that neither of two namesakes has is given to none of them', () => {
  const both = [student('a', '1', '', 'Adi'), student('b', '2', '', 'Adi')]
  const pairs = (text: string) =>
    compare(text, ...both).results.flatMap(({ siswa, excelRow }) => (excelRow && siswa ? siswa.id : []))
  // NIS '3' is nobody's, and the name alone cannot choose between two Adis, so no pair is made.
  // Once '1' has claimed student a, only b is left and the name suffices.
  expect([pairs('3\t\tAdi'), pairs('3\t\tAdi\n1\t\tAdi').toSorted()]).toEqual([[], ['a', 'b']])
})

test('who has a classmate’s number does not get the name with it', () => {
  const { results } = compare(
    '1\t\tAni Lestari\n2\t\tBudi\n3\t\tM. Eka',
    student('a', '2', '', 'Ani Lestari'),
    student('b', '1', '', 'Budi'),
    student('c', '3', '', 'M Eka'),
  )
  // Ani and Budi carry each other's NIS, so each row pairs with the other student by number. 'M.
  // Eka' differs from the record only in punctuation and concerns no classmate.
  expect(results.map((one) => [one.siswa?.id, hasOthersNumber(one, results)])).toEqual([
    ['b', true],
    ['a', true],
    ['c', false],
  ])
})

test.each([
  [9, 'Kemiripan nama 82%'],
  [10, 'Tidak ditemukan di kelas terpilih pada sistem'],
])('names of 50 letters that differ in %i: %s', (slips, note) => {
  // Nine slips leave 41 of 50 letters, or 82%, which still pairs. Ten leave 80%, which does not,
  // so the boundary lies between the two.
  const { results } = compare(`\t\t${'b'.repeat(slips).padEnd(50, 'a')}`, student('a', '', '', 'a'.repeat(50)))
  expect(results[0]?.note).toBe(note)
})

test.each([
  ['7\t91100488\tAdi', {}],
  ['7\t91100499\tAdi', { nisn: '0091100499' }],
  ['8\t\tAdi', { nis: '8' }],
  ['7\t91100488\tAdi Putra', { nama_siswa: 'Adi Putra' }],
])('following %j changes %j', (line, changes) => {
  // '91100488' is filled up to '0091100488', which the record already has, so nothing changes. An
  // empty NISN cell never clears the stored one.
  expect(changesToFollow(compare(line, student('a', '7', '0091100488', 'Adi')).results[0]!)).toEqual(changes)
})

test.each([
  ['451\t\tAdi Putra', '0451', { nama_siswa: 'Adi Putra' }],
  ['0451\t\tAdi', '451', { nis: '0451' }],
])('following %j keeps the zeros in front of a NIS %s', (line, nis, changes) => {
  // '451' is shorter than the stored '0451' and counts as cut by the spreadsheet, so only the name
  // changes. The other way round the paste has the extra zero and wins.
  expect(changesToFollow(compare(line, student('a', nis, '', 'Adi')).results[0]!)).toEqual(changes)
})
