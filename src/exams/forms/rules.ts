// Apart from the other rules, so that only the forms bring the validator along.
import { z } from 'zod'

/**
 * One message serves both a value that is no string and one that is too short. Spaces count as
 * characters.
 */
const text = (least: number, message: string) => z.string(message).min(least, message)
/**
 * Takes numbers only: a field's text must be converted before it is checked, or it fails with the
 * same message as too small a value.
 */
const minutes = (least: number, message: string) =>
  z.number(message).int('Menit harus bilangan bulat').min(least, message)

/**
 * Kept apart so that its shape can be spread into the full form below, and both check subject and
 * grade alike.
 */
export const bankSoalTargetSchema = z.object({
  mapel_id: text(1, 'Mata pelajaran wajib dipilih'),
  tingkat: text(1, 'Tingkat kelas sasaran wajib dipilih (X, XI, atau XII)'),
})

/**
 * The limit of 50 characters leaves room for the codes of generateBankSoalCode, which have 47 at
 * most.
 */
export const bankSoalFormSchema = z.object({
  kode_bank: text(2, 'Kode bank soal minimal 2 karakter').max(50, 'Kode bank soal maksimal 50 karakter'),
  judul: text(3, 'Judul bank soal minimal 3 karakter').max(200, 'Judul bank soal maksimal 200 karakter'),
  guru_id: text(1, 'Guru pembuat/penyusun soal wajib dipilih'),
  ...bankSoalTargetSchema.shape,
  jurusan: z.string().nullish(),
  alokasi_menit: minutes(10, 'Alokasi durasi minimal 10 menit').max(300, 'Alokasi durasi maksimal 300 menit'),
})

export const jadwalUjianSchema = z.object({
  bank_soal_id: text(1, 'Bank soal wajib dipilih'),
  nama_sesi: text(3, 'Nama sesi minimal 3 karakter'),
  tanggal_mulai: text(1, 'Tanggal mulai wajib diisi'),
  tanggal_selesai: text(1, 'Tanggal selesai wajib diisi'),
  durasi_menit: minutes(10, 'Durasi minimal 10 menit'),
  toleransi_terlambat_menit: minutes(0, 'Toleransi keterlambatan minimal 0 menit'),
})

/**
 * Adds to the rules of a single session, so a change there also applies here.
 */
export const jadwalUjianMultiKelasSchema = jadwalUjianSchema.extend({
  tahun_pelajaran_id: text(1, 'Tahun pelajaran aktif tidak ditemukan'),
  semester_id: text(1, 'Semester aktif tidak ditemukan'),
  target_kelas_ids: z.array(z.string()).min(1, 'Pilih minimal satu kelas target ujian'),
})
