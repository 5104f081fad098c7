// What a student's attendance comes to: a band, the right to sit exams, a level, a streak and points.

type AttendanceBand = 'good' | 'warning' | 'low'

/**
 * Lower bounds are inclusive and fractions are not rounded: 85 is good, 84.9 is warning, 75 is
 * warning and 74.9 is low.
 */
export const attendanceBand = (percent: number): AttendanceBand =>
  percent >= 85 ? 'good' : percent >= 75 ? 'warning' : 'low'

export type ExamEligibility = {
  isEligible: boolean
  statusLabel: string
  colorTheme: 'emerald' | 'amber' | 'rose'
  message: string
}

/**
 * Of the three bands only good grants eligibility; warning differs from low in its tone and
 * wording, not in the right to sit the exam. The Record type makes a new band a type error until
 * it has an entry here.
 */
const eligibility: Record<AttendanceBand, ExamEligibility> = {
  good: {
    isEligible: true,
    statusLabel: 'Lulus Syarat Ujian (>= 85%)',
    colorTheme: 'emerald',
    message: 'Kehadiran Anda memenuhi syarat mengikuti Ujian Tengah Semester & Akhir Semester.',
  },
  warning: {
    isEligible: false,
    statusLabel: 'Peringatan Syarat Ujian (75% - 84%)',
    colorTheme: 'amber',
    message: 'Persentase hampir kurang dari batas 85%. Segera perbaiki kehadiran Anda!',
  },
  low: {
    isEligible: false,
    statusLabel: 'Bermasalah / Tidak Lulus Ujian (< 75%)',
    colorTheme: 'rose',
    message: 'Kehadiran Anda di bawah batas aman 85%. Konsultasikan dengan Wali Kelas / BK!',
  },
}

/**
 * Hands out the shared entry, not a copy, so callers must not change it.
 */
export const getExamEligibilityByAttendance = (percent: number) => eligibility[attendanceBand(percent)]

type Level = {
  level: string
  iconSymbol: string
  badgeColor: 'amber' | 'indigo' | 'emerald' | 'slate'
  description: string
}

export type AttendanceGamification = Level & { streak: number; attendanceRate: number; totalPoinPelanggaran: number }

/**
 * The order of the checks matters, as the first match wins. 96% with 10 points misses the top
 * level and gets the second; 90% with 50 points falls to the third, where points no longer count.
 * Below 70% the last level applies whatever the points.
 */
function levelOf(percent: number, violationPoints: number): Level {
  if (percent >= 95 && violationPoints === 0) {
    const description = 'Presensi sempurna & bersih dari poin pelanggaran BK!'
    return { level: 'Ksatria Kelvora', iconSymbol: '🛡️', badgeColor: 'amber', description }
  }
  if (percent >= 85 && violationPoints < 50) {
    const description = 'Kedisiplinan baik & memenuhi syarat kelayakan ujian.'
    return { level: 'Penjaga Disiplin', iconSymbol: '🎖️', badgeColor: 'indigo', description }
  }
  if (percent >= 70) {
    const description = 'Kehadiran memenuhi batas minimum standar.'
    return { level: 'Siswa Aktif', iconSymbol: '🥉', badgeColor: 'emerald', description }
  }
  const description = 'Memerlukan peningkatan kedisiplinan presensi.'
  return { level: 'Prajurit', iconSymbol: '🔰', badgeColor: 'slate', description }
}

type Dated = { tanggal?: string | null; created_at?: string | null; status?: string | null }

/** Present records from the newest back. Days without school neither count nor end it. */
function streakOf(records: readonly Dated[]) {
  // A missing or unreadable date becomes 0 and so sorts as the oldest.
  const time = ({ tanggal, created_at }: Dated) => Date.parse(tanggal || created_at || '') || 0
  // toSorted works on a copy, which leaves the caller's records in their order.
  const statuses = records
    .toSorted((a, b) => time(b) - time(a))
    .map(({ status }) => status?.toUpperCase())
    .filter((status) => status !== 'LIBUR' && status !== 'MINGGU')
  // The index of the first absence equals the number of present days before it. From the newest
  // back, HADIR, LIBUR, TERLAMBAT, SAKIT gives 2, since LIBUR was dropped. A record without a
  // status ends the streak too, and -1 means nothing ended it.
  const end = statuses.findIndex((status) => status !== 'HADIR' && status !== 'TERLAMBAT')
  return end < 0 ? statuses.length : end
}

/**
 * The defaults stand in for undefined, not for null. Without records the streak is 0, while the
 * level still follows from the rate and points.
 */
export const computeAttendanceGamification = (
  records?: readonly Dated[] | null,
  attendanceRate = 100,
  totalPoinPelanggaran = 0,
): AttendanceGamification => ({
  streak: Array.isArray(records) ? streakOf(records) : 0,
  ...levelOf(attendanceRate, totalPoinPelanggaran),
  attendanceRate,
  totalPoinPelanggaran,
})

type Counts = Partial<Record<'HADIR' | 'TERLAMBAT' | 'SAKIT' | 'IZIN' | 'DISPEN', number>>

/** A month's points. The server's total stands where it gives one. */
export function attendancePoints(
  { HADIR = 0, TERLAMBAT = 0, SAKIT = 0, IZIN = 0, DISPEN = 0 }: Counts,
  given?: number,
) {
  // For 20 on time, 2 late and 1 sick this gives 200, 10 and 2, together 212. The parts are
  // counted from the days even when a total is given, so they need not add up to it.
  const [onTime, late, excused] = [10 * HADIR, 5 * TERLAMBAT, 2 * (SAKIT + IZIN + DISPEN)]
  return { onTime, late, excused, total: given || onTime + late + excused }
}

/**
 * A stored total of 0 is kept, as only null or undefined falls back to the days: 18 present days
 * then make 180.
 */
export const leaderboardPoints = ({ total_poin, hadir }: { total_poin?: number | null; hadir?: number | null }) =>
  total_poin ?? 10 * (hadir ?? 0)
