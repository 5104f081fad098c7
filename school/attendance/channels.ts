import {
  isPresent,
  toAttendanceStatus,
  type AttendanceEntry,
  type AttendanceStatus,
} from '../../src/attendance/rules.ts'
import { classOn } from '../academic/seating.ts'
import { text } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import { hasPast } from '../schedule/activities.ts'
import { hasHistory, skipsActivity } from '../seed/history.ts'
import { attendanceOf, isForClass, isOfKind, meetingOf, taps, type Meeting } from '../student-affairs/meetings.ts'
import { lessonsOfClass } from './attendedLessons.ts'
import type { Day, School } from './days.ts'

type Activity = {
  sesi: 'PAGI' | 'SORE'
  nama: string
  jenis_kegiatan?: string | null
  status: AttendanceStatus
  time: string
  note: string | null
}

const activityNames: Record<string, string> = {
  UPACARA: 'Upacara',
  DUHA: 'Dhuha',
  KETARUNAAN: 'Ketarunaan',
  APEL_SORE: 'Apel Sore',
}

/**
 * How somebody attended a past meeting at which he was not counted: he missed it, if others were. The school begins with
 * a history of some activities; of any other there is nothing to say while nobody was counted.
 */
function supposed(records: Records, { id, schedule, tanggal }: Meeting, siswa_id: string, { status }: Day) {
  if (tanggal >= today()) return null
  const isMadeUp = hasPast(schedule) && hasHistory(siswa_id)
  if (!isMadeUp && !records.find(taps, { sesi_id: id }).length) return null
  if (!isPresent(status)) return status
  return isMadeUp && !skipsActivity(siswa_id, tanggal) ? 'HADIR' : 'ALPA'
}

/** How a student attended the activities of a day: those of the schedule, and what was entered besides. */
export function activitiesOf(records: Records, siswa_id: string, day: Day): Activity[] {
  const kelas = classOn(records, records.get('academic/siswa', siswa_id), day.date)
  const meetings = records
    .find('kesiswaan/jadwal-kegiatan')
    .flatMap((schedule) => meetingOf(schedule, day.date) ?? [])
    // Clubs have members, and no classes.
    .filter(({ schedule }) => kelas && isForClass(schedule, kelas.id) && schedule.jenis_kegiatan !== 'ESKUL')
    .filter(({ id }) => (day.status && !day.atWork) || records.get(taps, `${id}/${siswa_id}`))
  const attended = meetings.flatMap((meeting): Activity[] => {
    const { schedule, from } = meeting
    const { nama, jenis_kegiatan } = schedule
    const { status, waktu_tap, catatan = null } = attendanceOf(records, meeting, siswa_id)
    const known = toAttendanceStatus(status) ?? supposed(records, meeting, siswa_id, day)
    const sesi = from < '12:00' ? 'PAGI' : 'SORE'
    const time = waktu_tap?.slice(11, 16) ?? [from, day.arrived ?? ''].sort()[1]!
    return known ? [{ sesi, nama, jenis_kegiatan, status: known, time, note: catatan }] : []
  })
  const entered = records
    .find('attendance/backfill', { siswa_id, tanggal: day.date })
    .filter(({ jenis_kegiatan }) => !meetings.some(({ schedule }) => isOfKind(schedule, jenis_kegiatan)))
    .flatMap(({ sesi, status, jenis_kegiatan, catatan = null }): Activity[] => {
      if (sesi !== 'PAGI' && sesi !== 'SORE') return []
      const nama = activityNames[text(jenis_kegiatan)] ?? (text(jenis_kegiatan) || 'Pembiasaan')
      const time = sesi === 'PAGI' ? '06:30' : '15:30'
      return [{ sesi, nama, jenis_kegiatan, status, time, note: catatan }]
    })
  return [...entered, ...attended]
}

/** How an activity was attended, or else what was held in its place. */
export const rollOf = (activities: Activity[], sesi: string, kind: unknown) =>
  activities.find((activity) => isOfKind(activity, kind)) ?? activities.find((activity) => activity.sesi === sesi)

/** The practices at which somebody has tapped in with his club. They are no part of the day's programme for classes. */
const practicesOf = (records: Records, siswa_id: string, date: string) =>
  records.find('kesiswaan/jadwal-kegiatan', { jenis_kegiatan: 'ESKUL' }).flatMap(({ id, nama }) => {
    const tap = records.get(taps, `${id}@${date}/${siswa_id}`)
    const status = toAttendanceStatus(tap?.status)
    const waktu = tap?.waktu_tap?.slice(11, 16) ?? null
    return status ? [{ jenis_kegiatan: nama, status, waktu, keterangan: tap?.catatan ?? null }] : []
  })

/** Everything that was recorded of somebody on a day, in the order of the clock. */
export function entriesOf(school: School, person: string, day: Day): AttendanceEntry[] {
  const { records } = school
  const siswa = records.get('academic/siswa', person)
  const gate = { jenis_kegiatan: 'Pintu Gerbang', is_gerbang: true, metode: 'RFID' }
  const entries: Omit<AttendanceEntry, 'id'>[] = []
  if (day.arrived) {
    const status = day.status === 'TERLAMBAT' ? day.status : 'HADIR'
    entries.push({ ...gate, status, waktu: day.arrived, keterangan: 'Presensi Gerbang Masuk' })
  } else if (day.status) {
    entries.push({ jenis_kegiatan: 'Presensi Harian', status: day.status, metode: 'MANUAL', keterangan: day.note })
  }
  if (day.left) entries.push({ ...gate, status: 'PULANG', waktu: day.left, keterangan: 'Presensi Gerbang Pulang' })
  if (siswa) {
    for (const { nama, status, time, note } of activitiesOf(records, person, day)) {
      entries.push({ jenis_kegiatan: nama, status, waktu: time, keterangan: note })
    }
    entries.push(...practicesOf(records, person, day.date))
    const kelas = classOn(records, siswa, day.date)
    const lokasi = kelas?.nama_kelas
    for (const { sesi_id, mapel_id, status, time, note } of lessonsOfClass(school, kelas?.id)(person, day)) {
      const mapel = records.get('academic/mapel', mapel_id)?.nama_mapel
      entries.push({ sesi_id, mapel, lokasi, status, waktu: time, keterangan: note })
    }
  }
  return entries
    .toSorted((a, b) => text(a.waktu).localeCompare(text(b.waktu)))
    .map((entry, n) => ({ id: `${person}-${day.date}-${n}`, ...entry }))
}
