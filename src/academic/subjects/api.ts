/*
 * Describes the server calls for subjects: the common record calls, an Excel import and the
 * takeover of presets, all under one path.
 */
import { fill, recordApi, type Raw } from '@/core/records'
import { apiRequest, uploadFileWithSocket } from '@/core/request'

import type { Mapel, MapelFilter } from './rules'

type RawMapel = Raw<Mapel> & { nama?: string; kode?: string; kelompok_mapel?: string }

/**
 * Accepts two spellings of three fields. `||` also passes over an empty text: an empty
 * `nama_mapel` with `nama` 'Fisika' gives 'Fisika', where `??` would keep the empty one.
 */
const clean = (raw: RawMapel) =>
  fill<Mapel>(
    {
      ...raw,
      nama_mapel: raw.nama_mapel || raw.nama,
      kode_mapel: raw.kode_mapel || raw.kode,
      kelompok: raw.kelompok || raw.kelompok_mapel,
    },
    { nama_mapel: '', kode_mapel: '', tingkat: null, kelompok: '', jp_per_minggu: null },
  )

const path = '/academic/mapel'

export const mapelApi = {
  ...recordApi<Mapel, MapelFilter>(path, { clean, wholeLimit: 500 }),
  importMapelFromExcel: (file: File, onProgress?: (percent: number) => void) =>
    uploadFileWithSocket<object>(`${path}/import`, file, onProgress),
  /** Creates the school's subjects from the platform's. */
  initializeMapelPreset: (selectedPresetIds: string[]) =>
    apiRequest('post', `${path}/initialize-preset`, { data: { selectedPresetIds } }),
}
