import { romanGrades } from '@/academic/rules'
import type { BankSoal } from '@/exams/rules'

type Grade = string | number | null | undefined

const plain = (grade: Grade) =>
  String(grade ?? '')
    .toUpperCase()
    .trim()

/** What is no grade stays as it is, in capitals: "SEMUA". */
export const toRomanTingkat = (grade: Grade) => romanGrades[Number(plain(grade)) - 1] ?? plain(grade)

/** 1 to 13, written either way. */
export const parseTingkatNumber = (grade: Grade) => romanGrades.indexOf(toRomanTingkat(grade)) + 1 || null

export const formatTingkatLabel = (grade: Grade) =>
  plain(grade) === 'SEMUA' ? 'Semua Kelas' : `Kelas ${toRomanTingkat(grade)}`

export const getBankTingkatNumber = (bank?: { tingkat_num?: Grade; tingkat?: Grade } | null) =>
  parseTingkatNumber(bank?.tingkat_num) ?? parseTingkatNumber(bank?.tingkat)

/** Whether a bank is written for all classes, and so for each grade. */
export const isForAllTingkat = (bank?: { tingkat?: Grade } | null) => plain(bank?.tingkat) === 'SEMUA'

type Graded = { tingkat?: Grade; nama_kelas?: string; nama_mapel?: string } | null

export const getRowTingkatNumber = (row?: { Kelas?: Graded; Mapel?: Graded } | null) =>
  parseTingkatNumber(row?.Kelas?.tingkat) ?? parseTingkatNumber(row?.Mapel?.tingkat)

/** A bank's grade, guessed from its subject or title where it names none. One for all classes has none. */
export function inferBankTingkat(bank?: Partial<BankSoal> | null): number | undefined {
  if (!bank || isForAllTingkat(bank)) return undefined
  const given = parseTingkatNumber(bank.tingkat) ?? (/^\d+$/.test(plain(bank.tingkat)) ? Number(bank.tingkat) : null)
  if (given) return given
  if (Number(bank.Mapel?.tingkat) > 0) return Number(bank.Mapel!.tingkat)
  const inTitle = parseTingkatNumber(/\b(?:Tingkat|Kelas)\s+(XII|XI|X|1[0-2])\b/i.exec(bank.judul ?? '')?.[1])
  if (inTitle) return inTitle
  const name = plain(bank.Mapel?.nama_mapel || bank.judul)
  if (/DDPK|DASAR/.test(name)) return 10
  return /MPP|KONSENTRASI|^KK /.test(name) ? 11 : undefined
}
