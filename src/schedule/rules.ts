export * from './lessonHours'

/** One lesson hour of one class on one weekday. */
export type JadwalKbm = {
  id: string
  tenant_id?: string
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
  /** The teaching unit of a subject that several teachers share. */
  unit_pengajaran_id?: string | null
  jenis_kegiatan: string
  /** Who teaches the hour in the other's place. */
  guru_pelaksana_id?: string | null
  is_locked?: boolean
  /** Only imported rows have one. */
  asc_id?: string | null
  Kelas?: { id: string; nama_kelas: string } | null
  Mapel?: { id?: string; nama_mapel: string; kode_mapel?: string | null } | null
  Guru?: { id: string; nama_guru: string; User?: { full_name?: string | null } | null } | null
  GuruPelaksana?: { nama_guru: string } | null
  UnitPengajaran?: {
    id?: string
    nama_unit: string
    guru_id?: string | null
    Guru?: { nama_guru: string } | null
  } | null
  MasterRuangan?: { nama_ruangan: string } | null
}

/** What is written of a row. */
export type JadwalKbmBody = Omit<JadwalKbm, 'id' | Capitalize<keyof JadwalKbm>>

/** Whether a teacher is assigned to this hour, teaches it for another, or has its teaching unit. */
export const isTaughtBy = (row: JadwalKbm, guruId: string) =>
  [row.guru_id, row.guru_pelaksana_id, row.UnitPengajaran?.guru_id].includes(guruId)

type Hour = Pick<JadwalKbm, 'hari' | 'slot_index'> & Partial<Record<'mapel_id' | 'guru_id' | 'kelas_id', unknown>>

const isSameTeaching = (one: Hour | undefined, other: Hour) =>
  !!one && one.mapel_id === other.mapel_id && one.guru_id === other.guru_id && one.kelas_id === other.kelas_id

/**
 * Parts a week into lists that have one lesson an hour. There is one list, and another for each further group of a class
 * that is split, or of a teacher who is booked twice. A lesson's hours stay together.
 */
export function lanesOf<Row extends Hour>(rows: readonly Row[]) {
  const lanes: Map<string, Row>[] = []
  for (const row of rows.toSorted((a, b) => a.slot_index - b.slot_index)) {
    const at = (lane: Map<string, Row>, slot: number) => lane.get(`${row.hari} ${slot}`)
    const free = lanes.filter((lane) => !at(lane, row.slot_index))
    let lane = free.find((one) => isSameTeaching(at(one, row.slot_index - 1), row)) ?? free[0]
    if (!lane) lanes.push((lane = new Map()))
    lane.set(`${row.hari} ${row.slot_index}`, row)
  }
  return lanes.map((lane) => [...lane.values()])
}

/** An activity besides lessons: a ceremony, a prayer, a club. */
export type JadwalKegiatan = {
  id: string
  tenant_id?: string
  tahun_pelajaran_id?: string | null
  nama: string
  jenis_kegiatan: string
  /** A list, a list written as text, or codes with commas between. */
  hari?: string[] | string | null
  waktu_mulai?: string | null
  waktu_selesai?: string | null
  target_semua_kelas?: boolean
  target_kelas_ids?: string[] | string | null
  /** Perhaps with a time behind the date. */
  berlaku_mulai?: string | null
  berlaku_sampai?: string | null
  termasuk_siklus_ketarunaan?: boolean
  aktif?: boolean | number | string
}

export const isJadwalKegiatanActive = (kegiatan: Pick<JadwalKegiatan, 'aktif'> | null | undefined) =>
  !!kegiatan && !['false', '0'].includes(String(kegiatan.aktif))

export const hasEnded = ({ berlaku_sampai }: Pick<JadwalKegiatan, 'berlaku_sampai'>, day: string) =>
  !!berlaku_sampai && berlaku_sampai.slice(0, 10) < day

/** One that has ended stays in the register, but no longer in the week. One that is yet to begin is planned for. */
export const isInWeek = (kegiatan: Pick<JadwalKegiatan, 'aktif' | 'berlaku_sampai'>, today: string) =>
  isJadwalKegiatanActive(kegiatan) && !hasEnded(kegiatan, today)

/** Which teachers must attend an activity. */
export type JadwalKegiatanPolicy = {
  id: string
  nama: string
  jenis_kegiatan: string
  is_dhuha: boolean
  is_apel_pulang: boolean
} & JadwalKegiatanPolicyBody

export type JadwalKegiatanPolicyBody = {
  wajib_tap_terminal_guru: boolean
  /** Teachers whose lessons overlap the activity. */
  wajib_guru_beririsan: boolean
  wajib_position_ids: string[]
  jadwal_kegiatan_ids: string[]
}

export type JadwalKegiatanPolicySummary = {
  available_positions: { id: string; code: string; name: string }[]
  policies: JadwalKegiatanPolicy[]
}
