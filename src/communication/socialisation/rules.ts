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

function minutesOf(time: string) {
  const [hours, minutes] = time.split(':')
  return (Number(hours) || 0) * 60 + (Number(minutes) || 0)
}

function inJakarta(now: Date) {
  const clock = new Date(now.getTime() + JAKARTA_AHEAD_MS).toISOString()
  return { today: clock.slice(0, 10), minute: minutesOf(clock.slice(11, 16)) }
}

export const timesOf = (session: Schedule) => ({
  start: session.waktu_mulai || '08:00',
  end: session.waktu_selesai || '11:30',
})

export function timeRangeOf(session: Schedule) {
  const { start, end } = timesOf(session)
  return `${start} - ${end} WIB`
}

export function isSosialisasiBannerActive(session: Schedule | null | undefined, now = new Date()) {
  const { today, minute } = inJakarta(now)
  if (session?.status !== 'AKTIF' || session.tanggal !== today) return false
  const { start, end } = timesOf(session)
  return minute >= minutesOf(start) - MARGIN && minute <= minutesOf(end) + MARGIN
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
    const description = `Rapat dijadwalkan pada tanggal ${tanggal} pukul ${start} WIB. Banner akan muncul otomatis pada hari H.`
    return { label: 'Dijadwalkan (Akan Datang)', variant: 'upcoming', description }
  }
  if (tanggal && (tanggal < today || minute > minutesOf(end) + MARGIN)) {
    const description = `Tanggal rapat (${tanggal}) telah lewat. Silakan buat sesi baru atau sesuaikan tanggal.`
    return { label: 'Jadwal Telah Lewat', variant: 'ended', description }
  }
  const description = `Hari ini, dijadwalkan pukul ${timeRangeOf(session)}. Banner akan muncul 30 menit sebelum mulai.`
  return { label: 'Menunggu Waktu Mulai', variant: 'upcoming', description }
}
