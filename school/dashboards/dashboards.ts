/*
 * Works out what a signed-in teacher still has to do, and the figures for the staff office. The
 * action hub joins tasks from the timetable, the semester's journals, the teacher's positions,
 * waiting duties and the calendar, then counts them by urgency. No task is stored here: each is
 * derived anew from the records at every call, and vanishes once its cause is gone. The staff
 * figures put people, teaching loads and today's attendance side by side.
 */
import { percentOf } from '../../src/core/percent.ts'
import { activeSemester } from '../academic/periods.ts'
import { titleOf } from '../academic/posts.ts'
import { holderOf, postsOf } from '../access/people.ts'
import { dayOf } from '../attendance/days.ts'
import { schoolDaysBefore } from '../attendance/schoolDays.ts'
import { isPlanned, sessionsOf, stateOf, type Session } from '../attendance/sessionsOfDay.ts'
import { holdersOf, may, staff } from '../engine/access.ts'
import { text, type Call, type Family } from '../engine/action.ts'
import { addDays, today, zoneLabel } from '../engine/clock.ts'
import type { Doc } from '../engine/store.ts'
import { turnsToday } from '../student-affairs/dutyCount.ts'
import { dayOffOf } from '../student-affairs/leaveOf.ts'
import { activeStaff } from '../teachers/active.ts'
import { subjectsNow } from '../teachers/assignments.ts'
import { loads } from '../teachers/load.ts'
import { waitingDuties, type Task } from './duties.ts'

/**
 * Shared by the tasks on lessons and on journals, so that they land in one group.
 */
const teaching = { key: 'GURU', label: 'Guru Mata Pelajaran', order: 1 }

/** Journals that were never written, today's first, and lessons that wait to be opened. */
function lessonTasks({ records, user }: Call): Task[] {
  // Today and the two school days before it are told lesson by lesson. olderJournals takes over
  // where these days end, so the number 2 has to be the same in both.
  return [today(), ...schoolDaysBefore(records, 2)].flatMap((date) =>
    sessionsOf(records, date, user.guru_id).flatMap((session): Task[] => {
      const { id, kelas_id, mapel_id } = session
      const kelas = text(records.get('academic/kelas', kelas_id)?.nama_kelas)
      const mapel = text(records.get('academic/mapel', mapel_id)?.nama_mapel)
      const task = { roleGroup: teaching, sourceModule: { module: 'KURIKULUM', entityId: id } }
      const isToday = date === today()
      // A finished lesson without a journal is reported on any of the three days, and comes before
      // the test for opening a session.
      if (isUnwritten(session)) {
        return [
          {
            ...task,
            id: `jurnal-${id}`,
            title: 'Jurnal belum diisi',
            description: `${kelas} · ${mapel}${isToday ? '' : ` · ${dayName(date)}`}`,
            urgency: 'CRITICAL',
            action: { type: 'MODAL', target: 'JURNAL_KBM_MODAL', payload: { id } },
          },
        ]
      }
      // Only a lesson of today that is still planned and not yet over can be opened. Once its end
      // has passed, the reminder goes away.
      if (!isPlanned(session) || !isToday || Date.parse(text(session.waktu_selesai)) < Date.now()) return []
      // The start is an ISO stamp with its hour and minute at positions 11 to 15, so 07:15 is
      // shown as 07.15.
      return [
        {
          ...task,
          id: `sesi-${id}`,
          title: 'Buka sesi KBM',
          description: `${kelas} · ${mapel} · ${text(session.waktu_mulai).slice(11, 16).replace(':', '.')} ${zoneLabel()}`,
          urgency: 'TODAY',
          action: { type: 'NAVIGATE', target: '/dashboard?tab=ringkasan&subtab=jadwal' },
        },
      ]
    }),
  )
}

/** What else of the semester is still to be written down: too many to be told one by one. */
function olderJournals({ records, user }: Call): Task[] {
  const semester = activeSemester(records)
  if (!semester?.tanggal_mulai) return []
  // The count stops before the oldest day that lessonTasks tells, so no journal is reported twice.
  // This relies on the days coming newest first.
  const told = schoolDaysBefore(records, 2).at(-1) ?? today()
  // Sorting ISO dates as text puts the earlier one first. A day is added to the semester's end
  // because the loop below stops before last: if the semester ends on the 20th, last is the 21st
  // and the 20th still counts.
  const last = [told, addDays(text(semester.tanggal_selesai).slice(0, 10) || today(), 1)].sort()[0]!
  const missing: string[] = []
  for (let date = semester.tanggal_mulai.slice(0, 10); date < last; date = addDays(date, 1)) {
    // Adds the date once for every missing journal, not once a day. Two unwritten lessons on one
    // day count as two.
    missing.push(
      ...sessionsOf(records, date, user.guru_id)
        .filter(isUnwritten)
        .map(() => date),
    )
  }
  const count = missing.length
  if (!count) return []
  const task = {
    id: 'jurnal-semester',
    title: `${count} jurnal semester ini belum diisi`,
    description: 'Lengkapi dari Riwayat Mengajar.',
    count,
    roleGroup: teaching,
  }
  const sourceModule = { module: 'JURNAL' }
  // The days were walked in order, so the last entry is the newest. The link opens the history at
  // that month, and the count above guarantees that there is an entry.
  const target = `/attendance/riwayat-ajar?bulan=${missing.at(-1)!.slice(0, 7)}`
  return [{ ...task, urgency: 'INFO', sourceModule, action: { type: 'NAVIGATE', target } }]
}

/**
 * A lesson still running is not yet unwritten: it has to be finished and have no ProgresMateri.
 */
const isUnwritten = (session: Session) => stateOf(session).isFinished && !session.ProgresMateri

/**
 * A date without a time is read as midnight UTC, and formatting it in UTC as well keeps the
 * weekday right.
 */
const dayName = (date: string) =>
  new Intl.DateTimeFormat('id-ID', { weekday: 'long', day: 'numeric', month: 'long', timeZone: 'UTC' }).format(
    new Date(date),
  )

/** What else falls to somebody by his position. */
function dutyTasks(call: Call): Task[] {
  const { records, user } = call
  const tasks: Task[] = []
  const homeroom = user.walikelas_kelas as Doc | undefined
  if (homeroom) {
    // Only students with the status AKTIF are looked at, and only ALPA counts, not sick or excused
    // ones.
    const absent = records
      .find('academic/siswa', { kelas_id: homeroom.id, status: 'AKTIF' })
      .filter(({ id }) => dayOf(call, id, today()).status === 'ALPA')
    // The task appears even when nobody is absent, with the urgency INFO. With absent students it
    // becomes TODAY and gives their number.
    tasks.push({
      id: 'binaan',
      title: absent.length ? `${absent.length} siswa alpa hari ini` : 'Pantau kehadiran kelas',
      description: text(homeroom.nama_kelas),
      urgency: absent.length ? 'TODAY' : 'INFO',
      roleGroup: { key: 'WALIKELAS', label: 'Wali Kelas', order: 2 },
      sourceModule: { module: 'KESISWAAN', entityId: homeroom.id },
      action: { type: 'NAVIGATE', target: '/dashboard?tab=binaan&subtab=ringkasan' },
    })
  }
  // The comparison needs a guru_id on the user, which tasksOf makes sure of before it calls this.
  const turn = turnsToday(records).turns.find(({ guru_id }) => guru_id === user.guru_id)
  if (turn) {
    // Without a starting time on the turn, 06:30 is assumed and shown as 06.30.
    tasks.push({
      id: 'piket',
      title: 'Tugas piket hari ini',
      description: `${text(turn.pos_piket) || 'Meja piket'}, ${(turn.jam_mulai || '06:30').replace(':', '.')} ${zoneLabel()} sampai jam pulang`,
      urgency: 'TODAY',
      roleGroup: { key: 'PIKET', label: 'Guru Piket', order: 3 },
      sourceModule: { module: 'PIKET' },
      // A head of programme has no tab for it.
      action: {
        type: 'NAVIGATE',
        target: may(holdersOf('KAPROG'), call) ? '/kesiswaan/piket' : '/dashboard?tab=kelola',
      },
    })
  }
  return tasks
}

/** Exams and report days of the next weeks concern everybody who teaches. */
function agendaTasks({ records }: Call): Task[] {
  // The range starts tomorrow and includes the 21st day. Entries whose jenis contains LIBUR are
  // left out, since a holiday asks nothing of a teacher.
  const until = addDays(today(), 21)
  return records
    .find('kurikulum/kalender')
    .filter(({ tanggal_mulai: day, jenis }) => text(day) > today() && text(day) <= until && !/LIBUR/.test(text(jenis)))
    .toSorted((a, b) => text(a.tanggal_mulai).localeCompare(text(b.tanggal_mulai)))
    .map(({ id, judul, tanggal_mulai }) => ({
      id: `agenda-${id}`,
      title: text(judul),
      description: dayName(text(tanggal_mulai).slice(0, 10)),
      urgency: 'UPCOMING',
      sourceModule: { module: 'KURIKULUM', entityId: id },
      action: { type: 'NAVIGATE', target: '/kurikulum/kalender' },
    }))
}

/** What the signed-in teacher still has to do, as far as the school can tell. */
const tasksOf = (call: Call) =>
  call.user.guru_id
    ? [...lessonTasks(call), ...olderJournals(call), ...dutyTasks(call), ...waitingDuties(call), ...agendaTasks(call)]
    : []

function actionHub(call: Call) {
  // A user without a guru_id gets an empty list, and so zeros in the summary.
  const actions = tasksOf(call)
  // INFO tasks are counted as upcoming, so a class without absences shows up there and not under
  // today.
  const count = (...urgencies: Task['urgency'][]) => actions.filter(({ urgency }) => urgencies.includes(urgency)).length
  const summary = {
    total: actions.length,
    critical: count('CRITICAL'),
    today: count('TODAY'),
    upcoming: count('UPCOMING', 'INFO'),
  }
  return { data: { summary, actions } }
}

/**
 * Whole years, with 365.25 days to a year. An unreadable birth date gives NaN, which fails the
 * comparison further down, so that person is not listed as retiring.
 */
const ageOf = (born: unknown) =>
  Math.floor((Date.parse(today()) - Date.parse(text(born))) / (365.25 * 24 * 60 * 60 * 1000))

/** The staff office's figures. */
function staffStats(call: Call) {
  const { records } = call
  const people = activeStaff(records)
  // Only people with a teaching load are in this map, and it decides below who counts as teaching.
  const byTeacher = new Map(loads(call).map((load) => [load.id, load]))
  const count = (test: (person: Doc) => boolean) => people.filter(test).length
  const isOffice = ({ jenis_ptk }: Doc) => jenis_ptk === 'TENAGA_KEPENDIDIKAN'
  // One status per person, in the order of people. daysOff below keeps the same order, and the
  // figures match the two by index, so neither list may be filtered or sorted on its own.
  const days = people.map(({ id }) => dayOf(call, id, today()).status)
  // Late arrivals count as present. Whoever has DISPEN is taken out of the total: with 50 people,
  // 2 of them on DISPEN and 36 present, the share is 36 of 48.
  const came = days.filter((status) => status === 'HADIR' || status === 'TERLAMBAT').length
  const daysOff = people.map(({ id }) => dayOffOf(records, id, today())?.tipe_izin)
  const awayFor = (reason: string) => daysOff.filter((one) => one === reason).length
  const requests = records.find('piket/guru-izin', { status: 'PENDING' })
  // Takes several kinds at once, because HONORER, GTT and KONTRAK are shown as one number.
  const employed = (...kinds: string[]) => count(({ status_kepegawaian }) => kinds.includes(text(status_kepegawaian)))

  const teaching = people.filter(({ id }) => byTeacher.has(id))
  // The measure is 24 hours of load, equivalents for positions included. A total of 20 is listed
  // as 4 short, while exactly 24 is enough.
  const short = teaching
    .map((guru) => ({ guru, load: byTeacher.get(guru.id) }))
    .filter(({ load }) => load && load.total_calculated_jp < 24)
    .map(({ guru, load }) => ({
      id: guru.id,
      nama: guru.nama_guru,
      status: guru.status_kepegawaian,
      mapel: subjectsNow(records, guru.id).join(', '),
      totalJp: load!.current_jp,
      ekuivalensiJp: load!.ekuivalen_position_jp,
      totalJamKumulatif: load!.total_calculated_jp,
      selisihKurang: 24 - load!.total_calculated_jp,
    }))
  const retiring = people
    .map((guru) => {
      // The limit is 58 for office staff and 60 for everybody else. With two years or less to go a
      // person is listed: a teacher from 58, office staff from 56. Those past the limit stay on
      // the list with a negative number.
      const bupLimit = isOffice(guru) ? 58 : 60
      const usia = ageOf(guru.tanggal_lahir)
      const usual = isOffice(guru) ? 'Staf' : 'Guru Mata Pelajaran'
      // The first post held gives the title, and without a post the usual one for the kind of
      // staff is shown.
      const jabatan = postsOf(records, holderOf(guru)).map(titleOf)[0] || usual
      return { id: guru.id, nama: guru.nama_guru, jabatan, usia, bupLimit, sisaTahun: bupLimit - usia }
    })
    .filter(({ sisaTahun }) => sisaTahun <= 2)
  // Leave of the kind CUTI has its own number and is therefore taken out of izin, or it would be
  // counted twice. Somebody with no status yet is reported together with ALPA as not having
  // checked in.
  return {
    data: {
      summary: {
        totalPtk: people.length,
        guruPendidikCount: count((guru) => !isOffice(guru)),
        tenagaKependidikanCount: count(isOffice),
        pnsCount: employed('PNS'),
        pppkCount: employed('PPPK'),
        gtyCount: employed('GTY'),
        honorerCount: employed('HONORER', 'GTT', 'KONTRAK'),
        sertifikasiCount: count(({ nuptk }) => !!nuptk),
        asesorCount: 0,
        nuptkCount: count(({ nuptk }) => !!nuptk),
        persenKehadiran: percentOf(came, people.length - days.filter((status) => status === 'DISPEN').length),
      },
      presensiHariIni: {
        hadir: came,
        izin: days.filter((status, n) => status === 'IZIN' && daysOff[n] !== 'CUTI').length,
        sakit: days.filter((status) => status === 'SAKIT').length,
        cuti: awayFor('CUTI'),
        dinasLuar: awayFor('DINAS_LUAR'),
        belumPresensi: days.filter((status) => !status || status === 'ALPA').length,
      },
      bebanAjarDapodik: {
        memenuhiJamCount: teaching.length - short.length,
        kurangJamCount: short.length,
        kurangJamList: short,
      },
      urgentAlerts: {
        pendingIzinCount: requests.length,
        kurangJamCount: short.length,
        mendekatiPensiunCount: retiring.length,
      },
      ptkList: people.map((guru) => ({
        id: guru.id,
        nama: guru.nama_guru,
        nip: guru.nip,
        nuptk: guru.nuptk,
        statusKepegawaian: guru.status_kepegawaian,
        jenisPtk: isOffice(guru) ? 'TENAGA_KEPENDIDIKAN' : 'PENDIDIK',
        pendidikan: guru.pendidikan_terakhir,
        jabatan: postsOf(records, holderOf(guru)).map(titleOf)[0] || '-',
        isAsesor: false,
        totalJamKumulatif: byTeacher.get(guru.id)?.total_calculated_jp ?? 0,
      })),
      mendekatiPensiunList: retiring,
      recentIzinRequests: requests.map(({ id, guru_id }) => ({
        id,
        nama: records.get('academic/guru', guru_id)?.nama_guru,
      })),
    },
  }
}

/**
 * The hub is open to all staff because it shows only the caller's own tasks. The staff figures
 * name colleagues and need a right of their own.
 */
export const dashboards: Family = {
  actions: [
    { method: 'get', path: 'dashboard/my-action-hub', who: staff, run: actionHub },
    { method: 'get', path: 'dashboard/kepegawaian/stats', who: 'academic.teachers.view.list', run: staffStats },
  ],
}
