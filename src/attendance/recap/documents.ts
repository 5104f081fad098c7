/*
 * Gathers what an attendance paper needs and hands it to the PDF code. The type of paper decides
 * in `readData` which readings are made: students, monthly recaps, a summed semester, one
 * student's counts or the teachers' day. What is read class by class is kept under the class's id,
 * by which the later steps find it again. Readings for a class pass through `failure`, so that the
 * message tells which class could not be read.
 */
import type { Kelas } from '@/academic/classes/rules'
import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { schoolYearOfMonth } from '@/academic/periods/rules'
import { getStudentMonthlyRecap } from '@/attendance/api'
import { cache } from '@/core/cache'
import { logger } from '@/core/logger'
import { errorText, Failure, orNull } from '@/core/request'
import { getCurrentMonth, getTenantToday } from '@/core/time'
import { chosenClasses, type GenerationRequest, type PdfGenerator } from '@/documents/rules'
import type { PrintData } from '@/print/pdf/request'
import { signersOfYear } from '@/print/signers/pastYear'
import { siswaApi } from '@/students/api'
import { sitsInClass } from '@/students/rules'

import { getRekapBulananKelas, getRekapGuruHarian } from './api'
import { halfYearOf, sumSemester } from './rules'

export const generateAttendanceDocument: PdfGenerator = async (request, options) => {
  const { selectedPrintType: printType, students, selectedStudentId } = request
  // The PDF code, the data and the signers load side by side. Signers that cannot be read are
  // reported through `onMissing` instead of rejecting here, while data that cannot be read ends
  // the document.
  const [{ generateCetakBerkasPdf }, data, signers] = await Promise.all([
    import('@/print/pdf/cetakBerkas'),
    readData(request, options.signal),
    readSigners(request).catch(() => options.onMissing('kepala sekolah pada tahun itu')),
  ])
  // Of the closed classes, the whole school's recap has those that had pupils then.
  const isForOne = request.classes.some(({ id }) => id === request.selectedClassId)
  // Papers without a recap have no `rekapMap`, so for them no closed class passes this test.
  const hadPupils = ({ id }: Kelas) => {
    const recap = data.rekapMap?.[id]
    return !!recap && 'students' in recap && !!recap.students?.length
  }
  // A class that was chosen by itself stays even when closed. A missing `is_active` counts as
  // open, since only false closes a class.
  const classes = request.classes.filter((kelas) => isForOne || kelas.is_active !== false || hadPupils(kelas))
  const filterData = {
    classes,
    students,
    selectedStudent: students.find(({ id }) => id === selectedStudentId),
    ...data,
  }
  // The warning letter's middle signer is the homeroom teacher.
  const counselorName = classes.find(({ id }) => id === request.selectedClassId)?.WaliKelas?.[0]?.Guru?.nama_guru
  // The signers are spread after the request, so theirs win where both have a field.
  return generateCetakBerkasPdf(
    { ...request, ...signers, module: 'attendance', printType, filterData, counselorName },
    options,
  )
}

/** Letters and forms are of today; the principal signs the reports of the year that they tell of. */
async function readSigners({ selectedPrintType, eventDetails }: GenerationRequest) {
  const { bulanRekap, tanggalLaporan } = eventDetails
  // Only these two types look to a date. Any other type finds nothing here and gets no signers of
  // its own, and neither does one whose date is still empty.
  const day = { semester_recap: bulanRekap, teacher_attendance: tanggalLaporan }[selectedPrintType]
  return day ? signersOfYear(schoolYearOfMonth(day)) : {}
}

/** A paper with short sums would be signed and filed: what cannot be read ends the document, under its class's name. */
const failure = (kelas: Kelas, what: string, logged: string) => (error: unknown) => {
  // The cause goes to the log and a readable message to the user. The handler always throws, so a
  // `catch` with it never yields a value.
  logger.error(`${logged} ${kelas.nama_kelas}:`, error)
  throw new Failure(`${what} kelas ${kelas.nama_kelas} gagal dimuat. ${errorText(error, '')}`.trim())
}

/**
 * Reads all given classes at once; the first failure rejects the whole.
 */
const byClass = async <Data>(classes: Kelas[], read: (kelas: Kelas) => Promise<Data>) =>
  Object.fromEntries(await Promise.all(classes.map(async (kelas) => [kelas.id, await read(kelas)] as const)))

async function readStudents(kelas: Kelas) {
  const students = await siswaApi
    .getAll({ kelas_id: kelas.id, limit: 150 })
    .catch(failure(kelas, 'Daftar siswa', 'Failed to fetch students for class'))
  // `filter` makes a new array, so sorting leaves the answer itself as it was. Comparing in upper
  // case keeps "ayu" beside "AYU".
  return students
    .filter(sitsInClass)
    .sort((a, b) => a.nama_siswa.toUpperCase().localeCompare(b.nama_siswa.toUpperCase()))
}

/** Without its year, a past month may be told of those who sit in the class today. */
async function yearOf(bulan: string) {
  // The years go through the shared query cache. A month whose year is not listed gives an
  // undefined id.
  const years = await cache.fetchQuery(tahunPelajaranQueries.whole())
  return { tahun_pelajaran_id: years.find(({ tahun }) => tahun === schoolYearOfMonth(bulan))?.id }
}

async function readData(request: GenerationRequest, signal: AbortSignal): Promise<PrintData> {
  const { selectedPrintType: type, eventDetails } = request
  if (type === 'teacher_attendance')
    return { rekapList: await getRekapGuruHarian(eventDetails.tanggalLaporan || getTenantToday()) }

  const classes = chosenClasses(request.classes, request.selectedClassId)
  const bulan = eventDetails.bulanRekap || getCurrentMonth()
  if (type === 'attendance_warning') {
    const siswa_id = request.selectedStudentId
    // No student has been chosen yet, so there is nothing to ask for.
    if (!siswa_id) return {}
    // Who sat in another class then is missing from this one's recap.
    const own = await getStudentMonthlyRecap(siswa_id, bulan).catch(orNull)
    // One row is enough for the letter, which is about a single student.
    if (own) return { rekapList: [{ siswa_id, SAKIT: own.SAKIT, IZIN: own.IZIN, ALPA: own.ALPA }] }
    // Without the student's own recap, the whole class is read for that month.
    const recap = await getRekapBulananKelas(request.selectedClassId, { bulan, ...(await yearOf(bulan)) })
    return { rekapList: recap.rows }
  }
  // The remaining papers all list students; a blank form needs nothing more.
  const studentsMap = await byClass(classes, readStudents)
  if (type === 'blank_attendance') return { studentsMap }
  const { tahun_pelajaran_id } = await yearOf(bulan)
  if (type !== 'semester_recap') {
    const readMonth = async (kelas: Kelas) => {
      const { rows, waliKelasName, waliKelasNip } = await getRekapBulananKelas(kelas.id, {
        bulan,
        tahun_pelajaran_id,
      }).catch(failure(kelas, 'Rekap bulanan', 'Failed to fetch monthly recap for'))
      // Null and not an empty name, so that a class without a homeroom teacher can be told apart.
      return { students: rows, wali_kelas: waliKelasName ? { nama_guru: waliKelasName, nip: waliKelasNip } : null }
    }
    return { studentsMap, rekapMap: await byClass(classes, readMonth) }
  }
  // Months still to come are left out: in November, December is not asked for. Comparing as text
  // works because YYYY-MM sorts by time.
  const soFar = halfYearOf(bulan).filter((month) => month <= getCurrentMonth())
  // One class at a time: a whole school would otherwise ask for two hundred months at once.
  const rekapMap: NonNullable<PrintData['rekapMap']> = {}
  for (const kelas of classes) {
    // Checked before each class, so that a cancelled document starts no further readings.
    signal.throwIfAborted()
    const months = await Promise.all(
      soFar.map((month) => getRekapBulananKelas(kelas.id, { bulan: month, tahun_pelajaran_id })),
    ).catch(failure(kelas, 'Rekap semester', 'Failed to compile semester recap for'))
    // `sumSemester` gets one list of rows for each month that was read.
    rekapMap[kelas.id] = { students: sumSemester(months.map(({ rows }) => rows)) }
  }
  return { studentsMap, rekapMap }
}
