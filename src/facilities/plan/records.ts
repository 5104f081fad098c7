export const roomKinds = {
  RUANG_UJIAN: 'Ruang Kelas / Ujian',
  LAB: 'Lab / Bengkel',
  TOILET: 'Toilet',
  KANTOR: 'Kantor',
  PERPUSTAKAAN: 'Perpustakaan',
  LAPANGAN: 'Lapangan',
  KORIDOR: 'Koridor / Tangga',
  LAINNYA: 'Lainnya',
}
export type RoomKind = keyof typeof roomKinds

/** One box of a plan, measured in canvas pixels. */
export type DenahNode = {
  id: string
  x: number
  y: number
  width: number
  height: number
  /** Degrees, clockwise about its centre. */
  rotation: number
  label_utama: string
  label_sub?: string
  kategori_ruang?: string
  /** The class whose exam room it is. */
  kelas_id?: string
  catatan?: string
  tingkat?: number
  warna_bg?: string
  warna_border?: string
  warna_teks?: string
  flip_h?: boolean
  flip_v?: boolean
  /** The labels stay upright when the box is turned, unless this is `false`. */
  kunci_teks_tegak?: boolean
}

export type PlanType = 'EVENT_UJIAN' | 'MASTER_SARPRAS'

/** One floor of one building. */
export type DenahPlan = {
  id: string
  nama_denah: string
  tipe: PlanType
  lantai: number
  gedung?: string | null
  canvas_width: number
  canvas_height: number
  grid_size: number
  /** The boxes, and two reserved ones that carry the guides. */
  elements: DenahNode[]
  is_active: boolean
}

export type DenahMapGuideConfig = {
  enabled: boolean
  lat: number
  lng: number
  zoom: number
  opacity: number
  layer: string
  is_locked: boolean
  location_name: string
  rotation: number
}

export type DenahImageGuideConfig = {
  enabled: boolean
  url: string
  file_name?: string
  opacity: number
  x: number
  y: number
  scale: number
  rotation: number
  fit: 'contain' | 'cover' | 'original'
  is_locked: boolean
}

/** All that is drawn of a plan, and saved with it. */
export type Drawing = { nodes: DenahNode[]; map: DenahMapGuideConfig; image: DenahImageGuideConfig }

/** An exam room that may be placed. */
export type UnassignedRoom = {
  slot_ruang: string
  nama_ruang: string
  kelas_nama: string
  kelas_id: string
  tingkat?: number
}

/** A row of an exam event's rooms. */
export type RoomRow = Omit<UnassignedRoom, 'kelas_nama'> & { nama_kelas: string }

/** The room to point out to a viewer. */
export type Highlight = { highlightRoomCode?: string; highlightLabel?: string; eventName?: string }

export const CANVAS = { canvas_width: 2400, canvas_height: 1600, grid_size: 20 }
