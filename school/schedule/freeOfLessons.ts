import type { Records, Row } from '../engine/store.ts'
import { examPeriods } from '../exams/events.ts'

type Lesson = Pick<Row<'kurikulum/jadwal-kbm'>, 'kelas_id' | 'mapel_id'>

/** Tells which lessons of the timetable do not take place on a date: internships, block teaching and exam days. */
export function suspendedOn(records: Records, date: string) {
  const periods = records
    .find('kurikulum/periode-kbm', { aktif: true })
    .filter(({ tanggal_mulai: from, tanggal_selesai: to }) => from.slice(0, 10) <= date && date <= to.slice(0, 10))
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
