import { holdersNow } from '../access/people.ts'
import { staff } from '../engine/access.ts'
import { text, type Call, type Family } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import { stats } from './activityStats.ts'
import {
  attendanceOf,
  classesOf,
  companionsOf,
  isThere,
  meetingOf,
  overlappingLessons,
  schedulesOf,
  studentsOf,
} from './meetings.ts'

const path = 'attendance/unified-kegiatan'

function askedMeeting({ records, query }: Call) {
  const tanggal = query.tanggal || query.sesi_id?.split('@')[1] || today()
  return {
    tanggal,
    meeting: schedulesOf(records, query, {}).flatMap((schedule) => meetingOf(schedule, tanggal) ?? [])[0],
  }
}

const clock = (moment?: string | null) => moment?.slice(11, 16) ?? null

function companions(call: Call) {
  const { meeting } = askedMeeting(call)
  return { data: meeting ? companionsOf(call.records, meeting) : [], sesi_id: meeting?.id ?? null }
}

const duties: Record<string, string> = { GURU_MAPEL: 'Guru Mapel', WALIKELAS: 'Wali Kelas' }

/** The committee's own titles come before the names of posts. */
function titleOf(records: Records, { guru_id, jabatan_kode }: { guru_id: string; jabatan_kode: string }) {
  const units = records.find('academic/struktur-organisasi', { kode: jabatan_kode })
  const post = units.flatMap((unit) => holdersNow(records, unit)).find((one) => one.guru_id === guru_id)
  return (
    duties[jabatan_kode] ??
    (post?.custom_title || units.find(({ id }) => id === post?.struktur_id)?.nama || jabatan_kode)
  )
}

function teamReport(call: Call) {
  const rows = companions(call).data.map((row, n) => ({
    ...row,
    no: n + 1,
    jabatan: titleOf(call.records, row),
    waktu_tap: clock(row.waktu_tap),
  }))
  return { data: rows, tanggal: askedMeeting(call).tanggal, jenis_kegiatan: call.query.jenis_kegiatan }
}

function classReport(call: Call) {
  const { records } = call
  const { meeting } = askedMeeting(call)
  if (!meeting) return { data: [] }
  const lessons = overlappingLessons(records, meeting)
  const teacher = (id: unknown) => ({
    nama_guru: records.get('academic/guru', id)?.nama_guru,
    status: attendanceOf(records, meeting, text(id)).status,
  })
  const data = classesOf(records, meeting.schedule).map(({ id, nama_kelas }) => {
    const rows = studentsOf(records, meeting, id).sort((a, b) => a.siswa.nama_siswa.localeCompare(b.siswa.nama_siswa))
    const count = (wanted: string) => rows.filter(({ status }) => status === wanted).length
    const [post] = records.find('academic/struktur-organisasi', { kelas_id: id, kode: 'WALIKELAS' })
    const holder = post && holdersNow(records, post)[0]
    return {
      kelas_id: id,
      kelas_nama: nama_kelas,
      rekap: {
        total: rows.length,
        hadir: rows.filter(isThere).length,
        sakit: count('SAKIT'),
        izin: count('IZIN'),
        alpa: count('ALPA'),
        belum: count('BELUM_TAP'),
      },
      wali_kelas: holder ? teacher(holder.guru_id) : null,
      guru_mapel_beririsan: lessons
        .filter(({ kelas_id }) => kelas_id === id)
        .map(({ guru_id, mapel_id }) => ({
          mapel: records.get('academic/mapel', mapel_id)?.nama_mapel,
          ...teacher(guru_id),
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
