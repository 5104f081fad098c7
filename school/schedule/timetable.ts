import { getDayLabel } from '../../src/core/dates.ts'
import { teacherOf } from '../../src/schedule/lessonHours.ts'
import { lastDayOf } from '../academic/seating.ts'
import { insiders, type Viewer } from '../engine/access.ts'
import { action, found, Refusal, type Call, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { clockHere } from '../engine/clock.ts'
import { embedded, resource, show } from '../engine/resource.ts'
import type { Doc, Records, Row } from '../engine/store.ts'
import { planWeek } from '../seed/plan.ts'
import { tellStandIn } from '../student-affairs/substitutes.ts'
import { bellOf, isSameTime, keepFormer } from './hours.ts'

const path = 'kurikulum/jadwal-kbm'
const right = 'academic.schedules'

/**
 * Shared by the lesson's own fields and the body of the clearing action: a field added here can
 * also narrow what is cleared.
 */
const scope = {
  tahun_pelajaran_id: is.id,
  semester_id: is.id,
  kelas_id: is.id,
  guru_id: is.id,
  mapel_id: is.id,
  hari: is.text,
}

/**
 * The events carry no data, so a listener learns only that something in the timetable has changed.
 */
export const announceTimetable = (call: Call) => {
  for (const event of ['jadwal:updated', 'jadwal_kbm_update', 'kurikulum:jadwal_updated']) call.announce(event, {})
}

/**
 * Neither a class nor a teacher is newly put in two places at one time. Imports may bring split groups and double
 * bookings: those rows can still be changed, and put back.
 */
function checkClash({ records }: Call, row: Doc, before?: Doc) {
  // For a changed lesson this asks whether one of the fields differs; for a new one it is true
  // unless the row has an asc_id. Giving a double-booked lesson another room thus checks nothing,
  // but moving it to another hour does.
  const changes = (...fields: string[]) => (before ? fields.some((field) => before[field] !== row[field]) : !row.asc_id)
  const hour = ['hari', 'slot_index', 'semester_id']
  const lesson = row as Row<typeof path>
  const { kelas_id, hari, slot_index, semester_id } = lesson
  // Within one class the slot number is enough, as its lessons share one shift. A teacher's
  // lessons may lie in different shifts and are compared by their bells further down.
  const sameHour = records.find(path, { kelas_id, slot_index, hari, semester_id })
  if (changes('kelas_id', ...hour) && sameHour.some(({ id }) => id !== row.id))
    throw new Refusal(409, 'Kelas sudah memiliki pelajaran pada jam ini.')
  if (!changes('guru_id', 'guru_pelaksana_id', 'kelas_id', ...hour)) return
  // A lesson like one taken out within the last two minutes may return even into an hour that the
  // teacher has off. His other lessons are still checked.
  if (before || !isPutBack(records, lesson)) checkTimeOff(records, lesson, teacherOf(lesson))
  const other = lessonBeside(records, lesson, teacherOf(lesson))
  if (!other) return
  const kelas = records.get('academic/kelas', other.kelas_id)
  throw new Refusal(409, `Guru sudah mengajar di ${String(kelas?.nama_kelas)} pada jam ini.`)
}

/** Whether a lesson has just been taken out, for another that could then not be placed. */
const isPutBack = (records: Records, { semester_id, hari, ...row }: Row<typeof path>) =>
  records
    .find(`${path}/lama`, { semester_id, hari })
    .filter(({ sampai }) => sampai >= clockHere(Date.now() - 120_000))
    .some(({ lesson }) =>
      (['kelas_id', 'slot_index', 'mapel_id', 'guru_id'] as const).every((field) => lesson[field] === row[field]),
    )

/**
 * What a teacher gives at the time of a lesson, himself or for a colleague. What he has handed over leaves him free, and
 * so does a class that has been closed.
 */
function lessonBeside(records: Records, lesson: Row<typeof path>, guru_id?: string | null) {
  const { hari, semester_id } = lesson
  // Without this, a lesson with no teacher would match every other lesson that has none.
  if (!guru_id) return undefined
  // Times are compared by their overlap, not by slot number: the first hour of an afternoon shift
  // can clash with the eighth of the morning. A class counts as closed only if `is_active` is
  // false, not if the flag is missing.
  return records
    .find(path, { hari, semester_id })
    .filter((one) => one.id !== lesson.id && teacherOf(one) === guru_id && isSameTime(records, lesson, one))
    .find(({ kelas_id }) => records.get('academic/kelas', kelas_id)?.is_active !== false)
}

/** Nobody gets a lesson in an hour in which he has said that he cannot teach. */
function checkTimeOff(records: Records, { hari, slot_index }: Row<typeof path>, guru_id?: string | null) {
  // An entry without a slot takes the whole day; one with a slot only that hour.
  const isOff = records
    .find('kurikulum/guru-time-off', { guru_id: guru_id ?? '', hari })
    .some((off) => !off.slot_index || off.slot_index === slot_index)
  if (!isOff) return
  const nama = records.get('academic/guru', guru_id)?.nama_guru
  throw new Refusal(409, `${nama} tidak dapat mengajar pada ${getDayLabel(hari)} jam ke-${slot_index} (waktu kosong).`)
}

/**
 * The checks for whoever is to take over a lesson. The class and the hour stay the same, so only
 * the teacher has to be free.
 */
function checkFree(records: Records, lesson: Row<typeof path>, { id, nama_guru }: Row<'academic/guru'>) {
  checkTimeOff(records, lesson, id)
  const other = lessonBeside(records, lesson, id)
  if (!other) return
  const kelas = records.get('academic/kelas', other.kelas_id)?.nama_kelas
  throw new Refusal(409, `${nama_guru} mengajar di ${kelas} pada ${lesson.hari} jam ke-${other.slot_index}.`)
}

const semesterOf = (records: Records, { semester_id }: Pick<Row<typeof path>, 'semester_id'>) =>
  records.get('academic/semester', semester_id)

/**
 * Gives the teacher with the name of his account, `User: null` where he has no account, and
 * nothing at all where there is no teacher.
 */
function withAccountName(viewer: Viewer, guruId: unknown) {
  const guru = embedded(viewer, 'academic/guru', guruId)
  const account = viewer.records.get('user', guru?.user_id)
  return guru && { ...guru, User: account ? { full_name: account.full_name } : null }
}

export const timetable: Family = {
  actions: [
    ...resource(path, {
      search: ['slot_index'],
      all: true,
      filters: {
        tahun_pelajaran_id: 'id',
        semester_id: 'id',
        kelas_id: 'id',
        guru_id: 'id',
        mapel_id: 'id',
        hari: 'text',
      },
      // A list asked for without a year or semester is held to the active semester, so that
      // lessons of several semesters are not mixed.
      preset: ({ query, records }) =>
        query.tahun_pelajaran_id || query.semester_id
          ? {}
          : { semester_id: records.find('academic/semester', { is_active: true })[0]?.id ?? null },
      one: {
        Kelas: 'academic/kelas',
        Mapel: 'academic/mapel',
        Guru: 'academic/guru',
        UnitPengajaran: 'kurikulum/unit-pengajaran',
      },
      // The nulls come first so that they stand where bellOf finds no bell, since spreading
      // undefined adds nothing. The date is the last day of the lesson's semester: a past one
      // shows the bells it ended with, not today's.
      derive: ({ guru_id, guru_pelaksana_id, nama_ruangan, ...lesson }, viewer) => ({
        jam_mulai: null,
        jam_selesai: null,
        ...bellOf(viewer.records, lesson, lastDayOf(viewer.records, semesterOf(viewer.records, lesson))),
        Guru: withAccountName(viewer, guru_id),
        MasterRuangan: nama_ruangan ? { nama_ruangan } : null,
        GuruPelaksana: embedded(viewer, 'academic/guru', guru_pelaksana_id),
      }),
      required: {
        kelas_id: 'Kelas wajib dipilih.',
        hari: 'Hari wajib dipilih.',
        slot_index: 'Jam pelajaran wajib dipilih.',
      },
      defaults: { jenis_kegiatan: 'KBM', is_locked: false, unit_pengajaran_id: null, guru_pelaksana_id: null },
      // A lesson cannot have been missed before it was placed.
      stamp: () => ({ sejak: clockHere() }),
      saved: (call, row, before) => {
        // Whoever stood in for the former teacher does not stand in for the new one.
        const isTakenOver = before && row.guru_id !== before.guru_id && !('guru_pelaksana_id' in call.body)
        const next = isTakenOver ? { ...row, guru_pelaksana_id: null } : row
        checkClash(call, next, before)
        if (before) {
          // Must come before keepFormer, which stores the lesson again with a new `sejak` if a
          // decisive field has changed. The other way round that stamp would be overwritten.
          call.records.put(path, next)
          keepFormer(call.records, before, next)
        }
        const hour = ['kelas_id', 'hari', 'slot_index'] as const
        // A new lesson has no `before`, so its hour is always checked. An existing one whose hour
        // has since vanished from the shift can still be changed in other ways, such as its room.
        if (hour.some((field) => row[field] !== before?.[field]) && !bellOf(call.records, row)) {
          throw new Refusal(422, `Jam ke-${row.slot_index} tidak ada pada jam pelajaran kelas ini.`)
        }
        announceTimetable(call)
      },
      removed: (call, row) => {
        keepFormer(call.records, row)
        announceTimetable(call)
      },
      actions: [
        {
          method: 'get',
          path: `${path}/my`,
          who: insiders,
          run: (call) => {
            const { records, user, query } = call
            const { semester_id, tahun_pelajaran_id } = query
            const match = {
              ...(semester_id && { semester_id }),
              ...(tahun_pelajaran_id && { tahun_pelajaran_id }),
            }
            // A teacher sees the lessons that are his and those he stands in for; anyone else sees
            // those of the class in his pupil's profile.
            const whose = user.guru_id
              ? [{ guru_id: user.guru_id }, { guru_pelaksana_id: user.guru_id }]
              : [{ kelas_id: kelasOf(user) }]
            // The set is there for a lesson that both searches find. It compares objects, not ids.
            const rows = new Set(whose.flatMap((own) => records.find(path, { ...own, ...match })))
            return { data: [...rows].map((row) => show(call, path, row)) }
          },
        },
        action({
          method: 'put',
          path: `${path}/delegasi`,
          who: `${right}.manage`,
          body: { schedule_ids: required(is.list(is.id)), guru_pelaksana_id: is.id },
          run: (call) => {
            const { records, body } = call
            const guru = body.guru_pelaksana_id ? found(records.get('academic/guru', body.guru_pelaksana_id)) : null
            const officialOf = ({ guru_id }: Row<typeof path>) => records.get('academic/guru', guru_id)
            // All lessons are looked up before the first is written, so an unknown id does not
            // stop the work halfway.
            const lessons = body.schedule_ids.map((id) => found(records.get(path, id)))
            for (const lesson of lessons) {
              const next = { ...lesson, guru_pelaksana_id: guru?.id ?? null }
              // Who takes a lesson back may have been given another class meanwhile.
              const teacher = guru ?? (lesson.guru_pelaksana_id ? officialOf(lesson) : undefined)
              if (teacher) checkFree(records, lesson, teacher)
              records.put(path, next)
              keepFormer(records, lesson, next)
            }
            const news = lessons.filter(({ guru_pelaksana_id }) => guru && guru_pelaksana_id !== guru.id)
            const hours = news.map(({ slot_index }) => slot_index).join(', ')
            if (guru && news[0]) tellStandIn(call, news[0], guru, `setiap ${news[0].hari} jam ke-${hours}`)
            announceTimetable(call)
            call.announce('sesi_status_update') // today's lesson may be among them
            return { data: { updated: body.schedule_ids.length } }
          },
        }),
        action({
          method: 'post',
          path: `${path}/clear`,
          who: `${right}.manage`,
          body: scope,
          run: (call) => {
            // Empty values are dropped, and the rest must all match. With nothing left the search
            // would match the whole timetable, hence the refusal.
            const match = Object.fromEntries(Object.entries(call.body).filter(([, value]) => value))
            if (!Object.keys(match).length) throw new Refusal(422, 'Pilih periode atau kelas yang akan dikosongkan.')
            const rows = call.records.find(path, match)
            for (const row of rows) {
              call.records.remove(path, row.id)
              // Cleared lessons are kept as former ones too, so the days on which they were taught
              // still have them.
              keepFormer(call.records, row)
            }
            announceTimetable(call)
            return { data: { deleted: rows.length }, message: `${rows.length} jam pelajaran dihapus.` }
          },
        }),
      ],
      fields: {
        ...scope,
        ...texts('jenis_kegiatan', 'asc_id', 'nama_ruangan', 'jam_mulai', 'jam_selesai'),
        slot_index: is.number,
        unit_pengajaran_id: is.id,
        guru_pelaksana_id: is.id,
        is_locked: is.flag,
      },
      read: insiders,
      write: right,
    }),
  ],
  seeds: { cakrawala: { [path]: (school) => withOrigins(withClash(planWeek(school))) } },
}

/** The import booked one teacher twice: an hour of his stands where he is with another class. */
function withClash(rows: Row<typeof path>[]): Row<typeof path>[] {
  const taken = new Set(rows.map(({ kelas_id, hari, slot_index }) => `${kelas_id} ${hari} ${slot_index}`))
  for (const row of rows.toReversed().filter(({ guru_id }) => /\d$/.test(guru_id ?? ''))) {
    // Looks for another hour of the same teacher at which this row's class is free. The row cannot
    // find itself, since its own hour is taken by its class.
    const other = rows.find(
      ({ guru_id, hari, slot_index }) => guru_id === row.guru_id && !taken.has(`${row.kelas_id} ${hari} ${slot_index}`),
    )
    if (!other) continue
    const { hari, slot_index } = other
    // If the teacher has one class on SENIN in hour 3 and another on SELASA in hour 5, the first
    // lesson moves to SELASA 5 and he is booked twice. One such clash is enough, so the search
    // ends here.
    return rows.with(rows.indexOf(row), { ...row, hari, slot_index })
  }
  return rows
}

/** The week was imported, except for sports; one lesson has a substitute. */
function withOrigins(rows: Row<typeof path>[]): Row<typeof path>[] {
  const handed = rows.findLast(({ hari, guru_id }) => hari === 'KAMIS' && /\d$/.test(guru_id ?? ''))
  const busy = new Set(rows.filter(({ hari }) => hari === 'KAMIS').map(({ guru_id }) => guru_id))
  // Someone without any lesson on KAMIS, so that standing in on that day cannot clash with his own
  // hours.
  const substitute = rows.find(({ guru_id }) => /\d$/.test(guru_id ?? '') && !busy.has(guru_id))?.guru_id
  // Matches every KAMIS hour that this teacher has with this class, so a double lesson is handed
  // over whole.
  const isHanded = (row: Row<typeof path>) =>
    row.hari === 'KAMIS' && row.kelas_id === handed?.kelas_id && row.guru_id === handed.guru_id
  // The asc_id is built from class and subject alone, so all hours of one subject in one class
  // share it.
  return rows.map((row) => ({
    ...row,
    asc_id: row.mapel_id === 'PJOK' ? null : `asc-${row.kelas_id}-${row.mapel_id}`,
    nama_ruangan: row.mapel_id === 'K-PPLG' ? 'Lab Komputer 2' : null,
    ...(isHanded(row) && { guru_pelaksana_id: substitute }),
  }))
}

/**
 * Null for a user without a pupil's profile or without a class.
 */
const kelasOf = (user: Call['user']) => (user.siswa_profile as Doc | undefined)?.kelas_id ?? null
