/*
 * Decides which rows of a comparison are shown. `passes` takes a filter once and returns a test
 * for single rows, fit to be handed to an array's `filter`. The options offered and the test use
 * the same codes: a status, an attribute, or one of two groups.
 */
import { mentions } from '@/core/search'

import { categoryLabels, rombelOf, tingkatGroupOf, type DapodikComparisonRow } from './rules'

/**
 * Starts on the rows that differ. An empty class or grade sets no limit.
 */
export const firstFilter = { category: 'DIFFERING', rombel: '', tingkat: '', search: '' }
export type RowFilter = typeof firstFilter

/** Groups of rows, then the attributes in which a student may differ. */
export const categoryOptions = Object.entries({
  DIFFERING: 'Semua Selisih Atribut',
  ALL: 'Semua Siswa',
  ...categoryLabels,
  nama: 'Beda Nama',
  nisn: 'Beda NISN',
  nis: 'Beda NIS',
  nik: 'Beda NIK',
  rombel: 'Beda Rombel',
  jenis_kelamin: 'Beda Jenis Kelamin',
  tanggal_lahir: 'Beda Tanggal Lahir',
  tempat_lahir: 'Beda Tempat Lahir',
}).map(([value, label]) => ({ value, label }))

/**
 * Undefined for a code that is not among the options.
 */
export const filterLabel = (category: string) => categoryOptions.find(({ value }) => value === category)?.label

/**
 * A row known to one side only passes `DIFFERING` even without listed differences, because its
 * status is not `MATCH`. An attribute such as `nisn` passes only rows with a difference in that
 * field; missing `diffs` count as none.
 */
const isIn = (category: string, { status, diffs = [] }: DapodikComparisonRow) =>
  ['ALL', status].includes(category) ||
  (category === 'DIFFERING' ? status !== 'MATCH' : diffs.some(({ field }) => field === category))

export const passes =
  ({ category, rombel, tingkat, search }: RowFilter) =>
  (row: DapodikComparisonRow) =>
    isIn(category, row) &&
    (!rombel || rombelOf(row) === rombel) &&
    (!tingkat || tingkatGroupOf(row) === tingkat) &&
    mentions(search, row.nama, row.kelvoraRaw?.nama_siswa, row.nisn, row.nis, row.nik)
