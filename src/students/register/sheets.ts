/*
 * Turns a list of students into the sheets, file name and counts of an Excel export.
 * registerWorkbook splits the list by isAtSchool, and each part is laid out by the one table of
 * columns, which holds header, width and value together. Nothing is saved here; the caller writes
 * the file.
 */
import { formatTanggal } from '@/core/dates'
import { fileWord } from '@/core/fileNames'
import { getTenantToday } from '@/core/time'
import type { WorkbookSheet } from '@/print/xlsx/workbook'
import { isAtSchool, type Siswa } from '@/students/rules'

type Column = [header: string, width: number, value: (siswa: Siswa, place: number) => string | number | null]

/**
 * The order here is the order in the sheet. An empty NIS, name, sex or status yields null, other
 * gaps a dash. Height and weight use ?? instead of ||, so that a recorded 0 is not taken for a
 * gap.
 */
const columns: Column[] = [
  ['No', 6, (_, place) => place + 1],
  ['NIS', 15, ({ nis }) => nis || null],
  ['NISN', 15, ({ nisn }) => nisn || '-'],
  ['NIK', 20, ({ nik }) => nik || '-'],
  ['Nama Lengkap', 30, ({ nama_siswa }) => nama_siswa || null],
  ['JK', 6, ({ jenis_kelamin }) => jenis_kelamin || null],
  ['Kelas', 15, ({ Kelas }) => Kelas?.nama_kelas || '-'],
  ['Tinggi (cm)', 12, ({ tinggi_badan }) => tinggi_badan ?? '-'],
  ['Berat (kg)', 11, ({ berat_badan }) => berat_badan ?? '-'],
  ['Tempat Lahir', 20, ({ tempat_lahir }) => tempat_lahir || '-'],
  ['Tanggal Lahir', 15, ({ tanggal_lahir }) => tanggal_lahir || '-'],
  ['Alamat Lengkap', 40, ({ alamat }) => alamat || '-'],
  ['No HP Siswa', 16, ({ no_hp }) => no_hp || '-'],
  ['Sekolah Asal', 25, ({ sekolah_asal }) => sekolah_asal || '-'],
  ['Nama Ayah', 25, ({ nama_ayah }) => nama_ayah || '-'],
  ['Nama Ibu', 25, ({ nama_ibu }) => nama_ibu || '-'],
  ['Nama Wali', 25, ({ nama_wali }) => nama_wali || '-'],
  ['No RFID', 16, ({ no_rfid }) => no_rfid || '-'],
  ['Status', 10, ({ status }) => status || null],
]

/** Those at school on one sheet, former students on another; a sheet without anybody is left out. */
export function registerWorkbook(students: Siswa[], major = '') {
  const base = `DATA MASTER PESERTA DIDIK — ${major ? `JURUSAN ${major.toUpperCase()}` : 'SELURUH SEKOLAH'}`
  // Title, blank row and headers make up the three rows that frozenRows and headRow count; another
  // row above the students must change both. The place restarts with each sheet, so both number
  // from 1.
  const sheetOf = (name: string, heading: string, rows: Siswa[]): WorkbookSheet => ({
    name,
    columns: columns.map(([, width]) => ({ width })),
    frozenRows: 3,
    headRow: 3,
    rows: [
      { values: [`${base} — ${heading} | Diekspor: ${formatTanggal(new Date())}`], style: { bold: true } },
      { values: [] },
      { values: columns.map(([header]) => header), style: { bold: true } },
      ...rows.map((siswa, place) => ({ values: columns.map(([, , value]) => value(siswa, place)) })),
    ],
  })
  const active = students.filter(isAtSchool)
  // The exact opposite of the test above, so each student lands on one sheet and none on both.
  const former = students.filter((siswa) => !isAtSchool(siswa))
  return {
    sheets: [
      ...(active.length ? [sheetOf('Siswa Aktif', 'SISWA AKTIF', active)] : []),
      ...(former.length ? [sheetOf('Alumni & Lulus', 'ALUMNI / LULUS', former)] : []),
    ],
    fileName: `Laporan_Siswa_${fileWord(major)}_${getTenantToday().replaceAll('-', '')}.xlsx`,
    active: active.length,
    former: former.length,
  }
}
