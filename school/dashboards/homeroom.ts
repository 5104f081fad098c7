/*
 * Answers the homeroom teacher's desk, the early warnings, the daily attendance figures of classes
 * and teachers, and the journal of homeroom notes. Daily statuses come from the attendance code
 * and are either tallied for one date or weighed over the recent days for each pupil. The summary
 * brings these together with grades, cases, letters and violations for the semester asked for. All
 * of it is worked out from the records at each request; only the journal has rows of its own here.
 */
import { attendancePercent } from '../../src/attendance/rules.ts'
import type { WalasDashboardData } from '../../src/dashboards/homeroom/rules.ts'
import { semesterOn, studentsOn } from '../academic/seating.ts'
import { homeroomOf } from '../access/people.ts'
import { countsOf, dayOf, daysOf, type Day } from '../attendance/days.ts'
import { homeroomTeacherOf, rosterOf } from '../attendance/roster.ts'
import { holdersOf, own, staff, where } from '../engine/access.ts'
import { found, text, type Call, type Family } from '../engine/action.ts'
import { is, texts } from '../engine/body.ts'
import { addDays, today } from '../engine/clock.ts'
import { paged, resource } from '../engine/resource.ts'
import type { Doc, Row } from '../engine/store.ts'
import { gradeOf, isThisYear, KKM, pupilsOf, semesterIn, subjectsOf } from '../grades/book.ts'
import { studentFilters, violationsOf } from '../student-affairs/aboutStudents.ts'
import { casesOf } from '../student-affairs/counselling.ts'
import { stagedRowsOf } from '../students/dapodik.ts'
import { teachersSince } from '../teachers/active.ts'
import { recentDays } from './overview.ts'

const journal = 'kurikulum/wali-kelas/jurnal'
const principal = holdersOf('KEPALA_SEKOLAH')
/**
 * Used for the early warnings alone. The journal has a shorter list, without kesiswaan.manage and
 * bpbk.view.
 */
const overseers = [principal, 'kesiswaan.manage', 'bpbk.view', 'curriculum.manage']

/** Who has come on less than 85% of the recent days, or stayed away three times. The gravest first. */
function atRisk(call: Call, kelas_id: string) {
  const recent = recentDays(call.records)
  return rosterOf(call.records, kelas_id)
    .flatMap(({ id, nama_siswa, nis }) => {
      // Days without a status are left out, so a day not yet recorded lowers nobody's percentage.
      const days = daysOf(call, id, recent).filter(({ status }) => status)
      const counts = countsOf(days)
      const percent = attendancePercent(counts)
      // If every day was DISPEN there is nothing to judge by, and a pupil with no days at all
      // leaves the same way. Otherwise both limits must be kept: 85% with two ALPA is not listed,
      // while 84% or a third ALPA is.
      if (days.length === counts.DISPEN || (percent >= 85 && counts.ALPA < 3)) return []
      // Three ALPA decide the advice whatever the percentage: 90% with three gives "Alpha Tinggi",
      // 80% with one gives "Waspada".
      const isTruant = counts.ALPA >= 3
      return {
        siswa_id: id,
        nama_siswa,
        nis,
        persentase_kehadiran: percent,
        total_alfa: counts.ALPA,
        status_hari_ini: days.find(({ date }) => date === today())?.status ?? null,
        rekomendasi: isTruant
          ? 'Panggil orang tua dan koordinasikan dengan BP/BK'
          : 'Hubungi orang tua, pantau kehadirannya',
        kategori_risk: isTruant ? 'Alpha Tinggi' : 'Waspada',
      }
    })
    .sort((a, b) => a.persentase_kehadiran - b.persentase_kehadiran)
}

function tally(statuses: Day['status'][]) {
  // countsOf reads records with a status, so the bare values are wrapped first.
  const { HADIR, TERLAMBAT, SAKIT, IZIN, DISPEN, ALPA } = countsOf(statuses.map((status) => ({ status })))
  // Whoever has no status yet is counted apart, or would be missing from the figures unnoticed.
  const belum = statuses.filter((status) => !status).length
  return { hadir: HADIR, terlambat: TERLAMBAT, sakit: SAKIT, izin: IZIN, dispen: DISPEN, alpa: ALPA, belum }
}

/**
 * The pupils are asked for by date as well, so a past day is tallied for those who sat in the
 * class then.
 */
const dayOfClass = (call: Call, kelas_id: string, date: string) =>
  tally(studentsOn(call.records, kelas_id, date).map(({ id }) => dayOf(call, id, date).status))

/** The notes of earlier years are about others who sat in the class. */
const isNoteOfThisYear = (records: Call['records'], { tanggal }: { tanggal?: unknown }) =>
  !tanggal || isThisYear(records, semesterOn(records, text(tanggal).slice(0, 10)))

function summary(call: Call): Partial<WalasDashboardData> {
  const { records, user, query } = call
  // The class follows from the account and not from the query, so nobody can ask for another's
  // desk.
  const kelas = records.get('academic/kelas', homeroomOf(records, user.id)?.id)
  if (!kelas) return { kelasInfo: null }
  const semester = semesterIn(records, query)
  const year = found(records.get('academic/tahun-pelajaran', semester.tahun_pelajaran_id))
  // There may be no active semester; then no period is called historical.
  const [now] = records.find('academic/semester', { is_active: true })
  // Makes a text that sorts in order of time: "2026/2027 1" comes before "2026/2027 2", and that
  // before "2027/2028 1".
  const placeOf = (one: Row<'academic/semester'>) =>
    `${records.get('academic/tahun-pelajaran', one.tahun_pelajaran_id)?.tahun} ${/genap/i.test(one.nama_semester) ? 2 : 1}`

  // In an earlier year the class was others', and the lists behind these figures are of its pupils of now.
  const pupils = isThisYear(records, semester) ? pupilsOf(records, kelas, semester) : rosterOf(records, kelas.id)
  // The filter is the one built for lists about students, given the name of the date field, so
  // that a count here follows the same rule of period.
  const inPeriod = studentFilters('tanggal').semester_id
  const recorded = (rowsOf: (siswa_id: string) => Doc[]) =>
    pupils.flatMap(({ id }) => rowsOf(id)).filter((row) => inPeriod(row, semester.id, records)).length
  // Cases keep their date in another field and need a filter of their own.
  const ofCases = studentFilters('tanggal_kasus').semester_id
  // An unfinished case is carried along only while the chosen semester is the active one; looking
  // back, the date alone decides.
  const isStillOpen = ({ status }: Row<'bpbk/cases'>) => semester.is_active && status !== 'SELESAI'
  // Both conditions stand in one filter, so a case that is in the period and still open counts
  // once.
  const sharedCases = pupils
    .flatMap(({ id }) => casesOf(call, id))
    .filter((row) => ofCases(row, semester.id, records) || isStillOpen(row)).length
  // The grades of earlier years are not the teacher's to read.
  const subjects = isThisYear(records, semester) ? subjectsOf(records, kelas, semester) : []
  // Counts pairs of pupil and subject: a pupil below the mark in three subjects adds three. A
  // missing grade is taken as the mark itself and so is not below it. For an earlier year there
  // are no subjects and the count is 0.
  const belowMark = subjects.flatMap((mapel) =>
    pupils.filter(({ id }) => (gradeOf(records, id, { kelas, mapel, semester })?.nilai_rapor_final ?? KKM) < KKM),
  )
  const teacher = homeroomTeacherOf(records, kelas.id)
  // Attendance and warnings are those of today, even when the query chooses an earlier semester.
  const presensiHariIni = dayOfClass(call, kelas.id, today())
  const warned = atRisk(call, kelas.id)
  // Those absent today are sakit, izin and alpa: with 2, 1 and 1 the figure is 4, however many are
  // on dispen. The letters that wait are not limited to the semester either, only to the pupils
  // chosen above.
  return {
    kelasInfo: {
      id: kelas.id,
      nama_kelas: kelas.nama_kelas,
      totalSiswa: pupils.length,
      waliKelas: teacher && { nama: teacher.nama_guru, nip: teacher.nip },
    },
    academicContext: {
      tahunPelajaranNama: year.tahun,
      selectedTahunPelajaranId: year.id,
      selectedSemesterId: semester.id,
      isHistoricalPeriod: !!now && placeOf(semester) < placeOf(now),
    },
    presensiHariIni,
    totalSiswa: pupils.length,
    dapodikMismatchCount: stagedRowsOf(call, kelas.id).filter(({ status }) => status !== 'MATCH').length,
    tidakHadirToday: presensiHariIni.sakit + presensiHariIni.izin + presensiHariIni.alpa,
    atRiskCount: warned.length,
    remedialCount: belowMark.length,
    totalJurnal: records.find(journal, { kelas_id: kelas.id }).filter((note) => isNoteOfThisYear(records, note)).length,
    izinPendingCount: records
      .find('kurikulum/wali-kelas/permohonan-izin', { status: 'PENDING' })
      .filter(({ siswa_id }) => pupils.some(({ id }) => id === siswa_id)).length,
    totalPelanggaran: recorded((siswa_id) => violationsOf(records, { siswa_id })) + sharedCases,
    totalPrestasi: recorded((siswa_id) => records.find('kesiswaan/prestasi', { siswa_id })),
    earlyWarningAlerts: warned.map((one) => ({
      siswaId: one.siswa_id,
      nama: one.nama_siswa,
      nis: one.nis,
      persentase: one.persentase_kehadiran,
      alfaCount: one.total_alfa,
      rekomendasi: one.rekomendasi,
      kategoriRisk: one.kategori_risk,
    })),
  }
}

function earlyWarning(call: Call) {
  const { records, query } = call
  // A class named in the query has to be allowed to the asker; without one, the classes are
  // narrowed to those that are.
  const classes = query.kelas_id
    ? [call.allowed({ kelas_id: query.kelas_id })]
    : call.onlyAllowed(records.find('academic/kelas').map(({ id }) => ({ kelas_id: id })))
  // Rows come class after class, the gravest first within each. Paging follows only when all are
  // gathered, so every class is worked out even for a short page.
  return paged(
    query,
    classes.flatMap(({ kelas_id }) => atRisk(call, kelas_id)),
  )
}

/**
 * A missing or malformed date becomes undefined and is stopped by `found`, before a day is looked
 * up with it.
 */
const dateOf = ({ params: { date = '' } }: Call) => found(is.date.safeParse(date).data ?? undefined)

/**
 * Category, days before today, title, note and follow-up, in the order in which the seed unpacks
 * them. `as const` keeps each entry a tuple, so that the second value stays a number.
 */
const entries = [
  [
    'PEMBINAAN_KELAS',
    2,
    'Pembinaan kedisiplinan pagi',
    'Beberapa siswa terlambat berulang kali. Disepakati hadir paling lambat pukul 06.45.',
    'Pantau selama dua pekan.',
  ],
  [
    'KOORDINASI_BK',
    9,
    'Koordinasi siswa yang sering alpa',
    'Bersama guru BK menelaah rekap kehadiran bulan ini.',
    'Jadwalkan kunjungan rumah.',
  ],
  [
    'RAPAT_ORTU',
    23,
    'Pertemuan orang tua tengah semester',
    'Hasil asesmen dan rencana PKL disampaikan kepada orang tua.',
    '',
  ],
  ['KASUS_SELESAI', 37, 'Perselisihan kelompok proyek', 'Kedua pihak berdamai dan pembagian tugas diperbaiki.', ''],
] as const

/**
 * For reading, a note must belong to the teacher's class and to this year. Writing asks only for
 * the class.
 */
const itsHomeroom = where(own.homeroom(), (note, { records }) => isNoteOfThisYear(records, note))

export const homeroom: Family = {
  actions: [
    { method: 'get', path: 'dashboard/walas/stats', who: staff, run: (call) => ({ data: summary(call) }) },
    { method: 'get', path: 'kurikulum/wali-kelas/ews', who: [...overseers, own.homeroom()], run: earlyWarning },
    {
      method: 'get',
      path: 'dashboard/statistik/kelas/:date',
      who: staff,
      // Classes that are no longer active are left out, also when the date lies in a time when
      // they were.
      run: (call) => ({
        data: call.records
          .find('academic/kelas', { is_active: true })
          .map(({ id, nama_kelas }) => ({ kelas_id: id, nama_kelas, ...dayOfClass(call, id, dateOf(call)) })),
      }),
    },
    {
      method: 'get',
      path: 'dashboard/statistik/guru/:date',
      who: staff,
      // Teachers go through the same lookup and tally as pupils, so both answers have the same
      // fields.
      run: (call) => ({
        data: tally(teachersSince(call.records, dateOf(call)).map(({ id }) => dayOf(call, id, dateOf(call)).status)),
      }),
    },
    ...resource(journal, {
      search: ['judul', 'catatan', 'tindak_lanjut'],
      latest: 'tanggal',
      filters: { kelas_id: 'id', kategori: 'text' },
      fields: { kelas_id: is.id, tanggal: is.date, ...texts('kategori', 'judul', 'catatan', 'tindak_lanjut') },
      required: { kelas_id: 'Kelas wajib dipilih.', tanggal: 'Tanggal wajib diisi.', judul: 'Judul wajib diisi.' },
      read: [principal, 'curriculum.manage', itsHomeroom],
      write: own.homeroom(),
    }),
  ],
  seeds: {
    cakrawala: {
      // Dates count back from the day of seeding, so the notes lie 2, 9, 23 and 37 days in the
      // past whenever a school is opened.
      [journal]: () =>
        entries.map(([kategori, daysAgo, judul, catatan, tindak_lanjut], n) => ({
          id: `jurnal-walas-${n + 1}`,
          kelas_id: 'xi-pplg-1',
          tanggal: addDays(today(), -daysAgo),
          kategori,
          judul,
          catatan,
          tindak_lanjut,
        })),
    },
  },
}
