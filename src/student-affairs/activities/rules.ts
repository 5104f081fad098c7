/** A kind of activity whose attendance is recorded. */
export type JenisKegiatan = { id: string; nama: string; tipe: string; urutan?: number | null; aktif: boolean }

/** Whether an activity runs. */
export type KegiatanGuardStatus = {
  /** It has an active schedule. */
  is_active: boolean
  jadwal_kegiatan_id: string | null
  jadwal_nama: string | null
  jadwal_waktu_mulai: string | null
  jadwal_waktu_selesai: string | null
  hari_aktif: string[]
  /** These two are unknown where the status is worked out from the schedules. */
  is_today_scheduled_day?: boolean
  is_within_time_window?: boolean
}

export type KegiatanTapResult = {
  success: boolean
  message?: string
  /** "TERLAMBAT" here, or the flag, marks a late tap. */
  status?: string
  is_terlambat?: boolean
  /** The tap has also opened the teacher's lesson. */
  synced_kbm?: boolean
  jadwal_kbm_opened?: unknown[]
  guru?: { nama_guru: string; nip?: string | null; jenis_ptk?: string | null; foto?: string | null }
  siswa?: {
    nama_siswa: string
    nisn?: string | null
    nis?: string | null
    nama_kelas?: string | null
    foto?: string | null
  }
}

/** A teacher who accompanies today's meeting. */
export type KegiatanPendamping = {
  guru_id: string
  nama_guru: string
  /** Why he accompanies it. */
  jabatan_kode: string
  kelas_nama?: string | null
  mapel_nama?: string | null
  jam_kbm?: string | null
  /** "BERLANGSUNG" while his lesson runs. */
  kbm_status?: string | null
  status: string
  waktu_tap?: string | null
  catatan?: string | null
}

export type KegiatanFeedEntry = {
  id: string
  tipe: 'SISWA' | 'GURU'
  nama: string
  nama_kelas?: string | null
  status: string
  waktu_tap: string
}

export type KegiatanTerminalFeed = {
  /** The latest first. */
  feed: KegiatanFeedEntry[]
  summary: { siswa_hadir: number; siswa_terlambat: number; guru_hadir: number; total_hadir: number }
}

type Share = { total: number; hadir: number; persen: number }

export type KegiatanStats = {
  /** One row for each past meeting, the oldest first. */
  trend: {
    sesi_ke: number
    tanggal: string
    hadir_siswa: number
    total_siswa: number
    persen_hadir_siswa: number
    /** In percentage points. */
    delta_siswa: number | null
    persen_hadir_guru: number
  }[]
  latest?: {
    total_siswa: number
    hadir_siswa: number
    persen_hadir_siswa: number
    total_pendamping: number
    hadir_pendamping: number
    persen_hadir_pendamping: number
  } | null
  by_tingkat: (Share & { tingkat: number })[]
  by_kelas: (Share & { kelas_id: string; nama_kelas: string })[]
  ringkasan_periode?: {
    total_sesi: number
    avg_persen_siswa: number
    total_hadir_siswa: number
    avg_persen_guru: number
  }
  total_siswa_master?: number
}

export type KegiatanLaporanTim = {
  no: number
  nama_guru: string
  kelas_nama?: string | null
  mapel_nama?: string | null
  jabatan?: string | null
  status: string
  /** `06:45` */
  waktu_tap?: string | null
}

export type KegiatanLaporanKelas = {
  kelas_id: string
  kelas_nama: string
  rekap: { total: number; hadir: number; sakit: number; izin: number; alpa: number; belum: number }
  wali_kelas?: { nama_guru: string; status: string } | null
  guru_mapel_beririsan: { mapel: string; nama_guru: string; status: string }[]
  siswa: {
    no: number
    nama_siswa: string
    nis?: string | null
    status: string
    waktu_tap?: string | null
    catatan?: string | null
  }[]
}
