// One major on this day, for its head.
import { percentOf } from '../../src/core/percent.ts'
import type { KaprogStats } from '../../src/dashboards/programme-head/rules.ts'
import { activeSemester } from '../academic/periods.ts'
import { homeroomInSemester, studentsIn } from '../academic/seating.ts'
import { daysOf } from '../attendance/days.ts'
import { schoolDays } from '../attendance/schoolDays.ts'
import { isPlanned, sessionsOf, stateOf, teacherOf } from '../attendance/sessionsOfDay.ts'
import { holdersOf, may } from '../engine/access.ts'
import { forbidden, text, type Call, type Family } from '../engine/action.ts'
import { addDays, clockIn, today } from '../engine/clock.ts'
import type { Records, Row } from '../engine/store.ts'
import { placeOf, unitsBroken, unitsHeld } from '../facilities/stock.ts'
import { majorOf, objectiveOf } from '../internship/assessed.ts'
import { internsOn, isAtWork } from '../internship/days.ts'
import { isExempt, isUngraded } from '../internship/figures.ts'
import { inYear, isCurrent, placementsOf } from '../internship/interns.ts'
import { studentFilters, violationsOf } from '../student-affairs/aboutStudents.ts'
import { dayOfAll, leaders, shortDate, tally } from './overview.ts'

type Kelas = Row<'academic/kelas'>

/**
 * Decides whose figures are shown. A leader gets the major he asks for, or else the first he
 * heads, or else the school's first. A head gets his own and is refused any other.
 */
function majorAsked(call: Call) {
  const { records, query, user } = call
  // `unit_ids` may be one value or a list, and `flat` makes a list of either. Units that are no
  // major drop out here, so they can't pass the check below.
  const headed = [user.unit_ids].flat().filter((id) => records.get('academic/jurusan', id))
  if (may(leaders, call))
    return records.get('academic/jurusan', query.jurusan_id ?? headed[0]) ?? records.find('academic/jurusan')[0]
  // Leaders have already returned, so this binds heads alone. Asking for no major is no offence
  // and gives the first one headed.
  if (query.jurusan_id && !headed.includes(query.jurusan_id)) throw forbidden()
  return records.get('academic/jurusan', query.jurusan_id ?? headed[0])
}

/**
 * Grading figures count all current placements of the major in the year, attendance only those at
 * work today. So a finished intern can still lack a grade but can't be missed in the morning.
 */
function internships(records: Records, majorId: string, year: unknown) {
  const placements = placementsOf(records)
    .filter(inYear(records, year))
    .filter((one) => majorOf(records, one) === majorId && isCurrent(records, one))
  // Whoever is through stays in the year's grading, and is expected nowhere.
  const atWork = placements.filter((one) => one.status === 'AKTIF' && isAtWork([one], today()))
  // Sets count a partner once, however many interns it has. One placement with an objective is
  // enough for its partner to count as described, so 4 partners with 3 described give 75%.
  const partners = new Set(placements.map(({ mitra_id }) => mitra_id))
  const described = new Set(placements.filter((one) => objectiveOf(records, one)).map(({ mitra_id }) => mitra_id))
  // An attendance row is keyed by placement and day, as in `p1-2024-05-07`. The row alone is not
  // enough: without `jam_masuk` the intern is not counted as present.
  return {
    penilaianStatus: {
      totalSiswaPkl: atWork.length,
      hadirHariIni: atWork.filter(({ id }) => records.get('hubin/absensi', `${id}-${today()}`)?.jam_masuk).length,
      belumNilaiDudi: placements.filter((one) => isUngraded(records, one)).length,
      belumSidang: placements.filter((one) => !one.nilai_json?.penguji_nama && !isExempt(records, one)).length,
    },
    tpStatus: {
      totalMitra: partners.size,
      filledMitra: described.size,
      completionPercentage: percentOf(described.size, partners.size),
    },
  }
}

/**
 * Gives one row per session, so a teacher with two lessons today is listed twice. The rows keep
 * the order of the starting times, and the agenda follows it.
 */
function lessons({ records, shared }: Call, classes: Kelas[]) {
  const zone = shared.get('tenant', records.school)?.timezone
  // Drops the date part and writes the hour with a dot: `07:15` becomes `07.15`.
  const timeOf = (moment: unknown) => clockIn(zone, text(moment)).slice(11).replace(':', '.')
  const sessions = sessionsOf(records, today())
    .filter(({ kelas_id }) => classes.some(({ id }) => id === kelas_id))
    .sort((a, b) => text(a.waktu_mulai).localeCompare(text(b.waktu_mulai)))
  const guruList = sessions.flatMap((session) => {
    const guru = records.get('academic/guru', teacherOf(session))
    // Feeds `jp` below in whole units of 45 minutes: 90 gives 2, 100 still gives 2, and 30 would
    // give 0 but is raised to 1.
    const minutes = (Date.parse(text(session.waktu_selesai)) - Date.parse(text(session.waktu_mulai))) / 60_000
    // The state to show when nothing was noted about the teacher. Upcoming is tested first, so a
    // planned session reads `BELUM_MASUK` only when it is no longer upcoming.
    const usual = stateOf(session).isUpcoming ? 'BELUM_MULAI' : isPlanned(session) ? 'BELUM_MASUK' : 'HADIR'
    if (!guru) return []
    // Why the teacher is away says nothing of whoever stands in for him.
    const said = guru.id === session.guru_id && session.guru_status !== 'BELUM_TAP' && text(session.guru_status)
    return {
      id: session.id,
      nama: guru.nama_guru,
      nip: guru.nip,
      noHp: guru.no_hp,
      mapel: text(records.get('academic/mapel', session.mapel_id)?.nama_mapel),
      jamHariIni: `${timeOf(session.waktu_mulai)}–${timeOf(session.waktu_selesai)}`,
      jp: Math.max(1, Math.floor(minutes / 45)),
      ruang: classes.find(({ id }) => id === session.kelas_id)?.nama_kelas,
      status: said || usual,
    }
  })
  const visits = records
    .find('kurikulum/supervisi')
    .filter(({ tanggal, guru_id }) => tanggal.startsWith(today()) && sessions.some((one) => one.guru_id === guru_id))
  return {
    guruList,
    activeClasses: sessions.filter((session) => stateOf(session).isLive).length,
    totalTeachers: guruList.length,
    agendaHariIni: [
      ...visits.map(({ mapel, guru_id }) => ({
        jam: 'Hari ini',
        tipe: 'Supervisi',
        agenda: `${mapel} • ${records.get('academic/guru', guru_id)?.nama_guru}`,
      })),
      ...guruList.map(({ jamHariIni, mapel, ruang, nama }) => ({
        jam: jamHariIni,
        agenda: `${mapel} • ${ruang} • ${nama}`,
      })),
    ],
  }
}

type Semester = Row<'academic/semester'>

/** The major's students in a semester, each with the class in which he sat then. */
function seatsOf(records: Records, jurusan_id: string, semester?: Semester) {
  // For the active semester, or none, the student's own record names the class. For an earlier one
  // the seating of that time does, since he may have moved up since.
  const studentsOf = ({ id }: Kelas) =>
    !semester || semester.is_active
      ? records.find('academic/siswa', { kelas_id: id, status: 'AKTIF' })
      : studentsIn(records, id, semester)
  // The pairs of one class share the same `kelas` object. `attendance` groups them by identity, so
  // copying the class here would split it into one entry per student.
  return records
    .find('academic/kelas', { jurusan_id })
    .flatMap((kelas) => studentsOf(kelas).map((siswa) => ({ siswa, kelas })))
}

/** Its classes today, or on the last school day of a semester that is over. */
function attendance(call: Call, semester: Semester | undefined, seats: ReturnType<typeof seatsOf>, dates: string[]) {
  const { records } = call
  // `dates` never runs past today, so a semester that ended on a Sunday is shown as of its last
  // school day before that. An active semester, or one without a school day so far, falls back to
  // today.
  const day = (!semester?.is_active && dates.findLast(schoolDays(records))) || today()
  const away = internsOn(records, day)
  return {
    kelasKehadiranList: [...new Set(seats.map(({ kelas }) => kelas))].map((kelas) => {
      // Interns stay in the class total but leave the day's count: of 30 students with 12 away,
      // `totalSiswa` is 30, `pklCount` is 12, and the attendance figures cover the other 18.
      const students = seats.filter((seat) => seat.kelas === kelas).map(({ siswa }) => siswa)
      const atSchool = students.filter(({ id }) => !away.has(id))
      const pklCount = students.length - atSchool.length
      const { hadir, izin, sakit, alpa, dispen } = dayOfAll(call, atSchool, day)
      return {
        id: kelas.id,
        namaKelas: kelas.nama_kelas,
        waliKelas: homeroomInSemester(records, kelas.id, semester)?.nama_guru ?? '-',
        totalSiswa: students.length,
        hadirCount: hadir,
        izinCount: izin,
        dispenCount: dispen,
        sakitCount: sakit,
        alfaCount: alpa,
        isPkl: pklCount > 0,
        pklCount,
      }
    }),
    atRiskStudents: seats
      .map(({ siswa: { id, nama_siswa, nis }, kelas }) => {
        // Days without a status would swell the base of the share, so they go first. With 40 days
        // left, 4 of them DISPEN and 27 present, the share is 27 of 36, or 75%. If no day remains,
        // it is 100 and nobody is flagged for it.
        const days = daysOf(call, id, dates).filter(({ status }) => status)
        const { hadir, alpa, dispen } = tally(days)
        // Asked separately, because `dates` may end long before today.
        const status = daysOf(call, id, [today()])[0]!.status
        // A student is kept below 85% or from the third ALPA on, so one with 97% and three such
        // days is still listed. The lowest share comes first.
        return {
          id,
          nama: nama_siswa,
          nis: text(nis),
          kelas: kelas.nama_kelas,
          persentase: days.length > dispen ? percentOf(hadir, days.length - dispen) : 100,
          alfaCount: alpa,
          statusHariIni: status ?? 'Belum ada',
          isTodayAlfa: status === 'ALPA',
        }
      })
      .filter(({ persentase, alfaCount }) => persentase < 85 || alfaCount >= 3)
      .sort((a, b) => a.persentase - b.persentase),
  }
}

/** The practice school's shared rooms, and the majors that work in them. */
const roomsOfMajors = {
  'Lab Komputer': ['PPLG', 'TJKT', 'DKV'],
  'Bengkel Otomotif': ['TKRO', 'TBSM'],
  'Dapur Praktik': ['KUL'],
}

/** What stands in the major's classrooms and workshops. */
function workshop(records: Records, { id: jurusan_id, kode }: Row<'academic/jurusan'>) {
  const classes = records.find('academic/kelas', { jurusan_id })
  // A location is either a class itself or a shared room known by how its name begins: `Lab
  // Komputer 2` belongs to PPLG, TJKT and DKV alike. Such assets appear for each of these majors,
  // so their totals can't be added up across majors.
  const isOwn = (id: unknown) =>
    classes.some((kelas) => kelas.id === id) ||
    Object.entries(roomsOfMajors).some(
      ([room, majors]) => majors.includes(text(kode)) && placeOf(records, id)?.nama.startsWith(room),
    )
  const assets = records.find('sarpras/assets').filter(({ location_id }) => location_id && isOwn(location_id))
  // The counts are in units, not rows. An asset of 20 with 19 held is still `TERSEDIA`, and turns
  // `DIPINJAM` when the last unit is held.
  return {
    saranaCounts: {
      total: assets.reduce((sum, { jumlah }) => sum + jumlah, 0),
      dipinjam: assets.reduce((sum, { id }) => sum + unitsHeld(records, id), 0),
      rusak: assets.reduce((sum, asset) => sum + unitsBroken(asset), 0),
    },
    saranaList: assets.map(({ id, nama, kode, kondisi, jumlah, category_id, location_id }) => ({
      id,
      nama,
      kondisi,
      kode: text(kode),
      kategori: text(records.get('sarpras/categories', category_id)?.nama),
      lokasi: text(placeOf(records, location_id)?.nama),
      status: unitsHeld(records, id) < jumlah ? 'TERSEDIA' : 'DIPINJAM',
      peminjam: records
        .find('sarpras/loans', { asset_id: id, status: 'ACTIVE' })
        .map(({ peminjam_id }) => text(records.get('user', peminjam_id)?.full_name))
        .join(', '),
    })),
  }
}

/**
 * Settles the major, the semester and its days first, as the parts merged at the end are built
 * from them.
 */
function stats(call: Call) {
  const { records, query } = call
  const major = majorAsked(call)
  // Everything below needs a major, so without one the answer is an empty object, not an error.
  if (!major) return { data: {} }
  // An id that finds no semester falls back to the active one, just as no id does.
  const semester = records.get('academic/semester', query.semester_id) ?? activeSemester(records)
  // The range ends at the earlier of the semester's end and today: an end of 2024-06-30 seen on
  // 2024-05-07 gives 2024-05-07. Without a semester both bounds are today.
  const [first, last] = [
    text(semester?.tanggal_mulai).slice(0, 10) || today(),
    [text(semester?.tanggal_selesai).slice(0, 10) || today(), today()].sort()[0]!,
  ]
  // Both ends are included. A semester that has not begun gives an empty list, as `first` then
  // lies after `last`.
  const ofSemester: string[] = []
  for (let date = first; date <= last; date = addDays(date, 1)) ofSemester.push(date)

  // Classes without active students drop out of lessons and activities. Attendance goes by the
  // seats instead, so a past semester can still show them.
  const classes = records
    .find('academic/kelas', { jurusan_id: major.id })
    .filter(({ id }) => records.find('academic/siswa', { kelas_id: id, status: 'AKTIF' }).length)
  const interns = internships(records, major.id, query.tahun_pelajaran_id ?? semester?.tahun_pelajaran_id)
  // The cut to ten characters keeps an entry with a time on the last day, which would otherwise
  // sort after `last`. The student's class of today decides whether he is ours.
  const isOurs = ({ siswa_id, tanggal }: { siswa_id: string; tanggal: string }) =>
    tanggal >= first &&
    tanggal.slice(0, 10) <= last &&
    classes.some(({ id }) => id === records.get('academic/siswa', siswa_id)?.kelas_id)
  const violations = violationsOf(records).filter(isOurs)
  // As the desk's own list narrows them, which this count stands beside.
  const listed = studentFilters('tanggal')
  // Both filters must accept a row. This is a different test from `isOurs`, so the count and the
  // recent list need not cover the same violations.
  const isListed = (row: Row<'kesiswaan/pelanggaran'>) =>
    listed.jurusan_id(row, major.id, records) && listed.semester_id(row, text(semester?.id), records)
  // Gives violations and achievements a common `title`, so they can be sorted together, newest
  // first, and share the six places.
  const noted = [
    ...violations.map((row) => ({ ...row, title: row.jenis_pelanggaran })),
    ...records
      .find('kesiswaan/prestasi')
      .filter(isOurs)
      .map((row) => ({ ...row, title: `Prestasi: ${row.nama_prestasi}` })),
  ]
  // The parts are spread into one flat object, so a key that two of them used would be overwritten
  // by the later one.
  const data: KaprogStats = {
    ...interns,
    ...lessons(call, classes),
    ...attendance(call, semester, seatsOf(records, major.id, semester), ofSemester),
    ...workshop(records, major),
    pelanggaran: semester ? violationsOf(records).filter(isListed).length : 0,
    recentActivities: noted
      .sort((a, b) => b.tanggal.localeCompare(a.tanggal))
      .slice(0, 6)
      .map(({ id, title, siswa_id, tanggal }) => ({
        id,
        title,
        desc: text(records.get('academic/siswa', siswa_id)?.nama_siswa),
        time: shortDate(tanggal),
      })),
  }
  return { data }
}

/**
 * The route lets in any holder of the office; `majorAsked` then keeps him to his own major.
 */
export const programme: Family = {
  actions: [{ method: 'get', path: 'dashboard/kaprog/stats', who: [...leaders, holdersOf('KAPROG')], run: stats }],
}
