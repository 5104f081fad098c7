import { formatPukul, formatTanggal } from '@/core/dates'
import { fileWord } from '@/core/fileNames'
import { getServerNow } from '@/core/time'
import { timeToMinutes } from '@/schedule/rules'

export type AttendanceMethod = 'QR_MANDIRI' | 'SCANNER_PANITIA' | 'MANUAL'

export type SosialisasiAttendee = {
  guru_id: string
  nama_guru: string
  nip?: string | null
  mapel_jabatan?: string | null
  is_hadir: boolean
  waktu_hadir?: string | null
  metode_scan?: string | null
}

/** The school's one current meeting in which teachers are introduced to the platform. */
export type SosialisasiSession = {
  id: string
  tenant_id?: string | null
  /** Whoever knows it can record attendance: only the committee is told it. */
  qr_token?: string | null
  nama_acara?: string | null
  /** `2026-07-14` in Jakarta, whatever the school's zone. So are the times. */
  tanggal?: string | null
  waktu_mulai?: string | null
  waktu_selesai?: string | null
  tempat?: string | null
  pimpinan_rapat?: string | null
  notulis?: string | null
  notulen?: string | null
  /** `AKTIF` while it is open, `SELESAI` once it is closed. */
  status: string
  /** All of them for the committee; a teacher gets only the own row. */
  peserta: SosialisasiAttendee[]
}

export type SosialisasiSessionStatus = { label: string; variant: 'live' | 'upcoming' | 'ended'; description: string }

type Schedule = Partial<Pick<SosialisasiSession, 'status' | 'tanggal' | 'waktu_mulai' | 'waktu_selesai'>>

const JAKARTA_AHEAD_MS = 7 * 60 * 60_000
/** Attendance opens so many minutes before the start, and closes as many after the end. */
const MARGIN = 30

function inJakarta(now: Date) {
  const clock = new Date(getServerNow(now).getTime() + JAKARTA_AHEAD_MS).toISOString()
  return { today: clock.slice(0, 10), minute: timeToMinutes(clock.slice(11, 16)) }
}

export const timesOf = (session: Schedule) => ({
  start: session.waktu_mulai || '08:00',
  end: session.waktu_selesai || '11:30',
})

export function timeRangeOf(session: Schedule) {
  const { start, end } = timesOf(session)
  return `${formatPukul(start, end)} WIB`
}

export function isSosialisasiBannerActive(session: Schedule | null | undefined, now = new Date()) {
  const { today, minute } = inJakarta(now)
  if (session?.status !== 'AKTIF' || session.tanggal !== today) return false
  const { start, end } = timesOf(session)
  return minute >= timeToMinutes(start) - MARGIN && minute <= timeToMinutes(end) + MARGIN
}

export function getSosialisasiSessionStatus(
  session: Schedule | null | undefined,
  now = new Date(),
): SosialisasiSessionStatus {
  if (!session || session.status === 'SELESAI') {
    const description = 'Sesi rapat telah ditutup atau masa jadwal telah berakhir.'
    return { label: 'Selesai / Ditutup', variant: 'ended', description }
  }
  const { today, minute } = inJakarta(now)
  const { start, end } = timesOf(session)
  const { tanggal } = session
  if (isSosialisasiBannerActive(session, now)) {
    const description = `Rapat sedang berlangsung hari ini (${timeRangeOf(session)}). Banner presensi aktif.`
    return { label: 'Sedang Berlangsung (Live)', variant: 'live', description }
  }
  if (tanggal && tanggal > today) {
    const description = `Rapat dijadwalkan pada tanggal ${formatTanggal(tanggal)} pukul ${formatPukul(start)} WIB. Banner akan muncul otomatis pada hari H.`
    return { label: 'Dijadwalkan (Akan Datang)', variant: 'upcoming', description }
  }
  if (tanggal && (tanggal < today || minute > timeToMinutes(end) + MARGIN)) {
    const description = `Tanggal rapat (${formatTanggal(tanggal)}) telah lewat. Silakan buat sesi baru atau sesuaikan tanggal.`
    return { label: 'Jadwal Telah Lewat', variant: 'ended', description }
  }
  const description = `Hari ini, dijadwalkan pukul ${timeRangeOf(session)}. Banner akan muncul 30 menit sebelum mulai.`
  return { label: 'Menunggu Waktu Mulai', variant: 'upcoming', description }
}

export const eventNameOf = ({ nama_acara }: Pick<SosialisasiSession, 'nama_acara'>) =>
  nama_acara || 'Sosialisasi & Bimtek Penggunaan Platform Kelvora'

const methodLabels: Record<string, string | undefined> = {
  QR_MANDIRI: 'Scan QR',
  SCANNER_PANITIA: 'Scan Meja',
  MANUAL: 'Manual',
} satisfies Record<AttendanceMethod, string>

export const methodLabel = ({ is_hadir, metode_scan }: SosialisasiAttendee, unknown: string) =>
  is_hadir ? (methodLabels[metode_scan ?? ''] ?? unknown) : '-'

/** Whoever is entered by hand on a later day, as from a paper list, did not come at that moment. */
export const cleanAttendee = (attendee: SosialisasiAttendee, { tanggal }: Schedule): SosialisasiAttendee => {
  const { metode_scan, waktu_hadir } = attendee
  const isEnteredLater = metode_scan === 'MANUAL' && tanggal && !(Date.parse(waktu_hadir ?? '') < dayAfter(tanggal))
  return isEnteredLater ? { ...attendee, waktu_hadir: null } : attendee
}

const dayAfter = (tanggal: string) => Date.parse(tanggal) + 24 * 60 * 60_000 - JAKARTA_AHEAD_MS

/** `08.15 WIB` */
export function attendanceTime({ is_hadir, waktu_hadir }: SosialisasiAttendee) {
  const at = Date.parse(waktu_hadir ?? '')
  if (!is_hadir || Number.isNaN(at)) return '-'
  return `${new Date(at + JAKARTA_AHEAD_MS).toISOString().slice(11, 16).replace(':', '.')} WIB`
}

export function countAttendance(attendees: SosialisasiAttendee[]) {
  const totalGuru = attendees.length
  const hadirCount = attendees.filter(({ is_hadir }) => is_hadir).length
  // Rounded down: 100 means everybody.
  const persentaseHadir = totalGuru && Math.floor((hadirCount * 100) / totalGuru)
  return { totalGuru, hadirCount, belumHadirCount: totalGuru - hadirCount, persentaseHadir }
}

const SELF_ATTENDANCE_PATH = '/portal/sosialisasi-presensi'

/** Where teachers confirm that they have come. */
export const selfAttendanceLink = ({ tenant_id, qr_token }: SosialisasiSession, origin: string) =>
  tenant_id && qr_token
    ? `${origin}${SELF_ATTENDANCE_PATH}?${new URLSearchParams({ tenantId: tenant_id, token: qr_token }).toString()}`
    : undefined

/** The token in a scanned link of that kind. The link itself is never followed. */
export function tokenIn(code: string) {
  const link = URL.canParse(code) ? new URL(code) : undefined
  return (link?.pathname === SELF_ATTENDANCE_PATH && link.searchParams.get('token')) || undefined
}

/** Whom a staff card names. It carries the NIP, which two records may share by mistake, or else the id. */
export const attendeesNamedBy = (code: string, attendees: SosialisasiAttendee[]) =>
  attendees.filter(({ guru_id, nip }) => code === guru_id || (/\d/.test(code) && code === nip?.trim()))

export const paperFileName = (
  kind: string,
  unnamed: string,
  { nama_acara, tanggal }: Pick<SosialisasiSession, 'nama_acara' | 'tanggal'>,
) => `${kind}_${fileWord(nama_acara || unnamed)}_${tanggal || '2026'}.pdf`

/** `Sabtu, 26 Desember 2026` */
export function meetingDay({ tanggal }: Pick<SosialisasiSession, 'tanggal'>) {
  if (!tanggal) return 'Hari ini'
  const day = new Date(tanggal)
  return Number.isNaN(day.getTime())
    ? tanggal
    : day.toLocaleDateString('id-ID', {
        weekday: 'long',
        day: 'numeric',
        month: 'long',
        year: 'numeric',
        timeZone: 'Asia/Jakarta',
      })
}
