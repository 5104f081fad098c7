/*
 * The requests for the preset catalogues: programmes with their majors, and subjects. Lists are
 * read through getList, and changes go through apiRequest to the same paths, with the id appended
 * for an update or deletion.
 */
import { getList } from '@/core/lists'
import { apiRequest } from '@/core/request'

import type { MapelPreset, PresetJurusan, ProgramPreset } from './rules'

const programs = '/academic/jurusan/presets'
/**
 * Lies below the path of the programmes, so the two change together.
 */
const concentrations = `${programs}/jurusans`

export const jurusanPresetApi = {
  // A programme may come without its list of majors. It gets an empty one here, because the pages
  // take its length and go through it without asking.
  getJurusanPresets: async (): Promise<ProgramPreset[]> =>
    (await getList<ProgramPreset>(programs)).map((preset) => ({
      ...preset,
      jurusan_presets: preset.jurusan_presets ?? [],
    })),
  createJurusanPreset: (data: Partial<ProgramPreset>) => apiRequest('post', programs, { data }),
  updateJurusanPreset: (id: string, data: Partial<ProgramPreset>) => apiRequest('put', `${programs}/${id}`, { data }),
  deleteJurusanPreset: (id: string) => apiRequest('delete', `${programs}/${id}`),
  createPresetJurusan: (data: Partial<PresetJurusan>) => apiRequest('post', concentrations, { data }),
  updatePresetJurusan: (id: string, data: Partial<PresetJurusan>) =>
    apiRequest('put', `${concentrations}/${id}`, { data }),
  deletePresetJurusan: (id: string) => apiRequest('delete', `${concentrations}/${id}`),
}

const subjects = '/academic/mapel/presets'

export const mapelPresetApi = {
  getMapelPresets: () => getList<MapelPreset>(subjects),
  // The level travels as a parameter, not as part of the path.
  getMapelPresetsByJenjang: (jenjang: string) =>
    getList<MapelPreset>(`${subjects}/by-jenjang`, { params: { jenjang } }),
  createMapelPreset: (data: Partial<MapelPreset>) => apiRequest('post', subjects, { data }),
  updateMapelPreset: (id: string, data: Partial<MapelPreset>) => apiRequest('put', `${subjects}/${id}`, { data }),
  deleteMapelPreset: (id: string) => apiRequest('delete', `${subjects}/${id}`),
}
