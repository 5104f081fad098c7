/*
 * Puts together one student's attendance for a month from four channels: the gate, the activities,
 * the lessons and the internship. Each day is first gathered into one record, and the matrix, the
 * summaries and the daily details are all derived from those records. Lessons follow the class the
 * student was in on that day, so a change of class within the month is respected. Along the way
 * each detailed day gets a verdict that names at most one anomaly.
 */
import { attendancePercent, isPresent } from '../../src/attendance/rules.ts'
import type { ChannelDayDetail, TrackingMonth } from '../../src/attendance/tracking/rules.ts'
import { daysOfMonth } from '../../src/core/days.ts'
import { classIn, classOn, semesterOfMonth } from '../academic/seating.ts'
import { text, type Call, type Family } from '../engine/action.ts'
import { schoolYearOfMonth, today } from '../engine/clock.ts'
import { attendanceAtWork, internshipsOf } from '../internship/days.ts'
import { askedMonth } from './asked.ts'
import { lessonsOfClass, worstOf, type Attended } from './attendedLessons.ts'
import { activitiesOf } from './channels.ts'
import { countsOf, daysOf, type Day } from './days.ts'
import { followed, followers } from './recaps.ts'
import { homeroomTeacherOf } from './roster.ts'
import { schoolDays } from './schoolDays.ts'

/**
 * The field work stays empty on days without an internship, and the code below uses that to tell
 * the two kinds of day apart.
 */
type Tracked = Day & {
  lessons: Attended[]
  activities: ReturnType<typeof activitiesOf>
  work?: ReturnType<typeof attendanceAtWork>
}

/**
 * Today is left out, because whoever has arrived may still tap on the way home.
 */
const isUnfinished = ({ date, arrived, left }: Day) => !!arrived && !left && date < today()
const hoursOf = (lessons: Attended[]) => lessons.reduce((sum, { hours }) => sum + hours, 0)
const attended = <Part extends { status: unknown }>(parts: Part[]) => parts.filter(({ status }) => isPresent(status))
/**
 * Counts ALPA alone. Lessons missed through illness or leave are neither attended nor skipped.
 */
const skipped = <Part extends { status: unknown }>(parts: Part[]) => parts.filter(({ status }) => status === 'ALPA')
const amiss = (tipe: string, pesan: string) => ({ is_anomali: true, tipe, pesan })

/** The gravest thing that is amiss with a day. */
function verdictOf(day: Tracked): ChannelDayDetail['anomali'] {
  // The order of the checks below is the order of gravity, and the first match ends the search.
  // Somebody who came late and also skipped 2 hours is reported as CABUT_KBM, not as
  // TERLAMBAT_GERBANG.
  const hours = hoursOf(skipped(day.lessons))
  const [activity] = skipped(day.activities)
  // An intern is expected at the partner's, and not at the school's gate.
  if (day.work?.status === 'ALPA') return amiss('ALPA_TOTAL', 'Tidak hadir di tempat PKL tanpa keterangan.')
  // At work the gate, the lessons and the activities are not judged any further.
  if (day.work) return { is_anomali: false }
  if (day.status === 'ALPA') return amiss('ALPA_TOTAL', 'Tidak hadir tanpa keterangan.')
  // An excused absence is no anomaly, but its status and note are still passed on, joined by a
  // colon when both are there.
  if (!isPresent(day.status)) return { is_anomali: false, pesan: [day.status, day.note].filter(Boolean).join(': ') }
  if (hours) return amiss('CABUT_KBM', `Berada di sekolah, tetapi tidak mengikuti ${hours} JP.`)
  if (day.status === 'TERLAMBAT') return amiss('TERLAMBAT_GERBANG', day.arrived ? `Tiba pukul ${day.arrived}.` : '')
  if (isUnfinished(day)) return amiss('TAP_GANTUNG', 'Tap masuk tercatat, tetapi tidak ada tap pulang.')
  if (activity) return amiss('LEWAT_PEMBIASAAN', `Tidak mengikuti ${activity.nama}.`)
  return { is_anomali: false }
}

function habitOf({ activities }: Tracked) {
  // A day without activities yields nothing here, and that is passed on as it is.
  const activity = worstOf(activities)
  return activity && { status: activity.status, nama: activity.nama }
}

function detailOf(day: Tracked): ChannelDayDetail {
  const [total_sesi, hadir_sesi, alpa_sesi] = [day.lessons, attended(day.lessons), skipped(day.lessons)].map(hoursOf)
  // Of 8 hours, 6 attended give PARTIAL. None attended gives ALPA if some were skipped, and
  // otherwise the status of the day, such as SAKIT. Without lessons 0 equals 0 and would read
  // FULL, so the status below is set to null when the total is 0.
  const kbm = hadir_sesi === total_sesi ? 'FULL' : hadir_sesi ? 'PARTIAL' : alpa_sesi ? 'ALPA' : day.status
  return {
    id: day.date,
    tanggal: day.date,
    anomali: verdictOf(day),
    channels: {
      gerbang: { waktu_masuk: day.arrived, waktu_pulang: day.left, is_tap_gantung: isUnfinished(day) },
      pembiasaan: habitOf(day),
      kbm: { status: total_sesi ? kbm : null, total_sesi, hadir_sesi, alpa_sesi },
      pkl: day.work ?? { status: 'NON_PKL' },
    },
  }
}

function share(parts: Pick<Day, 'status'>[]) {
  const counts = countsOf(parts)
  // DISPEN is taken out of the total. Of 20 parts with 2 DISPEN, 15 HADIR and 1 TERLAMBAT, the
  // total is 18 and 16 count as present.
  const total_sesi = parts.length - counts.DISPEN
  return { total_sesi, hadir: counts.HADIR + counts.TERLAMBAT, persentase: attendancePercent(counts) }
}

const ofSubject = (all: Attended[], id: string) => all.filter(({ mapel_id }) => mapel_id === id)

function trackingMonth(call: Call): TrackingMonth {
  const { records } = call
  const siswa = followed(call)
  const month = askedMonth(call)
  const semester = semesterOfMonth(records, month)
  // Keeps the lessons of a class once they are looked up, so that a month asks once per class and
  // not once per day. The key may be undefined for a day on which the student had no class.
  const lessonsIn = new Map<unknown, ReturnType<typeof lessonsOfClass>>()
  /** In the class of that day. */
  function lessonsOf(day: Day) {
    const id = classOn(records, siswa, day.date)?.id
    if (!lessonsIn.has(id)) lessonsIn.set(id, lessonsOfClass(call, id))
    return lessonsIn.get(id)!(siswa.id, day)
  }
  const placements = internshipsOf(records, siswa.id)
  const isSchoolDay = schoolDays(records)
  const days = daysOf(call, siswa.id, daysOfMonth(month)).map((day): Tracked => ({
    ...day,
    lessons: lessonsOf(day),
    activities: activitiesOf(records, siswa.id, day),
    work: attendanceAtWork(records, placements, day.date),
  }))
  // Whoever has changed classes since is followed in the one of that month.
  const last = days.findLast(({ status }) => status)?.date
  // The last day with a status decides the class. A month without one falls back to the semester,
  // and if there is none either, the class stays unknown and its fields are empty.
  const kelas = last ? classOn(records, siswa, last) : semester && classIn(records, siswa, semester)
  // Days at work are left out, so that an internship does not change the share for the gate.
  const recorded = days.filter(({ status, atWork }) => status && !atWork)
  const lessons = days.flatMap((day) => day.lessons)
  // Subjects come from the lessons found in this month, so one without a lesson does not appear.
  const subjects = [...new Set(lessons.map(({ mapel_id }) => mapel_id))]
  const sessionsOn = (day: Tracked) =>
    subjects.flatMap((id) => {
      // Several lessons of a subject on one day share a single cell, and the worst of them fills
      // it. A subject not taught that day gets no entry.
      const lesson = worstOf(ofSubject(day.lessons, id))
      return lesson ? [[id, { status: lesson.status, waktu: lesson.time }] as const] : []
    })
  // The shares weigh differently: kbm repeats a lesson for each of its hours, so one of 3 hours
  // counts three times, while the summary per subject counts it once. The flag is_weekend is set
  // for any day without school, a holiday in midweek included.
  return {
    siswa: {
      nama: siswa.nama_siswa,
      nis: siswa.nis ?? '',
      kelas: kelas?.nama_kelas ?? '',
      jurusan: records.get('academic/jurusan', kelas?.jurusan_id)?.nama ?? '',
    },
    wali_kelas: homeroomTeacherOf(records, kelas?.id, semester),
    tahun_pelajaran: schoolYearOfMonth(month),
    matrix: {
      records: days.map((day) => ({
        date: day.date,
        is_weekend: !isSchoolDay(day.date),
        status: day.status,
        gerbang: { masuk_waktu: day.arrived, pulang_waktu: day.left, is_tap_gantung: isUnfinished(day) },
        pembiasaan: habitOf(day),
        mapel_sessions: Object.fromEntries(sessionsOn(day)),
      })),
      mapel_list: subjects
        .map((id) => ({ id, nama_mapel: text(records.get('academic/mapel', id)?.nama_mapel) }))
        .sort((a, b) => a.nama_mapel.localeCompare(b.nama_mapel)),
      summary_per_mapel: Object.fromEntries(subjects.map((id) => [id, share(ofSubject(lessons, id))])),
    },
    channel_summary: {
      gerbang: share(recorded),
      pembiasaan: share(days.flatMap((day) => day.activities)),
      kbm: share(lessons.flatMap((lesson) => Array.from({ length: lesson.hours }, () => lesson))),
      pkl: share(days.flatMap(({ work }) => work ?? [])),
    },
    details: days.filter(({ status, work }) => status || work).map(detailOf),
  }
}

export const tracking: Family = {
  actions: [
    {
      method: 'get',
      path: 'attendance/rekap/siswa/:id/tracking',
      who: followers,
      run: (call) => ({ data: trackingMonth(call) }),
    },
  ],
}
