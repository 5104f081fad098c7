// A class's past attendance, filled in through a workbook. The template shows what is recorded, and an empty cell
// changes nothing.

import { attendanceLetters, toAttendanceStatus } from '../../../src/attendance/rules.ts'
import type { BackfillPreview } from '../../../src/attendance/sheet-import/rules.ts'
import { isDay } from '../../../src/core/days.ts'
import { fileWord } from '../../../src/core/fileNames.ts'
import { own, where } from '../../engine/access.ts'
import { action, found, Refusal, text, type Call, type CallWith, type Family } from '../../engine/action.ts'
import { is, required, texts } from '../../engine/body.ts'
import { today, weekdayOf } from '../../engine/clock.ts'
import { workbook } from '../../engine/files.ts'
import { asOn } from '../../schedule/activities.ts'
import { lessonsThen } from '../../schedule/hours.ts'
import { isOfKind } from '../../student-affairs/meetings.ts'
import { lessonsOfClass, worstOf } from '../attendedLessons.ts'
import { activitiesOf } from '../channels.ts'
import { daysOf } from '../days.ts'
import { datesOfSemester } from '../recaps.ts'
import { rosterOf, teachersOfClass } from '../roster.ts'
import { schoolDays } from '../schoolDays.ts'
import { checkDates } from './manualBackfill.ts'
import { stagers } from './sheets.ts'

/**
 * The same string names the record collection and prefixes the routes, so changing it moves both.
 */
const path = 'attendance/backfill'
/**
 * The condition asks for a mapel_id, so a class's whole day or an activity does not meet it.
 */
const subjectTeachers = where(teachersOfClass, ({ mapel_id }) => !!mapel_id)
const who = [...stagers, 'curriculum.manage', own.homeroom(), subjectTeachers]

/** What is filled in: a class's days, its lessons of one subject, or an activity. */
type Target = { kelas_id: string; mapel_id?: string | null; kegiatan?: string | null; tahun?: string | null }

/**
 * The subject is looked at first, so a target with both a subject and an activity counts as KBM,
 * and one with neither as HARI. An activity whose name contains SORE or PULANG, in any letter
 * case, is SORE: "Apel Sore" gives SORE, "Upacara" gives PAGI.
 */
const sesiOf = ({ mapel_id, kegiatan }: Target) =>
  mapel_id ? 'KBM' : !kegiatan ? 'HARI' : /SORE|PULANG/i.test(kegiatan) ? 'SORE' : 'PAGI'

/**
 * Prepares the class's lessons once and returns a lookup per student. Its list follows the order
 * of dates, and both callers depend on that: template spreads it under the date columns, and
 * preview compares it by index.
 */
function recordedFor(call: Call, target: Target, dates: string[]) {
  const lessonsOf = lessonsOfClass(call, target.kelas_id)
  const sesi = sesiOf(target)
  return (siswa_id: string) =>
    daysOf(call, siswa_id, dates).map((day) => {
      if (sesi === 'HARI') return day.status ?? undefined
      // A date has one cell however many lessons of the subject it holds, so worstOf reduces them
      // to a single status.
      if (sesi === 'KBM')
        return worstOf(lessonsOf(siswa_id, day).filter(({ mapel_id }) => mapel_id === target.mapel_id))?.status
      // Whoever was at the morning's reading has not been to the drill yet.
      return activitiesOf(call.records, siswa_id, day).find((one) => isOfKind(one, target.kegiatan))?.status
    })
}

/**
 * preview finds the code row by this exact label, so with another label it would turn away
 * templates that were downloaded earlier.
 */
const CODE = 'Kode format (jangan diubah)'

function template(call: Call) {
  const { records, query } = call
  const schedule = records.get('kesiswaan/jadwal-kegiatan', query.jadwal_kegiatan_id)
  const kelas = found(records.get('academic/kelas', query.kelas_id))
  const kegiatan = query.jenis_kegiatan || schedule?.jenis_kegiatan
  const target = call.allowed({
    kelas_id: kelas.id,
    mapel_id: query.mapel_id,
    kegiatan,
    tahun: query.tahun_pelajaran_id,
  })
  // This year only helps to pick a semester. The roster and the code row use target.tahun as it
  // was given, even when it is empty.
  const year = target.tahun || records.find('academic/tahun-pelajaran', { is_active: true })[0]?.id
  // Without a valid semester_id the year's first semester whose name contains "ganjil" or "1" is
  // taken.
  const semester = found(
    records.get('academic/semester', query.semester_id) ??
      records
        .find('academic/semester', { tahun_pelajaran_id: year })
        .find(({ nama_semester }) => /ganjil|1/i.test(nama_semester)),
  )
  const { mapel_id } = target
  const lessons = mapel_id ? records.find('kurikulum/jadwal-kbm', { kelas_id: kelas.id, mapel_id }) : []
  const ofSemester = lessons.filter(({ semester_id }) => semester_id === semester.id)
  // The weekdays become one string that is searched with includes below. If the chosen semester
  // has no lessons of the subject, those of every semester stand in.
  const present = (ofSemester.length ? ofSemester : lessons).map(({ hari }) => hari).join()
  /** An activity, too, may have had another weekday then. */
  const weekdaysOn = (date: string) => query.hari || text(schedule && asOn(schedule, date).hari) || present
  // Before the timetable was changed, the subject had other weekdays.
  const wasTaught = (date: string) =>
    !!mapel_id &&
    lessonsThen(records, semester.id, weekdayOf(date), date).some(
      (one) => one.kelas_id === kelas.id && one.mapel_id === mapel_id,
    )
  const isSchoolDay = schoolDays(records)
  // With weekdays known, a date stays if its weekday is among them or the subject was taught then;
  // with none known, each school day stays. The month is compared as a number, so bulan "3"
  // matches the "03" in a date. Both ends of the period are included, and a missing end sets no
  // limit.
  const dates = datesOfSemester(records, semester)
    .filter((date) => date <= today())
    .filter((date) =>
      weekdaysOn(date) ? weekdaysOn(date).includes(weekdayOf(date)) || wasTaught(date) : isSchoolDay(date),
    )
    .filter((date) => !query.bulan || Number(date.slice(5, 7)) === Number(query.bulan))
    .filter((date) => date >= (query.start_date ?? '') && date <= (query.end_date ?? date))
  if (!dates.length) throw new Refusal(422, 'Belum ada tanggal yang dapat diisi pada periode ini.')

  // Existing statuses are written into the cells as letters. A file that comes back untouched
  // therefore yields no changes in preview.
  const recordedOf = recordedFor(call, target, dates)
  const subject = records.get('academic/mapel', target.mapel_id)?.nama_mapel ?? kegiatan
  const name = [kelas.nama_kelas, subject].filter(Boolean).join(' ')
  return workbook(`Format_Backfill_${fileWord(name)}.xlsx`, {
    Presensi: [
      [`Backfill presensi ${name}`],
      ['Isi dengan H, T, S, I, A atau D. Sel kosong tidak mengubah catatan yang ada.'],
      [CODE, null, null, null, [kelas.id, target.mapel_id, kegiatan, target.tahun].join('|')],
      ['No', 'NIS', 'Nama Siswa', ...dates],
      ...rosterOf(records, kelas.id, target.tahun).map(({ id, nis, nama_siswa }, n) => [
        n + 1,
        text(nis),
        nama_siswa,
        ...recordedOf(id).map((status) => (status ? attendanceLetters[status] : null)),
      ]),
    ],
  })
}

const upload = { kelasId: required(is.id, 'Pilih kelas terlebih dahulu.') }

/**
 * Compares an uploaded template with the records and writes nothing. The target comes from the
 * code row rather than from the form, which only has to name the same class. Unknown students
 * become warnings, while an unreadable cell or date heading refuses the whole file.
 */
function preview(call: CallWith<typeof upload>): BackfillPreview {
  const { records, rows = [], body } = call
  // template joins class, subject, activity and year with "|", and empty parts stay as empty
  // strings. The cell is found by that sign, so it may stand in any column of its row.
  const code = rows.find(([first]) => first === CODE)?.find((cell) => cell.includes('|'))
  const [kelas_id = '', mapel_id, kegiatan, tahun] = text(code).split('|')
  const head = rows.findIndex((row) => row[1] === 'NIS')
  if (!kelas_id || head < 0)
    throw new Refusal(422, 'Berkas ini bukan template backfill. Unduh template terlebih dahulu.')
  if (kelas_id !== body.kelasId) throw new Refusal(422, 'Template ini dibuat untuk kelas lain.')
  const target = call.allowed({ kelas_id, mapel_id, kegiatan, tahun })
  // Three columns (No, NIS, Nama Siswa) precede the dates. Blank cells after the last heading are
  // cut off, because a blank is no day and would refuse the file.
  const headings = rows[head]!.slice(3, rows[head]!.findLastIndex(Boolean) + 1)
  const dateList = headings.map((cell) => cell.slice(0, 10))
  // Dates must be unique because statusMap is keyed by date: of two equal columns, only the later
  // one's change would survive.
  if (!dateList.every(isDay) || new Set(dateList).size < dateList.length) {
    throw new Refusal(422, 'Judul kolom tanggal telah diubah. Gunakan template asli.')
  }
  checkDates(dateList)

  // Students not yet claimed by a row. Each match takes one out, so no student can stand for two
  // rows.
  const free = new Set(rosterOf(records, kelas_id, tahun))
  const recordedOf = recordedFor(call, target, dateList)
  const kept: string[] = []
  const lines = rows.slice(head + 1).filter(([, nis, nama]) => nis || nama)
  // The NIS column may hold a NISN as well, which is why called checks both numbers against this
  // set.
  const numbers = new Set(lines.flatMap(([, nis]) => nis || []))
  /** Who has a row with his number is meant by no other. */
  const called = (nama: string) =>
    [...free].filter((one) => one.nama_siswa === nama && !numbers.has(text(one.nis)) && !numbers.has(text(one.nisn)))
  /** Namesakes without a NIS go by their order, which counts only while the file lists them all. */
  const isUnclear = (nama: string) =>
    called(nama).length > Math.max(1, lines.filter(([, nis, name]) => !nis && name === nama).length)
  // Rows are matched from top to bottom. A number is tried as NISN, then as NIS, and a number that
  // fits nobody does not fall back on the name. With two students called Andi and one Andi row
  // without a number, 2 > 1 leaves the row unmatched; with two such rows, 2 > 2 is false and they
  // take the two in roster order.
  const students = lines.map(([, nis = '', nama = '', ...cells]) => {
    const by = (field: 'nisn' | 'nis', value: string) => [...free].find((one) => one[field] === value)
    const siswa = nis ? (by('nisn', nis) ?? by('nis', nis)) : isUnclear(nama) ? undefined : called(nama)[0]
    if (siswa) free.delete(siswa)
    const recorded = siswa ? recordedOf(siswa.id) : []
    // Internship days matter for the whole-day target alone. For lessons and activities the list
    // stays empty, so the atWork test below lets their changes pass.
    const days = siswa && sesiOf(target) === 'HARI' ? daysOf(call, siswa.id, dateList) : []
    // Only what differs goes on to be written, and all of that is shown first.
    const changes = dateList.flatMap((date, n) => {
      // Cells and dates share the index n, since the same three leading columns were taken off
      // both. An empty cell or a "-" means no entry; other text without a status is refused.
      const to = toAttendanceStatus(cells[n])
      if (!to && !/^-?$/.test(cells[n] ?? ''))
        throw new Refusal(422, `Isian "${cells[n]}" untuk ${nama} pada ${date} tidak dikenal.`)
      if (!to || to === recorded[n]) return []
      if (!days[n]?.atWork) return [{ date, from: recorded[n] ?? null, to }]
      // The internship outranks whatever is entered for the day, so a change would be promised and never show.
      kept.push(`${nama} mengikuti PKL pada ${date}; tanggal itu tidak diubah.`)
      return []
    })
    const statusMap = Object.fromEntries(changes.map(({ date, to }) => [date, to]))
    // An unmatched row keeps an empty studentId, which execute skips.
    return { nis, nama, studentId: siswa?.id ?? '', statusMap, changes }
  })
  const warnings = students
    .filter(({ studentId }) => !studentId)
    .map(({ nama, nis }) =>
      !nis && isUnclear(nama)
        ? `Beberapa siswa kelas ini bernama ${nama}. Isi kolom NIS; baris tanpa NIS akan dilewati.`
        : `${nama} (NIS ${nis || '-'}) tidak cocok dengan siswa kelas ini dan akan dilewati.`,
    )
  return { dateList, students, warnings: [...warnings, ...kept], mapelId: mapel_id, jenisKegiatan: kegiatan }
}

const student = { studentId: is.id, statusMap: required(is.map(is.text)) }
const execution = {
  ...upload,
  ...texts('mapelId', 'guruId', 'jenisKegiatan', 'jadwalKegiatanId', 'tahunPelajaranId'),
  dateList: required(is.list(is.text)),
  students: required(is.list(is.object(student))),
}

/**
 * Writes the marks that the request carries. They arrive in the body and not from a stored
 * preview, so dates, class membership and statuses are checked again here.
 */
function execute(call: CallWith<typeof execution>) {
  const { records, body } = call
  const schedule = records.get('kesiswaan/jadwal-kegiatan', body.jadwalKegiatanId)
  const kegiatan = body.jenisKegiatan || schedule?.jenis_kegiatan
  const target = call.allowed({ kelas_id: body.kelasId, mapel_id: body.mapelId, kegiatan })
  checkDates(body.dateList)
  const roster = rosterOf(records, body.kelasId, body.tahunPelajaranId)
  const sesi = sesiOf(target)
  const activity = { nama: text(kegiatan), jenis_kegiatan: schedule?.jenis_kegiatan || text(kegiatan) }
  /** A ceremony and a drill may be held in one morning: neither takes the other's entry. */
  function idOf(siswa_id: string, tanggal: string) {
    // One id per student, date and subject or session makes a repeated run replace its own entry
    // instead of adding a second.
    const usual = `${siswa_id}-${tanggal}_${target.mapel_id || sesi}`
    if (!kegiatan || !records.get(path, usual)) return usual
    const entered = records.find(path, { siswa_id, tanggal, sesi })
    // If UPACARA holds the usual PAGI id, a KETARUNAAN entry gets that id with "_KETARUNAAN"
    // added. A later run finds this entry by its kind and reuses its id.
    return entered.find((one) => isOfKind(activity, one.jenis_kegiatan))?.id ?? `${usual}_${kegiatan}`
  }
  let written = 0
  for (const { studentId: siswa_id, statusMap } of body.students) {
    if (!siswa_id) continue
    if (!roster.some(({ id }) => id === siswa_id)) throw new Refusal(422, 'Siswa tidak terdaftar di kelas ini.')
    // Only dates in dateList are written, since those passed checkDates. Other keys of statusMap
    // are ignored.
    for (const tanggal of body.dateList.filter((date) => statusMap[date])) {
      const status = toAttendanceStatus(statusMap[tanggal])
      if (!status) throw new Refusal(422, 'Status presensi tidak dikenal.')
      const of = {
        id: idOf(siswa_id, tanggal),
        siswa_id,
        kelas_id: body.kelasId,
        tanggal,
        sesi,
        entered_at: new Date().toISOString(),
      } as const
      records.put(path, { ...of, status, mapel_id: target.mapel_id, jenis_kegiatan: kegiatan })
      written += 1
    }
  }
  call.announce('attendance_update', {})
  return { data: { written }, message: `${written} catatan presensi berhasil disinkronkan.` }
}

export const historicalBackfill: Family = {
  actions: [
    { method: 'get', path: `${path}/template`, who, run: template },
    action({
      method: 'post',
      path: `${path}/preview`,
      who,
      sheet: true,
      body: upload,
      run: (call) => ({ data: preview(call) }),
    }),
    action({ method: 'post', path: `${path}/execute`, who, body: execution, run: execute }),
  ],
}
