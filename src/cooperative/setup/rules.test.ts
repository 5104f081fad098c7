/*
 * Checks the setup rules as plain functions, with small hand-made members, rows and accounts. The
 * cases follow the wizard: the cut-off date, the opening balances, reading a CSV file, and then
 * which lines are sent, what they would empty and which numbers they get.
 */
import { expect, test } from 'vitest'

import type { CoopAccount } from '@/cooperative/accounting/rules'

import {
  blankSubledgerRow,
  emptiedBy,
  linesToImport,
  onNormalSides,
  openingRows,
  proposedCutoff,
  readSubledgerCsv,
  rowOfMember,
  SUBLEDGER_TEMPLATE,
  withAmount,
  unclearName,
  withLines,
  withNumbers,
  withTyped,
} from './rules'

// Starting from 1 January makes the step back cross the year as well as the month.
test('a migration within the year proposes the end of the month before', () => {
  expect(proposedCutoff('MIGRATION_MID_YEAR', '2026-01-01')).toBe('2025-12-31')
})

test('opening amounts stand on one side, and stay with their codes when the chart is made anew', () => {
  const chart = (id: string) =>
    [{ id, code: '1520', name: 'Akumulasi', type: 'ASSET', isHeader: false }] as CoopAccount[]
  const credited = withAmount({}, '1520', 'credit', 50)
  // A negative amount is stored as 0 and leaves the other side alone. Only an amount above 0, as
  // in the next call, clears the opposite side.
  expect(withAmount(credited, '1520', 'debit', -3)).toEqual(credited)
  const rows = openingRows(chart('baru'), withAmount(credited, '1520', 'debit', 100))
  expect(rows).toMatchObject([{ account: { id: 'baru' }, debit: 100, credit: 0 }])
  // This asset account is expected to have credit as its normal side, so the debit of 100 is
  // dropped and both sides are 0.
  expect(onNormalSides(rows)).toEqual({ 1520: { debit: 0, credit: 0 } })
})

test('a filled template is read back, and a bad line is named', () => {
  const read = (line: string) => readSubledgerCsv(`${SUBLEDGER_TEMPLATE}\r\n${line}\n`)
  expect(read('007,"Ani, S.Pd.",,5,,,,,').at(-1)).toMatchObject({ nik: '007', nama: 'Ani, S.Pd.', simpanan_pokok: '5' })
  expect(read('-,Ani,,5,,,,,').at(-1)).toMatchObject({ nik: '', nama: 'Ani' })
  expect(read('007,Ani,,100.000,,,,,')).toMatch('Baris 4: simpanan_pokok')
  // The comma in the unquoted name makes ten cells for nine columns.
  expect(read('007,Ani, S.Pd.,,5,,,,,')).toMatch('Baris 4')
})

test('a pulled member is not sent without an amount, and what a line leaves out is named before it goes', () => {
  const saved = { simpanan_pokok: 50_000, simpanan_wajib: 20_000, simpanan_sukarela: 0 }
  const members = ['Ani', 'Budi'].map((name) => {
    return { id: name, memberNo: name, identityNo: name, name, phone: '', type: 'GENERAL', saved }
  })
  const [ani, budi] = members.map(rowOfMember)
  const newcomer = { ...blankSubledgerRow, nama: 'Citra' }
  const rows = [ani!, { ...budi!, simpanan_wajib: '70000' }, newcomer]
  // Ani is registered and has no amount, so only Budi and the unregistered Citra are sent.
  expect(linesToImport(rows, members)).toEqual(rows.slice(1))
  const emptied = { ...ani!, simpanan_pokok: 0 }
  expect(linesToImport([emptied], members)).toEqual([emptied])
  const loans = [{ memberId: 'Budi', amount: 3_000_000 }]
  // Budi's simpanan_wajib is given as 70000 and his simpanan_sukarela was 0 already, so neither is
  // lost. The other savings amount and the loan are absent from his line.
  expect(emptiedBy(rows, members, loans)).toEqual([
    {
      name: 'Budi',
      lost: [
        ['simpanan_pokok', 50_000],
        ['pinjaman_pokok_berjalan', 3_000_000],
      ],
    },
  ])
})

test('a corrected file takes the place of the first, and nobody gets a number that another has', () => {
  const line = (nama: string) => ({ ...blankSubledgerRow, nama, simpanan_wajib: '5' })
  const saved = { simpanan_pokok: 0, simpanan_wajib: 5, simpanan_sukarela: 0 }
  const members = ['Ani', 'Budi', 'Siti', 'Siti'].map((name, place) => {
    const [id, memberNo, identityNo] = [`${place}`, `MBR-000${place + 1}`, `ID-${place + 1}`]
    return { id, memberNo, identityNo, name, phone: '', type: '', saved }
  })
  // "ani" replaces "Ani", as case is ignored, and Budi stays in front of the lines that were read.
  const table = withLines(
    ['Ani', 'Budi'].map((nama) => line(nama)),
    ['Citra', 'ani', 'Dedi', 'Eka'].map((nama) => line(nama)),
  )
  // Citra stands second, but MBR-0002 is Budi's, so she gets the first number after the table's
  // five places, MBR-0006. Dedi's MBR-0004 is taken too, which leads to MBR-0007. Eka's MBR-0005
  // is free, so the row stays without a number and gets that one when it is sent.
  expect(withNumbers(table, members).map(({ nama, nik }) => [nama, nik])).toEqual([
    ['Budi', 'MBR-0002'],
    ['Citra', 'MBR-0006'],
    ['ani', 'MBR-0001'],
    ['Dedi', 'MBR-0007'],
    ['Eka', ''], // the fifth line
  ])
  // Two are called so.
  expect([unclearName(table, members), unclearName([line('Siti')], members)]).toEqual([undefined, 'Siti'])
  // With two members of that name, typing it must not pick one of them.
  expect(withTyped(blankSubledgerRow, 'nama', 'Siti', members).nik).toBe('')
})
