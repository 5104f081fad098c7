/** Days of one student; a late day counts under `TERLAMBAT` only. */
export type AttendanceCounts = {
  [Status in 'HADIR' | 'TERLAMBAT' | 'IZIN' | 'SAKIT' | 'ALPA']?: number | string | null
}

/** How many of the counted days a student was at school, in whole percent. */
export function attendancePercent({ HADIR, TERLAMBAT, IZIN, SAKIT, ALPA }: AttendanceCounts): number {
  const present = Number(HADIR ?? 0) + Number(TERLAMBAT ?? 0)
  const base = present + Number(IZIN ?? 0) + Number(SAKIT ?? 0) + Number(ALPA ?? 0)
  return base ? Math.round((present / base) * 100) : 0
}
