/** Where the copy of the token lies that every request reads. */
export const PARENT_TOKEN = 'parent_access_token'

type Text = string | null

export type AttendanceCounts = Record<'HADIR' | 'TERLAMBAT' | 'IZIN' | 'SAKIT' | 'ALPA', number>

type ReportPeriod = { tahun_pelajaran_id: string; semester_id: string; label: string }

export type ParentChild = {
  siswa_id: string
  nama_siswa: string
  timezone: string
  status_kehadiran_hari_ini?: { status: string; label?: Text; is_terlambat?: boolean } | null
  /** Of this month. */
  ringkasan_kehadiran?: AttendanceCounts & { total_poin: number }
  poin_pelanggaran?: number
  poin_pelanggaran_semester?: number
  /** The semesters that have a report card, the latest first. */
  periode?: ReportPeriod[]
} & Partial<Record<'nis' | 'kelas' | 'wali_kelas' | 'sekolah', Text>>

export type ParentMe = { siswa: ParentChild[] }

export type ParentNotification = Record<'id' | 'type' | 'title' | 'message' | 'created_at', string> & {
  data?: { status?: Text; keterangan_pertemuan?: Text } | null
}

export type ParentAttendanceRecord = { id: string; tanggal: string; status: string; jenis?: Text; waktu_tap?: Text }
export type RecapDay = { tanggal: string; status: string }
export type ParentMonthlyRecap = { statistik: AttendanceCounts; total_poin: number; detail: RecapDay[] }
type ParentActivity = { jenis_kegiatan: string; status: string; timestamp?: Text; waktu?: Text }
export type ParentDailyTracking = { kegiatan: ParentActivity[] }
export type AbsenceReport = { status: 'SAKIT' | 'IZIN'; keterangan: string; attachment?: File }

/** As the school's own pages read a report card. */
export type ParentRapor = {
  nilai_akademik: { mapel_name: string; nilai_akhir?: number | null }[]
  absensi?: Partial<Record<'sakit' | 'izin' | 'alpa', number | null>>
  catatan_wali?: Text
}

type P5Project = { id: string; judul: string; deskripsi?: Text }
export type P5GradeRow = Record<'id' | 'dimensi' | 'sub_elemen' | 'kualifikasi', string> & {
  catatan_proses?: Text
  Projek?: P5Project | null
}

export type ParentChatMessage = Record<'id' | 'sender_type' | 'message' | 'created_at', string> & { is_read: boolean }
export type ParentChatSession = {
  id: string
  siswa_id?: string
  Guru?: { nama_guru?: Text } | null
  /** The latest first. */
  Messages?: ParentChatMessage[]
}

const attendanceLabels: Record<string, string> = {
  HADIR: 'Hadir',
  SAKIT: 'Sakit',
  IZIN: 'Izin',
  ALPA: 'Tidak Hadir',
  PULANG_CEPAT: 'Pulang Lebih Awal',
}
/**
 * A code in the table wins over the label that came with the record, so 'ALPA' reads 'Tidak Hadir'
 * whatever label is given. An unlisted code falls back to the label, and a null or empty label to
 * the code itself: attendanceLabel('TERLAMBAT', null) gives 'TERLAMBAT'.
 */
export const attendanceLabel = (status: string, label?: Text) => attendanceLabels[status] ?? (label || status)

/**
 * Takes one letter from each of the first two words, or two letters when there is just one word:
 * 'Budi Santoso Putra' gives 'BS' and 'Budi' gives 'BU'. A missing or blank name is read as 'Anak'
 * and gives 'AN'.
 */
export function initialsOf(name?: Text) {
  // Trimming comes before the split because a leading space would make the first piece empty and
  // lose its initial.
  const [first = '', second] = (name?.trim() || 'Anak').split(/\s+/)
  return (second ? first.charAt(0) + second.charAt(0) : first.slice(0, 2)).toUpperCase()
}

export const isSummons = ({ type, title }: ParentNotification) =>
  type === 'BK_SUMMONS_ISSUED' || /pemanggilan/i.test(title)

export function summonsBadge({ data }: ParentNotification) {
  // A missing or empty status counts as 'DIKIRIM', so a summons without data still gets an amber
  // badge.
  const status = data?.status?.toUpperCase() || 'DIKIRIM'
  // The colour is chosen from the raw status, before the label renames it: 'baru' becomes an amber
  // 'DIJADWALKAN', 'tidak_hadir' a red 'TIDAK_HADIR'.
  const colour = status === 'HADIR' ? 'green' : status === 'TIDAK_HADIR' ? 'red' : 'amber'
  return { label: status === 'BARU' ? 'DIJADWALKAN' : status, colour } as const
}

/** The chosen child stays chosen as long as the school lists it. */
export const settleChoice = ({ siswa }: ParentMe, chosen: Text) =>
  (siswa.find(({ siswa_id }) => siswa_id === chosen) ?? siswa[0])?.siswa_id ?? null

/** The projects in the order of their first rows. */
export function groupByProject(rows: P5GradeRow[]) {
  // A Map keeps the place of a key's first insertion, so setting a group again below does not move
  // it. Rows of projects A, B, A give the groups A with two rows and B with one.
  const groups = new Map<string, P5Project & { rows: P5GradeRow[] }>()
  for (const row of rows) {
    // A row without a project belongs to no group and is left out of the result.
    if (!row.Projek) continue
    // The project's title and description are copied from its first row; later rows with the same
    // id only add themselves.
    const group = groups.get(row.Projek.id) ?? { ...row.Projek, rows: [] }
    group.rows.push(row)
    groups.set(group.id, group)
  }
  return [...groups.values()]
}
