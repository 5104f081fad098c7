import type { SertifikatPklAnswer } from '@/internship/placements/rules'
import type { LetterheadSchool } from '@/print/letterhead/rules'
import type { LessonHourConfig } from '@/schedule/rules'

import type { PdfClass, PdfPeriod } from './headings'
import type { PdfTenant } from './letterhead'
import type { Principal } from './principal'
import type { PdfDocument } from './writer'

/** A record of which any field may be missing. */
type Sparse<T> = { [Field in keyof T]?: T[Field] | null }

export type Id = string | number

export type PrintModule = 'attendance' | 'bpbk' | 'kesiswaan' | 'kurikulum' | 'sarpras' | 'hubin'

type PdfSchool = LetterheadSchool & Sparse<Record<'kota' | 'kode_pos' | 'kepala_sekolah' | 'nip_kepala', string>>

type PdfGuru = Sparse<{ id: Id; nama_guru: string; nip: string; User: Sparse<{ full_name: string }> }>

export type PdfStudent = Sparse<{
  id: Id
  nama_siswa: string
  nis: Id
  nisn: Id
  jenis_kelamin: string
  nama_wali: string
  nama_ayah: string
  nama_ibu: string
  alamat: string
  Kelas: Sparse<{ nama_kelas: string }>
}>

/** One student's days, as the server counts them or as they were summed over a semester. */
export type PdfAttendance = Sparse<
  { id: Id; siswa_id: Id; nama: string; nama_siswa: string; nis: Id; dailyMap: Record<string, string> } & Record<
    | 'hadir'
    | 'sakit'
    | 'izin'
    | 'alpa'
    | 'terlambat'
    | 'HADIR'
    | 'SAKIT'
    | 'IZIN'
    | 'ALPA'
    | 'TERLAMBAT'
    | 'persentase'
    | 'PERSENTASE'
    | 'total_poin',
    number
  >
>

/** A teacher's day as the attendance service reports it. */
export type PdfTeacherDay = Sparse<
  Record<'nama_guru' | 'nip' | 'status' | 'jam_masuk' | 'jam_pulang' | 'keterangan', string> & {
    /** Lesson hours taught. */
    total_jp: Id
    Guru: PdfGuru
  }
>

export type PdfCeremony = Sparse<{
  tanggal: string
  GuruUtama: PdfGuru
  GuruPengganti: PdfGuru
  KelasPetugas: PdfClass
  tema_amanat: string
  status: string
}>

export type PdfViolation = Sparse<{
  tanggal: string
  Siswa: PdfStudent
  jenis_pelanggaran: string
  poin: Id
  JenisPelanggaran: Sparse<{ nama_pelanggaran: string; poin: Id }>
}>

export type PdfAchievement = Sparse<{
  tanggal: string
  Siswa: PdfStudent
  nama_prestasi: string
  tingkat_prestasi: string
}>

export type PdfAsset = Sparse<{ kode: string; nama: string; jumlah: Id; rusak: number; kondisi: string }>

export type PdfLesson = Sparse<{
  hari: string
  slot_index: Id
  kelas_id: Id
  guru_id: Id
  mapel_id: Id
  jenis_kegiatan: string
  is_pembiasaan: boolean
  target_semua_kelas: boolean
  nama: string
  nama_kegiatan: string
  jam_mulai: string
  jam_selesai: string
  Kelas: PdfClass
  Guru: PdfGuru
  Mapel: Sparse<{ nama_mapel: string }>
}>

type PdfCounselling = Sparse<
  Record<'tanggal' | 'tipe' | 'masalah' | 'solusi' | 'status', string> & { Petugas: Sparse<{ full_name: string }> }
>

/** A student's place at a company. */
type LedClass = Sparse<{ WaliKelas: Sparse<{ Guru: Sparse<Record<'nama' | 'nama_guru' | 'nip', string>> }> }>
export type PdfPlacement = SertifikatPklAnswer & {
  Siswa?: Sparse<{ Kelas: LedClass }> | null
  SiswaAkademik?: Sparse<{ kelas: LedClass }> | null
}

type ByClass<T> = Record<string, T | undefined>
/** With the homeroom teacher of its month. */
type Recap = PdfAttendance[] | { students?: PdfAttendance[] | null; wali_kelas?: PdfGuru | null }

/** What the documents of all modules are made of. A map by class id goes before the list of the same records. */
export type PrintData = Sparse<{
  viewMode: string
  classes: PdfClass[]
  students: PdfStudent[]
  studentsMap: ByClass<PdfStudent[]>
  selectedStudent: PdfStudent
  rekapList: Recap | PdfTeacherDay[]
  rekapMap: ByClass<Recap>
  violations: PdfViolation[]
  violationsMap: ByClass<PdfViolation[]>
  achievements: PdfAchievement[]
  achievementsMap: ByClass<PdfAchievement[]>
  schedules: PdfCeremony[]
  tahunAjaranNama: string
  semesterNama: string
  assets: PdfAsset[]
  assetsMap: ByClass<PdfAsset[]>
  penempatanList: PdfPlacement[]
  penempatanMap: ByClass<PdfPlacement[]>
  counselings: PdfCounselling[]
  jadwalList: PdfLesson[]
  /** Those of a semester that is over: they have kept the bells of their time. */
  haveOwnTimes: boolean
  gurus: PdfGuru[]
  jenisKegiatanList: Sparse<{ id: Id; nama: string }>[]
  /** Besides those of every week: parents are not invited then. */
  closedDays: string[]
}>

/** Teachers and the posts they hold, as the organisation structure lists them. */
type PdfUnit = Sparse<{
  kode: string
  organizationalAssigns: Sparse<{ User: Sparse<{ Guru: PdfGuru }> }>[]
}>

export type LetterDetails = Sparse<
  Record<
    | 'nomorSurat'
    | 'tanggalPertemuan'
    | 'waktuPertemuan'
    | 'tempatPertemuan'
    | 'agendaPertemuan'
    /** `2026-12` */
    | 'bulanRekap'
    /** `2026-12-26` */
    | 'tanggalLaporan',
    string
  >
>

type PrintTenant = PdfTenant &
  Sparse<{
    kota: string
    kepala_sekolah: string
    nip_kepala: string
    shift_jam_pelajaran: LessonHourConfig
    hari_sekolah: string[]
  }>

/** Who signs for the school, wherever that is recorded. */
export type PrincipalSources = {
  sekolah?: PdfSchool | null
  tenantInfo?: PrintTenant | null
  strukturList?: PdfUnit[] | null
}

export type CetakBerkasRequest = PrincipalSources & {
  module: PrintModule
  printType: string
  /** A class id, `all`, `all_tingkat_11`, or nothing where no class applies. */
  selectedClassId: string
  /** A teacher id or `all`. */
  selectedGuruId?: string | null
  selectedStudentId?: string | null
  eventDetails?: LetterDetails | null
  /** A number for each class's letter, by the class's id; they go before that of `eventDetails`. */
  letterNumbers?: Record<string, string>
  /** Fetched when missing, and kept here for the next document of the same request. */
  logoDaerahBase64?: string | null
  logoSekolahBase64?: string | null
  includeSchoolLogo?: boolean
  filterData: PrintData
  checklistData?: PdfPeriod | null
  /** When a letter was signed that is printed again; today otherwise. */
  letterDate?: string | null
  /** For the type `letter_plain`, whatever the module. */
  plainLetter?: { subject: string; addressee: string; content: string }
  /** Where anybody sees that the letter is the school's. */
  verifiedAt?: string
  /** Prints the electronic signature's stamp. */
  isSigned?: boolean
  parentSignatureBase64?: string | null
  studentSignatureBase64?: string | null
  counselorName?: string | null
  /** Who signed a letter that is printed again; the school's principal otherwise. */
  principal?: Principal
}

/** What is drawn for one class, or for the whole school where a document knows no classes. */
export type PrintRun = Omit<CetakBerkasRequest, 'filterData'> & {
  filterData: PrintData & { _principalName: string; _principalNip: string }
}

/** What a print centre's letter is made of besides its student and its number: from this it is drawn again. */
export type PrintedForm = Pick<
  CetakBerkasRequest,
  'module' | 'printType' | 'eventDetails' | 'counselorName' | 'principal'
> & {
  kelas?: { id: string; nama_kelas: string }
  filterData: Pick<PrintData, 'rekapList' | 'penempatanList'>
}

/** Draws a document from y on and returns the y below it. Pages that it adds are its own affair. */
export type DrawDocument = (
  doc: PdfDocument,
  run: PrintRun,
  y: number,
  pageWidth: number,
  pageHeight: number,
) => number | Promise<number>
