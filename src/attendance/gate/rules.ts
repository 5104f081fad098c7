import { ALL_DAY_CODES } from '@/core/dates'
import { weekdayIndex } from '@/core/days'
import { errorText, Failure } from '@/core/request'
import type { Tenant } from '@/core/tenant'
import { getTenantToday, inSchoolZone } from '@/core/time'
import { getShiftSlotsForDay, lessonHoursOf, shiftOfClass, type LessonHourShift } from '@/schedule/rules'

export type GateDirection = 'GERBANG_DATANG' | 'GERBANG_PULANG'

export type GateTap = {
  /** A student's or teacher's id, or the code as it was read. */
  siswa_id: string
  arah: GateDirection
  /** Where the tap was made. */
  device_id: '' | 'WEB_AUDIT_OPS' | 'POS_GERBANG_1' | 'MANUAL_DASHBOARD'
  rfid?: string
}

type Face = { id?: string; nama?: string; foto_url?: string | null; foto?: string | null }

export type GateTapResult = {
  message?: string
  /** On a day without school a tap is only logged. */
  is_security_audit?: boolean
  data: {
    id?: string
    arah?: string
    status?: string
    is_terlambat?: boolean
    siswa_id?: string
    siswa_info?: Face & { nama_kelas?: string | null; nis?: string | null; status?: string }
    guru_info?: Face & { jenis_ptk?: string | null; nip?: string | null }
  }
}

export type BypassResult = { id?: string; nama_siswa?: string; kelas?: string; nisn?: string; foto?: string | null }

/** The student whom this tap earns a violation: only a late arrival on a school day does. */
export function lateStudentOf(tap: GateTap, { data, message, is_security_audit }: GateTapResult) {
  const isStaff = data.guru_info && !data.siswa_info
  if (isStaff || is_security_audit || tap.arah === 'GERBANG_PULANG') return undefined
  const isLate =
    data.is_terlambat === true ||
    [data.status, data.siswa_info?.status].includes('TERLAMBAT') ||
    /terlambat/i.test(message ?? '')
  return (isLate && (tap.siswa_id || data.siswa_id || data.siswa_info?.id)) || undefined
}

/** What a terminal says, and of whom. */
export type Announcement = { name: string; message: string }

const withClass = (name: string, kelas?: string | null) => (kelas && kelas !== '-' ? `${name} - ${kelas}` : name)

export function tapAnnouncement({ data, message, is_security_audit }: GateTapResult, unnamed = 'Siswa/Guru') {
  const { siswa_info: siswa, guru_info: guru, arah } = data
  const word = is_security_audit ? 'AUDIT KEAMANAN' : 'PRESENSI BERHASIL'
  const way = is_security_audit ? ` (${arah || 'MASUK'})` : ''
  const said = (name: string, text: string): Announcement => ({ name, message: text })
  if (siswa?.nama) return said(siswa.nama, `${word}: ${withClass(siswa.nama, siswa.nama_kelas)}${way}`)
  if (guru?.nama) return said(guru.nama, `${word}: ${guru.nama}${way || ` (${guru.jenis_ptk || 'Pegawai'})`}`)
  return said(unnamed, (!is_security_audit && message) || `${word}: ${unnamed}`)
}

export function bypassAnnouncement({ nama_siswa, kelas }: BypassResult, unnamed?: string): Announcement {
  const name = nama_siswa || unnamed || 'Siswa'
  return { name, message: `BYPASS BERHASIL: ${withClass(name, kelas)}` }
}

/** The server's reason, else words for a tap that it has declined, or for a request that has failed. */
export const tapFailureText = (error: unknown, declined: string, failed: string) =>
  errorText(error, error instanceof Failure && error.status === 200 ? declined : failed)

export type GateConfig = {
  jamMasuk: string
  jamPulang: string
  /** In minutes. */
  toleransi: number
  /** Those that begin after the one for which `jamMasuk` is set. */
  laterShifts?: LessonHourShift[]
}

export const defaultGateConfig: GateConfig = { jamMasuk: '07:00', jamPulang: '15:00', toleransi: 15 }

/** What the school has not set itself, is `usual` in the system. */
export function gateConfigOf(tenant: Tenant & Partial<GateConfig>, usual?: unknown): GateConfig {
  const given = (...fields: (keyof typeof tenant)[]) =>
    fields.map((field) => tenant[field] as string | number | null).find((value) => value === 0 || !!value)
  return {
    jamMasuk: String(given('jam_masuk_default', 'jamMasuk') ?? defaultGateConfig.jamMasuk),
    jamPulang: String(given('jam_pulang_default', 'jamPulang') ?? defaultGateConfig.jamPulang),
    toleransi: Number(given('toleransi_keterlambatan_menit', 'toleransi') ?? (usual || defaultGateConfig.toleransi)),
    laterShifts: laterShiftsOf(tenant),
  }
}

function laterShiftsOf(tenant: Tenant) {
  const hours = lessonHoursOf(tenant)
  const taught = Object.values(hours?.class_assignments ?? {})
  const later = hours?.shifts.filter((shift) => shift !== shiftOfClass(hours, null) && taught.includes(shift.id))
  return later?.length ? later : undefined
}

/** Of `07:00` or `07:00:30`, since midnight. */
function secondsOf(time: string) {
  const [, hours, minutes, seconds = 0] = /^(\d\d?)[:.](\d\d)(?:[:.](\d\d))?/.exec(time) ?? []
  return hours === undefined ? undefined : Number(hours) * 3600 + Number(minutes) * 60 + Number(seconds)
}

/** `07.15.30` at the school. */
export const gateTime = (at: Date) => inSchoolZone({ timeStyle: 'medium' }).format(at)

const secondsAt = (at: Date) => secondsOf(gateTime(at))!

/** Which way people pass the gate at this moment. */
export function directionAt(at: Date, { jamPulang }: GateConfig): GateDirection | undefined {
  const home = secondsOf(jamPulang)
  if (home === undefined) return undefined
  return secondsAt(at) >= home ? 'GERBANG_PULANG' : 'GERBANG_DATANG'
}

/**
 * By when one has to come. From an hour before a later shift's first bell, those who come belong to it, unless the first
 * shift is still coming then: the gate's own hour holds for both.
 */
export function entryHourAt(at: Date, { jamMasuk, laterShifts = [] }: GateConfig) {
  const day = ALL_DAY_CODES[weekdayIndex(getTenantToday(at))]
  const bells = laterShifts.flatMap((shift) => getShiftSlotsForDay(shift, day)[0]?.start ?? [])
  const due = bells.filter((bell) => {
    const comesFrom = secondsOf(bell)! - 3600
    return comesFrom > (secondsOf(jamMasuk) ?? Infinity) && comesFrom <= secondsAt(at)
  })
  return due.sort().at(-1) ?? jamMasuk
}

export type TimeStatus = { status: 'TEPAT_WAKTU' | 'TERLAMBAT'; lateMinutes: number }

/** Whoever is later than the tolerance allows is late by all the minutes since the gate's hour. */
export function terminalClockStatus(at: Date, config: GateConfig): TimeStatus | undefined {
  const entry = secondsOf(entryHourAt(at, config))
  if (entry === undefined) return undefined
  const since = secondsAt(at) - entry
  return since > config.toleransi * 60
    ? { status: 'TERLAMBAT', lateMinutes: Math.floor(since / 60) }
    : { status: 'TEPAT_WAKTU', lateMinutes: 0 }
}

export type SchoolDay = { isAuditMode: boolean; isWorkingDay: boolean; /** Why there is no school. */ reason: string }

export type GateMiniStats = { masuk: number; keluar: number; total_target: number }

/** The gate's counts, each under either of its names. */
export type GateStats = Partial<
  Record<'students_entered' | 'total_masuk' | 'students_exited' | 'total_keluar' | 'total_students_target', number>
>

export const miniStatsOf = (stats: GateStats = {}): GateMiniStats => ({
  masuk: Number(stats.students_entered ?? stats.total_masuk) || 0,
  keluar: Number(stats.students_exited ?? stats.total_keluar) || 0,
  total_target: Number(stats.total_students_target) || 0,
})

/** A student whom the gate has not seen today. */
export type PendingGateStudent = { id: string; nama_siswa: string; nis: string; kelas_id: string }

export type ManualStatus = 'HADIR' | 'SAKIT' | 'IZIN' | 'DISPEN' | 'ALPA'
export type ManualMark = { siswa_id: string; status: ManualStatus; catatan?: string }

/** What is wrong with a status before it is sent. */
export function manualMarkFault({ siswa_id, catatan = '' }: ManualMark) {
  if (!siswa_id) return 'ID siswa wajib diisi'
  return catatan.length > 255 ? 'Catatan maksimal 255 karakter' : undefined
}

/** A student or a member of staff who was found by name or number. */
export type ManualInputCandidate = {
  id: string
  entityType: 'SISWA' | 'GURU'
  displayName: string
  displayId: string
  subLabel: string
  foto?: string | null
}
