/*
 * Works out the curriculum desk's figures from rows that are already loaded, without fetching or
 * changing anything. Lesson hours are summed by a chosen group and then sorted; lessons are
 * grouped by day and by teacher or class, and compared in pairs to find clashes. The remaining
 * rules read a total out of an answer and settle one document status for a teacher.
 */
import { groupsOf } from '@/core/groups'
import type { StrukturKurikulum } from '@/curriculum/structure/rules'
import { timeToMinutes, type JadwalKbm } from '@/schedule/rules'

type Hours = Pick<StrukturKurikulum, 'jp_per_minggu' | 'tingkat' | 'kelompok' | 'Jurusan'>

/**
 * A row without hours adds 0 but still brings its group into the result. Groups come out in the
 * order first met, so callers sort them.
 */
function sumBy(rows: Hours[], groupOf: (row: Hours) => string) {
  const sums = new Map<string, number>()
  for (const row of rows) sums.set(groupOf(row), (sums.get(groupOf(row)) ?? 0) + (row.jp_per_minggu ?? 0))
  return [...sums].map(([name, jp]) => ({ name, jp }))
}

const largestFirst = (a: { jp: number }, b: { jp: number }) => b.jp - a.jp
/**
 * Compares grades as numbers, which puts "Kelas 7" before "Kelas 10"; as text it would come after.
 */
const numberIn = (name: string) => Number(name.replace(/\D/g, ''))

export const groupJpByJurusanOrTingkat = (rows: Hours[], isByMajor: boolean) =>
  isByMajor
    ? sumBy(rows, ({ Jurusan }) => Jurusan?.nama || 'Umum').sort(largestFirst)
    : sumBy(rows, ({ tingkat }) => `Kelas ${tingkat}`).sort((a, b) => numberIn(a.name) - numberIn(b.name))

/**
 * Order matters, because the first match wins: "MUATAN PILIHAN" is PILIHAN, although MULOK would
 * match it too. The empty pattern in UMUM catches rows without a group.
 */
const groups = { UMUM: /^$|UMUM|^NASIONAL$/, KEJURUAN: /KEJURUAN/, PILIHAN: /PILIHAN/, MULOK: /LOKAL|MULOK|MUATAN/ }

/**
 * Vocational rows are left out before summing unless the school is vocational. A group that fits
 * no pattern keeps its own name in capitals.
 */
export function groupJpByKelompok(rows: Hours[], isVocational: boolean) {
  const written = ({ kelompok }: Hours) => kelompok?.toUpperCase() ?? ''
  const counted = rows.filter((row) => isVocational || !groups.KEJURUAN.test(written(row)))
  return sumBy(
    counted,
    (row) => Object.entries(groups).find(([, test]) => test.test(written(row)))?.[0] ?? written(row),
  )
    .sort(largestFirst)
    .map(({ name, jp }) => ({ nama: name, jp }))
}

export type ScheduleConflict = { type: 'GURU' | 'KELAS'; hari: string; waktu: string; target: string; message: string }

type Lesson = Partial<JadwalKbm>

/**
 * Strict comparison lets lessons touch: 07:00-08:00 and 08:00-09:00 fail on 480 < 480. With an end
 * of 08:01 it is 480 < 481, a clash.
 */
const overlap = (a: Lesson, b: Lesson) =>
  a.id !== b.id &&
  timeToMinutes(a.jam_mulai) < timeToMinutes(b.jam_selesai) &&
  timeToMinutes(b.jam_mulai) < timeToMinutes(a.jam_selesai)

function clashes(rows: Lesson[], field: 'guru_id' | 'kelas_id') {
  // A lesson without a teacher or class, day or hours can't be placed, so it clashes with nothing.
  // `conflict` relies on this when it asserts that the day is there.
  const placed = rows.filter((row) => row[field] && row.hari && row.jam_mulai && row.jam_selesai)
  // Each lesson is compared only with those after it in its group, so a pair is reported once.
  // Three lessons that all overlap give three pairs.
  return groupsOf(placed, (row) => `${row.hari} ${row[field]}`).flatMap(([, day]) =>
    day.flatMap((a, i) => day.slice(i + 1).flatMap((b) => (overlap(a, b) ? [{ a, b }] : []))),
  )
}

/** Every pair of lessons in which one teacher, or one class, would have to be in two places. */
export function detectScheduleConflicts(rows: Lesson[] = []): ScheduleConflict[] {
  const conflict = (type: ScheduleConflict['type'], target: string, what: string, a: Lesson, b: Lesson) => ({
    type,
    target,
    hari: a.hari!,
    waktu: `${a.jam_mulai}-${a.jam_selesai} vs ${b.jam_mulai}-${b.jam_selesai}`,
    message: `${what} pada hari ${a.hari} jam ${a.jam_mulai} - ${a.jam_selesai}.`,
  })
  // Teacher clashes come first. Two lessons that share both teacher and class are reported twice,
  // once for each type.
  return [
    ...clashes(rows, 'guru_id').map(({ a, b }) => {
      const name = a.Guru?.User?.full_name || 'Guru'
      const classes = `${a.Kelas?.nama_kelas || 'Kelas A'} dan ${b.Kelas?.nama_kelas || 'Kelas B'}`
      return conflict('GURU', name, `${name} bentrok mengajar di kelas ${classes}`, a, b)
    }),
    ...clashes(rows, 'kelas_id').map(({ a, b }) => {
      const name = a.Kelas?.nama_kelas || 'Kelas'
      const subjects = `${a.Mapel?.nama_mapel || 'Mapel A'} dan ${b.Mapel?.nama_mapel || 'Mapel B'}`
      return conflict('KELAS', name, `Kelas ${name} bentrok antara pelajaran ${subjects}`, a, b)
    }),
  ]
}

type Answer = { total?: unknown; pagination?: Answer; data?: Answer; list?: unknown } | null | undefined

/** How many records an answer of any shape counts. */
export function extractTotalFromResponse(response: unknown): number {
  const answer = response as Answer
  const totals = [answer, answer?.pagination, answer?.data, answer?.data?.pagination].map((place) => place?.total)
  const lists: unknown[] = [answer?.data?.data, answer?.data?.list, answer?.data, answer]
  // A stated total wins over counting a list, and a stated 0 stands, because `??` passes over only
  // null and undefined. Without a total, the first array found gives its length, looked for from
  // the innermost place outwards; text or null ends at 0.
  return totals.find((total) => typeof total === 'number') ?? lists.find(Array.isArray)?.length ?? 0
}

/**
 * Sorting ranks, lowest first. `teacherDocStatus` spells out the same order for itself, so a
 * change here must be made there too.
 */
export const TEACHER_DOC_STATUS_ORDER = { pending: 0, rejected: 1, approved: 2, unsubmitted: 3 }

export type TeacherDocStatus = keyof typeof TEACHER_DOC_STATUS_ORDER

/** Of documents in several states, the one that needs somebody soonest speaks for the teacher. */
export const teacherDocStatus = (documents: { status?: string | null }[]): TeacherDocStatus =>
  (['pending', 'rejected', 'approved'] as const).find((state) =>
    documents.some(({ status }) => (status ?? 'PENDING').toLowerCase() === state),
  ) ?? 'unsubmitted'
