/*
 * Describes the teaching contracts and prepares them for display: `contractLists` filters them,
 * groups the rest by class and derives the options of the two filters.
 */
import { groupsOf } from '@/core/groups'
import { mentionsAsTyped } from '@/core/search'

/** A teacher's weekly hours of one subject in one class, and how they are cut into lessons. */
export type KontrakKbm = {
  id: string
  tahun_pelajaran_id?: string
  semester_id?: string
  kelas_id: string
  /**
   * May be null, and such a contract drops out as soon as a teacher is chosen.
   */
  guru_id: string | null
  mapel_id?: string | null
  total_jp: number
  durasi_jp: number
  jumlah_kartu: number
  aturan_blok: string
  is_pembiasaan: boolean
  Kelas?: { id: string; nama_kelas: string } | null
  Guru?: { id: string; nama_guru: string } | null
  Mapel?: { nama_mapel: string; kode_mapel?: string | null } | null
}

export type KontrakSummary = { total_kontrak?: number; total_kelas_terlibat?: number; total_guru_terlibat?: number }
export type KontrakFilter = Partial<
  Record<'tahun_pelajaran_id' | 'semester_id' | 'kelas_id' | 'guru_id' | 'mapel_id' | 'search', string>
>

/**
 * Compares digits as characters, so "X AKL 10" sorts before "X AKL 2".
 */
const byName = new Intl.Collator('id').compare

/**
 * The map keeps one entry for each id; if the labels differ, the last one wins.
 */
const distinct = (pairs: [string, string][]) =>
  [...new Map(pairs)].map(([value, label]) => ({ value, label })).sort((a, b) => byName(a.label, b.label))

export function contractLists(contracts: KontrakKbm[], { kelas_id, guru_id, search = '' }: KontrakFilter) {
  const isFound = ({ Guru, Mapel, Kelas }: KontrakKbm) =>
    mentionsAsTyped(search, Guru?.nama_guru, Mapel?.nama_mapel, Kelas?.nama_kelas)
  // An empty id sets no condition, and the conditions must hold together.
  const filteredData = contracts.filter(
    (row) => (!kelas_id || row.kelas_id === kelas_id) && (!guru_id || row.guru_id === guru_id) && isFound(row),
  )
  // The options come from the unfiltered contracts, so choosing one class does not remove the
  // others from the list. A contract without its `Kelas` is still grouped, under a fallback name,
  // but yields no option.
  return {
    filteredData,
    total: filteredData.length,
    groupedByKelas: groupsOf(filteredData, (row) => row.kelas_id)
      .map(([id, items]) => ({ id, items, name: items[0]!.Kelas?.nama_kelas ?? 'Kelas Tidak Diketahui' }))
      .sort((a, b) => byName(a.name, b.name)),
    kelasOptionsFromData: distinct(contracts.flatMap(({ Kelas }) => (Kelas ? [[Kelas.id, Kelas.nama_kelas]] : []))),
    guruOptionsFromData: distinct(contracts.flatMap(({ Guru }) => (Guru ? [[Guru.id, Guru.nama_guru]] : []))),
  }
}
