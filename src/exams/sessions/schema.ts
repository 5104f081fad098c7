// Apart from the other rules, so that only the form brings the validator along.
import { z } from 'zod'

/**
 * The message answers for a missing value as well as for a short one. Nothing is trimmed, so three
 * spaces pass as a name here.
 */
const text = (least: number, message: string) => z.string(message).min(least, message)
/**
 * Wants a number, so the form's text goes through `sessionFieldsOf` first. Text that is no number
 * arrives as NaN and gets `message`.
 */
const minutes = (least: number, message: string) =>
  z.number(message).int('Menit harus bilangan bulat').min(least, message)

export const jadwalUjianSchema = z.object({
  bank_soal_id: text(1, 'Bank soal wajib dipilih'),
  nama_sesi: text(3, 'Nama sesi minimal 3 karakter'),
  tanggal_mulai: text(1, 'Tanggal mulai wajib diisi'),
  tanggal_selesai: text(1, 'Tanggal selesai wajib diisi'),
  durasi_menit: minutes(10, 'Durasi minimal 10 menit'),
  toleransi_terlambat_menit: minutes(0, 'Toleransi keterlambatan minimal 0 menit'),
})

export const jadwalUjianMultiKelasSchema = jadwalUjianSchema.extend({
  tahun_pelajaran_id: text(1, 'Tahun pelajaran aktif tidak ditemukan'),
  semester_id: text(1, 'Semester aktif tidak ditemukan'),
  target_kelas_ids: z.array(z.string()).min(1, 'Pilih minimal satu kelas target ujian'),
})
