// The sessions of a manual backfill, and who departs from "present" in which of them.

export const agendaModes = {
  AUTO_SIKLUS: 'Siklus otomatis (tanpa Minggu)',
  ALL_SIKLUS: 'Siklus penuh (dengan Minggu)',
  KETARUNAAN: 'Ketarunaan',
  UPACARA: 'Upacara',
  DUHA: 'Dhuha',
  APEL_SORE: 'Apel Sore',
}
export type AgendaMode = keyof typeof agendaModes
/**
 * The pattern takes out AUTO_SIKLUS and ALL_SIKLUS, which leaves the four modes that name one
 * activity. A new cycle mode must end in _SIKLUS to be kept out as well.
 */
type Activity = Exclude<AgendaMode, `${string}_SIKLUS`>

export type BackfillSession = Record<'key' | 'dateIso' | 'dateFormatted' | 'dayName' | 'sessionLabel', string> & {
  sessionCode: 'PAGI' | 'SORE'
  defaultType: Activity
}

/**
 * Indexed by getUTCDay, so Sunday has to stay first.
 */
const dayNames = ['Minggu', 'Senin', 'Selasa', 'Rabu', 'Kamis', "Jum'at", 'Sabtu']

/**
 * A mode that names an activity gives that one on any weekday, Sunday included. The cycles give a
 * morning and an afternoon activity: Monday (1) yields UPACARA and APEL_SORE, Friday (5) DUHA and
 * APEL_SORE. Sunday (0) yields nothing under AUTO_SIKLUS, but KETARUNAAN and APEL_SORE under
 * ALL_SIKLUS.
 */
function activitiesOn(weekday: number, mode: AgendaMode): Activity[] {
  if (mode !== 'AUTO_SIKLUS' && mode !== 'ALL_SIKLUS') return [mode]
  if (weekday === 0 && mode === 'AUTO_SIKLUS') return []
  return [weekday === 1 ? 'UPACARA' : weekday === 5 ? 'DUHA' : 'KETARUNAAN', 'APEL_SORE']
}

export const planSessions = (dates: string[], mode: AgendaMode) =>
  [...new Set(dates)].sort().flatMap((dateIso) => {
    // A date without a time is parsed as midnight UTC. Weekday and label are therefore read in UTC
    // too; local time west of it would give the day before.
    const date = new Date(dateIso)
    const day = {
      dateIso,
      dayName: dayNames[date.getUTCDay()]!,
      dateFormatted: date.toLocaleDateString('id-ID', { day: '2-digit', month: 'short', timeZone: 'UTC' }),
    }
    return activitiesOn(date.getUTCDay(), mode).map((defaultType): BackfillSession => {
      // A day has at most one activity besides APEL_SORE, so date and code together make a unique
      // key, such as 2024-08-05_PAGI.
      const sessionCode = defaultType === 'APEL_SORE' ? 'SORE' : 'PAGI'
      return {
        ...day,
        key: `${dateIso}_${sessionCode}`,
        sessionCode,
        sessionLabel: agendaModes[defaultType],
        defaultType,
      }
    })
  })

export const statusCycle = ['HADIR', 'SAKIT', 'IZIN', 'ALPA', 'TERLAMBAT', 'DISPENSASI']
/**
 * DISPENSASI wraps round to HADIR. An unknown status has index -1, so it moves to 0, also HADIR.
 */
export const nextStatus = (status: string) => statusCycle[(statusCycle.indexOf(status) + 1) % statusCycle.length]!
export const statusLetter = (status: string) => (statusCycle.includes(status) ? status[0]! : 'D')

export type StagingClassStudent = Record<'siswa_id' | 'nama_siswa' | 'nis', string>
type BackfillStudent = StagingClassStudent & { nama_kelas: string }

export type BackfillException = BackfillStudent & {
  status: string
  /** Session keys or whole dates. None means every session. */
  dates?: string[]
  catatan?: string
  from_db?: boolean
}

export const covers = ({ dates = [] }: { dates?: string[] }, { key, dateIso }: BackfillSession) =>
  !dates.length || dates.includes(key) || dates.includes(dateIso)

/** One student's row. What the user set is kept apart from what is recorded, so that a new check cannot undo it. */
export type Marks = {
  student: BackfillStudent
  recorded?: BackfillException[]
  /** By session key. */
  cells?: Record<string, string>
  /** For every session without a cell, also those planned later. */
  all?: string
  catatan?: string
}
export type MarksById = Record<string, Marks | undefined>

/**
 * The first entry that covers the session wins, so the order of the recorded exceptions matters
 * when two overlap.
 */
const recordedStatus = (marks: Marks | undefined, session: BackfillSession) =>
  marks?.recorded?.find((entry) => covers(entry, session))?.status

/**
 * A cell beats the student's overall status, which beats the record; with none of them the student
 * is present.
 */
export const statusOf = (marks: Marks | undefined, session: BackfillSession) =>
  marks?.cells?.[session.key] ?? marks?.all ?? recordedStatus(marks, session) ?? 'HADIR'

/** Sets these sessions of a student, or without any keys all of them. */
export function setStatus(
  marks: MarksById,
  student: BackfillStudent,
  keys: string[] | undefined,
  status: string,
  catatan?: string,
): MarksById {
  const before = marks[student.siswa_id]
  // Setting all sessions empties the cells, since any left over would override the new status.
  // Either branch leaves cells defined, which exceptionsOf reads as a sign that the user has
  // edited the row.
  const set = keys
    ? { cells: { ...before?.cells, ...Object.fromEntries(keys.map((key) => [key, status])) } }
    : { all: status, cells: {} }
  return { ...marks, [student.siswa_id]: { ...before, student, ...set, catatan: catatan || before?.catatan } }
}

/** Takes one exception back. What it had covered up shows again. */
export function removeException(
  marks: MarksById,
  { siswa_id, status }: BackfillException,
  sessions: BackfillSession[],
): MarksById {
  // The student must already have a row in marks.
  const before = marks[siswa_id]!
  const cells = { ...before.cells }
  const all = before.all === status ? undefined : before.all
  for (const session of sessions.filter((one) => statusOf(before, one) === status)) {
    // Deleting the cell would let a record of the same status show through, so HADIR is written
    // over it. With SAKIT recorded and ALPA set in the cell, removing ALPA deletes the cell and
    // SAKIT returns; removing SAKIT afterwards stores HADIR.
    if (recordedStatus(before, session) === status) cells[session.key] = 'HADIR'
    else delete cells[session.key]
  }
  return { ...marks, [siswa_id]: { ...before, cells, all } }
}

export function withRecorded(marks: MarksById, exceptions: BackfillException[]): MarksById {
  if (!exceptions.length) return marks
  // Old records are emptied before the new ones are added, or repeated checks would pile up
  // duplicates. Cells, overall status and note are carried over.
  const next: MarksById = Object.fromEntries(
    Object.entries(marks).map(([id, one]) => [id, one && { ...one, recorded: [] }]),
  )
  for (const entry of exceptions) {
    const { siswa_id, nama_siswa, nis, nama_kelas } = entry
    const before = next[siswa_id]
    // The spread follows the student, so a row that exists keeps the student details it had.
    next[siswa_id] = {
      student: { siswa_id, nama_siswa, nis, nama_kelas },
      ...before,
      recorded: [...(before?.recorded ?? []), entry],
    }
  }
  return next
}

/** One entry for each student and status, so that no session stands in two. */
export const exceptionsOf = (marks: MarksById, sessions: BackfillSession[]): BackfillException[] =>
  Object.values(marks).flatMap((one) => {
    if (!one) return []
    const statuses = sessions.map((session) => statusOf(one, session))
    // A note set by the user comes first, then the last recorded one that isn't empty.
    const catatan = one.catatan ?? one.recorded?.findLast((entry) => entry.catatan)?.catatan
    return [...new Set(statuses)]
      .filter((status) => status !== 'HADIR')
      .map((status) => {
        const keys = sessions.filter((_, i) => statuses[i] === status).map(({ key }) => key)
        // An empty list means every session, so it is used only if the user set this status for
        // all and no cell departs from it. Two sessions marked SAKIT one by one are listed by key
        // even when they are the whole plan.
        const dates = one.all === status && keys.length === sessions.length ? [] : keys
        return { ...one.student, status, dates, ...(catatan && { catatan }), ...(!one.cells && { from_db: true }) }
      })
  })
