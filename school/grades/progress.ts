/*
 * Works out how far grading has come. Its unit is the task: one subject in one class and semester,
 * with the number of pupils who take it and of those who have a final value. The answers for a
 * teacher and for the school start from `assignedSheets`, while the one for a class goes through
 * its subjects, whether or not somebody teaches them. Tasks without pupils are dropped before
 * anything is counted, so that they hold nobody back.
 */
import { percentOf } from '../../src/core/percent.ts'
import type { FillStatus, GradeFillTask } from '../../src/grades/rules.ts'
import { educators, own, staff, where } from '../engine/access.ts'
import { text, type Family } from '../engine/action.ts'
import type { Records } from '../engine/store.ts'
import {
  about,
  classReaders,
  finalOf,
  isOnCards,
  KKM,
  kelasIn,
  offices,
  semesterIn,
  subjectsOf,
  teachersOf,
  type Semester,
  type Sheet,
} from './book.ts'
import { takersOf } from './religions.ts'

/**
 * Of 0 out of 0 nothing is complete, so that is `empty`; 1 of 3 is `partial` and 3 of 3
 * `completed`. `isBegun` is passed where work can have started although no unit is done yet.
 */
const statusOf = (done: number, all: number, isBegun = done > 0): FillStatus =>
  all && done === all ? 'completed' : isBegun ? 'partial' : 'empty'

/** All who share a subject. */
export const namesOf = (records: Records, teachers: string[]) =>
  teachers.flatMap((id) => records.get('academic/guru', id)?.nama_guru ?? []).join(' / ')

/** A pupil counts once there is a final value. */
function taskOf(records: Records, sheet: Sheet, teachers: string[] = []): GradeFillTask {
  const { kelas, mapel } = sheet
  const pupils = takersOf(records, sheet)
  // Only null counts as missing, so a final value of 0 is a filled one.
  const siswa_terisi = pupils.filter(({ id }) => finalOf(records, id, sheet) !== null).length
  return {
    kelas_id: kelas.id,
    mapel_id: mapel.id,
    nama_kelas: kelas.nama_kelas,
    nama_mapel: mapel.nama_mapel,
    nama_guru: namesOf(records, teachers),
    total_siswa: pupils.length,
    siswa_terisi,
    status: statusOf(siswa_terisi, pupils.length),
    kkm: KKM,
  }
}

/** Where nobody is taught, nothing is left to grade. */
const hasPupils = ({ total_siswa }: GradeFillTask) => total_siswa > 0

/** Every sheet of a semester that somebody is assigned to, as far as report cards list it. */
export const assignedSheets = (records: Records, semester: Semester) =>
  records.find('academic/kelas', semester.is_active ? { is_active: true } : {}).flatMap((kelas) =>
    [...teachersOf(records, kelas, semester.id)].flatMap(([mapel_id, teachers]) => {
      const mapel = records.get('academic/mapel', mapel_id)
      const sheet = mapel && { kelas, mapel, semester }
      // A subject that is not found leaves `sheet` undefined and is skipped like one that is not
      // on the cards.
      return sheet && isOnCards(records, sheet) ? { sheet, teachers } : []
    }),
  )

/**
 * Joins the teachers of all subjects in the row's semester, so teaching one subject opens the
 * progress of the whole class.
 */
const teachersOfClass = where(educators, (row, { records, user }) => {
  const bySubject = teachersOf(records, kelasIn(records, row), text(row.semester_id))
  return [...bySubject.values()].flat().includes(text(user.guru_id))
})

export const progress: Family = {
  actions: [
    {
      method: 'get',
      path: 'rapor/progres/guru',
      // An account without a teacher's record has no tasks.
      who: [...offices, own.teacher(), where(staff, ({ guru_id }) => !guru_id)],
      run: ({ records, query, user, allowed }) => {
        // Without a `guru_id` in the query, users ask about themselves. The id is taken from what
        // `allowed` returns, so nobody else's tasks are gathered before the rules have agreed.
        const { guru_id } = allowed({ guru_id: text(query.guru_id || user.guru_id) })
        const tasks = assignedSheets(records, semesterIn(records, query))
          .filter(({ teachers }) => teachers.includes(guru_id))
          .map(({ sheet, teachers }) => taskOf(records, sheet, teachers))
          .filter(hasPupils)
        return { data: { tasks } }
      },
    },
    {
      method: 'get',
      path: 'rapor/progres/kelas',
      who: [...classReaders, own.homeroom(), teachersOfClass],
      run: ({ records, query, allowed }) => {
        const [kelas, semester] = [kelasIn(records, query), semesterIn(records, query)]
        allowed(about({ kelas, semester }))
        const teachers = teachersOf(records, kelas, semester.id)
        const subjects = subjectsOf(records, kelas, semester)
        // A subject that nobody is assigned to has no entry in the map. `taskOf` then falls back
        // to its empty list, and the task carries no names.
        const tasks = subjects.map((mapel) => taskOf(records, { kelas, mapel, semester }, teachers.get(mapel.id)))
        return { data: tasks.filter(hasPupils) }
      },
    },
    {
      method: 'get',
      path: 'rapor/progres/sekolah',
      who: offices,
      run: ({ records, query }) => {
        // Each task is worked out once and kept beside its teachers' ids, because the task itself
        // holds only their joined names.
        const all = assignedSheets(records, semesterIn(records, query))
          .map(({ sheet, teachers }) => ({ task: taskOf(records, sheet, teachers), teachers }))
          .filter(({ task }) => hasPupils(task))
        const completed = (tasks: GradeFillTask[]) => tasks.filter(({ status }) => status === 'completed').length
        // A shared sheet is listed under each of its teachers. Their totals can therefore add up
        // to more than `total_tasks`, which counts it once.
        const teachers = records.find('academic/guru').flatMap(({ id, nama_guru, nip }) => {
          const tasks = all.filter((one) => one.teachers.includes(id)).map(({ task }) => task)
          // Teachers without tasks are left out altogether, so they are not in `total_guru` or
          // `guru_empty` either.
          if (!tasks.length) return []
          const [tuntas_tugas, total_tugas] = [completed(tasks), tasks.length]
          // The third argument looks at pupils instead of finished tasks. With two tasks, of which
          // one has 5 of 30 pupils filled, none is done, yet the teacher is `partial` and not
          // `empty`.
          const status = statusOf(
            tuntas_tugas,
            total_tugas,
            tasks.some(({ siswa_terisi }) => siswa_terisi > 0),
          )
          const percentage = percentOf(tuntas_tugas, total_tugas)
          return { guru_id: id, nama_guru, nip, tasks, total_tugas, tuntas_tugas, status, percentage }
        })
        const count = (wanted: FillStatus) => teachers.filter(({ status }) => status === wanted).length
        // Counted over sheets and not over teachers, so a shared one weighs no more than the
        // others.
        const completed_tasks = completed(all.map(({ task }) => task))
        const meta = {
          total_guru: teachers.length,
          guru_completed: count('completed'),
          guru_partial: count('partial'),
          guru_empty: count('empty'),
          total_tasks: all.length,
          completed_tasks,
          percentage: percentOf(completed_tasks, all.length),
        }
        return { data: { meta, teachers } }
      },
    },
  ],
}
