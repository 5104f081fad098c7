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
