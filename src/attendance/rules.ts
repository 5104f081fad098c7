export * from './standing.ts'

export type AttendanceStatus = 'HADIR' | 'TERLAMBAT' | 'IZIN' | 'SAKIT' | 'ALPA' | 'DISPEN'

export const attendanceLetters = {
  HADIR: 'H',
  TERLAMBAT: 'T',
  IZIN: 'I',
  SAKIT: 'S',
  ALPA: 'A',
  DISPEN: 'D',
} as const satisfies Record<AttendanceStatus, string>

export const attendanceLabels = {
  HADIR: 'Hadir',
  TERLAMBAT: 'Terlambat',
  IZIN: 'Izin',
  SAKIT: 'Sakit',
  ALPA: 'Alpa',
  DISPEN: 'Dispen',
} as const satisfies Record<AttendanceStatus, string>

const spellings = new Map<string, AttendanceStatus>([
  ...(Object.entries(attendanceLetters) as [AttendanceStatus, string][]).flatMap(([status, letter]) => [
    [status, status] as const,
    [letter, status] as const,
  ]),
  ['DISPENSASI', 'DISPEN'],
  ['TEPAT_WAKTU', 'HADIR'],
])

/** The status that a code or a letter stands for, if it is one. */
export const toAttendanceStatus = (code: unknown) =>
  typeof code === 'string' ? spellings.get(code.trim().toUpperCase()) : undefined

export const isPresent = (status: unknown) => status === 'HADIR' || status === 'TERLAMBAT'

/** The statuses that recaps count. A dispensation shows only as its letter. */
export type CountedStatus = Exclude<AttendanceStatus, 'DISPEN'>
export type MonthCounts = Record<AttendanceStatus, number>

/** Days of one student; a late day counts under `TERLAMBAT` only. */
export type AttendanceCounts = Partial<Record<CountedStatus, number>>

/** The base of every share. Whoever is away on the school's behalf is not in it. */
export const daysCounted = ({ HADIR = 0, TERLAMBAT = 0, IZIN = 0, SAKIT = 0, ALPA = 0 }: AttendanceCounts) =>
  HADIR + TERLAMBAT + IZIN + SAKIT + ALPA

/** How many of the counted days somebody was present, in whole percent. */
export const attendancePercent = (counts: AttendanceCounts): number =>
  Math.round((100 * ((counts.HADIR ?? 0) + (counts.TERLAMBAT ?? 0))) / (daysCounted(counts) || 1))

/** `95%`. Of whoever has no counted day there is nothing to say. */
export const attendanceShare = (counts: AttendanceCounts) =>
  daysCounted(counts) ? `${attendancePercent(counts)}%` : '-'

/** One student's line of a recap. `dailyMap` holds the letter of each day that has one, under "1" to "31". */
export type AttendanceRecapRow = Record<CountedStatus, number> & {
  siswa_id: string
  nama_siswa: string
  nis: string
  total_poin: number
  dailyMap: Record<string, string>
}

/** The days of a month, `2026-12`, as numbers; 31 where it is no month. */
export function dayNumbersOf(bulan: string) {
  const [, year, month] = /^(\d{4})-(0[1-9]|1[0-2])$/.exec(bulan) ?? []
  const length = month ? new Date(Date.UTC(Number(year), Number(month), 0)).getUTCDate() : 31
  return Array.from({ length }, (_, i) => i + 1)
}

/** One tap, lesson or activity of somebody's day. */
export type AttendanceEntry = {
  id: string
  /** An attendance status, or `PULANG`. */
  status: string
  /** By the school's clock, `06:45`. */
  waktu?: string | null
  jenis_kegiatan?: string | null
  mapel?: string | null
  sesi_id?: string | null
  is_gerbang?: boolean
  metode?: string | null
  lokasi?: string | null
  keterangan?: string | null
}

export type AttendanceDay = {
  tanggal: string
  /** An attendance status, `LIBUR` or `MINGGU`; none while nothing is recorded. */
  status: string | null
  jam_masuk: string | null
  jam_pulang: string | null
  keterangan: string | null
}

export type MyAttendance = AttendanceDay & { rincian: AttendanceEntry[] }
export type MyAttendanceStats = MonthCounts & {
  bulan: string
  total_poin: number
  detail: AttendanceDay[]
}

/** A request for leave, which the homeroom teacher decides. */
export type PermohonanIzin = {
  id: string
  siswa_id: string
  kelas_id: string | null
  status: 'PENDING' | 'DISETUJUI' | 'DITOLAK'
  /** `SAKIT`, `IZIN_KELUARGA`, `DISPENSASI` or another. */
  tipe_izin: string
  tanggal_mulai: string
  tanggal_selesai: string
  alasan: string
  catatan_penolakan: string | null
  attachment_url: string | null
  created_at: string
  Siswa?: { nama_siswa: string; nis: string; Kelas?: { nama_kelas: string } | null } | null
}

/** A teacher's own month. */
export type RekapGuruBulanan = {
  HADIR: number
  TERLAMBAT: number
  IZIN: number
  SAKIT: number
  ALPA?: number
  JAM_MASUK: string | null
}

/** A teacher in the month's standings, which the server ranks. */
export type TeacherLeaderboardEntry = {
  /** The teacher's. */
  id: string
  nama: string
  nip?: string | null
  foto?: string | null
  points: number
  /** An index, in percent. */
  score?: number
  /** `AKTIF`, `BELUM_ADA_SESI`, or else absent. */
  status_keaktifan?: string
  /** Lessons held, of those that the timetable gives. */
  hadir_count?: number
  kbm_count?: number
  kbm_total?: number
  kbm_rate?: number
  /** Lessons with a journal, and their share in percent. */
  jurnal_count?: number
  jurnal_rate?: number
  gerbang_count?: number
}

type Viewer = { guruId?: string; userId?: string; name?: string }

const sameName = (a?: string, b?: string) => !!a?.trim() && a.trim().toLowerCase() === b?.trim().toLowerCase()

/** Whether an entry is the viewer's own. */
export const isOwnEntry = ({ id, nama }: TeacherLeaderboardEntry, { guruId, userId, name }: Viewer) =>
  (!!guruId && id === guruId) || (!!userId && id === userId) || sameName(nama, name)

/** `🥇`, and `#4` */
export const rankText = (rank: number) => ['🥇', '🥈', '🥉'][rank - 1] ?? `#${rank}`

export const isMonth = (bulan: string) => /^\d{4}-(0[1-9]|1[0-2])$/.test(bulan)
