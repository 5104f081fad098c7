/*
 * Handles teachers' requests for leave from filing to decision, and what they mean for lessons. A
 * request starts as PENDING; the desk previews the lessons that it touches, gets suggestions for a
 * substitute, and approves or rejects it once. Preview, suggestions and the check at approval all
 * build on daysOf, so they agree on which lessons are concerned. Withdrawing an approved leave
 * gives the lessons back and keeps the days already spent. Generic listing, saving and access
 * rights come from resource, which is configured here with hooks and rules.
 */
import { isDay } from '../../src/core/days.ts'
import { closedDays, schoolDays } from '../attendance/schoolDays.ts'
import { sessionsOf, teacherOf, type Session } from '../attendance/sessionsOfDay.ts'
import { notify } from '../communication/notify.ts'
import { may, own, staff, where } from '../engine/access.ts'
import { action, forbidden, Refusal, text, type Call, type CallWith, type Family } from '../engine/action.ts'
import { is, required, texts } from '../engine/body.ts'
import { addDays, momentOf, today, weekdayOf } from '../engine/clock.ts'
import { listOf, resource, show } from '../engine/resource.ts'
import type { Records, Seed } from '../engine/store.ts'
import { lessonsOn } from '../seed/bells.ts'
import { activeTeachers } from '../teachers/active.ts'
import { dutyStaff, principal } from './aboutStudents.ts'
import { covers, leaveOf, standsIn, type Leave, type Period } from './leaveOf.ts'
import { checkSubstitute, hoursOf, lessonDuring } from './substitutes.ts'

const path = 'piket/guru-izin'
/**
 * Counts days from the start of the leave and bounds everything that goes through daysOf, since
 * each day means gathering the lessons of the whole school.
 */
const LONGEST_PREVIEW = 31

const desk = ['affairs.permits.manage', ...dutyStaff]
const deciders = [...desk, 'curriculum.manage', principal]
/**
 * A teacher may change or delete his own request only until it is decided.
 */
const isWaiting = where(own.teacher(), ({ status }) => status === 'PENDING')
const substitute = where(
  staff,
  (row, { records, user }) => row.status === 'DISETUJUI' && standsIn(records, row as Leave, user.guru_id),
)

/** Everybody's lessons on a date: today as they are held, on other days as the timetable has them. */
function lessonsOf(records: Records, date: string) {
  // A day counts as taught if the school is not closed and the timetable has at least one lesson
  // on that weekday.
  const isTaught = !closedDays(records)(date) && records.find('kurikulum/jadwal-kbm', { hari: weekdayOf(date) }).length
  // Today is exempt from this test, so lessons held outside the timetable still show up.
  if (date !== today() && !isTaught) return []
  return sessionsOf(records, date).map((session) => ({ ...session, ...hoursOf(session) }))
}

/**
 * Each day of an absence, with the lessons of all teachers and those that it touches: the teacher's own, and colleagues'
 * that he has taken over. Where somebody already stands in for him, or the lesson is over, nobody is missed.
 */
const daysOf = (records: Records, guru_id: string, period: Period) =>
  Array.from({ length: LONGEST_PREVIEW }, (_, n) => addDays(period.tanggal_mulai, n))
    .filter((date) => date <= period.tanggal_selesai)
    .map((date) => {
      // The lessons of all teachers are kept beside the touched ones, because whether a substitute
      // is free can only be told from his own lessons on that day.
      const all = lessonsOf(records, date)
      const touched = all.filter(
        (one) => [one.guru_id, one.guru_pelaksana_id].includes(guru_id) && covers(period, date, one),
      )
      // The end of the lesson decides, not its start: at 09:10 a lesson that ends at 09:30 still
      // needs somebody, one that ended at 09:00 does not.
      const isAhead = ({ waktu_selesai }: Session) => Date.parse(text(waktu_selesai)) > Date.now()
      return { date, all, touched, missed: touched.filter((one) => teacherOf(one) === guru_id && isAhead(one)) }
    })

/** The period and teacher that a query names. */
function askedPeriod(call: Call) {
  // Without dates the period is today, and with a start alone it is that one day. An end before
  // the start is not refused here; it just yields no days.
  const { tanggal_mulai = today(), tanggal_selesai = tanggal_mulai, jam_mulai, jam_selesai } = call.query
  const guru_id = call.query.guru_id || text(call.user.guru_id)
  // Anybody on the staff may ask about himself; asking about another teacher takes the right to
  // decide.
  if (guru_id !== call.user.guru_id && !may(deciders, call)) throw forbidden()
  // Has to be checked before daysOf starts counting days from this date.
  if (!isDay(tanggal_mulai)) throw new Refusal(422, 'Tanggal tidak valid.')
  const period = { tanggal_mulai, tanggal_selesai, jam_mulai, jam_selesai }
  return { guru_id, days: daysOf(call.records, guru_id, period) }
}

function previewImpact(call: Call) {
  const { records } = call
  const { guru_id, days } = askedPeriod(call)
  const data = days.map(({ date, touched }) => ({
    date,
    sessions: touched.map((lesson) => {
      // Looked up for each lesson, not each day, since a leave may cover only some hours of a day.
      const leave = leaveOf(records, guru_id, date, lesson)
      return {
        id: lesson.id,
        nama_kelas: records.get('academic/kelas', lesson.kelas_id)?.nama_kelas,
        nama_mapel: records.get('academic/mapel', lesson.mapel_id)?.nama_mapel,
        jam_mulai: lesson.from,
        jam_selesai: lesson.to,
        existing_leave: leave ? { status: leave.status, tipe_izin: leave.tipe_izin } : null,
      }
    }),
  }))
  // Days on which the absence touches no lesson are left out.
  return { data: data.filter(({ sessions }) => sessions.length) }
}

/** Teachers who are free during all missed lessons; those of the same subject first. */
function recommendSubstitutes(call: Call) {
  const { records } = call
  const { guru_id, days } = askedPeriod(call)
  // The subjects of the missed lessons only; lessons that are over or already covered do not steer
  // the suggestion.
  const subjects = new Set(days.flatMap(({ missed }) => missed.map(({ mapel_id }) => mapel_id)))
  // One clash on one day rules a teacher out, as the same person has to take over the whole leave.
  // Any leave that is found counts here, whatever its status, whereas checkSubstitute refuses only
  // for an approved one.
  const isBusy = (id: string) =>
    days.some(({ date, all, missed }) =>
      missed.some((lesson) => leaveOf(records, id, date, lesson) || lessonDuring(records, all, id, lesson)),
    )
  // Only teachers who have lessons in the timetable themselves are suggested. If no lesson is
  // missed, nobody is busy and all of these qualify.
  const free = activeTeachers(records)
    .filter(({ id }) => id !== guru_id && records.find('kurikulum/jadwal-kbm', { guru_id: id }).length && !isBusy(id))
    .map(({ id, nama_guru }) => {
      const isAlike = records
        .find('kurikulum/jadwal-kbm', { guru_id: id })
        .some(({ mapel_id }) => subjects.has(mapel_id))
      return { id, nama_guru, keterangan: isAlike ? 'Mapel sama, jam kosong' : 'Jam kosong' }
    })
  // The order hangs on the wording: "Mapel sama" sorts after "Jam kosong", so the descending sort
  // puts it first. Rewording either text can turn the list round. The cut to five has to follow
  // the sort, or teachers of the same subject could be lost.
  return { data: free.sort((a, b) => b.keterangan.localeCompare(a.keterangan)).slice(0, 5) }
}

/**
 * Shared by approval and rejection, which differ only in the fields they pass. All checks come
 * before the record is written, so a refusal leaves the request as it was.
 */
function decide(call: Call, decision: Partial<Leave>) {
  const { records, user } = call
  const leave = call.allowed(records.get(path, call.id))
  if (leave.guru_id === user.guru_id) throw new Refusal(403, 'Permohonan Anda sendiri harus diputuskan petugas lain.')
  // A decision is final: a second one, even with the same outcome, is answered with 409.
  if (leave.status !== 'PENDING') throw new Refusal(409, 'Permohonan ini sudah diputuskan.')
  if (decision.guru_inval_id) {
    const inval = records.get('academic/guru', decision.guru_inval_id)
    if (!inval || inval.id === leave.guru_id) throw new Refusal(422, 'Pilih guru lain sebagai pengganti.')
    // The first missed lesson that the substitute cannot take throws and ends the approval. The
    // days are worked out afresh here, so a lesson he was given after the suggestion was made
    // still counts.
    for (const { all, missed } of daysOf(records, leave.guru_id, leave))
      for (const lesson of missed) checkSubstitute(records, inval, lesson, all)
  }
  // The decision is spread last, so its status replaces PENDING.
  const decided = { ...leave, ...decision, decided_at: new Date().toISOString() }
  records.put(path, decided)
  tellTeachers(call, decided)
  call.announce('guru_izin_update', { id: leave.id })
  call.announce('sesi_status_update')
  return { data: show(call, path, decided) }
}

function inWords({ tanggal_mulai, tanggal_selesai }: Leave) {
  const day = new Intl.DateTimeFormat('id-ID', { dateStyle: 'long', timeZone: 'UTC' })
  // The set folds a leave of one day into a single date, where the same date would otherwise stand
  // on both sides of the dash.
  return [...new Set([tanggal_mulai, tanggal_selesai])].map((date) => day.format(new Date(date))).join(' – ')
}

/** The teacher hears what became of his request, and whoever stands in for him of the lessons that he takes over. */
function tellTeachers(call: Call, leave: Leave) {
  const { guru_id, guru_inval_id, status } = leave
  const [guru, inval] = [guru_id, guru_inval_id].map((id) => call.records.get('academic/guru', id))
  const days = inWords(leave)
  notify(call, guru?.user_id, {
    type: 'TASK',
    subject: status === 'DISETUJUI' ? 'Izin Anda disetujui' : 'Izin Anda ditolak',
    message: [days, inval && status === 'DISETUJUI' && `digantikan ${inval.nama_guru}`].filter(Boolean).join(', '),
  })
  // A substitute hears of approvals only; a rejected request never gave him any lessons.
  if (!inval || status !== 'DISETUJUI') return
  const subject = `Anda menggantikan ${text(guru?.nama_guru)}`
  notify(call, inval.user_id, { type: 'TASK', subject, message: days, path: '/dashboard?tab=kbm' })
}

/**
 * The lessons are their teacher's again, and nobody stands before his class for nothing. Whoever is back early was away
 * until then: of a leave that has begun, the days that are over stay.
 */
function giveBack(call: Call, leave: Leave) {
  // Only an approved leave had handed lessons over, so withdrawing any other changes nothing for
  // the timetable.
  if (leave.status !== 'DISETUJUI') return
  call.announce('sesi_status_update')
  const now = today()
  // The leave is wholly in the past: there are no lessons left to return and nobody to tell.
  if (leave.tanggal_selesai < now) return
  const hasBegun = leave.tanggal_mulai < now
  // A leave from the 3rd to the 10th that is withdrawn on the 6th stays on record from the 3rd to
  // the 5th. One that starts today has not begun in this sense and goes entirely.
  if (hasBegun) call.records.put(path, { ...leave, tanggal_selesai: addDays(now, -1) })
  const [guru, inval] = [leave.guru_id, leave.guru_inval_id].map((id) => call.records.get('academic/guru', id))
  const subject = `Anda tidak lagi menggantikan ${text(guru?.nama_guru)}`
  // The substitute is told only of the days he is released from, in that example the 6th to the
  // 10th.
  const message = inWords(hasBegun ? { ...leave, tanggal_mulai: now } : leave)
  notify(call, inval?.user_id, { type: 'TASK', subject, message })
  return hasBegun ? 'Izin berakhir. Hari-hari yang sudah lewat tetap tercatat sebagai izin.' : undefined
}

const fields = {
  guru_id: is.id,
  tipe_izin: required(is.text, 'Jenis izin wajib dipilih.'),
  alasan: required(is.text, 'Alasan wajib diisi.'),
  tanggal_mulai: required(is.date, 'Tanggal mulai wajib diisi.'),
  tanggal_selesai: required(is.date, 'Tanggal selesai wajib diisi.'),
  tugas_per_kelas: is.map(is.text),
  ...texts(
    'tipe_durasi',
    'jam_mulai',
    'jam_selesai',
    'instruksi_tugas',
    'attachment_url',
    'attachment_type',
    'file_tugas_url',
  ),
}

/**
 * The request is for the sender unless the body names a teacher. PENDING is the one status that
 * decide accepts.
 */
function stamp({ body, user }: CallWith<typeof fields>) {
  return { guru_id: text(body.guru_id ?? user.guru_id), status: 'PENDING', created_at: new Date().toISOString() }
}

/** Teachers' requests to stay away, and the duty desk's decisions. */
export const teacherLeave: Family = {
  actions: resource(path, {
    search: ['alasan'],
    all: true,
    latest: 'tanggal_mulai',
    filters: {
      guru_id: 'id',
      // Asks standsIn instead of comparing the column, so this filter and the substitute's right
      // to read follow the same rule.
      guru_inval_id: (row, teacher, records) => standsIn(records, row, teacher),
      status: 'text',
    },
    one: { Guru: 'academic/guru' },
    fields,
    stamp,
    // Runs on the complete row, so a change to only one of the two dates is checked against the
    // other as well.
    saved: ({ records }, leave) => {
      if (!records.get('academic/guru', leave.guru_id)) throw new Refusal(422, 'Guru tidak ditemukan.')
      if (leave.tanggal_selesai < leave.tanggal_mulai)
        throw new Refusal(422, 'Tanggal selesai mendahului tanggal mulai.')
    },
    removed: giveBack,
    read: [...deciders, 'academic.teachers.update', own.teacher(), substitute],
    create: [...desk, own.teacher()],
    update: isWaiting,
    write: [...desk, isWaiting],
    actions: [
      {
        method: 'get',
        path: `${path}/me`,
        who: staff,
        // An account without a teacher asks for "-", so that the filter is set in any case and the
        // list stays limited to one teacher.
        run: (call) =>
          listOf({ ...call, query: { ...call.query, guru_id: text(call.user.guru_id) || '-' } }, path, call.records),
      },
      { method: 'get', path: `${path}/preview-impact`, who: staff, run: previewImpact },
      { method: 'get', path: `${path}/inval-recommendations`, who: deciders, run: recommendSubstitutes },
      action({
        method: 'patch',
        path: `${path}/:id/approve`,
        who: deciders,
        body: { guru_inval_id: is.id },
        // The status stands after the body, so nothing that was sent can replace it.
        run: (call) => decide(call, { ...call.body, status: 'DISETUJUI' }),
      }),
      action({
        method: 'patch',
        path: `${path}/:id/reject`,
        who: deciders,
        body: { catatan: is.text },
        run: (call) => decide(call, { ...call.body, status: 'DITOLAK' }),
      }),
    ],
  }),
  seeds: { cakrawala: { [path]: seedLeave } },
}

/** Somebody with lessons today, all of them while the duty teacher has none, and so can stand in. */
function replaceable(school: Parameters<Seed>[0]) {
  const { hari } = lessonsOn(today(), schoolDays(school)(today()))
  // Yields lesson slots, unlike the imported function of the same name, which it hides within this
  // function.
  const hoursOf = (guru_id: string) =>
    school.find('kurikulum/jadwal-kbm', { guru_id, hari }).map(({ slot_index }) => slot_index)
  const taken = hoursOf('guru-piket')
  const others = Array.from({ length: 40 }, (_, n) => `guru-0${n + 20}`)
  // Tries guru-020 to guru-059 and takes the first who teaches today in none of the duty teacher's
  // slots. On a day without lessons nobody passes, and guru-020 is taken so that the seed still
  // has its approved leave.
  return others.find((id) => hoursOf(id).length && !hoursOf(id).some((hour) => taken.includes(hour))) ?? others[0]!
}

function seedLeave(school: Parameters<Seed>[0]): Leave[] {
  // from and to count days from today, so the examples never grow old. Each is filed on the
  // evening before it starts, or yesterday if it lies ahead: [-6, -6] is filed 7 days ago, [1, 4]
  // yesterday.
  const leave = (
    n: number,
    guru_id: string,
    tipe_izin: string,
    [from, to]: [number, number],
    more: Partial<Leave>,
  ) => ({
    id: `guru-izin-${n}`,
    guru_id,
    tipe_izin,
    tipe_durasi: from === to ? 'SEHARI' : 'MULTI_HARI',
    tanggal_mulai: addDays(today(), from),
    tanggal_selesai: addDays(today(), to),
    instruksi_tugas: 'Kerjakan latihan bab terakhir, lalu kumpulkan di meja guru.',
    status: 'PENDING',
    created_at: momentOf(addDays(today(), Math.min(from, 0) - 1), '19:30'),
    ...more,
  })
  return [
    leave(1, 'guru-003', 'SAKIT', [0, 0], { alasan: 'Demam sejak semalam, periksa ke puskesmas.' }),
    leave(2, 'guru-012', 'DINAS_LUAR', [1, 4], {
      alasan: 'Bimbingan teknis kurikulum di Lembang.',
      attachment_url: 'https://berkas.example.test/surat-tugas.pdf',
      attachment_type: 'surat_tugas',
    }),
    leave(3, replaceable(school), 'DINAS_LUAR', [0, 0], {
      alasan: 'Mendampingi siswa dalam Lomba Kompetensi Siswa.',
      status: 'DISETUJUI',
      guru_inval_id: 'guru-piket',
    }),
    leave(4, 'guru-031', 'IZIN_PRIBADI', [-6, -6], {
      alasan: 'Keperluan keluarga.',
      status: 'DITOLAK',
      catatan: 'Bertepatan dengan jadwal mengawas ujian.',
    }),
  ]
}
