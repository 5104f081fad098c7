/*
 * Answers four requests of staff about the attendance of an activity: who accompanied it, its
 * statistics, a report on the team and a report by class. Apart from the statistics, the query is
 * first turned into one meeting by `askedMeeting`, and the rows are then gathered for that meeting
 * and its day. The team report is the list of companions again, numbered and with titles and short
 * times added, so a change to `companions` reaches both.
 */
import { titleOf as titleOfPost } from '../academic/posts.ts'
import { teacherOf } from '../attendance/sessionsOfDay.ts'
import { staff } from '../engine/access.ts'
import { text, type Call, type Family } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import { stats } from './activityStats.ts'
import {
  attendanceOf,
  classesAt,
  companionsOf,
  holdersThen,
  isThere,
  meetingOn,
  overlappingLessons,
  schedulesOf,
  studentsOf,
  taps,
  type Meeting,
} from './meetings.ts'

const path = 'attendance/unified-kegiatan'

/**
 * A session id joins schedule and day: 'ketarunaan@2026-10-05' yields the schedule 'ketarunaan'
 * and the date 2026-10-05. A date or schedule given by itself comes first, and an empty one counts
 * as not given. With no date at all, today is meant. There may be no such meeting, which the
 * callers have to check.
 */
function askedMeeting({ records, query }: Call) {
  const tanggal = query.tanggal || query.sesi_id?.split('@')[1] || today()
  const named = query.jadwal_kegiatan_id || query.sesi_id?.split('@')[0]
  return { tanggal, meeting: meetingOn(records, schedulesOf(records, query, {}), tanggal, named) }
}

/**
 * Cuts hours and minutes out of the text without converting time zones: '2026-10-05T07:05:00'
 * becomes '07:05'. Without a moment the result is null.
 */
const clock = (moment?: string | null) => moment?.slice(11, 16) ?? null

/** Teachers who came without having to, or whom the rule no longer names. Each under his post, if he has one. */
function othersWhoCame(records: Records, meeting: Meeting, required: { guru_id: string }[]) {
  // The holders are those of the meeting's day, so a later change of post does not alter an old
  // report.
  const posts = records
    .find('academic/struktur-organisasi')
    .flatMap(({ id, kode }) => holdersThen(records, id, meeting.tanggal).map(({ guru_id }) => ({ guru_id, kode })))
  return records
    .find(taps, { sesi_id: meeting.id, tipe: 'GURU' })
    .filter((tap) => isThere(tap) && !required.some(({ guru_id }) => guru_id === tap.orang_id))
    .flatMap(({ orang_id, status, waktu_tap, catatan }) => {
      // A tap whose teacher is no longer found gives no row.
      const guru = records.get('academic/guru', orang_id)
      if (!guru) return []
      // Whoever holds several posts appears once, under the first one found.
      const post = posts.find(({ guru_id }) => guru_id === guru.id)
      const none = { kelas_nama: null, mapel_nama: null, jam_kbm: null, kbm_status: null }
      const { id: guru_id, nama_guru } = guru
      return { guru_id, nama_guru, jabatan_kode: text(post?.kode) || 'GURU', ...none, status, waktu_tap, catatan }
    })
}

function companions(call: Call) {
  const { meeting } = askedMeeting(call)
  if (!meeting) return { data: [], sesi_id: null }
  // Handed on to `othersWhoCame`, which leaves these people out; otherwise a required teacher who
  // came would be listed twice.
  const required = companionsOf(call.records, meeting)
  return { data: [...required, ...othersWhoCame(call.records, meeting, required)], sesi_id: meeting.id }
}

/**
 * These codes have a fixed title, which wins over whatever the organisation structure says.
 */
const duties: Record<string, string> = { GURU: 'Guru', GURU_MAPEL: 'Guru Mapel', WALIKELAS: 'Wali Kelas' }

/** The committee's own titles come before the names of posts. */
function titleOf(records: Records, { guru_id, jabatan_kode }: { guru_id: string; jabatan_kode: string }, date: string) {
  // Several units can share a code, as each homeroom post belongs to a class. So the person's own
  // membership on that day is found first, and then the unit it belongs to. If nothing fits, the
  // code itself is shown.
  const units = records.find('academic/struktur-organisasi', { kode: jabatan_kode })
  const post = units.flatMap(({ id }) => holdersThen(records, id, date)).find((one) => one.guru_id === guru_id)
  const unit = units.find(({ id }) => id === post?.struktur_id)
  return (
    duties[jabatan_kode] ??
    (post?.custom_title || (post && unit && titleOfPost({ member: post, unit })) || jabatan_kode)
  )
}

function teamReport(call: Call) {
  const { tanggal } = askedMeeting(call)
  const rows = companions(call).data.map((row, n) => ({
    ...row,
    no: n + 1,
    jabatan: titleOf(call.records, row, tanggal),
    waktu_tap: clock(row.waktu_tap),
  }))
  // The date is returned even when there was no meeting and the rows are empty.
  return { data: rows, tanggal, jenis_kegiatan: call.query.jenis_kegiatan }
}

function classReport(call: Call) {
  const { records } = call
  const { meeting } = askedMeeting(call)
  if (!meeting) return { data: [] }
  const lessons = overlappingLessons(records, meeting)
  // Used for homeroom and subject teachers alike, so both get their status from the same meeting.
  const teacher = (id: unknown) => ({
    nama_guru: records.get('academic/guru', id)?.nama_guru,
    status: attendanceOf(records, meeting, text(id)).status,
  })
  const data = classesAt(records, meeting).flatMap(({ id, nama_kelas }) => {
    // Sorted before the numbers are given out below, so `no` follows the names.
    const rows = studentsOf(records, meeting, id).sort((a, b) => a.siswa.nama_siswa.localeCompare(b.siswa.nama_siswa))
    // An empty array disappears in `flatMap`: a class without students at this meeting has no
    // entry, not one full of zeros.
    if (!rows.length) return []
    const count = (...wanted: string[]) => rows.filter(({ status }) => wanted.includes(status)).length
    const [post] = records.find('academic/struktur-organisasi', { kelas_id: id, kode: 'WALIKELAS' })
    // The first holder on the day of the meeting counts. Without a post or a holder, `wali_kelas`
    // is null.
    const [leader] = post ? holdersThen(records, post.id, meeting.tanggal) : []
    return {
      kelas_id: id,
      kelas_nama: nama_kelas,
      rekap: {
        total: rows.length,
        hadir: rows.filter(isThere).length,
        sakit: count('SAKIT'),
        // The report has no column for those whom the school has sent elsewhere.
        izin: count('IZIN', 'DISPEN'),
        alpa: count('ALPA'),
        belum: count('BELUM_TAP'),
      },
      wali_kelas: leader ? teacher(leader.guru_id) : null,
      guru_mapel_beririsan: lessons
        .filter(({ kelas_id }) => kelas_id === id)
        .map((lesson) => ({
          mapel: records.get('academic/mapel', lesson.mapel_id)?.nama_mapel,
          ...teacher(teacherOf(lesson)),
        })),
      siswa: rows.map(({ siswa: { nama_siswa, nis }, status, waktu_tap, catatan }, n) => ({
        no: n + 1,
        nama_siswa,
        nis,
        status,
        waktu_tap: clock(waktu_tap),
        catatan,
      })),
    }
  })
  return { data }
}

/** Who attended an activity: sums of the same rows. */
export const activityReports: Family = {
  actions: [
    { method: 'get', path: `${path}/pendamping`, who: staff, run: companions },
    { method: 'get', path: `${path}/stats`, who: staff, run: stats },
    { method: 'get', path: `${path}/laporan-tim`, who: staff, run: teamReport },
    { method: 'get', path: `${path}/laporan-kelas`, who: staff, run: classReport },
  ],
}
