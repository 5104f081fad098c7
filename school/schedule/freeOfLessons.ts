import { semesterOn } from '../academic/seating.ts'
import { text } from '../engine/action.ts'
import { addDays, today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { gradesInExam } from '../exams/events.ts'

type Lesson = Pick<Row<'kurikulum/jadwal-kbm'>, 'kelas_id' | 'mapel_id'>

const kind = 'kurikulum/periode-kbm'
const former = `${kind}/lama` as const
type Period = Row<typeof kind>

type Reader = Pick<Records, 'find' | 'get'>

/**
 * The school years in which a period frees its classes: the one that it was entered for, and that in which it begins,
 * which may not have been there yet. In the holidays after a semester that is the next one's. With another year they
 * have other pupils: an internship that goes on over the summer frees nobody of the next grade.
 */
export function yearsOf(records: Reader, { tahun_pelajaran_id, tanggal_mulai }: Period) {
  const begin = tanggal_mulai.slice(0, 10)
  const semester = semesterOn(records, begin)
  const years = [tahun_pelajaran_id, semester?.tahun_pelajaran_id]
  if (!semester?.tanggal_selesai || begin <= semester.tanggal_selesai.slice(0, 10)) return years
  const firstDay = (one: Row<'academic/semester'>) => text(one.tanggal_mulai).slice(0, 10)
  const later = records.find('academic/semester').filter((one) => firstDay(one) > begin)
  const [next] = later.toSorted((a, b) => firstDay(a).localeCompare(firstDay(b)))
  return [...years, next?.tahun_pelajaran_id]
}

const covers = (records: Reader, period: Period, date: string) =>
  period.tanggal_mulai.slice(0, 10) <= date &&
  date <= period.tanggal_selesai.slice(0, 10) &&
  yearsOf(records, period).includes(semesterOn(records, date)?.tahun_pelajaran_id)

/** The classes that a period frees, and since which day it does: nothing where it always has. */
function classesOf(records: Records, period: Period | undefined) {
  const { aktif, target_semua_kelas, target_kelas_ids, sejak } = period ?? {}
  const classes = target_semua_kelas ? records.find('academic/kelas').map(({ id }) => id) : target_kelas_ids
  return new Map((aktif && classes ? classes : []).map((id) => [id, sejak?.[id] ?? '']))
}

/**
 * When a period is deleted, switched off or no longer a class's, the days that the class was free of stay so: nobody was
 * absent. What is taken back on the day on which it was entered was a mistake, and leaves nothing. Its dates are taken
 * at their word.
 */
export function keepPastDays(records: Records, before?: Period, next?: Period) {
  const [then, now] = [classesOf(records, before), classesOf(records, next)]
  const end = [text(before?.tanggal_selesai).slice(0, 10), addDays(today(), -1)].sort()[0]!
  for (const [kelas, since] of before ? then : []) {
    if (now.has(kelas) || since === today() || before!.tanggal_mulai.slice(0, 10) > end) continue
    const own = { target_semua_kelas: false, target_kelas_ids: [kelas], sejak: { [kelas]: since } }
    records.put(former, { ...before!, ...own, id: `${before!.id}/${kelas}`, tanggal_selesai: end })
  }
  if (!next) return
  const sejak: Record<string, string> = {}
  for (const kelas of now.keys()) {
    // Whom it frees again it speaks for itself.
    const kept = records.get(former, `${next.id}/${kelas}`)
    const since = then.get(kelas) ?? (kept ? kept.sejak?.[kelas] : today())
    if (since) sejak[kelas] = since
    if (kept) records.remove(former, kept.id)
  }
  if (next.sejak || Object.keys(sejak).length) records.put(kind, { ...next, sejak })
}

const periodsOf = (records: Pick<Records, 'find'>): Period[] => [
  ...records.find(kind, { aktif: true }),
  ...records.find(former),
]

/** Tells on which dates a class has no lessons at all, so that nobody counts as absent. */
export function freeDaysOf(records: Reader, kelas_id: unknown) {
  const periods = periodsOf(records)
    .filter(({ tipe }) => tipe !== 'KBM_BLOK')
    .filter((one) => one.target_semua_kelas || one.target_kelas_ids?.includes(String(kelas_id)))
  return (date: string) => periods.some((period) => covers(records, period, date))
}

/**
 * Tells which lessons of the timetable do not take place on a date: internships, block teaching, exam days, and those of
 * a class that has been closed.
 */
export function suspendedOn(records: Records, date: string) {
  const periods = periodsOf(records).filter((period) => covers(records, period, date))
  const freeGrades = gradesInExam(records, date)

  function isOutOfTurn(mapel_id: unknown, taught: unknown) {
    const mapel = records.get('academic/mapel', mapel_id)
    return !!mapel && /KEJURUAN|PRODUKTIF/i.test(mapel.kelompok ?? '') === (taught === 'UMUM')
  }

  return ({ kelas_id, mapel_id }: Lesson) => {
    const { tingkat, closed_on } = records.get('academic/kelas', kelas_id) ?? {}
    const own = periods.filter((one) => one.target_semua_kelas || one.target_kelas_ids?.includes(kelas_id))
    // Where one block begins before the other has ended, the subjects of both are taught.
    const blocks = own.filter(({ tipe }) => tipe === 'KBM_BLOK')
    return (
      (!!closed_on && closed_on <= date) ||
      (freeGrades.length > 0 && freeGrades.includes(Number(tingkat))) ||
      own.length > blocks.length ||
      (blocks.length > 0 && blocks.every(({ kelompok_aktif }) => isOutOfTurn(mapel_id, kelompok_aktif)))
    )
  }
}
