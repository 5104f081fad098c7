/*
 * Builds a placement from an id alone; whatever `more` holds replaces these defaults.
 */
import type { Penempatan } from './rules'

export const placement = (id: string, more: Partial<Penempatan> = {}): Penempatan => ({
  id,
  siswa_id: `siswa-${id}`,
  mitra_id: 'mitra',
  status: 'AKTIF',
  Siswa: { nama_siswa: id },
  kunjungan_json: [],
  AbsensiPkl: [],
  ...more,
})
