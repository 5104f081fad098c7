import type { PdfAttendance, PdfStudent } from './request'

export const nameOf = ({ nama, nama_siswa }: PdfAttendance) => nama || nama_siswa || '-'

export const isOf = (row: PdfAttendance, student: PdfStudent) => {
  const id = row.siswa_id ?? row.id
  return id != null && String(id) === String(student.id)
}
export const isNamesake = (row: PdfAttendance, student: PdfStudent) => student.nama_siswa === nameOf(row)

/** Two pupils may share a name: it counts only where nobody has the id. */
export const recapRowOf = (recap: PdfAttendance[], student: PdfStudent) =>
  recap.find((row) => isOf(row, student)) ?? recap.find((row) => isNamesake(row, student))
