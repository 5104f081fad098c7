/*
 * Keeps the school's plan of classroom visits, in which a supervisor watches a teacher's lesson
 * and scores it. The shared resource builder serves the plain reading and writing, while the hooks
 * here add the teachers' names and check every saved visit. Around that stand the score figures,
 * the search for a free supervisor, the teacher's own assessment and the list of visits still to
 * be made. A visit starts as SCHEDULED and counts in the score figures once it is COMPLETED. The
 * seeds at the end fill the practice school with visits built from its own timetable.
 */
import { isStillTaught } from '../academic/seating.ts'
import { schoolDays } from '../attendance/schoolDays.ts'
import { teacherOf } from '../attendance/sessionsOfDay.ts'
import { holdersOf, own } from '../engine/access.ts'
import { action, Refusal, text, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, today, weekdayOf } from '../engine/clock.ts'
import { resource } from '../engine/resource.ts'
import type { Records, Row, Seed } from '../engine/store.ts'
import { bellOf, isSameTime, lessonsOf } from '../schedule/hours.ts'
import { absenceOf } from '../student-affairs/leaveOf.ts'
import { activeTeachers } from '../teachers/active.ts'

const path = 'kurikulum/supervisi'

type Visit = Row<typeof path>

const principal = holdersOf('KEPALA_SEKOLAH')
const managers = ['curriculum.manage', principal]
/**
 * A teacher reads through guru_id as the one visited, or through supervisor_id as the one who
 * visits.
 */
const readers = ['curriculum.view', principal, own.teacher(), own.teacher('supervisor_id')]

/**
 * Returns null, not 0, when no completed visit has a score, so that "no score yet" differs from a
 * real mean of 0. The length check also keeps reduce from running on an empty list, where it would
 * throw. Scores of 80 and 85 give 82.5, rounded to 83.
 */
export function meanScore(visits: Visit[]) {
  const scores = visits.flatMap(({ status, nilai }) =>
    status === 'COMPLETED' && typeof nilai === 'number' ? nilai : [],
  )
  return scores.length ? Math.round(scores.reduce((sum, score) => sum + score) / scores.length) : null
}

/**
 * Each band includes its lower bound and excludes its upper one, so a score of 84.5 falls in 75-84
 * and no score is counted twice. The last bound is 101 so that a full 100 still gets in.
 */
const bands = [
  ['< 75', 0, 75],
  ['75-84', 75, 85],
  ['85-89', 85, 90],
  ['90-100', 90, 101],
] as const

/**
 * Both the analytics and the progress address run this. onlyAllowed comes first, so the figures
 * cover just the visits the caller may read, not those of the whole school.
 */
function analytics({ records, onlyAllowed }: Call) {
  const visits = onlyAllowed(records.find(path))
  const done = visits.filter(({ status }) => status === 'COMPLETED')
  const between = (from: number, below: number) =>
    done.filter(({ nilai }) => typeof nilai === 'number' && nilai >= from && nilai < below)
  // The range 0 to 101 takes in every score that a save accepts. A subject appears here only with
  // at least one scored visit, so its mean below is never null.
  const subjects = [...new Set(between(0, 101).map(({ mapel }) => mapel))]
  return {
    data: {
      total: visits.length,
      selesai: done.length,
      rata_rata: meanScore(done),
      sebaran: bands.map(([name, from, below]) => ({ name, value: between(from, below).length })),
      per_mapel: subjects.map((name) => ({ name, value: meanScore(done.filter(({ mapel }) => mapel === name)) })),
    },
  }
}

/** The visits that are still to be made. */
const agenda = ({ records }: Call) => ({
  data: records
    .find(path, { status: 'SCHEDULED' })
    .map(({ id, tanggal, guru_id, kelas, mapel }) => ({ id, tanggal, guru_id, kelas, mapel })),
})

/**
 * Finds the timetable rows for the weekday of the date, in the active semester. Without an active
 * semester the search is for rows whose semester_id is null. Rows without a subject are left out,
 * since a visit needs one.
 */
function lessonsOn(records: Pick<Records, 'find' | 'get'>, date: string) {
  const semester_id = records.find('academic/semester', { is_active: true })[0]?.id ?? null
  return records
    .find('kurikulum/jadwal-kbm', { semester_id, hari: weekdayOf(date) })
    .filter(({ mapel_id }) => mapel_id)
    .filter(isStillTaught(records))
}

/**
 * Turns the ids of a lesson into the names a visit stores. Since names are stored, renaming a
 * class later does not change the visits already planned.
 */
const inWords = (records: Pick<Records, 'get'>, lesson: Row<'kurikulum/jadwal-kbm'>) => ({
  jam_ke: lesson.slot_index,
  kelas: text(records.get('academic/kelas', lesson.kelas_id)?.nama_kelas),
  mapel: text(records.get('academic/mapel', lesson.mapel_id)?.nama_mapel),
})

/**
 * Proposes supervisors for each lesson the chosen teacher has on a day. It reads the lessons of
 * the whole school first, because the other teachers' lessons decide who is free.
 */
function slots({ records, query }: Call) {
  const tanggal = query.tanggal || today()
  const lessons = lessonsOf(records, weekdayOf(tanggal), tanggal)
    .filter(({ mapel_id }) => mapel_id)
    .filter(isStillTaught(records))
  const teachers = activeTeachers(records)
  const visits = records.find(path, { status: 'SCHEDULED', tanggal })
  const data = lessons
    .filter((lesson) => teacherOf(lesson) === query.guru_id)
    .sort((a, b) => a.slot_index - b.slot_index)
    .map((lesson) => {
      const { id } = lesson
      // Two things keep a teacher from being proposed: a lesson of his own at the same time, or a
      // visit he already makes in that slot. Lessons are compared by time and visits by slot
      // number.
      const busy = new Set([
        ...lessons.filter((other) => isSameTime(records, lesson, other)).map(teacherOf),
        ...visits.filter(({ jam_ke }) => jam_ke === lesson.slot_index).map(({ supervisor_id }) => supervisor_id),
      ])
      // A lesson without a bell time is treated as lasting from 00:00 to 24:00, so absences are
      // looked up over the whole day.
      const { jam_mulai: from = '00:00', jam_selesai: to = '24:00' } = bellOf(records, lesson) ?? {}
      const isAway = (guru_id: string) => !!absenceOf(records, guru_id, tanggal, { from, to })
      const free = teachers
        .filter((guru) => !busy.has(guru.id) && !isAway(guru.id))
        .map((guru) => ({ id: guru.id, nama_guru: guru.nama_guru }))
      return { id, ...bellOf(records, lesson), ...inWords(records, lesson), recommended_supervisors: free }
    })
  return { data }
}

/**
 * Passes on just the name and the nip, not the whole teacher record. It gives null when no teacher
 * is found, as can happen for a visit that has no supervisor yet.
 */
function signer(records: Records, id?: string | null) {
  const guru = records.get('academic/guru', id)
  return guru ? { nama_guru: guru.nama_guru, nip: guru.nip } : null
}

export const supervision: Family = {
  actions: [
    ...resource(path, {
      all: true,
      search: ['mapel', 'kelas'],
      latest: 'tanggal',
      derive: (visit, { records }) => ({
        Guru: signer(records, visit.guru_id),
        Supervisor: signer(records, visit.supervisor_id),
      }),
      defaults: { status: 'SCHEDULED', jam_ke: 1 },
      required: {
        guru_id: 'Guru wajib dipilih.',
        tanggal: 'Tanggal wajib diisi.',
        kelas: 'Kelas wajib dipilih.',
        mapel: 'Mata pelajaran wajib dipilih.',
      },
      fields: {
        guru_id: is.id,
        supervisor_id: is.id,
        tanggal: is.date,
        jam_ke: is.number,
        status: is.oneOf('SCHEDULED', 'COMPLETED'),
        nilai: is.number,
        ...texts('kelas', 'mapel', 'catatan', 'foto_kegiatan'),
      },
      // A supervisor scores the visit, but does not move it.
      reserved: {
        guru_id: managers,
        supervisor_id: managers,
        tanggal: managers,
        jam_ke: managers,
        kelas: managers,
        mapel: managers,
      },
      saved: ({ records }, visit, before) => {
        const { nilai, guru_id, supervisor_id, status, tanggal } = visit
        // Dates are ISO text, so they compare in calendar order. A visit dated today can already
        // be completed.
        if (status === 'COMPLETED' && tanggal > today())
          throw new Refusal(422, 'Supervisi yang belum berlangsung tidak dapat diselesaikan.')
        if (supervisor_id === guru_id) throw new Refusal(422, 'Guru tidak dapat menjadi supervisor dirinya sendiri.')
        // A missing score counts as 0 here and passes, so a visit can be saved before it is
        // scored.
        if ((nilai ?? 0) < 0 || (nilai ?? 0) > 100) throw new Refusal(422, 'Nilai harus antara 0 dan 100.')
        const slot = { supervisor_id, tanggal, jam_ke: visit.jam_ke, status: 'SCHEDULED' } as const
        // True for a new visit, or when supervisor, date, slot or status differ from before. An
        // edit of the notes alone therefore does not run into a clash that was already there.
        const isPlanned =
          !before || Object.entries(slot).some(([field, value]) => before[field as keyof Visit] !== value)
        // The search finds the visit being saved as well, so one hit is normal and a second means
        // the supervisor is booked twice. A visit without a supervisor cannot clash.
        if (supervisor_id && status === 'SCHEDULED' && isPlanned && records.find(path, slot).length > 1)
          throw new Refusal(409, 'Supervisor ini sudah dijadwalkan pada jam yang sama. Pilih jam atau supervisor lain.')
        // What a teacher wrote about himself does not pass to a colleague.
        if (before && before.guru_id !== guru_id)
          records.put(path, { ...visit, target_pembelajaran: null, nilai_self: null, catatan_self: null })
      },
      actions: [
        { method: 'get', path: `${path}/analytics`, who: readers, run: analytics },
        { method: 'get', path: `${path}/progress`, who: readers, run: analytics },
        { method: 'get', path: `${path}/rekomendasi`, who: managers, run: slots },
        action({
          method: 'put',
          path: `${path}/:id/self-assessment`,
          who: own.teacher(),
          body: {
            target_pembelajaran: required(is.text, 'Target pembelajaran wajib diisi.'),
            nilai_self: is.number,
            catatan_self: is.text,
          },
          run: ({ records, id, body, allowed }) => {
            const visit = allowed(records.get(path, id))
            // Once the visit is completed, the teacher can no longer change what he wrote about
            // himself.
            if (visit.status !== 'SCHEDULED') throw new Refusal(409, 'Supervisi ini sudah selesai.')
            // catatan_self is emptied before the body is spread in, so a note left out of the
            // request does not survive from the time before.
            records.put(path, { ...visit, catatan_self: null, ...body })
            return { data: null }
          },
        }),
      ],
      read: readers,
      write: managers,
      update: [...managers, own.teacher('supervisor_id')],
    }),
    { method: 'get', path: 'dashboard/kurikulum/supervision', who: ['curriculum.view', principal], run: agenda },
  ],
  seeds: { cakrawala: { [path]: seedVisits } },
}

/** One visit on each school day of the last two months and the next two weeks. The demo teacher has one of each. */
function seedVisits(school: Parameters<Seed>[0]): Visit[] {
  const isSchoolDay = schoolDays(school)
  // The offsets run from -60 to 14, which is 75 days with today among them. Past days are checked
  // against the school's own calendar, while today and later days only have to miss Saturday and
  // Sunday.
  const days = Array.from({ length: 75 }, (_, n) => addDays(today(), n - 60)).filter((date) =>
    date < today() ? isSchoolDay(date) : !/SABTU|MINGGU/.test(weekdayOf(date)),
  )
  return days.flatMap((tanggal, n): Visit | [] => {
    // guru-kurikulum is the supervisor of every seeded visit, so his own lessons are left out.
    // Otherwise a seed would break the rule that nobody supervises himself.
    const lessons = lessonsOn(school, tanggal).filter(({ guru_id }) => guru_id && guru_id !== 'guru-kurikulum')
    // The demo teacher gets the fourth day of the list, and the first day from today on, which is
    // still scheduled.
    const isDemo = n === 3 || tanggal === days.find((day) => day >= today())
    // The factor 37 spreads the picks over the day's lessons: for n = 2 and 10 lessons, 74 % 10
    // picks index 4. With no lessons the index is NaN, the lesson is undefined, and the day is
    // skipped below.
    const lesson = isDemo
      ? (lessons.find(({ guru_id }) => guru_id === 'guru-guru') ?? lessons[0])
      : lessons[(n * 37) % lessons.length]
    if (!lesson) return []
    const guru_id = isDemo ? 'guru-guru' : lesson.guru_id!
    const visit = {
      id: `supervisi-${n + 1}`,
      guru_id,
      supervisor_id: 'guru-kurikulum',
      tanggal,
      ...inWords(school, lesson),
    }
    if (tanggal >= today()) return { ...visit, status: 'SCHEDULED' }
    // The score stays between 72 and 96 and depends on n alone: n = 4 gives 28 % 25 = 3, so 75.
    return {
      ...visit,
      status: 'COMPLETED',
      nilai: 72 + ((n * 7) % 25),
      catatan: 'Penguasaan materi baik. Beri waktu lebih banyak untuk refleksi di akhir pembelajaran.',
      target_pembelajaran: 'Siswa mampu menjelaskan kembali konsep dasar dengan bahasa sendiri.',
      nilai_self: 85,
    }
  })
}
