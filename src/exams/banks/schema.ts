// Apart from the other rules, so that only the form brings the validator along.
import { z } from 'zod'

/**
 * One message serves both a missing value and one that is too short. Spaces count towards the
 * length, so callers trim first.
 */
const text = (least: number, message: string) => z.string(message).min(least, message)
/**
 * An input that converts to NaN gets the same message as too few minutes; only fractions have
 * their own.
 */
const minutes = (least: number, message: string) =>
  z.number(message).int('Menit harus bilangan bulat').min(least, message)

/**
 * Checked alone in the form's first step, before code and title exist.
 */
export const bankSoalTargetSchema = z.object({
  mapel_id: text(1, 'Mata pelajaran wajib dipilih'),
  tingkat: text(1, 'Tingkat kelas sasaran wajib dipilih (X, XI, atau XII)'),
})

export const bankSoalFormSchema = z.object({
  kode_bank: text(2, 'Kode bank soal minimal 2 karakter').max(50, 'Kode bank soal maksimal 50 karakter'),
  judul: text(3, 'Judul bank soal minimal 3 karakter').max(200, 'Judul bank soal maksimal 200 karakter'),
  guru_id: text(1, 'Guru pembuat/penyusun soal wajib dipilih'),
  ...bankSoalTargetSchema.shape,
  jurusan: z.string().nullish(),
  alokasi_menit: minutes(10, 'Alokasi durasi minimal 10 menit').max(300, 'Alokasi durasi maksimal 300 menit'),
})
