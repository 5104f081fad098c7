// Attendance that waits to be taken over: the tabs of an outside spreadsheet, and backfills composed by hand.
import { isPresent, type AttendanceStatus } from '../../../src/attendance/rules.ts'
import { holdersOf } from '../../engine/access.ts'
import { Refusal, text } from '../../engine/action.ts'
import { addDays, momentOf, today, weekdayOf } from '../../engine/clock.ts'
import type { Row } from '../../engine/store.ts'
import { chance } from '../../seed/history.ts'
import { activitiesOf, rollOf } from '../channels.ts'
import { daysOf, type School } from '../days.ts'
import { rosterOf, type Readable } from '../roster.ts'
import { termDays } from '../schoolDays.ts'

export const staging = 'attendance/staging'
export type Sheet = Row<typeof staging>
export type SheetSession = { key: string; date: string; sesi: 'PAGI' | 'SORE'; jenis: string }
export type SheetRow = {
  no: number
  nama: string
  nis: string
  nisn: string
  /** Whom somebody has tied the row to. */
  siswa_id?: string
  marks: Record<string, AttendanceStatus>
  /** What was recorded when the row's author looked. Only that may be replaced. */
  seen?: Record<string, AttendanceStatus | null>
  catatan?: string | null
}

export const stagers = ['kesiswaan.manage', holdersOf('KETUA_PEMBINA_TARUNA', 'KOORDINATOR_DHUHA')]

export const isGuardOpen = ({ shared, records }: School) =>
  shared.get('tenant', records.school)?.allow_attendance_staging_backfill === true

/** The student whom each row stands for: tied by hand, else by NISN, else by NIS. Nobody stands for two rows. */
export function matchesOf(records: Readable, { kelas_id, tahun_pelajaran_id, rows }: Sheet) {
  const free = new Set(kelas_id ? rosterOf(records, kelas_id, tahun_pelajaran_id) : [])
  const matches = new Map<number, Row<'academic/siswa'>>()
  for (const field of ['siswa_id', 'nisn', 'nis'] as const) {
    for (const row of rows.filter((one) => one[field] && !matches.has(one.no))) {
      const siswa = [...free].find((one) => one[field === 'siswa_id' ? 'id' : field] === row[field])
      if (siswa && free.delete(siswa)) matches.set(row.no, siswa)
    }
  }
  return matches
}

/** What is known of a student in these sessions: the activity's own roll, else the day. */
export function recordedIn(school: School, siswa_id: string, sessions: SheetSession[]) {
  const days = daysOf(
    school,
    siswa_id,
    sessions.map(({ date }) => date),
  )
  return sessions.map(({ key, sesi, jenis }, n) => {
    const day = days[n]!
    const roll = rollOf(activitiesOf(school.records, siswa_id, day), sesi, jenis)
    const status = roll?.status ?? (isPresent(day.status) ? 'HADIR' : day.status)
    return { key, hasRoll: !!roll, status, atWork: !!day.atWork }
  })
}

/** Writes a sheet into the records, and leaves alone what others have recorded. */
export function sync(school: School, sheet: Sheet) {
  const { records } = school
  if (!isGuardOpen(school)) throw new Refusal(409, 'Sinkronisasi dikunci oleh Guard. Minta administrator membukanya.')
  const matches = matchesOf(records, sheet)
  if (!matches.size) throw new Refusal(422, `Lembar "${sheet.sheet_name}" belum memiliki siswa yang cocok.`)
  const matched = new Set([...matches.values()].map(({ id }) => id))
  const own = records.find('attendance/backfill', { sumber: sheet.id })
  for (const { id, siswa_id } of own) if (!matched.has(siswa_id)) records.remove('attendance/backfill', id)
  const ownIds = new Set(own.map(({ id }) => id))

  const counts = { written: 0, kept: 0, atWork: 0 }
  for (const { no, marks, seen, catatan } of sheet.rows) {
    const siswa = matches.get(no)
    const recorded = siswa ? recordedIn(school, siswa.id, sheet.sessions) : []
    for (const [n, { key, date, sesi, jenis }] of sheet.sessions.entries()) {
      const status = marks[key]
      if (!siswa || !status || date < text(siswa.tanggal_masuk).slice(0, 10)) continue
      const id = `${siswa.id}-${key}`
      const { status: now, atWork } = recorded[n]!
      const isKept = now && now !== seen?.[key] && !ownIds.has(id)
      // An intern was expected at the partner's, also where his whole class is entered as present.
      if (atWork || isKept) {
        counts[atWork ? 'atWork' : 'kept'] += 1
        continue
      }
      const note = status === 'HADIR' ? null : (catatan ?? records.get('attendance/backfill', id)?.catatan)
      const of = { id, siswa_id: siswa.id, kelas_id: text(sheet.kelas_id), tanggal: date, sesi }
      records.put('attendance/backfill', { ...of, status, jenis_kegiatan: jenis, catatan: note, sumber: sheet.id })
      counts.written += 1
    }
  }
  records.put(staging, { ...sheet, status: 'SYNCED', last_synced_at: new Date().toISOString() })
  return counts
}

/** The one spreadsheet that the practice school knows. It visits no address. */
export const sampleLink = 'https://docs.google.com/spreadsheets/d/presensi-ketarunaan/edit'

/** A class's tab: the cadets' last six Saturdays. One row has only its NIS, and one nothing but a name. */
export function sampleTab(school: Readable, kelas: Row<'academic/kelas'>): Sheet {
  const isInTerm = termDays(school)
  const saturdays = Array.from({ length: 90 }, (_, n) => addDays(today(), n - 90))
    .filter((date) => weekdayOf(date) === 'SABTU' && isInTerm(date))
    .slice(-6)
  const sessions = saturdays.map((date): SheetSession => ({
    key: `${date}_PAGI`,
    date,
    sesi: 'PAGI',
    jenis: 'KETARUNAAN',
  }))
  const statuses = ['SAKIT', 'IZIN', 'ALPA', 'TERLAMBAT'] as const
  return {
    id: `lembar-${kelas.id}`,
    sheet_name: kelas.nama_kelas.replaceAll(' ', '-'),
    nama_kelas: kelas.nama_kelas,
    kelas_id: kelas.id,
    programKeahlian: school.get('academic/jurusan', kelas.jurusan_id)?.nama,
    tahun_pelajaran_id: school.find('academic/tahun-pelajaran', { is_active: true })[0]?.id,
    status: 'READY',
    sessions,
    rows: rosterOf(school, kelas.id).map(({ id, nama_siswa, nis, nisn }, n) => ({
      no: n + 1,
      nama: nama_siswa.toUpperCase(),
      nis: n === 4 ? '' : text(nis),
      nisn: n === 2 || n === 4 ? '' : text(nisn),
      marks: Object.fromEntries(sessions.map(({ key }) => [key, statuses[chance(id, key) % 40] ?? 'HADIR'])),
    })),
  }
}

export const tenthGrade = (school: Readable) =>
  school.find('academic/kelas', { tingkat: 10 }).filter(({ id }) => rosterOf(school, id).length)

export function seedSheets(school: Readable): Sheet[] {
  const [ready, synced, unknown] = tenthGrade(school)
    .slice(0, 3)
    .map((kelas) => sampleTab(school, kelas))
  return [
    ready!,
    { ...synced!, status: 'SYNCED', last_synced_at: momentOf(addDays(today(), -1), '14:10') },
    { ...unknown!, sheet_name: 'Salinan 3', nama_kelas: 'KELAS 10 C', kelas_id: null, status: 'ERROR' },
  ]
}

/** What the synced sheet of the seeds has written. */
export const seedBackfills = (school: Readable): Row<'attendance/backfill'>[] =>
  school.find(staging, { status: 'SYNCED' }).flatMap((sheet) =>
    [...matchesOf(school, sheet)].flatMap(([no, { id }]) =>
      sheet.sessions.map(({ key, date, sesi, jenis }) => ({
        id: `${id}-${key}`,
        siswa_id: id,
        kelas_id: text(sheet.kelas_id),
        tanggal: date,
        sesi,
        status: sheet.rows[no - 1]!.marks[key]!,
        jenis_kegiatan: jenis,
        sumber: sheet.id,
      })),
    ),
  )
