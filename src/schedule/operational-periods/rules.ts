import { formatTanggal } from '@/core/dates'
import { isDay } from '@/core/days'

/** A time in which some classes do not follow their timetable. */
export type PeriodeOperasionalKbm = {
  id: string
  tahun_pelajaran_id: string
  semester_id: string | null
  nama: string
  /** `PKL`, `KBM_BLOK`, or any other code for an agenda without lessons. */
  tipe: string
  /** Which subjects a block teaches: `UMUM`, else the productive ones. */
  kelompok_aktif: string | null
  tanggal_mulai: string
  tanggal_selesai: string
  aktif: boolean
  target_semua_kelas: boolean
  target_kelas_ids: string[]
  target_tingkat_label: string
  keterangan: string | null
}

export type PeriodeBody = Omit<PeriodeOperasionalKbm, 'id' | 'aktif' | 'target_tingkat_label'>

/** The days of an exam, which the server frees from lessons by itself. */
export type CbtSyncedEvent = {
  id: string
  nama_event: string
  exam_dates: string[]
  suspend_kbm_during_exam: boolean
  target_tingkat: number[]
  /** Grades that have no lessons either, without sitting the exam. */
  non_kbm_extra_tingkat: number[]
  tanggal_mulai: string
  tanggal_selesai: string
}

export type PeriodeScope = 'ALL' | 'PKL' | 'KBM_BLOK'

type Dates = { tanggal_mulai: string; tanggal_selesai: string }

export function formatPeriodDate(date?: string | null) {
  const day = date?.slice(0, 10)
  return day && isDay(day) ? formatTanggal(day) : day || '-'
}

export const periodDates = (dates: Dates) =>
  `${formatPeriodDate(dates.tanggal_mulai)} – ${formatPeriodDate(dates.tanggal_selesai)}`

export function kindLabel({ tipe, kelompok_aktif }: Pick<PeriodeOperasionalKbm, 'tipe' | 'kelompok_aktif'>) {
  if (tipe === 'PKL') return 'PKL • Prioritas 1'
  if (tipe !== 'KBM_BLOK') return 'Non-KBM'
  return `KBM Blok • ${kelompok_aktif === 'UMUM' ? 'Umum Aktif' : 'Produktif Aktif'}`
}

/** A period that is switched off has none. */
export function periodState(period: Dates & { aktif: boolean }, today: string) {
  if (!period.aktif) return undefined
  if (today < period.tanggal_mulai) return 'Terjadwal'
  return today > period.tanggal_selesai ? 'Selesai' : 'Sedang Berjalan'
}

export const targetLabel = (period: PeriodeOperasionalKbm) =>
  period.target_tingkat_label ||
  (period.target_semua_kelas ? 'Seluruh Kelas' : `${period.target_kelas_ids.length} rombel`)

export const isExamRunning = (event: CbtSyncedEvent, today: string) =>
  event.suspend_kbm_during_exam && event.exam_dates.includes(today)

export function examState(event: CbtSyncedEvent, today: string) {
  if (!event.suspend_kbm_during_exam) return 'Non-KBM Dimatikan'
  if (isExamRunning(event, today)) return 'Hari Ujian Aktif'
  return event.exam_dates.length ? `${event.exam_dates.length} Hari Ujian` : 'Jadwal Hari Ujian Belum Diisi'
}

export function examLine(event: CbtSyncedEvent) {
  const extra = event.non_kbm_extra_tingkat.length
    ? ` + Kelas ${event.non_kbm_extra_tingkat.join(', ')} (Non-Peserta)`
    : ''
  const when = event.exam_dates.length
    ? `${periodDates(event)} (otomatis berakhir saat ujian selesai)`
    : 'Atur tanggal hari ujian di menu Asesmen CBT agar Non-KBM aktif otomatis'
  return `Kelas ${event.target_tingkat.join(', ')}${extra} · ${when}`
}

/** The first reason why a period cannot be saved. */
export function periodProblem(period: PeriodeBody) {
  if (!period.nama) return 'Nama periode wajib diisi'
  if (!period.tanggal_mulai || !period.tanggal_selesai) return 'Tanggal mulai dan selesai wajib diisi'
  if (period.tanggal_selesai < period.tanggal_mulai) return 'Tanggal selesai tidak boleh lebih awal dari tanggal mulai'
  if (!period.target_semua_kelas && !period.target_kelas_ids.length) {
    return 'Centang minimal satu tingkat atau kelas peserta'
  }
  return undefined
}
