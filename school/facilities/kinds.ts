/*
 * Adds the record shapes of the facilities area to the engine's `Kinds` map, keyed by the path
 * under which the store keeps them, so `records.get` and `records.find` know their rows.
 */
import type { DenahPlan } from '../../src/facilities/plan/records.ts'
import type {
  Asset,
  AssetCondition,
  AssetLoan,
  AssetRepair,
  CatalogItem,
  Category,
} from '../../src/facilities/rules.ts'
import type { Optional, Stored } from '../engine/rows.ts'

/**
 * Of an asset, `tersedia` is left out of the row, since the units left are worked out from loans
 * when needed. `rusak` may be missing, and readers take that as 0.
 */
declare module '../engine/kinds.ts' {
  interface Kinds {
    'sarpras/locations': Stored<Category, 'nama', Optional<{ kode_ruangan: string }>>
    'sarpras/categories': Stored<Category, 'nama'>
    'sarpras/catalog': Stored<CatalogItem, 'nama'>
    'sarpras/assets': Stored<Omit<Asset, 'rusak' | 'tersedia'>, 'nama' | 'kondisi' | 'jumlah', { rusak?: number }>
    /** A late loan is kept as `ACTIVE`: the day tells the rest. */
    'sarpras/loans': Stored<AssetLoan, 'status' | 'created_at', { asset_id: string; peminjam_id: string }>
    'sarpras/repairs': Stored<
      AssetRepair,
      'status' | 'tanggal_mulai',
      { asset_id: string; kondisi_sebelum: AssetCondition }
    >
    'sarpras/denah': Stored<DenahPlan, 'nama_denah' | 'tipe' | 'lantai' | 'elements'>
  }
}
