/*
 * Answers what those who watch over the school ask about its lessons: where each teacher is now,
 * how many of each class came, how the hours held compare with the timetable, and which sessions
 * were opened last. It can also remind a teacher whose class is waiting. The answers are worked
 * out from the records at each call, with no result kept in between. For the comparison of hours,
 * hoursPlanned reads the timetable and hoursHeld the sessions, and realisation joins the two by
 * teacher. The exported family ties the functions to their paths and to who may ask.
 */
import { isPresent } from '../../src/attendance/rules.ts'
import { buildWaChatLink } from '../../src/core/links.ts'
import { periodOf } from '../academic/periods.ts'
import { studentsOn } from '../academic/seating.ts'
import { sendWhatsapp, waNumber } from '../communication/whatsapp/outbox.ts'
import { holdersOf, insiders, may, staff } from '../engine/access.ts'
import { action, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, clockHere, clockIn, today, weekdayOf } from '../engine/clock.ts'
import { embedded, resource } from '../engine/resource.ts'
import type { Row } from '../engine/store.ts'
import { suspendedOn } from '../schedule/freeOfLessons.ts'
import { bellOf, lessonsThen } from '../schedule/hours.ts'
import { leaveOf } from '../student-affairs/leaveOf.ts'
import { activeTeachers } from '../teachers/active.ts'
import { dayOf, isExpected } from './days.ts'
import { gateDayOf } from './gateDay.ts'
import { schoolDays } from './schoolDays.ts'
import { annotate, overseers, tellReaders } from './sessions.ts'
import {
  hoursOf,
  isGiven,
  isPlanned,
  read,
  sessionsOf,
  stateOf,
  summaryOf,
  teacherOf,
  teacherStatusOf,
  type Session,
} from './sessionsOfDay.ts'
import { gatekeepers } from './taps.ts'

const events = 'attendance/kejadian-khusus'
const watchers = [...gatekeepers, 'attendance.reports.view']
const principal = holdersOf('KEPALA_SEKOLAH')

/** A session in words, with its times by the school's clock. */
function wordsOf(call: Call, session: Session) {
  const { records } = call
  const { zone } = gateDayOf(call)
  // A session without a subject is named by its jenis_kegiatan, and one without a time gets an
  // empty text. The slice cuts off the date and its separator, eleven characters.
  return {
    kelas_nama: text(records.get('academic/kelas', session.kelas_id)?.nama_kelas),
    mapel_nama: text(records.get('academic/mapel', session.mapel_id)?.nama_mapel ?? session.jenis_kegiatan),
    jam_mulai: session.waktu_mulai ? clockIn(zone, session.waktu_mulai).slice(11) : '',
    jam_selesai: session.waktu_selesai ? clockIn(zone, session.waktu_selesai).slice(11) : '',
  }
}

const reminder = { method: required(is.oneOf('GATEWAY', 'PERSONAL_LINK')), ...texts('senderRole', 'senderName') }

/**
 * Finds the teacher's number, words the message, marks the session and tells its readers,
 * whichever method is chosen. The link comes back in both cases, but only GATEWAY makes the school
 * send the message itself; with PERSONAL_LINK that is left to whoever opens the link.
 */
function remind(call: CallWith<typeof reminder>) {
  const { records, body, user } = call
  const session = read(call)
  const guru = records.get('academic/guru', teacherOf(session))
  const to = waNumber(guru?.no_hp)
  // Refusing here, before the first write, keeps a session from being marked as reminded where
  // nobody could be reached.
  if (!guru || !to) throw new Refusal(422, 'Nomor WhatsApp guru belum terdaftar.')
  const { kelas_nama, mapel_nama, jam_mulai } = wordsOf(call, session)
  const sender = body.senderName || text(user.full_name)
  const message = `Yth. ${guru.nama_guru}, kelas *${kelas_nama}* menunggu pelajaran *${mapel_nama}* pukul ${jam_mulai}. Mohon segera membuka sesi KBM.\n\n_${sender}_`
  if (body.method === 'GATEWAY') sendWhatsapp(records, { to, message })
  annotate(call, { reminder_meta: { last_wa_sent_at: new Date().toISOString(), last_wa_sent_by: sender } })
  tellReaders(call, session, 'sesi_reminder_updated')
  return { data: { personal_wa_link: buildWaChatLink(to, message) } }
}

const awayLabels: Record<string, string> = {
  SAKIT: 'Sakit',
  IZIN: 'Izin',
  DINAS_LUAR: 'Dinas Luar',
  PENUGASAN: 'Penugasan',
}

/** Where each teacher is now. Students learn neither a number nor why somebody is away. */
function locate(call: Call) {
  const { records, query } = call
  const isStaff = may(staff, call)
  const time = clockHere().slice(11)
  // The end does not belong to the session: of two that meet at 07:45, only the second is running
  // at that moment, so a teacher is not found in both. Text that is no date parses to NaN, and
  // both comparisons are then false.
  const isNow = (one: Session) =>
    Date.parse(text(one.waktu_mulai)) <= Date.now() && Date.now() < Date.parse(text(one.waktu_selesai))
  // Of two classes that somebody teaches together, the one that he has opened tells where he is.
  const running = sessionsOf(records, today())
    .filter((one) => isNow(one) && !stateOf(one).isFinished)
    .toSorted((a, b) => Number(isPlanned(a)) - Number(isPlanned(b)))
  /** A lesson's status tells of whom the timetable expects, not of who stands in today, or has handed it over. */
  const dueFrom = (one: Session) =>
    teacherOf(records.get('kurikulum/jadwal-kbm', one.jadwal_kbm_id) ?? { guru_id: one.guru_id })
  const subjectsOf = (guru_id: string) =>
    records
      .find('kurikulum/jadwal-kbm', { guru_id })
      .map(({ mapel_id }) => records.get('academic/mapel', mapel_id)?.nama_mapel)
  const words = text(query.q).toLowerCase()
  return activeTeachers(records)
    .filter(
      ({ id, nama_guru, nip }) =>
        !words || [nama_guru, nip, ...subjectsOf(id)].some((one) => text(one).toLowerCase().includes(words)),
    )
    .toSorted((a, b) => a.nama_guru.localeCompare(b.nama_guru))
    .map((guru) => {
      // Takes the first match, which the sorting above has made an opened session where the
      // teacher has one. Finished sessions are not in running, so a class closed early no longer
      // holds him.
      const session = running.find((one) => teacherOf(one) === guru.id)
      const leave = leaveOf(records, guru.id, today(), { from: time, to: `${time}:59` })
      const reason =
        leave?.status === 'DISETUJUI' ? leave.tipe_izin : running.find((one) => dueFrom(one) === guru.id)?.guru_status
      // An approved leave of a type without a label still makes the teacher away, as Izin. Without
      // such a leave, a status that has no label gives undefined, and the session decides instead.
      const away = awayLabels[text(reason)] ?? (leave?.status === 'DISETUJUI' ? 'Izin' : undefined)
      // The first case that fits wins. Being away comes before the session, so a teacher on
      // approved leave is not shown as late for his class; a planned session, or one where he has
      // not tapped, means that he has still to come. Students get Berhalangan instead of the
      // reason.
      const [status_posisi, status_label] = away
        ? ['IZIN_SAKIT', isStaff ? away : 'Berhalangan']
        : !session
          ? ['STANDBY', 'Standby']
          : isPlanned(session) || teacherStatusOf(session) === 'BELUM_TAP'
            ? ['BELUM_BUKA_KELAS', 'Belum masuk kelas']
            : ['SEDANG_MENGAJAR', 'Sedang mengajar']
      return {
        guru_id: guru.id,
        nama_guru: guru.nama_guru,
        nip: guru.nip,
        foto_url: guru.foto,
        no_hp: isStaff ? embedded(call, 'academic/guru', guru.id)?.no_hp : undefined,
        status_posisi,
        status_label,
        current_session: session && !away ? { ...wordsOf(call, session), foto_kegiatan: session.foto_kegiatan } : null,
      }
    })
}

/** How many of each class have come on a day, and why the others have not. */
function dailyCounts(call: Call) {
  const { records, query } = call
  const date = query.tanggal || today()
  return records.find('academic/kelas').flatMap(({ id, nama_kelas, tingkat, jurusan_id }) => {
    const days = studentsOn(records, id, date).map((siswa) => dayOf(call, siswa.id, date))
    const statuses = days.map(({ status }) => status)
    const count = (...wanted: string[]) => statuses.filter((status) => wanted.includes(text(status))).length
    const TERLAMBAT = count('TERLAMBAT')
    // isPresent accepts late pupils as well, hence the subtraction: of 30 present with 4 late,
    // HADIR becomes 26 and TERLAMBAT 4, and nobody is counted twice.
    const counts = {
      HADIR: statuses.filter(isPresent).length - TERLAMBAT,
      TERLAMBAT,
      SAKIT: count('SAKIT'),
      IZIN: count('IZIN'),
      ALPA: count('ALPA'),
    }
    const jurusan = records.get('academic/jurusan', jurusan_id)?.nama
    // A class without pupils on that day yields an empty array, which flatMap drops. The total
    // counts only those expected that day, so it can be smaller than the number seated.
    return statuses.length
      ? { kelas_id: id, nama_kelas, tingkat, jurusan, total: days.filter(isExpected).length, ...counts }
      : []
  })
}

/** The lesson hours that each teacher has given in these sessions. */
export function hoursHeld(records: Call['records'], sessions: Session[]) {
  const held = new Map<unknown, number>()
  for (const session of sessions) {
    // Only a session that was given and has a subject counts. hoursPlanned leaves out lessons
    // without a subject too; otherwise the two could not be compared.
    if (!isGiven(session) || !session.mapel_id) continue
    held.set(teacherOf(session), (held.get(teacherOf(session)) ?? 0) + hoursOf(records, session))
  }
  return held
}

/** The lesson hours that the timetable gives each teacher on these days, as it stood then. */
export function hoursPlanned(records: Call['records'], semester_id: string, days: string[]) {
  const planned = new Map<unknown, { all: number; soFar: number }>()
  for (const date of days.filter(schoolDays(records))) {
    const isSuspended = suspendedOn(records, date)
    for (const lesson of lessonsThen(records, semester_id, weekdayOf(date), date)) {
      // A lesson counts only with a subject, when nothing suspends it that day and when it has a
      // bell on that date.
      if (!lesson.mapel_id || isSuspended(lesson) || !bellOf(records, lesson, date)) continue
      const { all, soFar } = planned.get(teacherOf(lesson)) ?? { all: 0, soFar: 0 }
      // The comparison yields 1 up to and including today and 0 afterwards. With one lesson each
      // yesterday, today and tomorrow, the result is all 3 and soFar 2. Dates compare as text
      // because they are written year first.
      planned.set(teacherOf(lesson), { all: all + 1, soFar: soFar + Number(date <= today()) })
    }
  }
  return planned
}

/** Planned is the whole semester's timetable, scheduled what of it lies up to today. */
function realisation(call: Call) {
  const { records } = call
  const { semester_id, tahun_pelajaran_id } = periodOf(call)
  const semester =
    records.get('academic/semester', semester_id) ??
    records.find('academic/semester', { tahun_pelajaran_id, is_active: true })[0]
  if (!semester?.tanggal_mulai) return []
  const first = semester.tanggal_mulai.slice(0, 10)
  // Looks at 200 days, the first included, and keeps those up to the last day of the semester. A
  // last day with a time behind it still counts, because 2026-12-18 sorts before the same date
  // with more text.
  const days = Array.from({ length: 200 }, (_, n) => addDays(first, n)).filter(
    (date) => date <= text(semester.tanggal_selesai),
  )
  const past = days.filter((date) => date <= today())
  const lessons = records.find('kurikulum/jadwal-kbm', { semester_id: semester.id })
  // A semester stays active through the holidays, and a lesson that is opened then counts to it.
  const later = records
    .find('attendance/sesi-absensi', { semester_id: semester.id })
    .filter(({ tanggal }) => !past.includes(text(tanggal)))
  const planned = hoursPlanned(records, semester.id, days)
  // A semester without a timetable of its own has had no lessons. While one is made anew, what was held stays held.
  const held = hoursHeld(records, [
    ...(planned.size ? past : []).flatMap((date) => sessionsOf(records, date)),
    ...later,
  ])
  return records.find('academic/guru').flatMap(({ id, nama_guru, nip }) => {
    const own = lessons.filter((lesson) => teacherOf(lesson) === id && lesson.mapel_id)
    // A teacher whose lessons have since gone to others stays in the list as long as earlier days
    // were planned for him; only who has neither is left out.
    if (!own.length && !planned.has(id)) return []
    const groups = new Map<string, { kelas: string; mapel: string; jp_per_minggu: number }>()
    for (const { kelas_id, mapel_id } of own) {
      const kelas = text(records.get('academic/kelas', kelas_id)?.nama_kelas)
      const mapel = text(records.get('academic/mapel', mapel_id)?.nama_mapel)
      groups.set(kelas + mapel, { kelas, mapel, jp_per_minggu: (groups.get(kelas + mapel)?.jp_per_minggu ?? 0) + 1 })
    }
    const { all: total_jp_rencana = 0, soFar: jp_dijadwalkan = 0 } = planned.get(id) ?? {}
    const jp_terlaksana = held.get(id) ?? 0
    // More hours can be held than planned: 36 of 32 leave jp_sisa at 0 and give a persentase of
    // 113. Where nothing was planned the divisor is 1, so that no division by zero occurs.
    return {
      guru_id: id,
      nama_guru,
      nip,
      total_jp_rencana,
      jp_dijadwalkan,
      jp_terlaksana,
      jp_sisa: Math.max(0, total_jp_rencana - jp_terlaksana),
      persentase: Math.round((100 * jp_terlaksana) / (total_jp_rencana || 1)),
      detail_kelas: [...groups.values()],
    }
  })
}

/** The day's lessons, as those see them who watch over the whole school. */
export const monitoring: Family = {
  actions: [
    action({
      method: 'post',
      path: 'attendance/sesi-absensi/:id/pengingat',
      who: [...overseers, principal],
      body: reminder,
      run: remind,
    }),
    { method: 'get', path: 'attendance/posisi-guru', who: insiders, run: (call) => ({ data: locate(call) }) },
    { method: 'get', path: 'attendance/statistik-harian', who: watchers, run: (call) => ({ data: dailyCounts(call) }) },
    {
      method: 'get',
      path: 'kurikulum/rekap-kbm',
      who: ['curriculum.view', principal],
      run: (call) => ({ data: realisation(call) }),
    },
    {
      method: 'get',
      path: 'attendance/feed',
      who: watchers,
      // Sessions that are still only planned are dropped before the slice, so they take none of
      // the twelve places. The order is that of sessionsOf.
      run: (call) => ({
        data: sessionsOf(call.records, today())
          .filter((session) => !isPlanned(session))
          .slice(-12)
          .map((session) => {
            const { kelas_nama, mapel_nama, jam_mulai } = wordsOf(call, session)
            return {
              title: `${kelas_nama}: ${mapel_nama}`,
              status: session.status,
              guru: call.records.get('academic/guru', teacherOf(session))?.nama_guru,
              message: `${kelas_nama} | Jam: ${jam_mulai}`,
              counts: summaryOf(call, session),
            }
          }),
      }),
    },
    ...resource(events, {
      search: ['keterangan'],
      one: { Kelas: 'academic/kelas' },
      required: {
        tanggal: 'Tanggal wajib diisi',
        jenis: 'Jenis kejadian wajib dipilih',
        keterangan: 'Keterangan wajib diisi',
      },
      fields: {
        tanggal: is.date,
        jenis: is.oneOf('PJJ', 'DARURAT', 'KEGIATAN', 'LAINNYA'),
        keterangan: is.text,
        kelas_id: is.id,
      },
      read: staff,
      write: ['curriculum.manage', principal, holdersOf('KESISWAAN')],
      // Today's lessons may move to their online rooms, or back.
      saved: ({ announce }) => announce('sesi_status_update'),
      removed: ({ announce }) => announce('sesi_status_update'),
    }),
  ],
  seeds: {
    cakrawala: {
      [events]: (): Row<typeof events>[] => [
        {
          id: 'kejadian-1',
          tanggal: addDays(today(), -9),
          jenis: 'PJJ',
          keterangan: 'Banjir menutup jalan menuju sekolah',
          kelas_id: null,
        },
      ],
    },
  },
}
