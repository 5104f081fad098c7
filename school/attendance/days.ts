// What became of somebody's day. Whatever counts days asks here, so that its figures are the same everywhere.
import {
  attendancePoints,
  isPresent,
  toAttendanceStatus,
  type AttendanceStatus,
  type MonthCounts,
} from '../../src/attendance/rules.ts'
import { daysOfMonth } from '../../src/core/days.ts'
import { classOn } from '../academic/seating.ts'
import { text, type Call } from '../engine/action.ts'
import { clockIn, today } from '../engine/clock.ts'
import type { Doc } from '../engine/store.ts'
import { attendanceAtWork, isAtWork, internshipsOf } from '../internship/days.ts'
import { freeDaysOf } from '../schedule/freeOfLessons.ts'
import { hasHistory, leavingOf, presenceOf } from '../seed/history.ts'
import { dayOffOf } from '../student-affairs/leaveOf.ts'
import { passagesOf } from './passages.ts'
import { schoolDays } from './schoolDays.ts'

export type School = Pick<Call, 'records' | 'shared'>

export type Day = {
  date: string
  /** None on a day without school, on one still to come, and while nothing is known of today. */
  status: AttendanceStatus | null
  /** The taps at the gate, as `06:45`. */
  arrived: string | null
  left: string | null
  note: string | null
  /** The student is expected at an internship, and not at school. */
  atWork?: true
  /** An approved leave decides the day, whatever else is recorded. */
  onLeave?: true
}

const leaveStatus: Record<string, AttendanceStatus> = { SAKIT: 'SAKIT', DISPENSASI: 'DISPEN', DINAS_LUAR: 'DISPEN' }

/** A student's or teacher's day. */
export const dayOf = (school: School, person: string, date: string) => daysOf(school, person, [date])[0]!

/** The days of a month, `2026-12`, that have a status. */
export const monthOf = (school: School, person: string, month: string) =>
  daysOf(school, person, daysOfMonth(month)).filter(({ status }) => status)

/**
 * Lays what is stored over the worked-out history. During an internship its own record is the day. Else approved leave
 * comes first, then a status that somebody set for the whole day, then an arrival at the gate, then the rolls of lessons
 * and activities.
 */
export function daysOf({ records, shared }: School, person: string, dates: string[]): Day[] {
  const tenant = shared.get('tenant', records.school)
  const now = today()
  const siswa = records.get('academic/siswa', person)
  const since = text(siswa?.tanggal_masuk).slice(0, 10)
  const until = text(siswa?.tanggal_keluar).slice(0, 10) || now
  const isSchoolDay = schoolDays(records)
  const isFree = (date: string) => freeDaysOf(records, classOn(records, siswa, date)?.id)(date)
  const placements = siswa ? internshipsOf(records, person) : []
  const taps: Doc[] = passagesOf(records, { orang_id: person })
  const leaves = records.find('kurikulum/wali-kelas/permohonan-izin', { siswa_id: person, status: 'DISETUJUI' })
  const isStaff = !!records.get('academic/guru', person)
  const backfills = records.find('attendance/backfill', { siswa_id: person })
  const rolls = (
    tenant?.absensi_mode === 'SIMPLE' ? [] : records.find('attendance/absen-siswa', { siswa_id: person })
  ).map((row: Doc) => ({ row, date: text(records.get('attendance/sesi-absensi', row.sesi_id)?.tanggal).slice(0, 10) }))
  const isSeen = (date: string) =>
    taps.some(
      ({ tanggal, arah, is_security_audit, status }) =>
        tanggal === date &&
        arah === 'GERBANG_DATANG' &&
        !is_security_audit &&
        isPresent(toAttendanceStatus(status) ?? 'HADIR'),
    ) || rolls.some((roll) => roll.date === date && isPresent(toAttendanceStatus(roll.row.status)))
  /** A letter that is approved later does not undo a day at school. The school's own errand does. */
  const isBelied = ({ tipe_izin, decided_at }: Doc, date: string) =>
    leaveStatus[text(tipe_izin)] !== 'DISPEN' &&
    !!decided_at &&
    date < clockIn(tenant?.timezone, text(decided_at)).slice(0, 10) &&
    isSeen(date)
  const timeOf = (tap?: Doc) => (tap?.waktu ? clockIn(tenant?.timezone, text(tap.waktu)).slice(11) : null)

  return dates.map((date): Day => {
    const blank: Day = { date, status: null, arrived: null, left: null, note: null }
    if (date > now || date > until) return blank
    if (isAtWork(placements, date)) {
      const work = attendanceAtWork(records, placements, date)
      return { ...blank, atWork: true, ...(work && { status: work.status, note: `PKL di ${text(work.mitra)}` }) }
    }
    const isOpen = date === now || isSchoolDay(date)
    const granted =
      isOpen &&
      (isStaff
        ? dayOffOf(records, person, date)
        : leaves.find((one) => one.tanggal_mulai <= date && date <= one.tanggal_selesai))
    const leave = granted && !isBelied(granted, date) && granted
    // A status that the gate's officer sets by hand is kept as an arrival with that status.
    const [arrival, departure] = ['GERBANG_DATANG', 'GERBANG_PULANG'].map((arah) =>
      taps.find((tap) => tap.tanggal === date && tap.arah === arah && !tap.is_security_audit),
    )
    const marked = rolls.filter((roll) => roll.date === date).map(({ row }) => row)
    // Whoever comes back before his leave is over is there, though only a lesson's roll may have him. Whom the school
    // itself sends elsewhere may well set out from its gate.
    const seen = [arrival?.waktu, ...marked.map(({ waktu_tap }) => waktu_tap)]
    const excuse = leave ? (leaveStatus[leave.tipe_izin] ?? 'IZIN') : null
    const isBack =
      leave && excuse !== 'DISPEN' && seen.some((time) => Date.parse(text(time)) > Date.parse(text(leave.decided_at)))
    if (leave && !isBack) return { ...blank, onLeave: true, status: excuse, note: leave.alasan ?? null }

    const day = isOpen && date >= since && hasHistory(person) ? workedOut(person, date, now) : { ...blank }
    if (day.status === 'ALPA' && siswa && isFree(date)) day.status = null
    if (arrival) {
      day.status = toAttendanceStatus(arrival.status) ?? 'HADIR'
      day.arrived = isPresent(day.status) ? timeOf(arrival) : null
      day.note = text(arrival.catatan ?? arrival.keterangan) || null
    }
    if (departure) day.left = timeOf(departure)

    const filled = backfills.filter(({ tanggal }) => tanggal === date)
    const whole = filled.find(({ sesi }) => sesi === 'HARI')
    const marks = [...marked, ...filled]
    const status = whole?.status ?? byRolls(marks, day.status)
    if (status === day.status) return day
    const note = text(marks.find((mark) => mark.catatan)?.catatan) || null
    // Made-up taps give way to what people have entered; real ones stay.
    return arrival || isPresent(status) ? { ...day, status, note } : { ...blank, status, note }
  })
}

/** Today's taps are stored, so history tells only who stays away. */
function workedOut(person: string, date: string, now: string): Day {
  const { status, at } = presenceOf(person, date)
  if (at && date === now) return { date, status: null, arrived: null, left: null, note: null }
  const note = status === 'SAKIT' ? 'Surat dokter' : null
  return { date, status, arrived: at, left: at && leavingOf(person, date), note }
}

/**
 * Who came through the gate was at school, whatever he missed there, and the gate knows best whether he came late. Else
 * one lesson or activity attended makes a day at school.
 */
function byRolls(rows: Doc[], atGate: Day['status']): Day['status'] {
  if (isPresent(atGate)) return atGate
  const marks = rows.flatMap(({ status, is_terlambat }) =>
    is_terlambat ? 'TERLAMBAT' : (toAttendanceStatus(status) ?? []),
  )
  if (marks.some(isPresent)) return marks.includes('HADIR') ? 'HADIR' : 'TERLAMBAT'
  return marks.find((mark) => mark !== 'ALPA') ?? atGate ?? marks[0] ?? null
}

/**
 * Whether somebody is in the base of the share of people present on a day. He is not while the school has sent him
 * elsewhere, nor where nothing was expected of him. Who has not come yet today is missing.
 */
export const isExpected = ({ date, status, atWork }: Day) =>
  status ? status !== 'DISPEN' : date === today() && !atWork

/** How many of these days or lessons had each status, and the points that they earn. */
export function countsOf(days: { status: AttendanceStatus | null }[]) {
  const counts: MonthCounts = { HADIR: 0, TERLAMBAT: 0, IZIN: 0, SAKIT: 0, ALPA: 0, DISPEN: 0 }
  for (const { status } of days) if (status) counts[status] += 1
  return { ...counts, total_poin: attendancePoints(counts).total }
}
