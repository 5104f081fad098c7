import { addDays, today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { examPeriods } from '../exams/events.ts'

type Lesson = Pick<Row<'kurikulum/jadwal-kbm'>, 'kelas_id' | 'mapel_id'>

const kind = 'kurikulum/periode-kbm'
const former = `${kind}/lama` as const
type Period = Row<typeof kind>

const covers = ({ tanggal_mulai: from, tanggal_selesai: to }: Period, date: string) =>
  from.slice(0, 10) <= date && date <= to.slice(0, 10)

/** Before a period is deleted or switched off: on its past days nobody was absent. */
export function keepPastDays(records: Records, period: Period) {
  const tanggal_selesai = [period.tanggal_selesai.slice(0, 10), addDays(today(), -1)].sort()[0]!
  if (period.tanggal_mulai.slice(0, 10) <= tanggal_selesai) records.put(former, { ...period, tanggal_selesai })
}

/** A period that is switched on again speaks for itself. */
export const forgetPastDays = (records: Records, { id }: Period) => {
  if (records.get(former, id)) records.remove(former, id)
}

const periodsOf = (records: Pick<Records, 'find'>): Period[] => [
  ...records.find(kind, { aktif: true }),
  ...records.find(former),
]

/** Tells on which dates a class has no lessons at all, so that nobody counts as absent. */
export function freeDaysOf(records: Pick<Records, 'find'>, kelas_id: unknown) {
  const periods = periodsOf(records)
    .filter(({ tipe }) => tipe !== 'KBM_BLOK')
    .filter((one) => one.target_semua_kelas || one.target_kelas_ids?.includes(String(kelas_id)))
  return (date: string) => periods.some((period) => covers(period, date))
}

/** Tells which lessons of the timetable do not take place on a date: internships, block teaching and exam days. */
export function suspendedOn(records: Records, date: string) {
  const periods = periodsOf(records).filter((period) => covers(period, date))
  const freeGrades = examPeriods(records)
    .filter(({ suspend_kbm_during_exam, exam_dates }) => suspend_kbm_during_exam && exam_dates.includes(date))
    .flatMap(({ target_tingkat, non_kbm_extra_tingkat }) => [
      ...(target_tingkat ?? []),
      ...(non_kbm_extra_tingkat ?? []),
    ])

  function isOutOfTurn(mapel_id: unknown, taught: unknown) {
    const mapel = records.get('academic/mapel', mapel_id)
    return !!mapel && /KEJURUAN|PRODUKTIF/i.test(mapel.kelompok ?? '') === (taught === 'UMUM')
  }

  return ({ kelas_id, mapel_id }: Lesson) =>
    (freeGrades.length > 0 && freeGrades.includes(Number(records.get('academic/kelas', kelas_id)?.tingkat))) ||
    periods.some(
      ({ target_semua_kelas, target_kelas_ids, tipe, kelompok_aktif }) =>
        (target_semua_kelas || target_kelas_ids?.includes(kelas_id)) &&
        (tipe !== 'KBM_BLOK' || isOutOfTurn(mapel_id, kelompok_aktif)),
    )
}
