import type { SchoolLevel } from '@/academic/rules'
import { formatTanggalPanjang } from '@/core/dates'
import { Failure } from '@/core/request'
import { getTenantToday } from '@/core/time'
import type { RaporDetail, RaporSigner, RaporYearSettings } from '@/grades/rules'

/** A finished document. Whoever receives it releases its address. */
export type RaporPdf = {
  blobUrl: string
  filename: string
  /** The students who are missing from a class's document. */
  skipped?: string[]
}

export type PeriodNames = { tahunPelajaranNama?: string; semesterNama?: string }
export type JobPeriod = { tahunPelajaranId: string; semesterId: string }
export type StudentJob = JobPeriod & PeriodNames & { siswaId: string }

export type ListedStudent = { id: string; nama_siswa?: string; nis?: string; nisn?: string }
export type OnProgress = (current: number, total: number, studentName: string) => void
export type ClassJob = JobPeriod &
  PeriodNames & { students: ListedStudent[]; kelasNama?: string; onProgress?: OnProgress }

/** A report card brings its settings along, for where they cannot be read by themselves. */
export const schoolOf = ({ rapor_settings }: RaporDetail, school: RaporSchool): RaporSchool => ({
  ...school,
  settings: school.settings ?? rapor_settings,
})

/** The school as report cards name it. What nobody has recorded is empty. */
export type RaporSchool = SchoolLevel & {
  nama: string
  alamat: string
  kota: string
  /** By the school's profile. The year's settings may name another: see `issuerOf`. */
  principal: RaporSigner
  /** Some majors take a year longer than the school's others. */
  majors?: { nama: string; durasi_jurusan: string }[]
  settings: RaporYearSettings | null
}

/** The desk shows a dash for a missing name or number. It is neither printed nor searched for. */
export const MISSING = '—'

export const orDash = (value: string | number | null | undefined) =>
  (value === MISSING ? '' : String(value ?? '').trim()) || '-'

/** `Rapor_P5_Eka_Yulianti_Ganjil.pdf` */
export const pdfName = (...parts: string[]) => `${parts.join('_').replace(/\s+/g, '_')}.pdf`

/** Noon is the same day on every device. */
export const longDate = (day?: string) => formatTanggalPanjang(`${day || getTenantToday()}T12:00`)

/** Takes a semester's bare name: a year beside it would bring a 2 of its own. */
export const isEvenSemester = (name: string) => /genap|2/i.test(name)

/** The curriculum's phase: A to C two grades each, D the junior school, then E and F. */
export const faseOf = (tingkat: number | null) => (tingkat ? ('AABBCCDDDE'[tingkat - 1] ?? 'F') : '-')

/** The regency or town begins a line of its own. */
export const breakAddress = (address: string) =>
  address.trim().replace(/(?:(,)\s*|\s+)(?=Kab\.|Kabupaten|Kota\b)/i, '$1\n') || '-'

/**
 * Where and by whom the year's report cards are issued: this year's by the school's principal, those of earlier years by
 * whom their settings name. Another head never signs with the profile's NIP.
 */
export function issuerOf({ settings, kota, principal }: RaporSchool): { place: string; principal: RaporSigner } {
  const own = settings?.is_active && principal.nama ? null : settings
  const nama = own?.kepsek_nama || principal.nama
  const nip = own?.kepsek_nip || (nama === principal.nama ? principal.nip : '')
  return { place: settings?.tempat_terbit || kota, principal: { nama, nip } }
}

/** Whether a date that was set for the whole year is this semester's. Report cards of the first may be issued in January. */
export const isOfSemester = (day: string, tahun: string, isGenap: boolean) =>
  !/^\d{4}/.test(tahun) || day >= `${Number(tahun.slice(0, 4)) + 1}-03` === isGenap

/** The semester's own date of issue. The general one is for years that have none. */
export function issueDayOf(settings: RaporYearSettings | null, isGenap: boolean) {
  if (!settings) return undefined
  const { tanggal_rapor: general, tahun_ajaran } = settings
  const own = isGenap ? settings.tanggal_rapor_genap : settings.tanggal_rapor_ganjil
  return own || (isOfSemester(general, tahun_ajaran, isGenap) ? general : '')
}

/** Who comes in January is not certified in December. */
export const biodataDayOf = (settings: RaporYearSettings | null, admitted = '') =>
  [settings?.tanggal_rapor_ganjil, settings?.tanggal_rapor, settings?.tanggal_rapor_genap].find(
    (day) => day && day >= admitted,
  )

/** The names that the caller knows, else the report's own. */
export function periodNamesOf(
  detail: RaporDetail,
  given: PeriodNames & Partial<JobPeriod>,
  settings: RaporYearSettings | null,
) {
  const genapId = settings?.genap_semester_id
  const isGenap = detail.is_genap || (!!genapId && genapId === (detail.semester.id || given.semesterId))
  return {
    tahun: given.tahunPelajaranNama?.trim() || detail.tahun_pelajaran.tahun,
    semester: given.semesterNama?.trim() || detail.semester.nama_semester || (isGenap ? 'Genap' : ''),
  }
}

export type Fact = [label: string, value: string]

const daysOf = (count?: number | null) => `${count ?? '-'} hari`

export const absenceFacts = ({ sakit, izin, alpa }: Partial<RaporDetail['absensi']>): Fact[] => [
  ['Sakit', daysOf(sakit)],
  ['Izin', daysOf(izin)],
  ['Tanpa Keterangan', daysOf(alpa)],
]

/** The foot of a report: the parent signs beside the homeroom teacher, the head below them. */
export type Signing = { place: string; date: string; homeroom: RaporSigner; principal: RaporSigner }

/** Nothing has gone wrong: the records that a paper is made of do not exist yet. */
export class NothingToPrint extends Failure {
  constructor(message: string) {
    super(message, { isRefusal: true, status: 404 })
  }
}

/** Reads a finished document back from its address. */
export const fileOf = async ({ blobUrl }: Pick<RaporPdf, 'blobUrl'>) => (await fetch(blobUrl)).blob()
