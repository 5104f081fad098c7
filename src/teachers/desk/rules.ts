import { mentions } from '@/core/search'
import type { StaffDashboardStats } from '@/dashboards/rules'

const none: StaffDashboardStats = {
  summary: {
    totalPtk: 0,
    guruPendidikCount: 0,
    tenagaKependidikanCount: 0,
    pnsCount: 0,
    pppkCount: 0,
    gtyCount: 0,
    honorerCount: 0,
    sertifikasiCount: 0,
    asesorCount: 0,
    nuptkCount: 0,
    persenKehadiran: 0,
  },
  presensiHariIni: { hadir: 0, izin: 0, sakit: 0, cuti: 0, dinasLuar: 0, belumPresensi: 0 },
  bebanAjarDapodik: { memenuhiJamCount: 0, kurangJamCount: 0, kurangJamList: [] },
  urgentAlerts: { pendingIzinCount: 0, kurangJamCount: 0, mendekatiPensiunCount: 0 },
  ptkList: [],
  mendekatiPensiunList: [],
  recentIzinRequests: [],
}

/** The staff office's figures: a group that does not come counts nobody. */
export const wholeStats = (sent: Partial<StaffDashboardStats>): StaffDashboardStats => ({ ...none, ...sent })

/** The weekly lesson hours that a teacher's allowance asks for. Additional duties count towards them. */
export const MINIMUM_JP = 24

type Owner = { nama_siswa: string; nis: string; nisn: string } | { nama_guru: string }

/** `KK - 1234 - Andika`: the archive finds a paper by its kind and its owner. */
export function proposedTitle(kategori: string, owner: Owner) {
  const person = 'nama_guru' in owner ? [owner.nama_guru] : [owner.nis || owner.nisn, owner.nama_siswa]
  return [kategori, ...person].filter(Boolean).join(' - ')
}

type Ptk = StaffDashboardStats['ptkList'][number]

/** Employment is written in full, as a code, or with more words around it. */
const employment: Record<string, RegExp> = {
  PNS: /PNS/,
  PPPK: /PPPK/,
  TETAP: /TETAP|GTY/,
  HONOR: /HONOR|GTT|KONTRAK/,
}

export type PtkFilter = { search: string; status: string; jenis: string }

export const isListed =
  ({ search, status, jenis }: PtkFilter) =>
  ({ nama, nip, nuptk, statusKepegawaian, jenisPtk }: Ptk) =>
    mentions(search, nama, nip, nuptk) &&
    (status === 'ALL' || !!employment[status]?.test((statusKepegawaian ?? '').toUpperCase())) &&
    (jenis === 'ALL' || jenisPtk === jenis)

/** How a teacher who lacks so many hours can reach the weekly minimum. */
export const adviceFor = (missingJp: number, isVocational = true) =>
  missingJp <= 2
    ? 'Beri tugas Wali Kelas (+2 JP) atau Piket (+1 JP)'
    : `Tambahkan jam paralel atau tugas ${isVocational ? 'pembimbing PKL' : 'tambahan lain'}`

/** A school is ready for the audit once its teachers' hours are known, and nobody is short of them. */
export function validationStatus(load: StaffDashboardStats['bebanAjarDapodik']) {
  if (load.kurangJamCount) return `${load.kurangJamCount} Guru Kurang JP`
  return load.memenuhiJamCount ? 'Siap Audit' : '-'
}
