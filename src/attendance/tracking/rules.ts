/*
 * Holds the types of a tracking month and the pure functions that prepare it for display. Records
 * and details describe days in two shapes, and withChannels joins them by the date that
 * dayOfDetail cuts out. The other functions turn codes, dates and finger distances into what the
 * screen shows.
 */
import { MONTH_NAMES } from '@/core/dates'
import { daysOfMonth, isDay } from '@/core/days'
import { getTenantToday } from '@/core/time'

type Text = string | null

export type TrackingDay = {
  date: string
  is_weekend?: boolean
  /** What the whole day came to. */
  status?: Text
  gerbang?: { masuk_waktu?: Text; pulang_waktu?: Text; is_tap_gantung?: boolean } | null
  pembiasaan?: { status?: Text; nama?: Text } | null
  mapel_sessions?: Record<string, { status?: Text; waktu?: Text }> | null
}

export type Share = { total_sesi: number; hadir: number; persentase: number }

export type TrackingMatrix = {
  records: TrackingDay[]
  mapel_list: { id: string; nama_mapel: string }[]
  summary_per_mapel: Record<string, Share>
}

export type ChannelDayDetail = {
  id: string
  tanggal?: Text
  waktu?: Text
  anomali?: { is_anomali?: boolean; tipe?: Text; pesan?: Text } | null
  channels?: {
    gerbang?: { waktu_masuk?: Text; waktu_pulang?: Text; is_tap_gantung?: boolean } | null
    pembiasaan?: { status?: Text; nama?: Text } | null
    kbm?: { status?: Text; total_sesi?: number; hadir_sesi?: number; alpa_sesi?: number } | null
    pkl?: { status?: Text; mitra?: Text } | null
  } | null
}

const channels = [
  { id: 'gerbang', name: 'Gerbang', unit: 'hari' },
  { id: 'pembiasaan', name: 'Pembiasaan', unit: 'sesi' },
  { id: 'kbm', name: 'KBM', unit: 'JP' },
  { id: 'pkl', name: 'PKL', unit: 'hari' },
] as const

/** Where a student can be present. Only vocational schools send theirs to companies. */
export const channelsAt = (isVocational: boolean) => channels.filter(({ id }) => isVocational || id !== 'pkl')

export type ChannelSummary = Partial<Record<(typeof channels)[number]['id'], Share>>

export type TrackingMonth = {
  siswa?: Partial<Record<'nama' | 'nis' | 'kelas' | 'jurusan', string>>
  wali_kelas?: { nama_guru?: Text; nip?: Text } | null
  tahun_pelajaran?: string
  matrix: TrackingMatrix
  channel_summary: ChannelSummary
  details: ChannelDayDetail[]
}

export const trackingPath = (siswaId: string) => `/attendance/tracking-siswa?siswa_id=${encodeURIComponent(siswaId)}`

/**
 * A missing or empty status counts as HADIR and gives H. TEPAT_WAKTU is mapped by hand, since its
 * first letter would be T; 'alpa' gives A.
 */
export function sessionLetter(status?: Text) {
  const code = status?.toUpperCase() || 'HADIR'
  return code === 'TEPAT_WAKTU' ? 'H' : code[0]!
}

const anomalies: Record<string, string> = {
  CABUT_KBM: 'Indikasi Cabut Kelas',
  TERLAMBAT_GERBANG: 'Terlambat Pintu Masuk',
  TAP_GANTUNG: 'Tap Gantung (Belum Pulang)',
  LEWAT_PEMBIASAAN: 'Melewatkan Pembiasaan',
}

/**
 * The flag decides first, so a tipe without is_anomali still reads as normal. With the flag set, a
 * missing or unlisted tipe gets the text for absence in all channels.
 */
export const verdictOf = ({ anomali }: ChannelDayDetail) =>
  anomali?.is_anomali ? (anomalies[anomali.tipe ?? ''] ?? 'Alpa Seluruh Channel') : 'Presensi Normal'

/**
 * Uses || and not ??, so that an empty tanggal also gives way to waktu.
 */
const dayText = ({ tanggal, waktu }: ChannelDayDetail) => tanggal || waktu || ''
/**
 * Ten characters are the date: '2026-07-06T06:41:00' gives '2026-07-06'. A detail with neither
 * field gives ''.
 */
export const dayOfDetail = (detail: ChannelDayDetail) => dayText(detail).slice(0, 10)

/** A day's arrival and its morning's activity may stand among its details alone. */
export function withChannels(records: TrackingDay[], details: ChannelDayDetail[]): TrackingDay[] {
  // If two details share a day, the later one in the list wins, as a Map keeps the last value of a
  // key.
  const channelsOn = new Map(details.map((detail) => [dayOfDetail(detail), detail.channels]))
  return records.map((day) => {
    // The empty object covers both a day without a detail and a detail whose channels are null.
    const { gerbang, pembiasaan } = channelsOn.get(day.date) ?? {}
    return {
      ...day,
      gerbang: { masuk_waktu: gerbang?.waktu_masuk, ...day.gerbang },
      pembiasaan: day.pembiasaan ?? (pembiasaan?.status ? pembiasaan : null),
    }
  })
}

/**
 * Compares whole texts, so a time in the text orders details within a day. The list passed in
 * stays as it was, which matters for data held in a query cache.
 */
export const newestFirst = (details: ChannelDayDetail[]) =>
  details.toSorted((a, b) => dayText(b).localeCompare(dayText(a)))

/** `Senin, 06 Juli 2026`; what is no date stays as it is. */
export const dayHeading = (day: string, month: 'short' | 'long' = 'long') =>
  isDay(day)
    ? new Date(day).toLocaleDateString('id-ID', {
        weekday: 'long',
        day: '2-digit',
        month,
        year: 'numeric',
        timeZone: 'UTC',
      })
    : day

/**
 * In '2026-07' the month 07 looks up index 6. If the text does not match, the index becomes NaN
 * and finds no name, so the text itself is returned, or 'Bulan Berjalan' when it is empty.
 */
export function monthLabel(bulan?: string) {
  const [, year, month] = /^(\d{4})-(\d\d)/.exec(bulan ?? '') ?? []
  const name = MONTH_NAMES[Number(month) - 1]
  return name ? `${name} ${year}` : bulan || 'Bulan Berjalan'
}

/** A month's papers are signed at its end, also where they are printed again later. */
export const signingDayOf = (bulan: string) => [getTenantToday(), daysOfMonth(bulan).at(-1)!].sort()[0]!

/**
 * Scales the zoom by the change in finger distance, rounded to hundredths and held between 0.2 and
 * 2.5. Zoom 1 with fingers going from 100 to 150 gives 1.5; going to 300 it stops at 2.5. The
 * distance `from` must not be zero.
 */
export const pinchedZoom = (zoom: number, from: number, to: number) =>
  Math.min(2.5, Math.max(0.2, Math.round((zoom * to * 100) / from) / 100))
