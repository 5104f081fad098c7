import type { ListFilter } from '@/core/records'

/** A province, a regency or city, a district or a village. */
export type Wilayah = {
  id: string
  /** Identifies the region: `32.04.11`. */
  kode: string
  nama: string
  /** From 1, the province, to 4, the village. */
  tingkat: number
  parent_kode: string | null
  Parent: { kode: string; nama: string } | null
  _count: { Children: number }
}

export type WilayahFilter = ListFilter & {
  tingkat?: number
  parent_kode?: string
  /** The regions above, by name, as the records of students and staff keep them. */
  provinsi?: string
  kabupaten?: string
  kecamatan?: string
}

/** From the province to the village. */
export const WILAYAH_LEVELS = {
  1: { label: 'Provinsi', short: 'Provinsi', badge: 'indigo' },
  2: { label: 'Kabupaten / Kota', short: 'Kab/Kota', badge: 'blue' },
  3: { label: 'Kecamatan', short: 'Kecamatan', badge: 'cyan' },
  4: { label: 'Desa / Kelurahan', short: 'Desa/Kel', badge: 'green' },
} as const

export const levelOf = (tingkat: number) => WILAYAH_LEVELS[tingkat as keyof typeof WILAYAH_LEVELS] ?? WILAYAH_LEVELS[1]

/** Villages have nothing below them. */
export const hasLevelBelow = ({ tingkat }: Pick<Wilayah, 'tingkat'>) => tingkat < 4
