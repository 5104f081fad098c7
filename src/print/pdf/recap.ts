import type { PdfAttendance, PdfStudent } from './request'

export const nameOf = ({ nama, nama_siswa }: PdfAttendance) => nama || nama_siswa || '-'

export const isOf = (row: PdfAttendance, student: PdfStudent) => {
  const id = row.siswa_id ?? row.id
  return id != null && String(id) === String(student.id)
}
/** Two pupils may share a name: it counts only for a row that names no pupil's id. */
export const isNamesake = (row: PdfAttendance, student: PdfStudent) =>
  row.siswa_id == null && student.nama_siswa === nameOf(row)

export const recapRowOf = (recap: PdfAttendance[], student: PdfStudent) =>
  recap.find((row) => isOf(row, student)) ?? recap.find((row) => isNamesake(row, student))
