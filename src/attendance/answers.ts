import type { AttendanceDay, AttendanceEntry, MonthCounts, MyAttendance, MyAttendanceStats } from './rules'

type RawListedDay = Partial<AttendanceDay> & { waktu?: string | null }
export type RawDay = (RawListedDay & { rincian?: AttendanceEntry[] | null }) | null
export type RawMonth =
  | (Partial<MonthCounts> & { total_poin?: number; detail?: RawListedDay[] | null } & Pick<
        MyAttendanceStats,
        'pelanggaran'
      >)
  | null

const listedDay = (raw: RawListedDay | null): AttendanceDay => ({
  tanggal: raw?.tanggal?.slice(0, 10) ?? '',
  status: raw?.status?.trim().toUpperCase() || null,
  jam_masuk: raw?.jam_masuk || raw?.waktu || null,
  jam_pulang: raw?.jam_pulang || null,
  keterangan: raw?.keterangan || null,
})

export const cleanDay = (raw: RawDay, tanggal: string): MyAttendance => ({
  ...listedDay(raw),
  tanggal,
  rincian: raw?.rincian ?? [],
})

/** Some servers count in text, and months of texts cannot be added up. */
export const cleanMonth = (raw: RawMonth, bulan: string): MyAttendanceStats => ({
  bulan,
  HADIR: Number(raw?.HADIR ?? 0),
  TERLAMBAT: Number(raw?.TERLAMBAT ?? 0),
  IZIN: Number(raw?.IZIN ?? 0),
  SAKIT: Number(raw?.SAKIT ?? 0),
  ALPA: Number(raw?.ALPA ?? 0),
  DISPEN: Number(raw?.DISPEN ?? 0),
  total_poin: Number(raw?.total_poin ?? 0),
  pelanggaran: raw?.pelanggaran,
  detail: raw?.detail?.map(listedDay) ?? [],
})
