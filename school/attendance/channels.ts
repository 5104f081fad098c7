import { isPresent, type AttendanceEntry, type AttendanceStatus } from '../../src/attendance/rules.ts'
import { classOn } from '../academic/seating.ts'
import { text } from '../engine/action.ts'
import { weekdayOf } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import { hasHistory, skipsActivity } from '../seed/history.ts'
import { lessonsOfClass } from './attendedLessons.ts'
import type { Day, School } from './days.ts'

type Activity = { sesi: 'PAGI' | 'SORE'; nama: string; status: AttendanceStatus; time: string; note: string | null }

export const activityNames: Record<string, string> = {
  UPACARA: 'Upacara',
  DUHA: 'Dhuha',
  KETARUNAAN: 'Ketarunaan',
  APEL_SORE: 'Apel Sore',
}

/** How a student attended the activities of a day: as it was entered afterwards, else the morning's of the schedule. */
export function activitiesOf(records: Records, siswa_id: string, day: Day): Activity[] {
  const entered = records
    .find('attendance/backfill', { siswa_id, tanggal: day.date })
    .flatMap(({ sesi, status, jenis_kegiatan, catatan = null }): Activity[] => {
      if (sesi !== 'PAGI' && sesi !== 'SORE') return []
      const nama = activityNames[text(jenis_kegiatan)] ?? (text(jenis_kegiatan) || 'Pembiasaan')
      return [{ sesi, nama, status, time: sesi === 'PAGI' ? '06:30' : '15:30', note: catatan }]
    })
  if (!day.status || day.atWork || !hasHistory(siswa_id) || entered.some(({ sesi }) => sesi === 'PAGI')) return entered
  const kelas = text(records.get('academic/siswa', siswa_id)?.kelas_id)
  const planned = records
    .find('kesiswaan/jadwal-kegiatan')
    .filter((one) => one.aktif !== false && text(one.waktu_mulai) < '08:00' && text(one.berlaku_mulai) <= day.date)
    .find(
      (one) =>
        text(one.hari).includes(weekdayOf(day.date)) &&
        (one.target_semua_kelas || text(one.target_kelas_ids).split(',').includes(kelas)),
    )
  if (!planned) return entered
  const status = !isPresent(day.status) ? day.status : skipsActivity(siswa_id, day.date) ? 'ALPA' : 'HADIR'
  const time = [text(planned.waktu_mulai), day.arrived ?? ''].sort()[1]!
  return [{ sesi: 'PAGI', nama: planned.nama, status, time, note: null }, ...entered]
}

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
