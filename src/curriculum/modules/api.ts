/*
 * Exchanges a module's meetings, presets and pictures with the server. getBahanAjarReader
 * completes what it reads, putting empty lists for missing ones and whole meetings for partial
 * ones, so its callers need no such checks. A preset is returned as it came.
 */
import { getList } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest, Failure } from '@/core/request'
import { uploadLooseFile } from '@/core/uploads'
import type { PerangkatAjar, ReadingMaterialPreset } from '@/curriculum/rules'

import { completeMeeting, type ModuleMeeting, type ReaderContent } from './rules'

const path = '/kurikulum/bahan-ajar'

export type ReaderFilter = { fase?: string | null; tingkat?: number; mapel_nama?: string; mapel_id?: string | null }

/** The key is a document's id, a subject's, "auto" or "new". */
export async function getBahanAjarReader(key: string, filter: ReaderFilter): Promise<ReaderContent> {
  const read = apiRequest<Partial<ReaderContent> | null>('get', `${path}/reader/${key}`, { params: chosen(filter) })
  // Nothing is stored of a new module: it is written whatever the answer.
  const data = (await (key === 'new' ? read.catch(() => null) : read))?.data
  // The spread comes first so that the lists below replace missing or null ones. map also hands
  // completeMeeting the position, which numbers a meeting that has no number.
  return {
    ...data,
    konten: (data?.konten ?? []).map(completeMeeting),
    attached_files: data?.attached_files ?? [],
    shared_files: data?.shared_files ?? [],
    available_moduls: data?.available_moduls ?? [],
  }
}

export const saveBahanAjarReader = async (key: string, konten_json: ModuleMeeting[], metadata: object) =>
  (
    await apiRequest<{ id?: string } | null>('post', `${path}/reader/${key}`, {
      repeatable: key !== 'new', // that makes a document each time
      data: { konten_json, metadata },
    })
  ).data

/**
 * konten_json stays partial: unlike the reader, this does not run completeMeeting.
 */
export const getBahanAjarPreset = async (id: string) =>
  (await apiRequest<ReadingMaterialPreset & { konten_json?: Partial<ModuleMeeting>[] }>('get', `${path}/presets/${id}`))
    .data

export async function uploadBahanAjarImage(file: File) {
  // An upload that yields no URL counts as failed, so a caller gets a non-empty string or an
  // exception.
  const url = await uploadLooseFile(file)
  if (!url) throw new Failure('Gagal mendapatkan URL gambar hasil upload')
  return url
}

export const getBahanAjarPresets = (filter: { fase?: string } = {}) =>
  getList<ReadingMaterialPreset>(`${path}/presets`, { params: chosen(filter) })

/** Makes a ready-made module a teacher's own document. */
export const importBahanAjarPreset = async (id: string, data: { guru_id?: string; mapel_id: string }) =>
  (await apiRequest<PerangkatAjar>('post', `${path}/presets/${id}/import`, { data })).data
