import { staff } from '../engine/access.ts'
import { text, type Call, type Family } from '../engine/action.ts'
import { addDays, today } from '../engine/clock.ts'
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
  return { tanggal, meeting: schedulesOf(records, query).flatMap((schedule) => meetingOf(schedule, tanggal) ?? [])[0] }
}

const clock = (moment?: string | null) => moment?.slice(11, 16) ?? null
const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 1000) / 10 : 0)
const shareOf = (people: { status: string }[]) => {
  const hadir = people.filter(isThere).length
  return { total: people.length, hadir, persen: percent(hadir, people.length) }
}

function stats({ records, query }: Call) {
  const schedules = schedulesOf(records, query)
  const meetings = Array.from({ length: 365 }, (_, n) => addDays(today(), n - 365))
    .flatMap((day) => schedules.flatMap((schedule) => meetingOf(schedule, day) ?? []))
    .map((meeting, n) => ({ ...meeting, sesi_ke: n + 1 }))
    .slice(-(Number(query.limit) || 52))
    .map((meeting) => ({
      ...meeting,
      students: classesOf(records, meeting.schedule).flatMap((kelas) =>
        studentsOf(records, meeting, kelas.id).map(({ status }) => ({ kelas, status })),
      ),
      teachers: companionsOf(records, meeting),
    }))
  const shares = meetings.map(({ students, teachers }) => ({ siswa: shareOf(students), guru: shareOf(teachers) }))
  const rows = meetings.flatMap(({ students }) => students)
  const classes = [...new Set(schedules.flatMap((schedule) => classesOf(records, schedule)))]
  const last = shares.at(-1)
  return {
    data: {
      trend: shares.map(({ siswa, guru }, n) => ({
        sesi_ke: meetings[n]!.sesi_ke,
        tanggal: meetings[n]!.tanggal,
        hadir_siswa: siswa.hadir,
        total_siswa: siswa.total,
        persen_hadir_siswa: siswa.persen,
        delta_siswa: n ? Math.round((siswa.persen - shares[n - 1]!.siswa.persen) * 10) / 10 : 0,
        persen_hadir_guru: guru.persen,
      })),
      latest: last && {
        total_siswa: last.siswa.total,
        hadir_siswa: last.siswa.hadir,
        persen_hadir_siswa: last.siswa.persen,
        total_pendamping: last.guru.total,
        hadir_pendamping: last.guru.hadir,
        persen_hadir_pendamping: last.guru.persen,
      },
      by_tingkat: [...new Set(classes.map(({ tingkat }) => tingkat))].map((tingkat) => ({
        tingkat,
        ...shareOf(rows.filter(({ kelas }) => kelas.tingkat === tingkat)),
      })),
      by_kelas: classes.map(({ id, nama_kelas }) => ({
        kelas_id: id,
        nama_kelas,
        ...shareOf(rows.filter(({ kelas }) => kelas.id === id)),
      })),
      ringkasan_periode: {
        total_sesi: meetings.length,
        avg_persen_siswa: shareOf(rows).persen,
        total_hadir_siswa: shareOf(rows).hadir,
        avg_persen_guru: shareOf(meetings.flatMap(({ teachers }) => teachers)).persen,
      },
      total_siswa_master: classes.flatMap(({ id }) => records.find('academic/siswa', { kelas_id: id, status: 'AKTIF' }))
        .length,
    },
  }
}

function companions(call: Call) {
  const { meeting } = askedMeeting(call)
  return { data: meeting ? companionsOf(call.records, meeting) : [], sesi_id: meeting?.id ?? null }
}

function teamReport(call: Call) {
  const rows = companions(call).data.map((row, n) => ({
    ...row,
    no: n + 1,
    jabatan: row.jabatan_kode,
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
    const holder =
      post && records.find('academic/struktur-anggota', { struktur_id: post.id }).find((one) => one.is_active !== false)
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
