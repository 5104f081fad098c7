/*
 * Holds the rules by which a student's exams are sorted, labelled and grouped, free of any
 * rendering. Two statuses work together: `status_jadwal` tells where the schedule stands and
 * `status_peserta` how far this student has come, and a finished or disqualified student outweighs
 * the schedule. `examsAt` adjusts the schedule status for the given moment, so it should run
 * before the predicates and badges that read it. Days and hours are taken in the school's time
 * zone through the tenant helpers, and unreadable dates lead to placeholders instead of errors.
 */
import { formatJam, formatTanggal } from '@/core/dates'
import { dayOf } from '@/core/records'
import { getTenantToday, getTimezoneLabel, toTenantDateTimeLocal } from '@/core/time'
import type { CbtEvent, MyExam } from '@/exams/rules'

export type StudentExamSession = MyExam & { kolaborasi_badge?: string | null; is_kolaborasi?: boolean }
/**
 * Partial, so the helpers also accept sessions that carry only some of the fields.
 */
type Session = Partial<StudentExamSession>
type Moment = string | null | undefined

/**
 * A student's exams as they stand at a moment. A remedial may be opened days ahead, but nobody is let in earlier than half
 * an hour before it starts: until then it waits like any other.
 */
export const examsAt = (now: number) => (exams: MyExam[]) =>
  exams.map((exam) => {
    // For a start at 10:00 the exam counts as early until 09:30, and at 09:30 exactly no longer. A
    // student who already has a status is never set back, and an unreadable date gives NaN, which
    // compares as not early.
    const isEarly = !exam.status_peserta && Date.parse(exam.tanggal_mulai) - 30 * 60_000 > now
    // Returns a changed copy and leaves the given exam alone, as it may belong to a query's cache.
    // A completed schedule stays completed.
    return isEarly && exam.status_jadwal !== 'COMPLETED' ? { ...exam, status_jadwal: 'DRAFT' as const } : exam
  })

const hasEnded = ({ status_peserta }: Session) => status_peserta === 'FINISHED' || status_peserta === 'DISQUALIFIED'

/**
 * This and the next two predicates don't overlap for the known statuses. An exam still ACTIVE but
 * already FINISHED by the student is done, not workable, and so moves to the history.
 */
export const isExamWorkable = (exam: Session) =>
  (exam.status_jadwal === 'ACTIVE' || exam.status_jadwal === 'PAUSED') && !hasEnded(exam)
export const isExamScheduled = (exam: Session) => exam.status_jadwal === 'DRAFT' && !hasEnded(exam)
export const isExamDone = (exam: Session) => hasEnded(exam) || exam.status_jadwal === 'COMPLETED'

/**
 * `shows` is the predicate to filter with; 'semua' also takes in an exam whose status fits none of
 * the others.
 */
export const STUDENT_EXAM_FILTERS = [
  { id: 'aktif', label: 'Berlangsung', shows: isExamWorkable },
  { id: 'mendatang', label: 'Jadwal', shows: isExamScheduled },
  { id: 'riwayat', label: 'Riwayat', shows: isExamDone },
  { id: 'semua', label: 'Semua', shows: () => true },
]

/**
 * The order of the tests is the rule: the student's own outcome first, then a pause, which hides
 * that work is in progress, then the open states. What is left, such as a completed schedule the
 * student never entered, counts as not taken part.
 */
export function getExamStatusBadge({ status_jadwal, status_peserta }: Session) {
  if (status_peserta === 'FINISHED') return { label: 'Selesai Dikerjakan', colour: 'green' } as const
  if (status_peserta === 'DISQUALIFIED') return { label: 'Didiskualifikasi', colour: 'red' } as const
  if (status_jadwal === 'PAUSED') return { label: 'Dijeda Pengawas', colour: 'amber' } as const
  if (status_jadwal === 'ACTIVE' && status_peserta === 'IN_PROGRESS')
    return { label: 'Sedang Dikerjakan', colour: 'indigo' } as const
  if (status_jadwal === 'ACTIVE') return { label: 'Ujian Dibuka', colour: 'violet' } as const
  if (status_jadwal === 'DRAFT') return { label: 'Jadwal Resmi Diterbitkan', colour: 'indigo' } as const
  return { label: 'Tidak Mengikuti', colour: 'slate' } as const
}

/**
 * `Date.parse('')` is NaN, so null, undefined and malformed text are all turned away, and the type
 * narrows to string.
 */
const isReadable = (moment: Moment): moment is string => !Number.isNaN(Date.parse(moment ?? ''))

export function getExamSessionLabel({ nama_sesi_waktu, nama_sesi, tanggal_mulai }: Session) {
  // An explicit session name wins; otherwise it is cut out of the longer title, so 'Ujian Sesi 2
  // Pagi' gives 'Sesi 2'.
  const named = nama_sesi_waktu || nama_sesi?.match(/sesi\s*\d+/i)?.[0]
  if (named) return named
  // Characters 11 and 12 of the local date and time are the hour. With 09:30 the hour is 9, the
  // first limit above it is 11 at index 1, and the label is 'Sesi 2'. An unreadable start counts
  // as hour 0 and gives 'Sesi 1'.
  const hour = isReadable(tanggal_mulai) ? Number(toTenantDateTimeLocal(tanggal_mulai).slice(11, 13)) : 0
  // There is no fifth session: from three o'clock it is the first again.
  return `Sesi ${[9, 11, 13, 15].findIndex((end) => hour < end) + 1 || 1}`
}

export const formatTimeWithZone = (moment: Moment) =>
  isReadable(moment) ? `${formatJam(moment)} ${getTimezoneLabel()}` : '-'

/**
 * The zone is written once, after the end. If the end is missing or unreadable, only the start is
 * shown.
 */
export const formatExamTimeRange = (start: Moment, end?: Moment) =>
  isReadable(start) && isReadable(end) ? `${formatJam(start)} – ${formatTimeWithZone(end)}` : formatTimeWithZone(start)

export const formatLongDate = (moment: Moment) => formatTanggal(moment, { weekday: 'long', day: '2-digit' })

/**
 * Both ends are inclusive. A missing bound parses to NaN, which makes the comparison false, so
 * such a session is never within time.
 */
export const isWithinTime = ({ tanggal_mulai = '', tanggal_selesai = '' }: Session, now: number) =>
  Date.parse(tanggal_mulai) <= now && now <= Date.parse(tanggal_selesai)

type Plan = Pick<CbtEvent, 'id' | 'room_mappings' | 'days_config'>

/** The room of the student's class in the running event, for a session that tells none. */
export function plannedRoomOf(exam: Session, event: Plan | undefined, kelasId: string) {
  const { event_id, ruang_ujian, tanggal_mulai: start } = exam
  if (ruang_ujian) return undefined
  // The day is taken in the school's time zone, because a start near midnight may fall on another
  // date in UTC.
  const day = isReadable(start) ? getTenantToday(new Date(start)) : undefined
  // A teacher's own test on an ordinary day is sat in class.
  const isOfEvent = event_id ? event_id === event?.id : event?.days_config.some(({ tanggal }) => dayOf(tanggal) === day)
  // A session that names an event must match this one; a session without an event id belongs to it
  // only if its day is among the event's days. No event, or no mapping for the class, gives
  // undefined.
  return isOfEvent ? event?.room_mappings.find(({ kelas_id }) => kelas_id === kelasId) : undefined
}

export const examTitleOf = ({ mapel, nama_sesi }: Session) => (mapel && mapel !== '-' ? mapel : nama_sesi)

export type Proctor = { id?: string; nama?: string | null; foto?: string | null; nip?: string | null }

/**
 * Prefers the full list and falls back to the single proctor's fields, which carry no id or nip.
 * With neither, the result is an empty array.
 */
export const proctorsOf = ({ pengawas_list, pengawas_nama: nama, pengawas_foto: foto }: Session): Proctor[] =>
  pengawas_list?.length ? pengawas_list : nama ? [{ nama, foto }] : []

export type ExamDateGroup = Record<'dateKey' | 'dateFormatted' | 'dayName', string> & {
  isToday: boolean
  sessions: StudentExamSession[]
}

/** Today and what is to come in their order, then the past from the latest back. */
export function groupExamsByDate(exams: StudentExamSession[]) {
  const today = getTenantToday()
  const groups = new Map<string, ExamDateGroup>()
  // `toSorted` leaves the given array untouched. Sorting before grouping fixes both orders at
  // once, since a map keeps its keys as first inserted and sessions are appended in turn.
  for (const exam of exams.toSorted((a, b) => Date.parse(a.tanggal_mulai) - Date.parse(b.tanggal_mulai))) {
    const start = exam.tanggal_mulai
    // Exams with an unreadable start share the empty key. It sorts before any date, so their group
    // ends up among the past ones.
    const dateKey = isReadable(start) ? getTenantToday(new Date(start)) : ''
    const dateFormatted = formatLongDate(start)
    const group = groups.get(dateKey) ?? {
      dateKey,
      dateFormatted,
      dayName: dateFormatted.split(',')[0]!,
      isToday: dateKey === today,
      sessions: [],
    }
    group.sessions.push(exam)
    groups.set(dateKey, group)
  }
  const all = [...groups.values()]
  // Keys are compared as text, which relies on `getTenantToday` giving dates whose text order is
  // their time order. Only the past groups are reversed; the sessions inside each still run from
  // early to late.
  return [
    ...all.filter(({ dateKey }) => dateKey >= today),
    ...all.filter(({ dateKey }) => dateKey < today).toReversed(),
  ]
}

/** The score that counts, once the student may know it. What a disqualified one has answered earns nothing. */
export function shownScoreOf({ hasil, status_peserta }: Session) {
  // The type check keeps a real 0 apart from a missing score. A disqualified student without a
  // score gets undefined, not 0.
  const score = hasil?.nilai_akhir
  if (typeof score !== 'number') return undefined
  return status_peserta === 'DISQUALIFIED' ? 0 : score
}

/** The row of a remedial or make-up session, at this place among its exam's. */
export function followUpOf(child: Session, place: number, siblings: number) {
  // A missing score counts as 0 here, and a missing or zero threshold as 75, so a score of 75 then
  // passes.
  const isPassed = (shownScoreOf(child) ?? 0) >= (child.kktp_threshold || 75)
  // Either mark is enough. A make-up session keeps its own title, tag and colour whatever the
  // score.
  const isMakeUp = !!child.is_susulan || child.tipe_peserta === 'SUSULAN'
  // Without a start the part is dropped from the line; without an end the range stays open after
  // the dash.
  const times =
    child.waktu_mulai &&
    `${formatTimeWithZone(child.waktu_mulai)}–${child.waktu_selesai ? formatTimeWithZone(child.waktu_selesai) : ''}`
  // `place` counts from zero, so place 1 among 3 reads 'Sesi Remedial Ke-2'. A lone remedial gets
  // no number.
  return {
    title: isMakeUp
      ? 'Sesi Susulan (Ujian Pengganti)'
      : siblings > 1
        ? `Sesi Remedial Ke-${place + 1}`
        : 'Sesi Remedial',
    tag: isMakeUp ? '✨ SUSULAN (MURNI)' : isPassed ? 'TUNTAS KKTP' : 'REMEDIAL',
    colour: isMakeUp ? 'purple' : isPassed ? 'green' : 'amber',
    line: [formatLongDate(child.tanggal_mulai), times, child.ruang_ujian || 'Ruang Remedial & Susulan']
      .filter(Boolean)
      .join(' • '),
  } as const
}

const weekdayThemes = {
  senin: { edge: 'border-l-blue-solid', head: 'bg-blue-soft', ink: 'text-blue-ink' },
  selasa: { edge: 'border-l-emerald-solid', head: 'bg-emerald-soft', ink: 'text-emerald-ink' },
  rabu: { edge: 'border-l-violet-solid', head: 'bg-violet-soft', ink: 'text-violet-ink' },
  kamis: { edge: 'border-l-cyan-solid', head: 'bg-cyan-soft', ink: 'text-cyan-ink' },
  jumat: { edge: 'border-l-teal-solid', head: 'bg-teal-soft', ink: 'text-teal-ink' },
  sabtu: { edge: 'border-l-indigo-solid', head: 'bg-indigo-soft', ink: 'text-indigo-ink' },
  minggu: { edge: 'border-l-rose-solid', head: 'bg-rose-soft', ink: 'text-rose-ink' },
}

export function getWeekdayTheme(dayName: string) {
  // Strips everything but letters, so "Jum'at" finds `jumat`. The key is searched within the text,
  // so a whole formatted date works too, and an unknown name gets Monday's theme.
  const letters = dayName.toLowerCase().replace(/[^a-z]/g, '')
  return Object.entries(weekdayThemes).find(([day]) => letters.includes(day))?.[1] ?? weekdayThemes.senin
}
