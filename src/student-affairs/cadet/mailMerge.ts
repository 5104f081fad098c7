/*
 * Writes the mail merge records to a workbook with one sheet.
 */
import { saveWorkbook } from '@/print/xlsx/saveWorkbook'

import type { KetarunaanMailMergeRecord } from './papers'

type Field = keyof KetarunaanMailMergeRecord

/**
 * Null and undefined become an empty cell, while a score of 0 stays 0.
 */
const cellOf = (value: unknown) =>
  typeof value === 'boolean' ? (value ? 'Ya' : 'Tidak') : ((value ?? '') as string | number)

/** A word processor takes the first row for the names of the fields, so nothing stands above it. */
export function exportKetarunaanMailMerge(records: KetarunaanMailMergeRecord[], fileName: string) {
  // Gathers the fields of all records, so one that the first record lacks still gets its column.
  const fields = [...new Set(records.flatMap((record) => Object.keys(record)))] as Field[]
  const rows = records.map((record) => ({ values: fields.map((field) => cellOf(record[field])) }))
  // The longest text plus 2, at most 50: a longest text of 8 characters gives 10.
  const columns = fields.map((field, place) => ({
    width: Math.min(50, 2 + Math.max(field.length, ...rows.map(({ values }) => String(values[place]).length))),
  }))
  const head = { values: fields, style: { bold: true } }
  return saveWorkbook([{ name: 'Data Mail Merge', columns, rows: [head, ...rows], frozenRows: 1 }], fileName)
}
