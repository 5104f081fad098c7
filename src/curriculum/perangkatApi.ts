/*
 * Sends and reads teaching documents and the library templates kept beside them, all below one
 * path. Lists and single documents are put into one shape before callers see them, and uploads are
 * turned into form data. Downloads are looked through for a refusal before the file is handed on.
 */
import { getList } from '@/core/lists'
import { chosen, getRecord } from '@/core/records'
import { apiRequest, downloadFile, Failure } from '@/core/request'

import type { PerangkatAjar } from './rules'

const path = '/kurikulum/perangkat'
const library = `${path}/library`

type Query = Parameters<typeof chosen>[0]
type OnProgress = (percent: number) => void

/**
 * Both the type of an upload and the loop that fills the form come from this list, so a field
 * added here reaches both.
 */
const uploadFields = ['file', 'guru_id', 'mapel_id', 'tahun_pelajaran_id', 'semester_id', 'judul', 'jenis'] as const

export type PerangkatUpload = { file?: File; onProgress?: OnProgress } & Partial<
  Record<Exclude<(typeof uploadFields)[number], 'file'>, string>
>
export type PerangkatDownload = { blob: Blob; filename: string }
export type PerangkatReview = { status: 'APPROVED' | 'REJECTED'; catatan_reviewer?: string }

type Rollover = {
  source_tahun_pelajaran_id: string
  target_tahun_pelajaran_id: string
  guru_id?: string
  mode: 'skip_existing' | 'overwrite'
}
type Draft = { jenis: string; mapel_name: string; kelas: string; topik: string; alokasi_waktu: string }

function uploadPerangkatAjar(upload: FormData | PerangkatUpload, onProgress?: OnProgress) {
  // The default takes the callback given as second argument. It serves ready form data, and also a
  // plain upload that has no `onProgress` of its own.
  const send = (data: FormData, onUploadProgress = onProgress) =>
    apiRequest<PerangkatAjar>('post', path, { data, onUploadProgress })
  if (upload instanceof FormData) return send(upload)
  const form = new FormData()
  // Missing and empty values are left out of the form altogether, so the server doesn't receive
  // them as empty strings.
  for (const field of uploadFields) if (upload[field]) form.append(field, upload[field])
  return send(form, upload.onProgress)
}

/** A refusal may come under status 200, as JSON in place of the file. */
async function refusalIn(blob: Blob) {
  try {
    const { message, error }: { message?: string; error?: string } = JSON.parse(await blob.text())
    // `message` goes before `error`. JSON with neither gives undefined, which counts as no
    // refusal.
    return message || error
  } catch {
    // Text that isn't JSON is a real file, not a refusal, so the failure to parse is swallowed.
    return undefined
  }
}

async function downloadPerangkatAjarFile(id: string): Promise<PerangkatDownload> {
  const { blob, name = 'document.pdf' } = await downloadFile(`${path}/${id}/download`)
  // Only a blob whose type mentions json or text is read. A PDF passes unread; JSON like
  // {"message":"Ditolak"} ends as a `Failure` with "Ditolak"; a plain text file fails to parse and
  // is returned as it is.
  const refusal = /json|text/.test(blob.type) && (await refusalIn(blob))
  if (refusal) throw new Failure(refusal)
  return { blob, filename: name }
}

/**
 * Exported below under two names, which are the same function.
 */
const saveEditorPerangkat = (data: Partial<PerangkatAjar> & { perangkat_id?: string }) =>
  apiRequest<PerangkatAjar>('post', `${path}/save-editor`, { data })

/** Subject and teacher may be named only within their own records. */
const clean = (raw: PerangkatAjar): PerangkatAjar => ({
  ...raw,
  mapel_id: raw.mapel_id ?? raw.Mapel?.id,
  guru_id: raw.guru_id ?? raw.Guru?.id,
})

/** The part of `kurikulumApi` that concerns teaching documents. */
export const perangkatApi = {
  getPerangkatAjar: (query: Query = {}) => getList(path, { params: chosen(query), clean }),
  // Goes through `clean` as the list does, so callers can rely on `mapel_id` and `guru_id`
  // wherever the nested record had them.
  getPerangkatById: async (id: string) => clean(await getRecord<PerangkatAjar>(`${path}/${id}`)),
  uploadPerangkatAjar,
  updatePerangkatAjar: (id: string, data: object, onUploadProgress?: OnProgress) =>
    apiRequest<PerangkatAjar>('patch', `${path}/${id}`, { data, onUploadProgress }),
  reviewPerangkatAjar: (id: string, data: PerangkatReview) =>
    apiRequest('post', `${path}/${id}/review`, { repeatable: true, data }),
  saveEditorPerangkat,
  savePerangkatAjarEditor: saveEditorPerangkat,
  deletePerangkatAjar: (id: string) => apiRequest('delete', `${path}/${id}`),
  bulkDeletePerangkatAjar: (ids: string[]) => apiRequest('post', `${path}/bulk-delete`, { data: { ids } }),
  rolloverPerangkatAjar: (data: Rollover) => apiRequest('post', `${path}/rollover`, { data }),
  downloadPerangkatAjarFile,
  generatePerangkatAjarAI: (data: Draft) =>
    apiRequest<{ content?: string } | null>('post', `${path}/generate-ai`, {
      repeatable: true,
      data,
      timeout: 180_000,
    }),

  // Templates skip `clean`, and the caller names their type.
  getLibraryTemplates: <Template>(query: Query = {}) => getList<Template>(library, { params: chosen(query) }),
  claimLibraryTemplate: (data: { library_id: string } & Query) => apiRequest('post', `${path}/claim`, { data }),
  createLibraryTemplate: (data: object) => apiRequest('post', library, { data }),
  updateLibraryTemplate: (id: string, data: object) => apiRequest('put', `${library}/${id}`, { data }),
  deleteLibraryTemplate: (id: string) => apiRequest('delete', `${library}/${id}`),
}
