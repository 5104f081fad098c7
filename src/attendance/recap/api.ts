/*
 * Reads attendance recaps from the server and turns loosely shaped rows into the one form that
 * tables, workbooks and papers count on. The class recap and the subject recap share the path of a
 * class and the same cleaning of rows; the teachers' day goes out without that cleaning.
 */
import type { AttendanceRecapRow, CountedStatus } from '@/attendance/rules'
import { extractListFromResponse, getList } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest } from '@/core/request'
import type { PdfTeacherDay } from '@/print/pdf/request'

import type { ClassMonthlyRecap } from './rules'

/**
 * The counts may come in upper or lower case, and the student's id and name under either of two
 * names, so nothing here is relied on until `clean` has settled it.
 */
type RawRow = Partial<Record<CountedStatus | Lowercase<CountedStatus> | 'total_poin', unknown>> &
  Partial<Record<'id' | 'siswa_id' | 'nis' | 'nama' | 'nama_siswa', string | number | null>> & {
    dailyMap?: Record<string, string> | null
  }

/**
 * A text such as "3" becomes 3, while null, a missing value or an unreadable text becomes 0, so
 * that no sum turns into NaN.
 */
const count = (value: unknown) => Number(value) || 0

/** The server's own percentage is left behind: every recap works it out from the counts. */
const clean = (raw: RawRow): AttendanceRecapRow => ({
  siswa_id: String(raw.siswa_id || raw.id || ''),
  nama_siswa: String(raw.nama_siswa || raw.nama || ''),
  nis: String(raw.nis ?? ''),
  HADIR: count(raw.HADIR ?? raw.hadir),
  IZIN: count(raw.IZIN ?? raw.izin),
  SAKIT: count(raw.SAKIT ?? raw.sakit),
  ALPA: count(raw.ALPA ?? raw.alpa),
  TERLAMBAT: count(raw.TERLAMBAT ?? raw.terlambat),
  total_poin: count(raw.total_poin),
  dailyMap: raw.dailyMap ?? {},
})

/**
 * The id is encoded, so that a slash or a question mark in it cannot change the path.
 */
const ofClass = (kelasId: string) => `/attendance/rekap/kelas/${encodeURIComponent(kelasId)}`

export type RecapPeriod = { bulan?: string; tahun_pelajaran_id?: string; semester_id?: string }

export async function getRekapBulananKelas(kelasId: string, period: RecapPeriod): Promise<ClassMonthlyRecap> {
  const answer = await apiRequest('get', `${ofClass(kelasId)}/bulanan`, { params: chosen(period) })
  const { wali_kelas } = answer as { wali_kelas?: { nama_guru?: string | null; nip?: string | null } | null }
  const rows = extractListFromResponse<RawRow>(answer, 'students').map(clean)
  // A class without a homeroom teacher gets empty strings, which callers test to leave the
  // signature out.
  return { rows, waliKelasName: wali_kelas?.nama_guru ?? '', waliKelasNip: wali_kelas?.nip ?? '' }
}

/** Counted over the subject's lessons of a month, or of the semester where one is named. */
export const readSubjectRecap = (kelasId: string, mapelId: string, period: RecapPeriod) =>
  getList(`${ofClass(kelasId)}/mapel/${encodeURIComponent(mapelId)}`, { params: chosen(period), clean })

export const getRekapGuruHarian = (tanggal: string) =>
  getList<PdfTeacherDay>('/attendance/rekap/guru/harian', { params: { tanggal } })
