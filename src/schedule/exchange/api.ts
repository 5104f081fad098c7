/*
 * Holds the requests for the timetable importer and for the teaching contracts. An import takes
 * two calls: `analyzeAscTimetable` uploads the file, and parts of its result, `filename` and
 * `xml_content`, go back with the user's mappings in `executeAscTimetableImport`.
 */
import { getList } from '@/core/lists'
import { chosen } from '@/core/records'
import { apiRequest, Failure } from '@/core/request'
import type { Period } from '@/schedule/builder/rules'

import type { KontrakFilter, KontrakKbm, KontrakSummary } from './contracts'
import type { AscAnalysisResult, AscEntityMapping } from './mappings'

const importer = '/academic/asc-importer'
const contracts = '/academic/jadwal-kontrak-kbm'

export async function analyzeAscTimetable(file: File, tahun_pelajaran_id?: string, semester_id?: string) {
  const params = chosen({ tahun_pelajaran_id, semester_id })
  const form = new FormData()
  form.append('file', file)
  // The ids travel twice, as form fields and as query parameters, both from the same `params`.
  for (const [field, id] of Object.entries(params)) form.append(field, String(id))
  const { data, message } = await apiRequest<AscAnalysisResult | null>('post', `${importer}/analyze`, {
    repeatable: true,
    data: form,
    params,
  })
  // An answer without data counts as a failure, so callers get a result or an exception, not null.
  if (!data) throw new Failure(message || 'Gagal menganalisis file XML')
  return data
}

/**
 * Here the mappings are lists, while `AscMappings` is keyed by `asc_id`; the caller has to convert
 * them.
 */
type AscImport = Period &
  Pick<AscAnalysisResult, 'filename' | 'xml_content'> &
  Record<`${'teacher' | 'class' | 'subject'}_mappings`, AscEntityMapping[]>

export type AscReport = Record<string, unknown>

export async function executeAscTimetableImport(body: AscImport) {
  // `lesson_mappings` stands after the spread, so it is sent empty whatever the body holds.
  const options = { data: { ...body, lesson_mappings: [] }, timeout: 180_000 }
  const { data } = await apiRequest<{ summary?: AscReport } | null>('post', `${importer}/execute`, options)
  // Without a `summary` the data itself is the report, and without data an empty object is.
  return data?.summary ?? ((data ?? {}) as AscReport)
}

export const getJadwalKontrakKbm = (filter: KontrakFilter = {}) =>
  getList<KontrakKbm>(contracts, { params: chosen(filter) })

export const getJadwalKontrakKbmSummary = async (period: Partial<Period> = {}) =>
  (await apiRequest<KontrakSummary | null>('get', `${contracts}/summary`, { params: chosen(period) })).data ?? {}

/**
 * Encoding keeps an id with a slash in it within one path segment.
 */
export const deleteJadwalKontrakKbm = (id: string) => apiRequest('delete', `${contracts}/${encodeURIComponent(id)}`)
