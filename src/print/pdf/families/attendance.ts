import { signingDayIn } from '@/academic/periods/rules'
import { attendanceShare } from '@/attendance/rules'
import { ALL_DAY_CODES, formatJam, formatTenantDateTime, MONTH_NAMES } from '@/core/dates'
import { daysOfMonth, weekdayIndex } from '@/core/days'
import { ownNip } from '@/core/format'
import { getTenantToday, getCurrentMonth } from '@/core/time'
import { openNumber } from '@/documents/rules'
import { drawGrid, type GridColumn } from '@/print/pdf/grid'
import { drawClassDocumentHeading, resolveSchoolYearLabel, signingPlaceAndDate } from '@/print/pdf/headings'
import { drawStudentLetter } from '@/print/pdf/letter'
import { isNamesake, isOf, nameOf, recapRowOf } from '@/print/pdf/recap'
import type { DrawDocument, PdfAttendance, PdfStudent, PdfTeacherDay, PrintRun } from '@/print/pdf/request'
import { signerForms, signers, tableGap, text, type PdfDocument } from '@/print/pdf/writer'

export const renderAttendanceDocument: DrawDocument = (doc, run, ...place) => {
  if (run.printType === 'monthly_matrix' || isMonthlyMatrix(run)) return drawMatrix(doc, run, ...place)
  const draw = {
    semester_recap: drawSemesterRecap,
    blank_attendance: drawBlankForm,
    attendance_warning: drawWarning,
    teacher_attendance: drawTeachers,
  }[run.printType]
  return (draw ?? drawMonthlyRecap)(doc, run, ...place)
}

const isMonthlyMatrix = ({ printType, filterData }: PrintRun) =>
  printType === 'monthly_recap' && filterData.viewMode === 'MATRIX'

const classOf = ({ filterData, selectedClassId }: PrintRun) =>
  filterData.classes?.find(({ id }) => String(id) === selectedClassId)

const monthIn = (date: string | null | undefined) => date?.match(/^\d{4}-(0[1-9]|1[0-2])/)?.[0]
/** The chosen one, else that of the letter, which may be printed again much later. */
const monthOf = ({ eventDetails, letterDate }: PrintRun) =>
  monthIn(eventDetails?.bulanRekap) ?? monthIn(letterDate) ?? getCurrentMonth()

const monthText = (month: string) => `${MONTH_NAMES[Number(month.slice(5)) - 1]} ${month.slice(0, 4)}`

/** The class's recap, or nothing when it could not be read. */
function recapOf({ filterData: { rekapList } }: PrintRun): PdfAttendance[] {
  return ((Array.isArray(rekapList) ? rekapList : rekapList?.students) ?? []) as PdfAttendance[]
}

/** Who led the class in the month of the recap. The class's own record knows this year's teacher only. */
function homeroomOf(run: PrintRun) {
  const { rekapList } = run.filterData
  const isOfThisYear = resolveSchoolYearLabel(monthOf(run)) === resolveSchoolYearLabel(getCurrentMonth())
  const present = isOfThisYear ? classOf(run)?.WaliKelas?.[0]?.Guru : undefined
  return (!Array.isArray(rekapList) && rekapList?.wali_kelas) || present
}

function countsOf(row: PdfAttendance) {
  return {
    HADIR: Number(row.hadir ?? row.HADIR ?? 0),
    SAKIT: Number(row.sakit ?? row.SAKIT ?? 0),
    IZIN: Number(row.izin ?? row.IZIN ?? 0),
    ALPA: Number(row.alpa ?? row.ALPA ?? 0),
    TERLAMBAT: Number(row.terlambat ?? row.TERLAMBAT ?? 0),
  }
}

function percentOf(row: PdfAttendance) {
  const given = row.persentase ?? row.PERSENTASE
  return given == null ? attendanceShare(countsOf(row)) : `${given}%`
}

function nisOf(row: PdfAttendance, students: PdfStudent[]) {
  const listed = students.find((student) => isOf(row, student)) ?? students.find((student) => isNamesake(row, student))
  return String(row.nis || listed?.nis || '-')
}

/** One student's line of a recap table. */
export function toAttendanceRecapRow(row: PdfAttendance, index: number, students: PdfStudent[] = []): string[] {
  const { HADIR, SAKIT, IZIN, ALPA } = countsOf(row)
  return [
    String(index + 1),
    nisOf(row, students),
    nameOf(row).toUpperCase(),
    ...[HADIR, SAKIT, IZIN, ALPA].map((days) => `${days} Hari`),
    percentOf(row),
  ]
}

const person: GridColumn[] = [
  { title: 'NO', width: 8 },
  { title: 'NIS', width: 22 },
  { title: 'NAMA SISWA', width: 70, align: 'left' },
]
const recapColumns: GridColumn[] = [
  ...person,
  ...['HADIR', 'SAKIT', 'IZIN', 'ALPA', 'PERSEN'].map((title) => ({ title, width: 16 })),
]

function drawRecapTable(doc: PdfDocument, run: PrintRun, y: number, until: number) {
  const students = run.filterData.students ?? []
  const recap = recapOf(run)
  const isKnown = recap.length > 0
  const rows = isKnown
    ? recap.map((row, index) => toAttendanceRecapRow(row, index, students))
    : // Nobody's days are known: dashes, not zeros.
      students.map(({ nis, nama_siswa }, index) => [
        String(index + 1),
        String(nis || '-'),
        (nama_siswa || '-').toUpperCase(),
        '-',
        '-',
        '-',
        '-',
        '-',
      ])
  const end = drawGrid(doc, y, { columns: recapColumns, rows, until })
  const isLate = recap.some((row) => countsOf(row).TERLAMBAT > 0)
  const note = !isKnown
    ? 'Rekap kehadiran untuk kelas dan periode ini belum tersedia.'
    : isLate && 'Hari terlambat tidak termasuk kolom HADIR, tetapi dihitung hadir dalam persentase.'
  return note ? text(doc, note, 15, end + 4, { size: 7 }) : end
}

const drawMonthlyRecap: DrawDocument = (doc, run, y, width, height) => {
  const month = monthOf(run)
  const kelas = classOf(run)
  const title = 'REKAPITULASI KEHADIRAN SISWA'
  const period = `BULAN ${monthText(month)}`
  const top = drawClassDocumentHeading(doc, title, kelas, y, width, undefined, period, month)
  const end = drawRecapTable(doc, run, top, height - 46)

  const isFull = end + 34 > height - 8
  if (isFull) doc.addPage()
  const homeroom = homeroomOf(run)
  // Who led the class in a year that is over signs within it.
  const signingDay = signingDayIn({ tahun: resolveSchoolYearLabel(month), is_active: false })
  signers(doc, (isFull ? 15 : end) + 10, signerForms.tall, [
    {
      x: width - 65,
      above: signingPlaceAndDate(run, signingDay),
      role: 'Wali Kelas,',
      name: homeroom?.nama_guru || '_______________________',
      number: ownNip(homeroom?.nip) ? `NIP. ${homeroom?.nip}` : 'NIP. ..............................',
    },
  ])
  return (isFull ? 15 : end) + 36
}

const drawSemesterRecap: DrawDocument = (doc, run, y, width, height) => {
  const month = monthOf(run)
  const semester = Number(month.slice(5)) >= 7 ? 'GANJIL' : 'GENAP'
  const period = `SEMESTER ${semester} TAHUN PELAJARAN ${resolveSchoolYearLabel(month)}`
  const title = 'LEGER ABSENSI SISWA'
  const top = drawClassDocumentHeading(doc, title, classOf(run), y, width, undefined, period)
  return drawRecapTable(doc, run, top, height - 46) + tableGap
}

const initials = ['S', 'S', 'R', 'K', 'J', 'S', 'M']
const rest: GridColumn['fill'] = [226, 232, 240]

/** The days of a month, those of rest shaded or left out: Sundays, but in a school that teaches then. */
function dayColumns({ tenantInfo }: PrintRun, month: string, room: number, withRest: boolean): GridColumn[] {
  const own = tenantInfo?.hari_sekolah
  const isRest = (code: string) => (own?.includes('MINGGU') ? !own.includes(code) : code === 'MINGGU')
  const days = daysOfMonth(month)
    .map((day) => ({ day, weekday: weekdayIndex(day) }))
    .map(({ day, weekday }) => ({
      title: `${initials[weekday]}\n${Number(day.slice(8))}`,
      code: ALL_DAY_CODES[weekday]!,
    }))
    .filter(({ code }) => withRest || !isRest(code))
  return days.map(({ title, code }) => ({ title, width: room / days.length, ...(isRest(code) && { fill: rest }) }))
}

const letters = ['H', 'T', 'S', 'I', 'A']

const drawMatrix: DrawDocument = (doc, run, y, width, height) => {
  const month = monthOf(run)
  const kelas = classOf(run)
  const students = run.filterData.students ?? []
  const title = 'REKAPITULASI KEHADIRAN HARIAN SISWA'
  const top = drawClassDocumentHeading(doc, title, kelas, y, width, undefined, `BULAN ${monthText(month)}`, month)
  const days = dayColumns(run, month, 151, true)
  const rows = recapOf(run).map((row, index) => {
    const { HADIR, TERLAMBAT, SAKIT, IZIN, ALPA } = countsOf(row)
    return [
      String(index + 1),
      nisOf(row, students),
      nameOf(row).toUpperCase(),
      ...days.map((_, day) => row.dailyMap?.[day + 1] ?? ''),
      ...[HADIR, TERLAMBAT, SAKIT, IZIN, ALPA].map(String),
      percentOf(row),
    ]
  })
  const columns: GridColumn[] = [
    { title: 'NO', width: 7 },
    { title: 'NIS', width: 17 },
    { title: 'NAMA SISWA', width: 52, align: 'left' },
    ...days,
    ...letters.map((letter) => ({ title: letter, width: 6 })),
    { title: '%', width: 10 },
  ]
  const end = drawGrid(doc, top, { columns, rows, until: height - 18, heights: [3, 6], size: 6.5 })
  const homeroom = homeroomOf(run)?.nama_guru
  const legend = 'H hadir, T terlambat, S sakit, I izin, A alpa, D dispensasi'
  const note = rows.length ? legend : 'Rekap kehadiran untuk kelas dan bulan ini belum tersedia.'
  text(doc, note, 15, end + 4, { size: 7 })
  text(doc, `Wali Kelas: ${homeroom || '-'}`, width - 15, end + 4, { size: 7, align: 'right' })
  return end + 4
}

const drawBlankForm: DrawDocument = (doc, run, y, width, height) => {
  const month = monthOf(run)
  const period = `BULAN ${monthText(month)}`
  const title = 'DAFTAR HADIR SISWA'
  const top = drawClassDocumentHeading(doc, title, classOf(run), y, width, undefined, period, month)
  const students = run.filterData.students ?? []
  const columns: GridColumn[] = [
    { title: 'NO', width: 6 },
    { title: 'NIS', width: 16 },
    { title: 'NAMA SISWA', width: 46, align: 'left' },
    ...dayColumns(run, month, 97, false),
    ...['S', 'I', 'A'].map((letter) => ({ title: letter, width: 5 })),
  ]
  // Without a class list the form still serves, filled in by hand.
  const rows = students.length
    ? students.map(({ nis, nama_siswa }, index) => [
        String(index + 1),
        String(nis || '-'),
        nama_siswa?.toUpperCase() ?? '-',
      ])
    : Array.from({ length: 36 }, (_, index) => [String(index + 1)])
  return drawGrid(doc, top, { columns, rows, until: height - 42, size: 6.5 }) + tableGap
}

const drawWarning: DrawDocument = (doc, run, y, width) => {
  const { filterData, eventDetails } = run
  const student = filterData.selectedStudent
  const row = student && recapRowOf(recapOf(run), student)
  const days = (count: number | undefined) => (count === undefined ? '-' : `${count} Hari`)
  const counts = row && countsOf(row)
  return drawStudentLetter(doc, y, width, {
    title: 'SURAT PERINGATAN KETIDAKHADIRAN SISWA',
    number: eventDetails?.nomorSurat || openNumber(run.module),
    subject: 'Peringatan Ketidakhadiran Siswa',
    student: {
      name: student?.nama_siswa || '____________________________',
      nis: String(student?.nis || '__________'),
      kelas: student?.Kelas?.nama_kelas || classOf(run)?.nama_kelas || '________________',
    },
    opening: [
      'Berdasarkan catatan kehadiran sekolah, kami sampaikan bahwa putra/putri Bapak/Ibu tidak mengikuti kegiatan belajar dengan rincian sebagai berikut:',
    ],
    particulars: [
      ['Periode', monthText(monthOf(run))],
      ['Sakit', days(counts?.SAKIT)],
      ['Izin', days(counts?.IZIN)],
      ['Tanpa keterangan', days(counts?.ALPA)],
      ...(eventDetails?.agendaPertemuan ? [['Catatan', eventDetails.agendaPertemuan] as [string, string]] : []),
    ],
    closing: [
      'Kami mohon Bapak/Ibu membimbing putra/putrinya agar hadir secara teratur, dan menghubungi wali kelas apabila ada kendala. Atas perhatian dan kerja sama Bapak/Ibu kami mengucapkan terima kasih.',
    ],
  })
}

const statusWords: Record<string, string> = {
  HADIR: 'Hadir',
  TERLAMBAT: 'Terlambat',
  SAKIT: 'Sakit',
  IZIN: 'Izin',
  ALPA: 'Tanpa keterangan',
  DINAS_LUAR: 'Dinas luar',
  // Teachers are dispensed for nothing else.
  DISPEN: 'Dinas luar',
}

const clock = (time: string | null | undefined) => {
  if (!time) return '-'
  return /^\d{2}:\d{2}/.test(time) ? time.slice(0, 5).replace(':', '.') : formatJam(time)
}

const drawTeachers: DrawDocument = (doc, run, y, width, height) => {
  const { rekapList } = run.filterData
  const teachers = (Array.isArray(rekapList) ? rekapList : []) as PdfTeacherDay[]
  const date = formatTenantDateTime(run.eventDetails?.tanggalLaporan || getTenantToday(), { weekday: 'long' })
  const title = 'LAPORAN KEHADIRAN & JAM MENGAJAR GURU'
  text(doc, title, width / 2, y + 6, { size: 11, bold: true, align: 'center' })
  text(doc, date, width / 2, y + 11, { size: 9.5, align: 'center' })
  if (!teachers.length) {
    const note = 'Data kehadiran guru pada tanggal ini belum tersedia.'
    return text(doc, note, width / 2, y + 22, { size: 9, align: 'center' }) + 4
  }
  const columns: GridColumn[] = [
    { title: 'NO', width: 8 },
    { title: 'NAMA GURU', width: 53, align: 'left' },
    { title: 'NIP', width: 31 },
    { title: 'STATUS', width: 23 },
    { title: 'DATANG', width: 13 },
    { title: 'PULANG', width: 13 },
    { title: 'JAM\nMENGAJAR', width: 16 },
    { title: 'KETERANGAN', width: 23 },
  ]
  const rows = teachers.map(({ Guru, nama_guru, nip, status, jam_masuk, jam_pulang, total_jp, keterangan }, index) => [
    String(index + 1),
    nama_guru || Guru?.nama_guru || Guru?.User?.full_name || '-',
    ownNip(nip || Guru?.nip) || '-',
    statusWords[status?.toUpperCase() ?? ''] ?? status ?? '-',
    clock(jam_masuk),
    clock(jam_pulang),
    total_jp == null ? '-' : `${total_jp} JP`,
    keterangan || '',
  ])
  return drawGrid(doc, y + 15, { columns, rows, until: height - 42, heights: [5, 6], below: 38 }) + tableGap
}
