/*
 * Brings the raw attendance of a day or a month, with fields that may be missing, null or under
 * another name, into one shape. Days of both kinds go through listedDay, which makes blanks null,
 * so that cleanDay can fall back on gate taps with `??`. cleanMonth takes the counts it is given,
 * or else counts the listed days.
 */
import { formatTenantTime } from '@/core/time'

import {
  attendanceLetters,
  isPresent,
  toAttendanceStatus,
  type AttendanceDay,
  type AttendanceEntry,
  type AttendanceStatus,
  type MonthCounts,
  type MyAttendance,
  type MyAttendanceStats,
} from './rules'

type RawListedDay = Partial<AttendanceDay> & { waktu?: string | null }
type RawEntry = AttendanceEntry &
  Partial<Record<'sesi_nama' | 'nama_sesi' | 'waktu_tap' | 'waktu_masuk' | 'created_at', string | null>> & {
    asal_gerbang?: unknown
  }
export type RawDay = (RawListedDay & { rincian?: RawEntry[] | null }) | null
export type RawMonth =
  | (Partial<MonthCounts> & { total_poin?: number; detail?: RawListedDay[] | null })
  | RawListedDay[]
  | null

/**
 * Cuts the date to its first ten characters and upper-cases the status. A blank string ends as
 * null, except for the date, which is '' when missing.
 */
const listedDay = (raw: RawListedDay | null): AttendanceDay => ({
  tanggal: raw?.tanggal?.slice(0, 10) ?? '',
  status: raw?.status?.trim().toUpperCase() || null,
  jam_masuk: raw?.jam_masuk || raw?.waktu || null,
  jam_pulang: raw?.jam_pulang || null,
  keterangan: raw?.keterangan || null,
})

/** An entry has its name and time under one of several, the time as a moment or by the clock. */
function listedEntry(raw: RawEntry): AttendanceEntry {
  // The first name that is filled wins. '07:05' has no four digits and hyphen in front and stays
  // as it is, while a value that starts like a full date is formatted to the school's time.
  const time = raw.waktu_tap || raw.waktu || raw.waktu_masuk || raw.created_at
  // An entry with a subject but no jenis_kegiatan gets null here, even if it has a session name.
  const name = raw.jenis_kegiatan || (!raw.mapel && (raw.sesi_nama || raw.nama_sesi)) || null
  return {
    ...raw,
    jenis_kegiatan: name,
    waktu: time && (/^\d{4}-/.test(time) ? formatTenantTime(time) : time),
    is_gerbang: !!(raw.is_gerbang || raw.asal_gerbang || name === 'Pintu Gerbang'),
  }
}

/** When somebody came and left may stand among the day's entries alone. */
export function cleanDay(raw: RawDay, tanggal: string): MyAttendance {
  const rincian = raw?.rincian?.map(listedEntry) ?? []
  const day = listedDay(raw)
  // Only gate entries may fill the gaps: the first arrival and the last departure in the order of
  // the list, which is not sorted here.
  const taps = rincian.filter(({ is_gerbang }) => is_gerbang)
  const arrival = taps.find(({ status }) => isPresent(toAttendanceStatus(status)))
  const departure = taps.findLast(({ status }) => status === 'PULANG')
  return {
    ...day,
    tanggal,
    status: day.status ?? toAttendanceStatus(arrival?.status) ?? null,
    jam_masuk: day.jam_masuk ?? arrival?.waktu ?? null,
    jam_pulang: day.jam_pulang ?? departure?.waktu ?? null,
    rincian,
  }
}

/** A month has its counts, its days, or both. */
export function cleanMonth(raw: RawMonth, bulan: string): MyAttendanceStats {
  const month: Exclude<RawMonth, unknown[] | null> = (Array.isArray(raw) ? { detail: raw } : raw) ?? {}
  const detail = month.detail?.map(listedDay) ?? []
  // One known status key is enough, whatever its value. With { HADIR: 3 } and a listed day of
  // SAKIT, SAKIT is still 0, because given counts and listed days are never mixed.
  const isCounted = Object.keys(attendanceLetters).some((status) => status in month)
  const count = (status: AttendanceStatus) =>
    isCounted ? (month[status] ?? 0) : detail.filter((day) => toAttendanceStatus(day.status) === status).length
  return {
    bulan,
    HADIR: count('HADIR'),
    TERLAMBAT: count('TERLAMBAT'),
    IZIN: count('IZIN'),
    SAKIT: count('SAKIT'),
    ALPA: count('ALPA'),
    DISPEN: count('DISPEN'),
    total_poin: month.total_poin ?? 0,
    detail,
  }
}
