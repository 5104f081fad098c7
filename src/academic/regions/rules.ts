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
