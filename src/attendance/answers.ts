/*
 * Turns raw attendance answers, in which the answer itself or any field may be absent, into
 * complete records for the screens. `cleanDay` and `cleanMonth` both pass days through
 * `listedDay`, so a day has the same form alone or in a month's list.
 */
import { inNumbers } from '@/core/numbers'

import type { AttendanceDay, AttendanceEntry, MonthCounts, MyAttendance, MyAttendanceStats } from './rules'

type RawListedDay = Partial<AttendanceDay> & { waktu?: string | null }
export type RawDay = (RawListedDay & { rincian?: AttendanceEntry[] | null }) | null
export type RawMonth =
  | (Partial<MonthCounts> & { total_poin?: number; detail?: RawListedDay[] | null } & Pick<
        MyAttendanceStats,
        'pelanggaran'
      >)
  | null

/**
 * Blank texts become null through `||`, and a status like ` hadir ` becomes `HADIR`. A date with a
 * time keeps its first ten characters.
 */
const listedDay = (raw: RawListedDay | null): AttendanceDay => ({
  tanggal: raw?.tanggal?.slice(0, 10) ?? '',
  status: raw?.status?.trim().toUpperCase() || null,
  jam_masuk: raw?.jam_masuk || raw?.waktu || null,
  jam_pulang: raw?.jam_pulang || null,
  keterangan: raw?.keterangan || null,
})

/**
 * The asked date comes after the spread, so it replaces the answer's own and stands even when
 * `raw` is null.
 */
export const cleanDay = (raw: RawDay, tanggal: string): MyAttendance => ({
  ...listedDay(raw),
  tanggal,
  rincian: raw?.rincian ?? [],
})

export function cleanMonth(raw: RawMonth, bulan: string): MyAttendanceStats {
  // Counts are read from the `inNumbers` result, but `pelanggaran` and `detail` from `raw` itself.
  const counts = inNumbers(raw)
  return {
    bulan,
    HADIR: counts?.HADIR ?? 0,
    TERLAMBAT: counts?.TERLAMBAT ?? 0,
    IZIN: counts?.IZIN ?? 0,
    SAKIT: counts?.SAKIT ?? 0,
    ALPA: counts?.ALPA ?? 0,
    DISPEN: counts?.DISPEN ?? 0,
    total_poin: counts?.total_poin ?? 0,
    pelanggaran: raw?.pelanggaran,
    detail: raw?.detail?.map(listedDay) ?? [],
  }
}
