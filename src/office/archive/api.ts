/*
 * Makes the HTTP calls for documents, their versions, their activity log and generated agreements.
 * Paths build on one base, and both kinds of upload share a multipart helper. Downloads go in two
 * steps: an API call fetches a token, which is then placed in a public download address. Errors
 * are left to the callers.
 */
import { getApiBaseUrl } from '@/core/client'
import { getList, getPage } from '@/core/lists'
import { chosen, quietly } from '@/core/records'
import { apiRequest, Failure } from '@/core/request'

import type {
  ActivityFilter,
  DocumentActivity,
  DocumentFilter,
  DocumentMetadata,
  DocumentSignedLink,
  DocumentVersion,
  MouFields,
  OfficialDocument,
} from './rules'

const path = '/documents'
/**
 * Encoding keeps an id within one path segment: a/b becomes a%2Fb rather than two segments.
 */
const one = (id: string) => `${path}/${encodeURIComponent(id)}`

type Upload = { file: File; onProgress?: (percent: number) => void }

function upload(address: string, fields: Record<string, string | File | undefined>, onProgress: Upload['onProgress']) {
  const data = new FormData()
  // FormData would turn undefined into the text "undefined", so absent fields are skipped. An
  // empty string is still sent, which lets a blank description through.
  for (const [name, value] of Object.entries(fields)) if (value !== undefined) data.append(name, value)
  return apiRequest<OfficialDocument>('post', address, { ...quietly, data, onUploadProgress: onProgress })
}

export const listDocuments = (filter: DocumentFilter) =>
  getPage<OfficialDocument>(path, { ...quietly, params: chosen(filter) })

export const listDocumentActivities = (filter: ActivityFilter) =>
  getPage<DocumentActivity>(`${path}/activities`, { ...quietly, params: chosen(filter) })

export const uploadDocument = ({ title, category, description, file, onProgress }: DocumentMetadata & Upload) =>
  upload(path, { title, category, description, file }, onProgress)

export const updateDocumentMetadata = (id: string, data: Partial<DocumentMetadata>) =>
  apiRequest('patch', one(id), { ...quietly, data })

export const softDeleteDocument = (id: string) => apiRequest('delete', one(id), quietly)

/** An address that downloads the file without any credentials, for as long as the server lets it live. */
export async function createDocumentSignedUrl(
  id: string,
  { version }: { version?: number } = {},
): Promise<DocumentSignedLink> {
  type Link = { token?: string | null; expires_at?: string | null } | null
  // The type test sends any number, even 0, while a missing version leaves the parameter out
  // altogether.
  const params = typeof version === 'number' ? { version } : {}
  const { data, message } = await apiRequest<Link>('get', `${one(id)}/signed-url`, { ...quietly, params })
  // A token of mere spaces is trimmed to nothing and counts as missing.
  const token = data?.token?.trim()
  // The server's own message is preferred over the fixed one. Below, slashes at the end of the
  // base are cut, so that /api// and the path join with a single slash.
  if (!token) throw new Failure(message || 'Signed URL token tidak tersedia')
  return {
    download_url: `${getApiBaseUrl().replace(/\/+$/, '')}${path}/public/${encodeURIComponent(token)}/download`,
    expires_at: data?.expires_at?.trim() ?? '',
  }
}

export const listDocumentVersions = (id: string) => getList<DocumentVersion>(`${one(id)}/versions`, quietly)

export const uploadDocumentVersion = ({ id, file, onProgress }: { id: string } & Upload) =>
  upload(`${one(id)}/versions`, { file }, onProgress)

/** The server writes the agreement as a PDF and keeps it among the documents. */
export const generateMouDocument = (data: MouFields) =>
  apiRequest<OfficialDocument>('post', `${path}/mou`, { ...quietly, data })
