import { addMonths, isDay } from '@/core/days'
import { mentionsAsTyped } from '@/core/search'
import { getTenantNow, getTenantToday } from '@/core/time'
import type { ExaminationFields, IndustryComponent, PklSanggah } from '@/internship/grading/rules'

export * from './current'

type Texts<Field extends string> = Partial<Record<Field, string | null>>
type Numbers<Field extends string> = Partial<Record<Field, number | null>>

/** The letter that sends interns to a partner, as it was written. */
export type SuratTugasPkl = {
  mitra: string
  alamat: string
  peserta: Record<'nama' | 'nis' | 'kelas' | 'periode' | 'pembimbing', string>[]
  /** The principal of that day, if known. */
  penandatangan?: Partial<Record<'kota' | 'nama_kepala_sekolah' | 'nip_kepala_sekolah', string>>
} & Texts<'nomor_surat' | 'tanggal_surat' | 'public_token'>

type Major = Texts<'id' | 'nama' | 'nama_jurusan' | 'singkatan' | 'kode' | 'kode_jurusan'> & {
  ProgramKeahlian?: Texts<'nama'> | null
}

type Class = Texts<'id' | 'nama' | 'nama_kelas' | 'jurusan_id'> & {
  tingkat?: number | null
  Jurusan?: Major | null
  WaliKelas?: { Guru?: Texts<'nama_guru' | 'nip'> | null } | null
}

/** A supervisor's visit. Old ones lack id and stage, and may hold their position as texts. */
export type PklVisit = Texts<'tanggal' | 'tahap' | 'catatan' | 'catatan_dudi' | 'foto_url'> &
  Texts<'created_at' | 'created_by'> & {
    id?: string | number | null
    latitude?: number | string | null
    longitude?: number | string | null
    jurnal_verified?: boolean | null
  }

/** One day of an intern. `kegiatan` is the JSON text of the journal's entries, in old records plain text. */
export type PklAttendance = Texts<'status' | 'jam_masuk' | 'jam_pulang' | 'kegiatan' | 'keterangan'> &
  Texts<'image_url' | 'image_url_out' | 'address_snapshot'> & {
    id: string
    tanggal: string
    is_verified?: boolean | null
    is_outside_radius?: boolean | null
    is_dinas_luar?: boolean | null
    distance_meters?: number | null
  }

/** The supervisor's quick grade, which stands beside the industry's eight components. */
export type SimpleGrade = Numbers<'soft_skills' | 'technical_skills' | 'discipline'> & Texts<'catatan'>

/** A placement as it arrives: any field may be missing. */
export type PenempatanFields = Texts<'id' | 'siswa_id' | 'mitra_id' | 'pembimbing_id' | 'status' | 'updated_at'> &
  Texts<'tahun_pelajaran_id' | 'semester_id' | 'tanggal_mulai' | 'tanggal_selesai'> &
  Texts<'mitra_nama' | 'alamat_dudi' | 'instruktur_nama' | 'penanggung_jawab_nama' | 'penanggung_jawab_jabatan'> &
  Texts<'catatan_pkl' | 'deskripsi_tp' | 'predikat_pkl' | 'nomor_sertifikat'> &
  Texts<'program_keahlian' | 'konsentrasi_keahlian'> &
  Numbers<IndustryComponent | 'nilai_akhir_pkl' | 'lat_override' | 'lon_override' | 'radius_override'> &
  Numbers<`${'sakit' | 'izin' | 'alpa'}_pkl` | `auto_${'sakit' | 'izin' | 'alpa' | 'hadir'}`> & {
    is_flexible_location?: boolean | null
    jurnal_json?: Texts<'file_url' | 'submitted_at' | 'status' | 'catatan'> | null
    nilai_json?:
      | (Partial<ExaminationFields> &
          SimpleGrade & { nilai_akhir?: number | null; predikat?: string | null; pkl_sanggah?: PklSanggah | null })
      | null
    pkl_sanggah?: PklSanggah | null
    Siswa?:
      | (Texts<'id' | 'nis' | 'nisn' | 'nama_siswa' | 'kelas_id' | 'jurusan_id' | 'foto' | 'no_hp'> &
          Texts<'tempat_lahir' | 'tanggal_lahir' | 'status' | 'alasan_keluar' | 'full_name' | 'kelas_nama'> & {
            TahunPelajaran?: Texts<'tahun'> | null
            Kelas?: Class | null
            Jurusan?: Major | null
          })
      | null
    /** The class of the placement's year. */
    SiswaAkademik?: {
      kelas_id?: string | null
      kelas?: Class | null
      tahunPelajaran?: Texts<'id' | 'tahun'> | null
      semester?: Texts<'id' | 'nama_semester'> | null
    } | null
    Mitra?:
      | (Texts<'id' | 'nama' | 'nama_mitra' | 'bidang' | 'alamat' | 'kontak' | 'logo_url' | 'deskripsi_tp'> &
          Texts<`pic_${'nama' | 'jabatan' | 'telepon' | 'email'}` | 'pimpinan_nama' | 'pimpinan_jabatan'> &
          Numbers<'latitude' | 'longitude' | 'radius'>)
      | null
    Pembimbing?: Texts<'id' | 'nama_guru' | 'nama' | 'nip' | 'foto' | 'no_hp'> | null
    TahunPelajaran?: Texts<'id' | 'tahun'> | null
    Semester?: Texts<'id' | 'nama_semester'> | null
    referensi_sertifikat?:
      | (Texts<'nomor_surat' | 'tempat_terbit' | 'tanggal_terbit' | 'penandatangan_nama' | 'penandatangan_nip'> & {
          durasi_jp?: number | string | null
        })
      | null
  }

export type PenempatanStatus = 'AKTIF' | 'SELESAI' | 'BATAL'

/** One student at one company for one period. Visits, days, journal and grades travel with it. */
export type Penempatan = PenempatanFields & {
  id: string
  siswa_id: string
  mitra_id: string
  /** A `PenempatanStatus`, or another code. */
  status: string
  /** The oldest first. */
  kunjungan_json: PklVisit[]
  /** The newest first. */
  AbsensiPkl: PklAttendance[]
}

/** A placement in the list of grades. */
export type RekapPkl = PenempatanFields &
  Texts<'siswa_pkl_id' | 'siswa_nama' | 'nis' | 'siswa_status' | 'siswa_alasan_keluar'> &
  Texts<'pembimbing_nama' | 'pembimbing_foto' | 'penguji_foto' | 'assessment_mode'> &
  Numbers<`weight_${'dudi' | 'laporan' | 'sidang'}`>

/** A placement with what else its certificate needs. */
export type SertifikatPklAnswer = PenempatanFields &
  Texts<'assessment_mode' | 'pembimbing_nama' | 'pembimbing_nip'> &
  Numbers<'nilai_laporan' | 'nilai_sidang' | `weight_${'dudi' | 'laporan' | 'sidang'}`> & {
    durasi_jp?: number | string | null
    sekolah?: Record<string, unknown> | null
  }

/** The visits come as a list, or as the JSON text of one. */
export function readVisits(stored: unknown): PklVisit[] {
  try {
    const visits = typeof stored === 'string' ? JSON.parse(stored) : stored
    return Array.isArray(visits) ? visits : []
  } catch {
    return []
  }
}

/** The verdicts on a final journal. */
export const HUBIN_REVIEW_STATUS = { DISETUJUI: 'DISETUJUI', REVISI: 'REVISI' } as const

export type HubinReviewStatus = keyof typeof HUBIN_REVIEW_STATUS

export type AbsensiPkl = PklAttendance

export type PlacementScope = Partial<
  Record<'tahun_pelajaran_id' | 'pembimbing_id' | 'kelas_id' | 'jurusan_id', string | undefined>
>

export const classIdOf = ({ Siswa }: Penempatan) => Siswa?.Kelas?.id || Siswa?.kelas_id
export const classNameOf = ({ Siswa }: Penempatan) =>
  Siswa?.Kelas?.nama_kelas || Siswa?.Kelas?.nama || Siswa?.kelas_nama || ''
export const studentNameOf = ({ Siswa }: Penempatan) => Siswa?.nama_siswa || Siswa?.full_name || ''

/** For placements that came without filters. */
export function isInScope(row: Penempatan, scope: PlacementScope) {
  const own: Record<keyof PlacementScope, unknown> = {
    tahun_pelajaran_id: row.tahun_pelajaran_id,
    pembimbing_id: row.pembimbing_id,
    kelas_id: classIdOf(row),
    jurusan_id: row.Siswa?.jurusan_id,
  }
  return (Object.keys(own) as (keyof PlacementScope)[]).every((field) => !scope[field] || own[field] === scope[field])
}

export const matchesSearch = (row: Penempatan, search: string) =>
  mentionsAsTyped(
    search,
    studentNameOf(row),
    row.Siswa?.nis,
    row.Mitra?.nama,
    row.Pembimbing?.nama_guru,
    classNameOf(row),
  )

/** A transfer leaves its reason behind the assessment's remark. That is the office's: no report card prints it. */
export function remarksOf({ catatan_pkl }: Pick<PenempatanFields, 'catatan_pkl'>) {
  const note = catatan_pkl ?? ''
  const at = note.indexOf('Mutasi:')
  return at < 0 ? { remark: note, transfer: '' } : { remark: note.slice(0, at).trim(), transfer: note.slice(at) }
}

export const isLeave = (day?: Pick<AbsensiPkl, 'status'> | null) => day?.status === 'SAKIT' || day?.status === 'IZIN'

export const attendedDays = ({ AbsensiPkl: days }: Penempatan) => days.filter((day) => day.jam_masuk).length

export const toTitleCaseWords = (text?: string | null) =>
  (text ?? '').toLowerCase().replace(/(?<=^|[\s-])\S/g, (letter) => letter.toUpperCase())

export const formatMitraName = (text?: string | null) =>
  toTitleCaseWords(text).replace(/\b(pt|cv|ud|bumn|smk|uptd)\b/gi, (word) => word.toUpperCase())

/** Whom a dialog is about. */
export type Intern = Record<'nama_siswa' | 'nis' | 'nama_kelas' | 'nama_mitra' | 'pembimbing_id', string>

export const internOf = (row: Penempatan): Intern => ({
  nama_siswa: studentNameOf(row),
  nis: row.Siswa?.nis ?? '',
  nama_kelas: classNameOf(row),
  nama_mitra: row.Mitra?.nama ?? '',
  pembimbing_id: row.pembimbing_id ?? '',
})

export type PenempatanStatusInfo = {
  status: string
  label: string
  variant: 'success' | 'warning' | 'info' | 'danger' | 'secondary'
  isOverdue: boolean
}

/** The school's calendar day of a moment; empty for what is none. */
function schoolDayOf(date?: string | Date | null) {
  if (typeof date === 'string' && isDay(date)) return date
  const moment = new Date(date || Number.NaN)
  return Number.isNaN(moment.getTime()) ? '' : getTenantToday(moment)
}

/** How a placement's status is shown. An active one whose last day has passed waits to be withdrawn. */
export function getPenempatanStatusInfo(
  placement: Pick<PenempatanFields, 'status' | 'tanggal_selesai'>,
  now = getTenantNow(),
): PenempatanStatusInfo {
  const status = (placement.status || 'AKTIF').toUpperCase()
  if (status === 'SELESAI') return { status, label: 'Selesai Praktik', variant: 'info', isOverdue: false }
  if (status === 'BATAL') return { status, label: 'Dibatalkan', variant: 'danger', isOverdue: false }
  if (status !== 'AKTIF') return { status, label: status, variant: 'secondary', isOverdue: false }
  const lastDay = schoolDayOf(placement.tanggal_selesai)
  return lastDay && lastDay < getTenantToday(now)
    ? { status: 'PERIODE_BERAKHIR', label: 'Periode Berakhir', variant: 'warning', isOverdue: true }
    : { status, label: 'Aktif Praktik', variant: 'success', isOverdue: false }
}

/** The status as lists show it: a placement that is planned ahead is not at work yet. */
export const shownStatusOf = (placement: PenempatanFields) => {
  const { status } = getPenempatanStatusInfo(placement)
  return status === 'AKTIF' && schoolDayOf(placement.tanggal_mulai) > getTenantToday() ? 'TERJADWAL' : status
}

/** The same day some months on, or that month's last; empty for what is no date. */
export function addMonthsIso(date: string | Date | null | undefined, months: number) {
  const day = schoolDayOf(date)
  return day && addMonths(day, months)
}
