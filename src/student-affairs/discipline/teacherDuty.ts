/** A teacher's weekly turn at the duty desk. */
export type JadwalPiket = {
  id: string
  tahun_pelajaran_id: string
  semester_id: string
  guru_id: string
  /** `SENIN` to `SABTU` */
  hari: string
  pos_piket?: string | null
  slot_mulai?: number | null
  slot_selesai?: number | null
  jam_mulai?: string | null
  jam_selesai?: string | null
  catatan?: string | null
  Guru?: { id?: string; nama_guru: string; nip?: string | null; foto?: string | null } | null
}

/** When the school's WhatsApp gateway reminds duty teachers of their turn, and in which group. */
export type PiketNotifConfig = {
  enabled: boolean
  targetGroupId: string
  targetGroupName: string
  nightEnabled: boolean
  nightTime: string
  morningEnabled: boolean
  morningTime: string
}

export const PIKET_NOTIF_DEFAULTS: PiketNotifConfig = {
  enabled: false,
  targetGroupId: '',
  targetGroupName: '',
  nightEnabled: true,
  nightTime: '23:00',
  morningEnabled: true,
  morningTime: '05:00',
}

export type TeacherLeaveRequest = {
  id: string
  guru_id: string
  /** `SAKIT`, `DINAS_LUAR`, or a kind that needs no letter. */
  tipe_izin: string
  /** `SEBAGIAN_SESI`, `MULTI_HARI`, otherwise one whole day. */
  tipe_durasi: string
  tanggal_mulai: string
  tanggal_selesai: string
  jam_mulai?: string | null
  jam_selesai?: string | null
  alasan: string
  instruksi_tugas?: string | null
  /** By the name of the class. */
  tugas_per_kelas?: Record<string, string> | null
  attachment_url?: string | null
  attachment_type?: string | null
  file_tugas_url?: string | null
  /** `PENDING`, `DISETUJUI` or `DITOLAK` */
  status: string
  guru_inval_id?: string | null
  catatan?: string | null
  created_at?: string
  Guru?: { nama_guru: string } | null
  GuruInval?: { nama_guru: string } | null
}

export type TouchedSession = {
  id: string
  nama_kelas: string
  nama_mapel: string
  jam_mulai: string
  jam_selesai: string
  /** Another request that covers it already. */
  existing_leave?: { status: string; tipe_izin: string } | null
}

/** The lessons that an absence touches, day by day. */
export type LeaveImpactPreview = { date: string; sessions: TouchedSession[] }[]

/** A teacher who is free during the absence. */
export type InvalRecommendation = { id: string; nama_guru: string; keterangan?: string | null }

/** `DINAS LUAR` */
export const leaveKindText = (tipe_izin: string) => tipe_izin.replace('_', ' ')
