import { countedIn, type KbmSessionView } from '@/attendance/lesson/rules'
import { formatPukul } from '@/core/dates'
import { percentOf } from '@/core/percent'
import { mentions } from '@/core/search'
import { formatTenantTime } from '@/core/time'

import { getTeacherKbmStatusBadge } from './badges'

export * from './badges'

type SesiCategory = 'KETARUNAAN' | 'DUHA' | 'UPACARA' | 'APEL' | 'NON_KBM' | 'KBM'

const categoryWords: [RegExp, SesiCategory][] = [
  [/TARUNA/, 'KETARUNAAN'],
  [/DUHA|DHUHA/, 'DUHA'],
  [/UPACARA/, 'UPACARA'],
  [/APEL/, 'APEL'],
]

/** Whether a session is a lesson or which other activity. A word in its name counts as much as its kind. */
export function classifySesiCategory({ _raw: raw }: Pick<KbmSessionView, '_raw'>): SesiCategory {
  const kind = (raw.jenis_kegiatan || raw.kegiatan_raw || '').toUpperCase()
  const name = raw.mapel_nama || raw.Mapel?.nama_mapel || raw.kegiatan || raw.title
  const words = [kind, name, raw.JadwalKegiatan?.nama].join(' ').toUpperCase()
  const named = categoryWords.find(([word]) => word.test(words))?.[1]
  return named ?? (raw.jadwal_kegiatan_id || (kind && kind !== 'KBM') ? 'NON_KBM' : 'KBM')
}

/** Whether a class is taught in it. Ceremonies stand in the same lists; a subject may bear the name of one. */
export const isTaught = ({ jadwal_kegiatan_id, jenis_kegiatan, mapel_id }: KbmSessionView) =>
  !jadwal_kegiatan_id && (!!mapel_id || jenis_kegiatan.startsWith('KBM'))

export const categoryFilters = {
  KBM: { label: '📚 Hanya KBM', shows: ['KBM'] },
  ALL: { label: '✨ Semua Sesi', shows: ['KBM', 'KETARUNAAN', 'DUHA', 'UPACARA', 'APEL', 'NON_KBM'] },
  KETARUNAAN: { label: '🛡️ Ketarunaan', shows: ['KETARUNAAN'] },
  DUHA: { label: '🕌 Shalat Dhuha', shows: ['DUHA'] },
  UPACARA: { label: '🇮🇩 Upacara / Apel', shows: ['UPACARA', 'APEL'] },
  NON_KBM: { label: '🎯 Semua Non-KBM', shows: ['KETARUNAAN', 'DUHA', 'UPACARA', 'APEL', 'NON_KBM'] },
} satisfies Record<string, { label: string; shows: SesiCategory[] }>
export type CategoryFilter = keyof typeof categoryFilters

export const statusFilters = {
  ALL: () => true,
  LIVE: (item: KbmSessionView) => item.isLive,
  JURNAL: (item: KbmSessionView) => !!item.ProgresMateri,
  FINISHED: (item: KbmSessionView) => item.isFinished,
}
export type StatusFilter = keyof typeof statusFilters

const groupOfStatus = {
  HADIR: 'TEPAT_WAKTU',
  TERLAMBAT: 'TERLAMBAT',
  BELUM_MASUK: 'BELUM_MASUK',
  BELUM_TAP: 'BELUM_MASUK',
  INVAL: 'INVAL',
  DINAS_LUAR: 'DINAS_LUAR',
  PENUGASAN: 'DINAS_LUAR',
  IZIN: 'IZIN',
  SAKIT: 'IZIN',
  PENDING_IZIN: 'IZIN',
  ALPA: 'ALPA',
} as const
export type TeacherGroup = (typeof groupOfStatus)[keyof typeof groupOfStatus]

/** Nobody is missed in a lesson that is still to come. */
export function teacherBadgeOf({ status, isUpcoming }: KbmSessionView) {
  const badge = getTeacherKbmStatusBadge(status.teacherStatus)
  return isUpcoming && badge.key === 'BELUM_MASUK' ? getTeacherKbmStatusBadge('BELUM_MULAI') : badge
}

export const teacherGroupOf = (item: KbmSessionView): TeacherGroup | undefined =>
  groupOfStatus[teacherBadgeOf(item).key as keyof typeof groupOfStatus]

export function monitoringStatsOf(items: KbmSessionView[]) {
  const groups = items.map(teacherGroupOf)
  const inGroup = (wanted: TeacherGroup) => groups.filter((group) => group === wanted).length
  return {
    total: items.length,
    live: items.filter(statusFilters.LIVE).length,
    withJournal: items.filter(statusFilters.JURNAL).length,
    finished: items.filter(statusFilters.FINISHED).length,
    teacherOnTime: inGroup('TEPAT_WAKTU'),
    teacherLate: inGroup('TERLAMBAT'),
    teacherNotArrived: inGroup('BELUM_MASUK'),
    teacherInval: inGroup('INVAL'),
    teacherDinasLuar: inGroup('DINAS_LUAR'),
    teacherIzinSakit: inGroup('IZIN'),
    teacherAlpa: inGroup('ALPA'),
  }
}
export type KbmMonitoringStats = ReturnType<typeof monitoringStatsOf>

/** The share of the lessons already due that were opened; none before the first is due. */
export function healthScoreOf(items: KbmSessionView[]) {
  const due = items.filter((item) => !item.is_virtual || item.isOverdue)
  return due.length ? percentOf(due.filter((item) => !item.is_virtual).length, due.length) : undefined
}

/** How much a journal says, from 1 to 3. */
export const journalDepthOf = (deskripsi?: string | null) => {
  const { length } = deskripsi ?? ''
  return length > 100 ? 3 : length > 20 ? 2 : 1
}

export type MonitoringFilter = {
  searchTerm: string
  selectedJurusanId: string
  selectedKelasId: string
  sessionCategoryFilter: CategoryFilter
}

export function matchesFilter(item: KbmSessionView, filter: MonitoringFilter, jurusanId?: string | null) {
  const names = [item.kelas_nama, item.mapel_nama, item.guru_nama, item.guru_pengganti_nama].join(' ')
  const categories: SesiCategory[] = categoryFilters[filter.sessionCategoryFilter].shows
  return (
    ['ALL', jurusanId].includes(filter.selectedJurusanId) &&
    ['ALL', item.kelas_id].includes(filter.selectedKelasId) &&
    categories.includes(classifySesiCategory(item)) &&
    mentions(filter.searchTerm, names)
  )
}

export const kejadianLabels = {
  PJJ: 'PJJ / KBM Daring',
  DARURAT: 'Keadaan Darurat',
  KEGIATAN: 'Kegiatan Sekolah',
  LAINNYA: 'Lainnya',
}

/** Something unusual on a school day. */
export type KejadianKhusus = {
  id: string
  tanggal: string
  jenis: keyof typeof kejadianLabels
  keterangan: string
  /** Without one it concerns the whole school. */
  kelas_id?: string | null
  Kelas?: { nama_kelas: string } | null
}

export type TeacherLocationRow = {
  guru_id: string
  nama_guru?: string
  nip?: string | null
  foto_url?: string | null
  /** `SEDANG_MENGAJAR`, `BELUM_BUKA_KELAS`, `IZIN_SAKIT`; any other means no lesson now. */
  status_posisi?: string
  status_label?: string | null
  no_hp?: string | null
  current_session?:
    | (Record<'kelas_nama' | 'mapel_nama' | 'jam_mulai' | 'jam_selesai', string> & { foto_kegiatan?: string | null })
    | null
}

export type KbmFeedItem = {
  title: string
  status: string
  guru?: string | null
  /** Parts with vertical bars between them, of which the second is shown. */
  message?: string | null
  counts?: Partial<Record<'HADIR' | 'TERLAMBAT' | 'IZIN' | 'ALPA', number>>
}

export function feedItemOf({ session: raw, isFinished, isLive }: KbmSessionView): KbmFeedItem {
  const title = `${raw.Kelas?.nama_kelas || raw.kelas_nama || 'Kelas'}: ${raw.Mapel?.nama_mapel || raw.mapel_nama || raw.jenis_kegiatan || 'KBM'}`
  const byFlags = isFinished ? 'SELESAI' : isLive ? 'BERLANGSUNG' : 'MENDATANG'
  return {
    title,
    status: typeof raw.status === 'string' ? raw.status : byFlags,
    guru: raw.Guru?.nama_guru || raw.guru_nama || 'Guru Pengampu',
    message: raw.waktu_mulai
      ? `${title.replaceAll('|', '/')} | Jam: ${formatPukul(formatTenantTime(raw.waktu_mulai))}`
      : '',
    counts: countedIn(raw.summary, raw._summary?.attendance_counts, raw._summary) ?? {
      HADIR: raw._count?.AbsenSiswa ?? 0,
    },
  }
}

/** A class's day. Late students are not among those under `HADIR`. */
export type DailyClassStats = Partial<Record<'total' | 'HADIR' | 'TERLAMBAT' | 'SAKIT' | 'IZIN' | 'ALPA', number>> & {
  nama_kelas: string
  tingkat?: number | null
  jurusan?: string | null
}

export type SectorRate = { name: string; percentage: number }

export const sumOf = (classes: DailyClassStats[], field: 'total' | 'HADIR' | 'TERLAMBAT' | 'SAKIT' | 'IZIN' | 'ALPA') =>
  classes.reduce((sum, row) => sum + (row[field] ?? 0), 0)

export const presenceRateOf = (classes: DailyClassStats[]) =>
  percentOf(sumOf(classes, 'HADIR') + sumOf(classes, 'TERLAMBAT'), sumOf(classes, 'total'))

/** By major where the school has majors, else by grade; the best first. */
export function sectorsOf(classes: DailyClassStats[]) {
  const hasMajors = classes.some(({ jurusan }) => jurusan)
  const nameOf = ({ jurusan, tingkat }: DailyClassStats) => (hasMajors ? jurusan || 'Umum' : `Kelas ${tingkat ?? '-'}`)
  const statsBySector = [...new Set(classes.map(nameOf))]
    .map((name): SectorRate => ({ name, percentage: presenceRateOf(classes.filter((row) => nameOf(row) === name)) }))
    .sort((a, b) => b.percentage - a.percentage)
  return { sectorName: hasMajors ? 'Jurusan' : 'Tingkat', statsBySector }
}

export type AttendanceChartData = {
  labels?: string[]
  datasets?: { label: string; data?: (number | null)[] }[]
}

/** Bare, or still in the server's envelope. */
export type GivenChartData = (AttendanceChartData & { data?: AttendanceChartData | null }) | null | undefined

export type AttendanceTotals = Partial<
  Record<'total_siswa' | 'total_guru' | 'siswa_hadir' | 'siswa_sakit' | 'siswa_izin' | 'siswa_alpa', unknown>
>

/** The share of students and of teachers present, day by day. Whoever is away on the school's behalf is not in it. */
export function attendanceTrendOf(students: GivenChartData, teachers: GivenChartData, stats?: AttendanceTotals | null) {
  const [ofStudents, ofTeachers] = [students, teachers].map((given) =>
    [given, given?.data].find((series) => Array.isArray(series?.labels)),
  )
  const labels = (ofStudents ?? ofTeachers)?.labels ?? []
  function rates(series: typeof ofStudents, all: unknown) {
    const total = Number(all) || 0
    const on = (status: string, i: number) =>
      Number(series?.datasets?.find(({ label }) => label.toLowerCase() === status)?.data?.[i]) || 0
    // Today's total lacks who has left since, such as the graduates: they were there then.
    const known = (i: number) => ['hadir', 'sakit', 'izin', 'alpa'].reduce((sum, status) => sum + on(status, i), 0)
    return labels.map((_, i) => (total ? percentOf(on('hadir', i), Math.max(total - on('dispen', i), known(i))) : 0))
  }
  return { labels, Siswa: rates(ofStudents, stats?.total_siswa), Guru: rates(ofTeachers, stats?.total_guru) }
}
