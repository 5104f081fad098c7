/*
 * Holds the rules for homeroom assignments and for the codes of journal and leave, and passes on
 * those of organisation and watch, so that callers need one import. A raw assignment may carry its
 * teacher and class nested in several places; `withClass` lifts them to the top, where
 * `toWaliKelasOption` and the check for a second class look for them. Codes become a label and a
 * colour through one lookup that also answers for unknown ones. The functions return new values
 * and leave their arguments unchanged.
 */
import type { RawEwsEntry } from './watch'

export type { PermohonanIzin } from '@/attendance/rules'
export * from './organisation'
export * from './watch'

type Named = { id: string; nama_kelas: string }
type Teacher = Partial<Record<'id' | 'nama_guru' | 'nip' | 'pangkat_golongan' | 'pendidikan_terakhir', string | null>>

/** A teacher's appointment to a class, for one school year. */
export type WaliKelasAssignment = {
  id: string
  is_active: boolean
  start_date?: string | null
  end_date?: string | null
  tahun_pelajaran_id?: string | null
  guru_id: string
  kelas_id?: string | null
  Guru?: Teacher | null
  Kelas?: Named | null
  StrukturOrganisasi?: { nama?: string; kelas_id?: string | null; Kelas?: Named | null } | null
  User?: { full_name?: string | null; Guru?: Teacher | null } | null
}

/** Who an assignment names, as papers write it. */
const leaderOf = ({ Guru, User }: Partial<Pick<WaliKelasAssignment, 'Guru' | 'User'>> = {}) => ({
  nama: Guru?.nama_guru || User?.Guru?.nama_guru || User?.full_name || '',
  nip: Guru?.nip || User?.Guru?.nip || '',
})

/**
 * Who led a class, by all its assignments of a year: whoever was replaced stands among them, too, and the last one may have
 * ended with the year.
 */
export function lastLeaderOf(posts: WaliKelasAssignment[]) {
  // `toSorted` leaves the caller's list in its order. Dates are compared as text, which for ISO
  // dates is their order in time; one without a start goes to the front and is thus chosen last.
  const byStart = posts.toSorted((a, b) => (a.start_date ?? '').localeCompare(b.start_date ?? ''))
  // An active assignment wins whatever its start. If those from 2025-07-01 and 2026-01-05 have
  // both ended, the second is taken. With no assignments, `leaderOf` gets undefined and answers
  // with empty texts.
  return leaderOf(posts.find(({ is_active }) => is_active) ?? byStart.at(-1))
}

/** The class stands in one of four places, the teacher in one of two; this puts them into `Kelas` and `Guru`. */
export function withClass(assignment: WaliKelasAssignment): WaliKelasAssignment {
  // `guru_id` goes in before the teacher is spread, so a teacher's own id wins, while a record
  // without one still has `Guru.id` to compare by. For `kelas_id`, `||` also passes over empty
  // strings.
  const { kelas_id, Kelas, StrukturOrganisasi: unit, guru_id, Guru, User } = assignment
  return {
    ...assignment,
    Guru: { id: guru_id, ...(Guru ?? User?.Guru) },
    kelas_id: kelas_id || unit?.kelas_id || Kelas?.id || unit?.Kelas?.id,
    Kelas: Kelas ?? unit?.Kelas,
  }
}

/**
 * Which id a picker hands back: the teacher's, the class's or that of the assignment itself.
 */
export type WaliKelasValueKey = 'guru_id' | 'kelas_id' | 'assignment_id'

/**
 * Reads the teacher from `Guru` alone, so a record that has them only under `User` needs
 * `withClass` first. An assignment without a class gets '' as its value under 'kelas_id'.
 */
export function toWaliKelasOption(raw: WaliKelasAssignment, valueKey: WaliKelasValueKey) {
  const name = raw.Guru?.nama_guru || 'Guru'
  const nip = raw.Guru?.nip
  const kelas = raw.Kelas?.nama_kelas || raw.StrukturOrganisasi?.Kelas?.nama_kelas || 'Kelas'
  const value = valueKey === 'kelas_id' ? (raw.kelas_id ?? '') : valueKey === 'assignment_id' ? raw.id : raw.guru_id
  return { value, label: `${name}${nip ? ` (NIP: ${nip})` : ''} - [Wali Kelas ${kelas}]`, raw }
}

export type JurnalWaliKelas = {
  id: string
  kelas_id: string
  tanggal: string
  kategori: string
  judul: string
  catatan: string
  tindak_lanjut: string
}

type WalasCounts = Record<'totalSiswa' | 'dapodikMismatchCount' | 'tidakHadirToday' | 'atRiskCount', number> &
  Record<'remedialCount' | 'totalJurnal' | 'izinPendingCount' | 'totalPelanggaran' | 'totalPrestasi', number>

/** What the homeroom teacher's desk knows of its class. */
export type WalasDashboardData = WalasCounts & {
  /**
   * Null is possible here, so readers need a fallback for the class's name, count and teacher.
   */
  kelasInfo: {
    id: string
    nama_kelas?: string
    totalSiswa?: number
    waliKelas?: { nama?: string | null; nip?: string | null } | null
  } | null
  academicContext: {
    tahunPelajaranNama?: string
    selectedTahunPelajaranId?: string
    selectedSemesterId?: string
    isHistoricalPeriod?: boolean
  }
  earlyWarningAlerts: RawEwsEntry[]
  presensiHariIni: Record<'hadir' | 'terlambat' | 'sakit' | 'izin' | 'alpa' | 'belum', number> & { dispen?: number }
}

/** What every section of the desk is told. */
export type ClassProps = { kelasId: string; kelasNama: string; data?: Partial<WalasDashboardData> }

/**
 * Both ids are undefined until the summary has arrived.
 */
export const periodOf = (data: ClassProps['data']) => ({
  tahunPelajaranId: data?.academicContext?.selectedTahunPelajaranId,
  semesterId: data?.academicContext?.selectedSemesterId,
})

/**
 * False also while the summary is loading, so a past period is only known as such afterwards.
 */
export const isPastPeriod = (data: ClassProps['data']) => !!data?.academicContext?.isHistoricalPeriod

export const journalCategories = {
  PEMBINAAN_KELAS: { label: 'Pembinaan Kelas', colour: 'indigo' },
  KOORDINASI_BK: { label: 'Koordinasi BK', colour: 'rose' },
  RAPAT_ORTU: { label: 'Rapat Orang Tua', colour: 'amber' },
  KASUS_SELESAI: { label: 'Kasus Teratasi', colour: 'emerald' },
} as const

const leaveTypes = {
  SAKIT: { label: 'Sakit (Dokter)', colour: 'blue' },
  IZIN_KELUARGA: { label: 'Izin Keluarga', colour: 'amber' },
  DISPENSASI: { label: 'Dispensasi Lomba', colour: 'purple' },
} as const

/**
 * `Object.hasOwn` keeps a code such as "constructor" from finding something inherited by the
 * table. An unknown code becomes its own label in slate; an empty or absent one gets `unnamed`.
 */
const badgeOf = <Known>(table: Record<string, Known>, code: string | null | undefined, unnamed: string) =>
  (code && Object.hasOwn(table, code) && table[code]) || ({ label: code || unnamed, colour: 'slate' } as const)

export const journalCategoryOf = (code?: string | null) => badgeOf(journalCategories, code, 'Lainnya')
export const leaveTypeOf = (code?: string | null) => badgeOf(leaveTypes, code, 'Izin')
