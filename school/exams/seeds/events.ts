/*
 * Lays the demo exams around the current day and builds the two events that banks and sessions
 * refer to. `examDate` counts in working days, `examDays` turns three such dates into the running
 * event's timetable, and `seedEvents` adds the rooms and the subjects. The session seeds read all
 * of this back from the stored event, and take the date of the follow-ups from `examDate`.
 */
import { attended } from '../../academic/classes.ts'
import { activeSemester } from '../../academic/periods.ts'
import { workingDays } from '../../attendance/schoolDays.ts'
import { addDays, clockIn, openingPeriod, today, toMinutes, toTime, weekdayOf } from '../../engine/clock.ts'
import type { Row } from '../../engine/store.ts'
import type { Reader } from '../access.ts'

export const EVENT = 'event-aktif'
export const OLD_EVENT = 'event-lalu'

/** So many working days after today, or before it. Today is one, or there would be no exam to look at. */
export function examDate(school: Reader, steps: number) {
  // The date moves first and is tested afterwards, and `left` falls only on a working day. Where
  // Saturday and Sunday are free, one step back from a Monday ends on Friday. Zero steps return
  // today untested, even on a holiday.
  const isWorkingDay = workingDays(school)
  let date = today()
  for (let left = Math.abs(steps); left; left -= Number(isWorkingDay(date))) date = addDays(date, Math.sign(steps))
  return date
}

/** Today's exam began some twenty minutes ago, whenever somebody looks. */
function examDays(school: Reader) {
  const now = toMinutes(clockIn('Asia/Jakarta').slice(11))
  // Rounded down to five minutes, then twenty back: at 10:13 it gives 9:50. Shortly after midnight
  // it stays at 0:00, and late in the evening at 22:00, so that the exam keeps to one date.
  const began = Math.min(22 * 60, Math.max(0, Math.floor(now / 5) * 5 - 20))
  // The end is cut at 23:59, as 24:00 would belong to the next day: a start at 22:00 needs that.
  const slot = (session_index: number, from: number) => ({
    session_index,
    nama_sesi: `Sesi ${session_index}`,
    jam_mulai: toTime(from),
    jam_selesai: toTime(Math.min(from + 120, 24 * 60 - 1)),
    durasi_menit: 90,
  })
  // Day 1 is the working day before today, day 2 today and day 3 the next one; the session seeds
  // count on these numbers. The other days start at 7:30 and 10:00.
  return [-1, 0, 1].map((offset, n) => {
    const tanggal = examDate(school, offset)
    const name = weekdayOf(tanggal)
    const sessions = offset ? [slot(1, 450), slot(2, 600)] : [slot(1, began)]
    return { day_index: n + 1, nama_hari: name[0] + name.slice(1).toLowerCase(), tanggal, sessions }
  })
}

/** One event that is under way, and one of last year whose banks can be taken over. The twelfth grade is at work. */
export function seedEvents(school: Reader): Row<'cbt/event'>[] {
  const semester = activeSemester(school)!
  // With a start in 2025, last year's event belongs to `tp-2024` and was changed last in June
  // 2025, near the end of that school year.
  const { start } = openingPeriod()
  const common = { tipe_pelaksanaan: 'MASSAL', lock_teacher_scheduling: true, strict_browser_guard: true }
  const room_mappings = attended(school)
    .filter(({ tingkat }) => Number(tingkat) < 12)
    .map(({ id, nama_kelas, tingkat, jurusan_id }, n) => {
      // Counted after the twelfth grade is left out, so the rooms have no gaps: the first class
      // gets `R.01`.
      const number = String(n + 1).padStart(2, '0')
      const major = school.get('academic/jurusan', jurusan_id)
      return {
        kelas_id: id,
        nama_kelas,
        tingkat: Number(tingkat),
        jurusan_id,
        kode_jurusan: major?.kode ?? '',
        nama_jurusan: major?.nama ?? '',
        slot_ruang: `R.${number}`,
        nama_ruang: `Ruang ${number}`,
        kapasitas: 36,
      }
    })
  // A key of `matrix_draft` is day, session and grade: `2_1_11` is what grade 11 writes in the
  // first session of day 2.
  return [
    {
      ...common,
      id: EVENT,
      tahun_pelajaran_id: semester.tahun_pelajaran_id,
      nama_event: 'Asesmen Sumatif Bersama',
      kode_event: 'PSAS',
      semester: semester.nama_semester.toUpperCase(),
      target_tingkat: [10, 11],
      non_kbm_extra_tingkat: [12],
      // Or the practice school would never have a lesson today.
      suspend_kbm_during_exam: false,
      enable_proctor: true,
      is_active: true,
      room_mappings,
      days_config: examDays(school),
      matrix_draft: {
        '1_1_10': 'MTK',
        '1_1_11': 'BIN',
        '2_1_10': 'BIN',
        '2_1_11': 'MTK',
        '3_1_10': 'BIG',
        '3_1_11': 'BIG',
      },
      updated_at: `${addDays(today(), -7)}T02:00:00.000Z`,
    },
    {
      ...common,
      id: OLD_EVENT,
      tahun_pelajaran_id: `tp-${start - 1}`,
      nama_event: 'Penilaian Sumatif Akhir Tahun',
      kode_event: 'PSAT',
      semester: 'GENAP',
      target_tingkat: [10, 11],
      is_active: false,
      updated_at: `${start}-06-02T02:00:00.000Z`,
    },
  ]
}
