export type LessonSlot = { slot: number; start: string; end: string }
export type LessonBreak = { id: string; afterSlot: number; duration: number }
export type DayPattern = { start_time: string; slot_duration?: number; breaks?: LessonBreak[]; slots: LessonSlot[] }

export type LessonHourShift = {
  id: string
  name: string
  start_time?: string
  slot_duration?: number
  breaks?: LessonBreak[]
  slots: LessonSlot[]
  /** Weekdays that differ from the others, by their code. */
  day_patterns?: Record<string, DayPattern>
}

/** The school's lesson hours, as its own record keeps them. */
export type LessonHourConfig = {
  operational_mode?: 'SINGLE' | 'MULTI'
  shifts: LessonHourShift[]
  /** From class to shift. */
  class_assignments: Record<string, string>
  daily_max_jp?: Record<string, number>
}

/** A shift's lesson hours on a weekday. */
export function getShiftSlotsForDay(
  shift: LessonHourShift | null | undefined,
  day: string | null | undefined,
): LessonSlot[] {
  const pattern = shift?.day_patterns?.[(day ?? '').toUpperCase()]
  return pattern?.slots?.length ? pattern.slots : (shift?.slots ?? [])
}

/** The shift in which a class is taught. */
export function shiftOfClass(
  config: LessonHourConfig | null | undefined,
  kelasId: string | number | null | undefined,
): LessonHourShift | undefined {
  const id = config?.class_assignments?.[String(kelasId ?? '')] || 'pagi'
  return config?.shifts?.find((shift) => shift.id === id) ?? config?.shifts?.[0]
}

/** One lesson hour of one class on one weekday. */
export type JadwalKbm = {
  id: string
  tahun_pelajaran_id?: string
  semester_id?: string
  kelas_id: string
  hari: string
  /** 0 stands before the first lesson. */
  slot_index: number
  jam_mulai: string
  jam_selesai: string
  mapel_id: string | null
  guru_id: string | null
  jenis_kegiatan: string
  /** Who teaches the hour in the other's place. */
  guru_pelaksana_id?: string | null
  is_locked?: boolean
  Kelas?: { id: string; nama_kelas: string } | null
  Mapel?: { id?: string; nama_mapel: string; kode_mapel?: string | null } | null
  Guru?: { id: string; nama_guru: string } | null
}

/** An activity besides lessons: a ceremony, a prayer, a club. */
export type JadwalKegiatan = {
  id: string
  nama: string
  jenis_kegiatan: string
  /** A list, a list written as text, or codes with commas between. */
  hari?: string[] | string | null
  waktu_mulai?: string | null
  waktu_selesai?: string | null
  target_semua_kelas?: boolean
  target_kelas_ids?: string[] | string | null
  aktif?: boolean | number | string
}

export const isJadwalKegiatanActive = (kegiatan: Pick<JadwalKegiatan, 'aktif'> | null | undefined) =>
  !!kegiatan && !['false', '0'].includes(String(kegiatan.aktif))
