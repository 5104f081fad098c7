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

type KegiatanFeedEntry = {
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
} & Partial<CadetBreakdowns>

/** What the statistics of the cadet programme tell besides. */
type CadetBreakdowns = {
  status_breakdown: Partial<Record<'total' | 'HADIR' | 'SAKIT' | 'IZIN' | 'ALPA' | 'DISPENSASI', number>>
  agenda_breakdown: { nama: string; total_sesi?: number; persen_hadir?: number }[]
  pola_hari: { hari: string; avg_persen?: number }[]
  by_jurusan: (Share & { jurusan_id: string; nama_jurusan: string })[]
  at_risk_students: TarunaRankingEntry[]
  /** How many cadets attend well enough for the certificate, need coaching, or fall short. */
  barometer_sertifikasi: Partial<Record<'layak' | 'perlu_pembinaan' | 'belum_layak', number>>
  /** `2026-12` */
  available_months: string[]
  taruna_ranking: TarunaRanking
}

export type TarunaRanking = Partial<
  Record<'top_global' | 'all_tied_global' | 'best_per_jurusan' | 'best_per_kelas', TarunaRankingEntry[]> &
    Record<'top_by_jurusan' | 'top_by_kelas', Record<string, TarunaRankingEntry[]>> & {
      ranking_metadata: { total_dinilai?: number; kriteria?: string }
    }
>

export type TarunaRankingEntry = { siswa_id: string; nama_siswa: string; is_tied?: boolean } & Partial<
  Record<'nis' | 'foto' | 'kelas_id' | 'nama_kelas' | 'jurusan_id' | 'nama_jurusan', string | null> &
    Record<'rank' | 'tied_count' | 'persen_hadir' | 'hadir' | 'total_sesi' | 'persen_apel_pendukung', number> &
    Record<'terlambat' | 'total_menit_terlambat' | 'dispensasi' | 'sakit' | 'izin' | 'alpa' | 'skor_disiplin', number>
>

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
