/*
 * Turns the codes and numbers of the attendance service into the labels, looks and figures that
 * the programme screens show. The functions keep no state and change none of their input. Most
 * wording comes from lookup tables with a fallback, so an unknown code still gives something to
 * show. The statistics and attendance modules are exported again from here, so callers can import
 * from one place.
 */
import { getDayLabel } from '@/core/dates'
import { groupsOf } from '@/core/groups'
import { naturalCompare } from '@/core/order'
import { percentOf, percentText } from '@/core/percent'

import type { KegiatanGuardStatus, KegiatanPendamping, KegiatanStats } from './attendance'

export type Programme = 'dhuha' | 'cadet'

/** The meeting that a screen of a programme is about, as far as it is known. */
export type MeetingIds = { jadwalKegiatanId?: string | null; sesiId?: string | null }
export type PeriodIds = { tahunPelajaranId?: string; semesterId?: string }

type Look = 'success' | 'warning' | 'error' | 'info' | 'secondary' | 'outline' | 'neutral'
type Shown = [label: string, look: Look]

/**
 * Also the answer for a status that the tables below do not know.
 */
const waiting: Shown = ['Belum Tap', 'outline']

const companionStatuses: Record<string, Shown> = {
  HADIR: ['Hadir', 'success'],
  IZIN: ['Izin', 'warning'],
  SAKIT: ['Sakit', 'warning'],
  ALPA: ['Alpa', 'error'],
}

/**
 * The later IZIN replaces the one that is spread in, so leave has the info look in a report and
 * the warning look among the companions.
 */
const reportStatuses: Record<string, Shown> = {
  ...companionStatuses,
  TEPAT_WAKTU: ['Hadir', 'success'],
  TERLAMBAT: ['Terlambat', 'warning'],
  IZIN: ['Izin', 'info'],
  DISPEN: ['Dispen', 'secondary'],
  PENUGASAN: ['Dispen', 'secondary'],
}

/**
 * Matches the code exactly; only the report's version below forgives blanks and small letters.
 */
export const companionStatus = (status: string) => companionStatuses[status] ?? waiting
/**
 * " tepat_waktu " becomes TEPAT_WAKTU and reads "Hadir"; null becomes an empty key and reads
 * "Belum Tap".
 */
export const reportStatus = (status?: string | null) => reportStatuses[status?.trim().toUpperCase() ?? ''] ?? waiting

const sharedPosts = {
  WALIKELAS: '🏫 Wali Kelas',
  KEPALA_SEKOLAH: '👑 Kepala Sekolah',
  PEMBINA_ESKUL: '🚩 Pembina OSIS / Ekstrakurikuler',
}

/**
 * A post may be worded differently in each programme, so only the shared ones stand above.
 */
const dhuhaPosts: Record<string, string> = {
  ...sharedPosts,
  PEMBINA_ROHIS: '🕌 Pembina Rohis & Guru PAI',
  KETUA_PEMBINA_TARUNA: '🎖️ Pembina Kedisiplinan',
  KAPROG: '🏛️ Kepala Program Keahlian (Kajur)',
  GURU_MAPEL: '📚 Guru Mapel KBM Beririsan (1 Tap 2 Record)',
  KESISWAAN: '🧑\u200D🎓 Waka Kesiswaan',
}

const cadetPosts: Record<string, string> = {
  ...sharedPosts,
  KETUA_PEMBINA_TARUNA: '🎖️ Pembina Taruna & Staf',
  PEMBINA_TARUNA: '🎖️ Pembina Ketarunaan',
  KOORDINATOR_DHUHA: '🕌 Koordinator Pembina Dhuha / Rohis',
  KAPROG: '🏛️ Kepala Program Keahlian (Kaprog)',
  BPBK: '🧠 Guru BK / BP-BK',
  GURU_MAPEL: '📚 Guru Mapel KBM Beririsan',
  KESISWAAN: '🧑\u200D🎓 Waka Kesiswaan & Staf',
}

/**
 * A code without a label is shown as it is.
 */
export const getPendampingJabatanLabel = (code: string) => dhuhaPosts[code] ?? code
export const getKetarunaanJabatanLabel = (code: string) => cadetPosts[code] ?? code

/**
 * Keeps the first five characters, so "06:30:00" gives "06:30". An empty string counts as missing,
 * just like null.
 */
export const clockOf = (time: string | null | undefined, missing = '—') => time?.slice(0, 5) || missing

/** How a share of those present is judged. The lines differ from place to place. */
export const lookOfRate = (percent: number, good: number, fair: number) =>
  percent >= good ? 'success' : percent >= fair ? 'warning' : 'error'

export const classRate = ({ hadir, total }: { hadir: number; total: number }) => percentOf(hadir, total)

const ratings = {
  dhuha: { success: 'Sangat Baik', warning: 'Cukup', error: 'Kurang' },
  cadet: { success: 'Baik', warning: 'Cukup', error: 'Kurang' },
}

/**
 * The look is also the key of the label: for the cadets 84 gives "warning" and thus "Cukup", and
 * 85 gives "Baik".
 */
export function meetingRating(programme: Programme, percent: number) {
  const look = lookOfRate(percent, 85, 70)
  return [ratings[programme][look], look] as const
}

export function trendChange(delta?: number | null): Shown {
  // No earlier meeting to compare with (null) and no change (0) look the same.
  if (!delta) return ['0%', 'neutral']
  return delta > 0 ? [`+${percentText(delta)}`, 'success'] : [percentText(delta), 'error']
}

const ownDayNames: Record<string, string> = { JUMAT: "Jum'at", AHAD: 'Ahad' }
/**
 * Friday and Sunday have their own wording here; the other codes go to the common labels.
 */
export const dayName = (code: string) => ownDayNames[code] ?? getDayLabel(code)

/** `Rabu, Jum'at 06:30 – 07:00` */
export function scheduleText({ hari_aktif, jadwal_waktu_mulai, jadwal_waktu_selesai }: KegiatanGuardStatus) {
  const times = `${clockOf(jadwal_waktu_mulai, '-')} – ${clockOf(jadwal_waktu_selesai, '-')}`
  // Without active days the text would begin with a blank, which trim removes.
  return `${hari_aktif.map(dayName).join(', ')} ${times}`.trim()
}

export function programmeState(guard: KegiatanGuardStatus): Shown {
  if (!guard.is_active) return ['Agenda Nonaktif', 'warning']
  // An unknown day also ends here, though takesMarks still lets it through, because that one
  // refuses only an explicit false.
  if (!guard.is_today_scheduled_day) return ['Siaga Terjadwal', 'neutral']
  return guard.is_within_time_window ? ['Sesi Berlangsung', 'success'] : ['Hari Pelaksanaan', 'info']
}

/** A status that was worked out from the schedules does not know the day: the server then decides. */
export const takesMarks = (guard?: KegiatanGuardStatus) => !!guard?.is_active && guard.is_today_scheduled_day !== false

const figureTexts = {
  dhuha: {
    students: 'Rata-rata Hadir Siswa',
    counted: 'kehadiran jamaah',
    companions: 'Kepatuhan Pendamping',
    who: 'Guru & Wali Kelas Pendamping',
    agenda: 'Agenda pembiasaan dhuha',
  },
  cadet: {
    students: 'Rata-rata Hadir Taruna',
    counted: 'kehadiran taruna',
    companions: 'Kepatuhan Pembina',
    who: 'Pembina & Wali Kelas Terdaftar',
    agenda: 'Agenda kegiatan ketarunaan',
  },
}

type Figure = { title: string; value: string; subtitle?: string }

/** The four headline figures. What could not be read is no figure: it shows a dash. */
export function programmeFigures(
  programme: Programme,
  guard?: KegiatanGuardStatus,
  stats?: KegiatanStats,
  isUnread = false,
): Record<'students' | 'companions' | 'status' | 'meetings', Figure> {
  const texts = figureTexts[programme]
  const meetings = stats?.trend.length ?? 0
  // A summary over 0 meetings counts as none, so its averages do not displace the latest meeting's
  // figures.
  const period = stats?.ringkasan_periode?.total_sesi ? stats.ringkasan_periode : undefined
  // The latest meeting is used only when the trend has a row, so that no rate appears beside "0
  // Sesi".
  const latest = meetings > 0 ? stats?.latest : undefined
  // What stands in place of a rate: "-" when reading failed, "Siaga" when the programme runs but
  // has no figures yet, and a long dash when it is inactive or unknown.
  const without = isUnread ? '-' : guard?.is_active ? 'Siaga' : '—'
  // Compares with null, because 0 is a real rate and must show as a percentage.
  const rate = (percent?: number | null) => (percent == null ? without : percentText(percent))
  // A missing or zero total leaves the subtitle out; it is used only when there is no period
  // summary.
  const registered = stats?.total_siswa_master ? `${stats.total_siswa_master} Siswa Terdaftar` : undefined
  return {
    students: {
      title: texts.students,
      value: rate(period?.avg_persen_siswa ?? latest?.persen_hadir_siswa),
      subtitle: period ? `${period.total_hadir_siswa.toLocaleString('id-ID')} ${texts.counted}` : registered,
    },
    companions: {
      title: texts.companions,
      value: rate(period?.avg_persen_guru ?? latest?.persen_hadir_pendamping),
      subtitle: texts.who,
    },
    status: {
      title: 'Status Program',
      value: guard ? (guard.is_active ? 'Aktif' : 'Nonaktif') : '-',
      subtitle: guard?.jadwal_nama || texts.agenda,
    },
    meetings: isUnread
      ? { title: 'Total Pertemuan', value: '-' }
      : {
          title: 'Total Pertemuan',
          value: `${meetings} Sesi`,
          subtitle: meetings ? `${meetings} sesi pertemuan tercatat` : 'Belum ada riwayat pertemuan',
        },
  }
}

/** Homeroom teachers by the grade that their class's name begins with: `XI TKJ 1`, `7A`. */
export function homeroomGroups(companions: KegiatanPendamping[]) {
  // Sorts a copy, so the caller's list keeps its order. A companion without a class sorts as an
  // empty name.
  const byClass = companions.toSorted((a, b) => naturalCompare(a.kelas_nama ?? '', b.kelas_nama ?? ''))
  // Takes leading digits, or else the text up to a blank or hyphen: "XI TKJ 1" gives "XI" and "7A"
  // gives "7". Without a class name the group is "Lainnya".
  return groupsOf(byClass, ({ kelas_nama }) => /\d+|[^\s-]+/.exec(kelas_nama ?? '')?.[0] ?? 'Lainnya')
}

export * from './statistics'
export * from './attendance'
