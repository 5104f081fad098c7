/*
 * Lists the ready-made teaching modules and adopts one of them for a subject, both under the same
 * base path. The list comes through `getList`, while the import unwraps `data` from the answer
 * itself.
 */
import { getList } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { PerangkatAjar, ReadingMaterialPreset } from './rules'

const presets = '/kurikulum/bahan-ajar/presets'

export const getBahanAjarPresets = (filter: { fase?: string } = {}) =>
  getList<ReadingMaterialPreset>(presets, { params: chosen(filter) })

/** Makes a ready-made module a teacher's own document. */
export const importBahanAjarPreset = async (id: string, data: { guru_id?: string; mapel_id: string }) =>
  (await apiRequest<PerangkatAjar>('post', `${presets}/${id}/import`, { data })).data
