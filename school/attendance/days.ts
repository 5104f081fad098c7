// What became of somebody's day. Whatever counts days asks here, so that its figures are the same everywhere.
import {
  attendancePoints,
  isPresent,
  toAttendanceStatus,
  type AttendanceStatus,
  type MonthCounts,
} from '../../src/attendance/rules.ts'
import { daysOfMonth } from '../../src/core/days.ts'
import { classOn, wasAway } from '../academic/seating.ts'
import { text, type Call } from '../engine/action.ts'
import { clockIn, today, toMinutes, toTime } from '../engine/clock.ts'
import type { Doc } from '../engine/store.ts'
import { attendanceAtWork, isAtWork, internshipsOf } from '../internship/days.ts'
import { freeDaysOf } from '../schedule/freeOfLessons.ts'
import { lessonsOn } from '../seed/bells.ts'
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
}

const leaveStatus: Record<string, AttendanceStatus> = { SAKIT: 'SAKIT', DISPENSASI: 'DISPEN', DINAS_LUAR: 'DISPEN' }

/** What somebody or something says of a day, and since when: a moment in milliseconds. */
type Word = { status: AttendanceStatus; at?: number; note?: string | null }
export type Words = {
  /** What somebody entered afterwards for the whole day. */
  entered?: Word
  /** An approved leave. It is late when the day was over by then. */
  leave?: Word & { isLate?: boolean }
  /** The arrival at the gate, or what its officer has noted in place of one. */
  gate?: Word
  /** The rolls of lessons and activities. */
  rolls?: Word[]
  /** The made-up past, where the gate has nothing. */
  usual?: Word
}

const isThere = (word?: Word): word is Word => isPresent(word?.status)
const isLater = (one: Word, other: Word) => Number(one.at) > Number(other.at)

/**
 * The word that decides a school day:
 *
 * 1. What was entered for the whole day. Only a later letter explains an absence.
 * 2. The school's own errand, though who is sent somewhere may set out from its gate.
 * 3. Any other approved leave, unless he was seen after its approval, or it came when a day at school was over.
 * 4. Who came through the gate was at school, whatever he missed there, and the gate knows whether he came in time.
 * 5. One lesson or activity attended makes a day at school.
 * 6. A reason for being away, the gate's before a lesson's, and then an absence without one.
 */
export function decisive({ entered, leave, gate, rolls = [], usual }: Words): Word | undefined {
  const words = [gate, ...rolls, usual].filter((word) => !!word)
  const isBelied = (one: Word & { isLate?: boolean }) =>
    one.status !== 'DISPEN' && words.some((word) => isThere(word) && !!word.at && (one.isLate || isLater(word, one)))
  const valid = leave && !isBelied(leave) ? leave : undefined
  // Of what has no time, nobody knows whether the letter came later.
  const isExplained = valid && (!entered?.at || isLater(valid, entered))
  if (entered && (isThere(entered) || !isExplained)) return entered
  return (
    valid ??
    [gate, usual].find(isThere) ??
    rolls.find(({ status }) => status === 'HADIR') ??
    rolls.find(isThere) ??
    words.find(({ status }) => status !== 'ALPA') ??
    words[0]
  )
}

/** A student's or teacher's day. */
export const dayOf = (school: School, person: string, date: string) => daysOf(school, person, [date])[0]!

/** The days of a month, `2026-12`, that have a status. */
export const monthOf = (school: School, person: string, month: string) =>
  daysOf(school, person, daysOfMonth(month)).filter(({ status }) => status)

/** Lays what is stored over the worked-out history. During an internship its own record is the day. */
export function daysOf({ records, shared }: School, person: string, dates: string[]): Day[] {
  const tenant = shared.get('tenant', records.school)
  const now = today()
  const siswa = records.get('academic/siswa', person)
  const since = text(siswa?.tanggal_masuk).slice(0, 10)
  const until = text(siswa?.tanggal_keluar).slice(0, 10) || now
  const isSchoolDay = schoolDays(records)
  const isFree = (date: string) => freeDaysOf(records, classOn(records, siswa, date)?.id)(date)
  const placements = siswa ? internshipsOf(records, person) : []
  const taps = passagesOf(records, { orang_id: person })
  const leaves = records.find('kurikulum/wali-kelas/permohonan-izin', { siswa_id: person, status: 'DISETUJUI' })
  const isStaff = !!records.get('academic/guru', person)
  const backfills = records.find('attendance/backfill', { siswa_id: person })
  const rolls = records
    .find('attendance/absen-siswa', { siswa_id: person })
    .map((row: Doc) => ({ row, date: text(records.get('attendance/sesi-absensi', row.sesi_id)?.tanggal).slice(0, 10) }))
  const clock = (moment: unknown) => clockIn(tenant?.timezone, text(moment))
  const timeOf = (tap?: { waktu?: string | null }) => (tap?.waktu ? clock(tap.waktu).slice(11) : null)

  /** When a day at school is over. One that begins in the evening has been moved. */
  function endOf(date: string) {
    const minutes = toMinutes(text(tenant?.jam_pulang_default) || '15:00') + lessonsOn(date, isSchoolDay(date)).moved
    return `${date}T${toTime(Math.min(minutes, 1439))}`
  }

  function leaveOn(date: string): Words['leave'] {
    const leave = isStaff
      ? dayOffOf(records, person, date)
      : leaves.find((one) => one.tanggal_mulai <= date && date <= one.tanggal_selesai)
    if (!leave) return undefined
    const isLate = !!leave.decided_at && endOf(date) <= clock(leave.decided_at)
    return { ...wordOf(leave.decided_at, leave.alasan), status: leaveStatus[leave.tipe_izin] ?? 'IZIN', isLate }
  }

  return dates.map((date): Day => {
    const blank: Day = { date, status: null, arrived: null, left: null, note: null }
    if (date > now || date > until || (siswa && wasAway(siswa, date))) return blank
    if (isAtWork(placements, date)) {
      const work = attendanceAtWork(records, placements, date)
      return { ...blank, atWork: true, ...(work && { status: work.status, note: `PKL di ${text(work.mitra)}` }) }
    }
    const isOpen = date === now || isSchoolDay(date)
    const usual = isOpen && date >= since && hasHistory(person) ? workedOut(person, date, now) : blank
    const [arrival, departure] = ['GERBANG_DATANG', 'GERBANG_PULANG'].map((arah) =>
      taps.find((tap) => tap.tanggal === date && tap.arah === arah),
    )
    const gate = arrival && {
      ...wordOf(arrival.waktu, arrival.catatan),
      status: toAttendanceStatus(arrival.status) ?? 'HADIR',
    }
    const isMissed = usual.status !== 'ALPA' || !siswa || !isFree(date)
    const filled = backfills
      .filter(({ tanggal }) => tanggal === date)
      .map(({ sesi, status, entered_at, catatan }) => ({ ...wordOf(entered_at, catatan), status, sesi }))
    const marked = rolls.flatMap(({ row, date: day }): Word | [] => {
      const status = day === date && (row.is_terlambat ? 'TERLAMBAT' : toAttendanceStatus(row.status))
      return status ? { ...wordOf(row.waktu_tap, row.catatan), status } : []
    })
    const leave = isOpen ? leaveOn(date) : undefined
    const word = decisive({
      entered: filled.find(({ sesi }) => sesi === 'HARI'),
      leave,
      gate,
      ...(!gate && usual.status && isMissed && { usual: { status: usual.status, note: usual.note } }),
      // What was entered later for one activity does not tell when he was there.
      rolls: [...marked, ...filled.flatMap(({ sesi, status, note }) => (sesi === 'HARI' ? [] : { status, note }))],
    })
    const left = departure ? timeOf(departure) : usual.left
    if (!word) return { ...blank, left }
    const { status, note = null } = word
    // Made-up taps give way to a word of absence; real ones stay, but for whom an approved leave keeps away.
    if (!isPresent(status) && (word === leave || !arrival)) return { ...blank, status, note }
    const arrived = arrival ? isPresent(gate?.status) && timeOf(arrival) : usual.arrived
    return { date, status, arrived: arrived || null, left, note }
  })
}

const wordOf = (moment: unknown, note: unknown) => ({
  at: Date.parse(text(moment)) || undefined,
  note: text(note) || null,
})

/** Today's taps are stored, so history tells only who stays away. */
function workedOut(person: string, date: string, now: string): Day {
  const { status, at } = presenceOf(person, date)
  if (at && date === now) return { date, status: null, arrived: null, left: null, note: null }
  const note = status === 'SAKIT' ? 'Surat dokter' : null
  return { date, status, arrived: at, left: at && leavingOf(person, date), note }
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
