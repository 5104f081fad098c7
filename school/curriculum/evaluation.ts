/*
 * Scores teachers on five pillars for one semester and turns the scores into a weighted total, a
 * grade and a recommendation. `evaluate` first picks the semester and gathers days, sessions,
 * hours, timetable and visits once, then works through the teachers with them. The list narrows
 * the teachers before evaluating and filters by grade afterwards; the single route passes one
 * teacher and also returns the details behind the scores.
 */
import { attendancePercent, daysCounted } from '../../src/attendance/rules.ts'
import { percentOf } from '../../src/core/percent.ts'
import { PILLARS, type EvaluasiKinerjaDetail } from '../../src/curriculum/evaluation/rules.ts'
import { periodOf } from '../academic/periods.ts'
import { lastDayOf, semesterOn } from '../academic/seating.ts'
import { countsOf, daysOf } from '../attendance/days.ts'
import { hoursHeld, hoursPlanned } from '../attendance/monitoring.ts'
import { schoolDays } from '../attendance/schoolDays.ts'
import { isGiven, sessionsOf, teacherOf } from '../attendance/sessionsOfDay.ts'
import { holdersOf } from '../engine/access.ts'
import { found, text, type Call, type Family } from '../engine/action.ts'
import { addDays, today } from '../engine/clock.ts'
import type { Row } from '../engine/store.ts'
import { teachersSince } from '../teachers/active.ts'
import { isFiledIn } from './documents.ts'
import { meanScore } from './supervision.ts'

const path = 'kurikulum/evaluasi-kinerja'
const readers = ['curriculum.view', holdersOf('KEPALA_SEKOLAH')]

/** Attendance and lessons are judged by the semester's last four weeks, which keeps the answer quick. */
const WINDOW = 28

/** Whoever had nothing to do has missed nothing. */
const shareDone = (done: number, due: number) => (due ? Math.min(100, percentOf(done, due)) : 100)

/**
 * The limits are inclusive and the total is already rounded: 89.5 becomes 90 and earns an A, 89 a
 * B.
 */
const predicateOf = (score: number) => (score >= 90 ? 'A' : score >= 80 ? 'B' : score >= 70 ? 'C' : 'D')

function evaluate(call: Call, teachers: Row<'academic/guru'>[]): EvaluasiKinerjaDetail[] {
  const { records } = call
  const { semester_id, tahun_pelajaran_id } = periodOf(call)
  const ofYear = tahun_pelajaran_id ? records.find('academic/semester', { tahun_pelajaran_id }) : []
  // The requested semester comes first, then the active one of the year, then the last one listed
  // for it.
  const semester =
    records.get('academic/semester', semester_id) ?? ofYear.find(({ is_active }) => is_active) ?? ofYear.at(-1)
  if (!semester) return []
  // Takes the earlier of yesterday and the semester's last day, since ISO dates sort as text.
  // Today is left out because its lessons may still be ahead. A semester that has ended is judged
  // by its own final weeks.
  const [last] = [addDays(today(), -1), text(semester.tanggal_selesai).slice(0, 10) || today()].sort()
  const isSchoolDay = schoolDays(records)
  // Goes back 28 calendar days and keeps the school days within the semester, so there are fewer
  // than 28 near its start or around holidays.
  const days = Array.from({ length: WINDOW }, (_, n) => addDays(last!, -n)).filter(
    (day) => isSchoolDay(day) && day >= text(semester.tanggal_mulai).slice(0, 10),
  )
  const sessions = days.flatMap((day) => sessionsOf(records, day)).filter(({ mapel_id }) => mapel_id)
  const hoursDue = hoursPlanned(records, semester.id, days)
  const hoursGiven = hoursHeld(records, sessions)
  const timetable = records.find('kurikulum/jadwal-kbm', { semester_id: semester.id })
  // By their month, as the list of visits has them: one in the holidays counts alike in both.
  const visits = records
    .find('kurikulum/supervisi')
    .filter(({ tanggal }) => semesterOn(records, `${tanggal.slice(0, 7)}-28`)?.id === semester.id)

  return teachers.flatMap(({ id, nama_guru, nip }) => {
    // Who has handed all his lessons over is still evaluated, by the rest of his work.
    const lessons = timetable.filter((lesson) => lesson.guru_id === id || teacherOf(lesson) === id)
    const subjects = [
      ...new Set(lessons.flatMap(({ mapel_id }) => records.get('academic/mapel', mapel_id)?.nama_mapel ?? [])),
    ]
    // Someone without a subject in the timetable is left out of the result, which the single route
    // answers as not found.
    if (!subjects.length) return []
    const counts = countsOf(daysOf(call, id, days))
    const due = hoursDue.get(id)?.all ?? 0
    const given = hoursGiven.get(id) ?? 0
    // A session counts for the teacher `teacherOf` names, and just when it was really given.
    const held = sessions.filter((session) => teacherOf(session) === id && isGiven(session))
    const journals = held.filter(({ ProgresMateri }) => ProgresMateri).length
    const documents = records.find('kurikulum/perangkat', { guru_id: id }).filter((one) => isFiledIn(one, semester))
    const approved = documents.filter(({ status }) => status === 'APPROVED').length
    const score = meanScore(visits.filter(({ guru_id }) => guru_id === id))
    // Empty cases differ: no counted days or no hours due give 100, but no supervision gives 0.
    // Hours due with no session held give 0 for journals, as 100 would reward lessons that never
    // took place. Extra hours do not lift a score: 26 given of 24 due stay at 100.
    const pillarScores = {
      presensi: daysCounted(counts) ? attendancePercent(counts) : 100,
      kbmJam: shareDone(given, due),
      jurnalKbm: due && !held.length ? 0 : shareDone(journals, held.length),
      perangkatAjar: percentOf(approved, documents.length),
      supervisi: score ?? 0,
    }
    // Weights are percentages: a score of 80 with a weight of 20 adds 16 points.
    const compositeScore = Math.round(
      PILLARS.reduce((sum, { field, weight }) => sum + pillarScores[field] * weight, 0) / 100,
    )
    // A pillar at 79 is named in the recommendation, one at 80 is not.
    const weak = PILLARS.filter(({ field }) => pillarScores[field] < 80).map(({ name }) => name)
    return {
      id,
      nama: text(nama_guru),
      nip,
      jabatan: 'Guru Mata Pelajaran',
      mapel: subjects.join(', '),
      pillarScores,
      compositeScore,
      predikat: predicateOf(compositeScore),
      rekomendasi: weak.length
        ? `Perlu ditingkatkan: ${weak.join(', ')}.`
        : 'Kinerja baik di semua pilar. Pertahankan.',
      rincian: {
        presensi: `Hadir ${counts.HADIR + counts.TERLAMBAT} dari ${daysCounted(counts)} hari dalam empat minggu terakhir`,
        kbmJam: due
          ? `${given} dari ${due} jam pelajaran terlaksana`
          : 'Tidak ada jam mengajar terjadwal dalam empat minggu terakhir',
        jurnalKbm: `${journals} dari ${held.length} jurnal terisi`,
        perangkatAjar: `${approved} dari ${documents.length} dokumen disetujui`,
        supervisi: score === null ? 'Belum disupervisi' : `Rata-rata nilai observasi ${score}`,
      },
    }
  })
}

function list(call: Call) {
  const { search = '', predikat, status_kepegawaian, guru_id } = call.query
  const semester = call.records.get('academic/semester', periodOf(call).semester_id)
  const teachers = teachersSince(call.records, lastDayOf(call.records, semester))
    .filter(
      (guru) =>
        (!guru_id || guru.id === guru_id) && (!status_kepegawaian || guru.status_kepegawaian === status_kepegawaian),
    )
    .filter((guru) => `${text(guru.nama_guru)} ${text(guru.nip)}`.toLowerCase().includes(search.toLowerCase()))
  // The grade exists only after evaluation, so this filter cannot join the ones above.
  const rows = evaluate(call, teachers).filter((row) => !predikat || row.predikat === predikat)
  // The details are taken off here; the single route keeps them.
  return { data: rows.sort((a, b) => b.compositeScore - a.compositeScore).map(({ rincian: _details, ...row }) => row) }
}

export const evaluation: Family = {
  actions: [
    { method: 'get', path, who: readers, run: list },
    {
      method: 'get',
      path: `${path}/:id`,
      who: readers,
      // The inner `found` catches an unknown teacher, the outer one a teacher for whom there is no
      // evaluation.
      run: (call) => ({ data: found(evaluate(call, [found(call.records.get('academic/guru', call.id))])[0]) }),
    },
  ],
}
