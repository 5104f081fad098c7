import { firstOf } from '@/core/format'
import { placeCells } from '@/grades/entry/rules'

import { columnNamed } from './headings'
import type { ABSENCES, NilaiPkl, TypedScore } from './rules'

export type NumberField = TypedScore | (typeof ABSENCES)[number]['field']
export type NumberColumn = { field: NumberField; title: string; short?: string }

type Sheet = {
  columns: readonly NumberColumn[]
  /** With what has been typed. */
  rows: NilaiPkl[]
  /** How many the earlier pages have. A long block goes on over the next ones. */
  before: number
}

const student = ({ siswa_pkl_id, nis, nama_siswa }: NilaiPkl) => ({ siswa_id: siswa_pkl_id, nis, nama: nama_siswa })

/** What a block from a spreadsheet sets, and what the user must know of it. */
export function readPaste(block: string[][], start: { row: number; column: number }, { columns, rows, before }: Sheet) {
  const { edits, warnings } = placeCells<NumberField>(block, start, {
    students: rows.map(student),
    shown: rows.slice(before).map(student),
    columns: columns.map(({ field }) => field),
    columnOf: (heading) => columnNamed(heading, columns, block)?.field,
    // `85,00`
    valueOf: (text) => (/^[\d.,]*$/.test(text) ? text.replace(/^(\d+)[.,]0+$/, '$1') : undefined),
  })
  const filled = edits.filter(({ value }) => value)
  // A list from the office is blank where a supervisor has filled in the scores already.
  const isKept = (row: NilaiPkl) =>
    edits.some(({ row: id, column, value }) => id === row.siswa_pkl_id && !value && row[column])
  const kept = rows.filter(isKept).map(({ nama_siswa }) => nama_siswa)
  if (kept.length) warnings.push(`Sel kosong tidak menghapus nilai yang sudah ada: ${firstOf(kept)}.`)
  const [first = []] = block
  if (
    filled.length &&
    first.some((cell) => /\p{L}/u.test(cell)) &&
    !first.some((cell) => columnNamed(cell, columns, block))
  )
    warnings.push('Data tanpa baris judul: nilai ditempel menurut urutan kolom. Periksa sebelum menyimpan.')
  if (!filled.length && !warnings.length)
    warnings.push('Tidak ada yang ditempel: data yang disalin tidak berisi angka.')
  return { edits: filled, warnings }
}
