// What stands on a pupil's report card besides the grades themselves.
import type { DokumenEligibility, RaporMapel } from '../../src/grades/rules.ts'
import { currentOf } from '../../src/internship/placements/current.ts'
import { activeSemester } from '../academic/periods.ts'
import { homeroomInSemester, registrationIn } from '../academic/seating.ts'
import { countsOf, daysOf, type School } from '../attendance/days.ts'
import { datesOfSemester } from '../attendance/recaps.ts'
import { curriculumOf } from '../curriculum/structure.ts'
import { own } from '../engine/access.ts'
import { forbidden, text, type Call } from '../engine/action.ts'
import { today } from '../engine/clock.ts'
import type { Records } from '../engine/store.ts'
import { placementsOf } from '../internship/interns.ts'
import { graduateOf, hasPassed } from '../office/graduates.ts'
import { graduates } from '../students/transition.ts'
import { verdictOf } from '../students/verdicts.ts'
import {
  classReaders,
  isGenap,
  isThisYear,
  kelasOf,
  KKM,
  lastClassOf,
  siswaIn,
  subjectsOf,
  type Kelas,
  type Semester,
  type Siswa,
} from './book.ts'
import { workedOutNotes } from './history.ts'

export const pupilReaders = [...classReaders, own.student()]

const seat = (siswa_id: string, kelas?: Kelas) => ({ siswa_id, kelas_id: kelas?.id, jurusan_id: kelas?.jurusan_id })

/**
 * Rights follow the class that the pupil sits in now, also for earlier semesters. Whoever led him in a semester of this
 * year keeps that one.
 */
export function mayReadPupil(
  { records, onlyAllowed }: Pick<Call, 'records' | 'onlyAllowed'>,
  siswa: Siswa,
  semester = activeSemester(records),
) {
  const now = seat(siswa.id, records.get('academic/kelas', siswa.kelas_id))
  const then = isThisYear(records, semester) && semester && kelasOf(records, siswa, semester)
  return onlyAllowed([now, ...(then ? [seat(siswa.id, then)] : [])]).length > 0
}

export function allowedPupil(
  call: Pick<Call, 'records' | 'onlyAllowed'>,
  siswa_id: string | undefined,
  semester?: Semester,
) {
  const siswa = siswaIn(call.records, { siswa_id })
  if (!mayReadPupil(call, siswa, semester)) throw forbidden()
  return siswa
}

/** The subjects that a class's report cards list, as the year's curriculum arranges them. */
export const printedSubjects = (records: Records, kelas: Kelas, semester: Semester) =>
  subjectsOf(records, kelas, semester).map((mapel) => {
    const row = curriculumOf(records, kelas, mapel.id, semester.tahun_pelajaran_id)
    const line: RaporMapel = {
      mapel_id: mapel.id,
      mapel_name: mapel.nama_mapel,
      kode_mapel: text(mapel.kode_mapel),
      kelompok_mapel: text(row?.kelompok ?? mapel.kelompok),
      urutan: row?.urutan ?? null,
      kkm: KKM,
    }
    return { sheet: { kelas, mapel, semester }, line }
  })

export const summaryId = (siswa_id: string, semester: Semester) => `${siswa_id}:${semester.id}`

/** The days that a pupil was away in a semester, as the recaps count them; unknown where no day was recorded. */
function dailyAbsences(school: School, siswa_id: string, semester: Semester) {
  const dates = semester.tanggal_mulai && semester.tanggal_selesai ? datesOfSemester(school.records, semester) : []
  const days = daysOf(school, siswa_id, dates)
  if (!days.some(({ status }) => status)) return { sakit: null, izin: null, alpa: null }
  const { SAKIT, IZIN, ALPA } = countsOf(days)
  return { sakit: SAKIT, izin: IZIN, alpa: ALPA }
}

/** How a year has ended for a pupil. What council and promotion have settled, no note says otherwise. */
export function outcomeOf({ records }: Pick<School, 'records'>, siswa: Siswa, semester: Semester) {
  if (!isGenap(semester)) return undefined
  const result = registrationIn(records, siswa.id, semester)?.status ?? ''
  if (result in outcomes) return outcomes[result]
  const verdict = verdictOf(records, siswa.id, { semester_id: semester.id })
  if (!verdict) return undefined
  if (verdict.keputusan_akhir.startsWith('NAIK')) return 'NAIK'
  return verdict.keputusan_akhir === 'TINGGAL_KELAS' ? 'MENETAP' : ''
}
const outcomes: Record<string, string> = { NAIK: 'NAIK', TINGGAL: 'MENETAP', LULUS: 'NAIK' }

/** The days are those of the daily attendance, but for what the homeroom teacher has set otherwise. */
export function summaryOf(school: School, siswa: Siswa, semester: Semester) {
  const siswa_id = siswa.id
  const daily = dailyAbsences(school, siswa_id, semester)
  const stored = school.records.get('rapor/ringkasan', summaryId(siswa_id, semester))
  const { catatan_wali, catatan_kokurikuler, ...notes } = stored ?? workedOutNotes(siswa_id, semester)
  const keputusan_transisi = outcomeOf(school, siswa, semester) ?? notes.keputusan_transisi
  const days = (kind: keyof typeof daily) => stored?.[kind] ?? daily[kind] ?? (stored ? 0 : null)
  const absensi = { sakit: days('sakit'), izin: days('izin'), alpa: days('alpa') }
  return { daily, absensi, notes: { catatan_wali, catatan_kokurikuler, keputusan_transisi } }
}

/** The head of a report card or a ledger. */
export function headOf(records: Records, kelas: Kelas, semester: Semester) {
  const guru = homeroomInSemester(records, kelas.id, semester)
  const year = records.get('academic/tahun-pelajaran', semester.tahun_pelajaran_id)
  return {
    semester: { id: semester.id, nama_semester: semester.nama_semester },
    tahun_pelajaran: { id: semester.tahun_pelajaran_id, tahun: text(year?.tahun) },
    wali_kelas: { nama: text(guru?.nama_guru), nip: text(guru?.nip) },
  }
}

export function majorOf(records: Records, kelas: Kelas | undefined) {
  const jurusan = records.get('academic/jurusan', kelas?.jurusan_id)
  const program = records.get('academic/program-keahlian', jurusan?.program_keahlian_id)
  return {
    bidang_keahlian: text(program?.bidang_keahlian),
    program_keahlian: text(program?.nama),
    konsentrasi_keahlian: text(jurusan?.nama),
  }
}

export const placementOf = (records: Records, siswa_id: string) =>
  currentOf(placementsOf(records, { siswa_id }), today())

export function eligibilityOf(call: Call, siswa: Siswa, hasGrades: boolean): Required<DokumenEligibility> {
  const { records } = call
  const only = (eligible: boolean, reason: string) => ({ eligible, reason: eligible ? null : reason })
  const kelas = lastClassOf(records, siswa)
  const isLeaving = siswa.status === 'LULUS' || (!!kelas && graduates(call, kelas))
  const isOwn = call.user.role.name === 'SISWA'
  const isPlaced = only(!!placementOf(records, siswa.id), 'Siswa belum memiliki penempatan PKL')
  return {
    rapor_pkl: isPlaced,
    sertifikat_pkl: isPlaced,
    // It is drawn from the whole exam's records, which no student reads.
    sertifikat_ukk: isOwn
      ? only(false, 'Sertifikat UKK dicetak oleh sekolah')
      : only(isLeaving, 'UKK hanya untuk siswa tingkat akhir'),
    skl: only(
      hasPassed(call, graduateOf(records, siswa)),
      isLeaving ? 'SKL terbit setelah rapat pleno kelulusan' : 'SKL hanya untuk siswa tingkat akhir',
    ),
    transkrip: only(hasGrades, 'Belum ada nilai rapor'),
  }
}
