import { toTenantDateTimeLocal } from '@/core/time'

/** A person in a record that embeds him. */
type Named = { nama_guru?: string; foto?: string | null }

/** What a teacher's tap in a lesson has left. */
type AbsenGuru = {
  status?: string
  waktu_tap?: string
  foto_bukti?: string | null
  foto_masuk?: string | null
}

type Flags = {
  isLive?: boolean
  isFinished?: boolean
  isOverdue?: boolean
  isUpcoming?: boolean
  isReadyToOpen?: boolean
  teacherStatus?: string
}

type Counts = { HADIR?: number; TERLAMBAT?: number; IZIN?: number; SAKIT?: number; ALPA?: number; total?: number }

/** A lesson as the server tells it, whether it was opened or only stands in the timetable. */
export type RawKbmSession = Omit<Flags, 'teacherStatus'> & {
  id: string
  waktu_mulai?: string | null
  waktu_selesai?: string | null
  jam_mulai?: string | null
  jam_selesai?: string | null
  kelas_id?: string | null
  kelas_nama?: string | null
  Kelas?: { nama_kelas?: string } | null
  mapel_id?: string | null
  mapel_nama?: string | null
  Mapel?: { id?: string; nama_mapel?: string } | null
  kegiatan?: string | null
  jenis_kegiatan?: string | null
  jadwal_kegiatan_id?: string | null
  jadwal_kbm_id?: string | null
  is_guru_kegiatan_selfie_card?: boolean
  guru_nama?: string | null
  Guru?: Named | null
  guru_status?: string | null
  teacherStatus?: string
  AbsenGuru?: AbsenGuru[] | null
  foto_kegiatan?: string | null
  perangkat_ajar_id?: string | null
  ProgresMateri?: { perangkat_ajar_id?: string | null } | null
  tingkat?: number | string | null
  fase?: string | null
  /** `SELESAI`, or the flags in a record of their own. */
  status?: string | Flags | null
  is_overdue?: boolean
  is_virtual?: boolean
  summary?: (Counts & Flags) | null
  _summary?: (Counts & Flags) | null
}

/** `07:15`, by the school's clock. */
const timeOf = (moment?: string | null) => moment && toTenantDateTimeLocal(moment).slice(11)

/** One lesson in the flat form that cards and timelines read. The raw record stays within reach under `session`. */
export function normalizeKbmSession(raw: RawKbmSession) {
  const counts = raw._summary ?? raw.summary ?? {}
  const nested: Flags = typeof raw.status === 'object' && raw.status ? raw.status : {}
  const flag = (name: 'isLive' | 'isFinished' | 'isOverdue' | 'isUpcoming' | 'isReadyToOpen') =>
    raw[name] ?? counts[name] ?? nested[name]
  const isFinished = flag('isFinished') ?? raw.status === 'SELESAI'
  const isOverdue = raw.isOverdue ?? raw.is_overdue ?? flag('isOverdue') ?? false
  const absen = raw.AbsenGuru?.[0]
  const teacherStatus = raw.teacherStatus ?? counts.teacherStatus ?? raw.guru_status ?? absen?.status ?? 'BELUM_TAP'
  const mapel = raw.Mapel?.nama_mapel || raw.mapel_nama || raw.jenis_kegiatan
  const flags = {
    isLive: flag('isLive') ?? false,
    isFinished,
    isOverdue,
    isUpcoming: flag('isUpcoming') ?? false,
    isReadyToOpen: flag('isReadyToOpen') ?? false,
  }
  return {
    id: raw.id,
    jam_mulai: timeOf(raw.waktu_mulai) || raw.jam_mulai || '??:??',
    jam_selesai: timeOf(raw.waktu_selesai) || raw.jam_selesai || '??:??',
    kelas_id: raw.kelas_id,
    kelas_nama: raw.Kelas?.nama_kelas || raw.kelas_nama || '-',
    mapel_id: raw.mapel_id,
    mapel_nama: mapel || '-',
    kegiatan: mapel || raw.kegiatan || '-',
    guru_nama: raw.Guru?.nama_guru || raw.guru_nama || '-',
    guru_status: raw.guru_status || absen?.status || teacherStatus || (isFinished || isOverdue ? 'ALPA' : 'BELUM_TAP'),
    jenis_kegiatan: raw.jenis_kegiatan || 'KBM',
    jadwal_kegiatan_id: raw.jadwal_kegiatan_id || null,
    jadwal_kbm_id: raw.jadwal_kbm_id || null,
    is_guru_kegiatan_selfie_card: !!raw.is_guru_kegiatan_selfie_card,
    foto_kegiatan: raw.foto_kegiatan || absen?.foto_bukti || null,
    AbsenGuru: raw.AbsenGuru ?? null,
    perangkat_ajar_id: raw.perangkat_ajar_id || raw.ProgresMateri?.perangkat_ajar_id || null,
    tingkat: raw.tingkat,
    fase: raw.fase,
    ...flags,
    is_overdue: isOverdue,
    status: { ...flags, teacherStatus },
    /** It stands in the timetable, and nobody has opened it. */
    is_virtual: raw.is_virtual ?? raw.id.startsWith('sched_'),
    summary: {
      IZIN: 0,
      SAKIT: 0,
      ALPA: 0,
      ...counts,
      // Who comes late is present.
      hadir: (counts.HADIR ?? 0) + (counts.TERLAMBAT ?? 0),
      total: counts.total ?? 0,
    },
    session: raw,
  }
}

export type KbmSessionView = ReturnType<typeof normalizeKbmSession>

/** One student in a lesson. */
export type SesiAttendance = {
  id: string
  nis?: string | null
  siswa_id?: string | null
  Siswa?: { id?: string; nis?: string | null; nama_siswa?: string; no_rfid?: string | null } | null
  status?: string | null
  waktu_tap?: string | null
}

/** What opens a lesson. Times may lack their seconds and their zone. */
export type NewSesi = {
  jadwal_kbm_id?: string
  kelas_id?: string | null
  mapel_id?: string | null
  guru_id?: string
  jenis_kegiatan: string
  /** `2026-12-26` */
  tanggal: string
  /** `2026-12-26T07:00` */
  waktu_mulai: string
  waktu_selesai?: string
  foto_kegiatan?: string
}
