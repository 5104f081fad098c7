/*
 * Holds the categories, data shapes and display rules that the document screens and API calls
 * share. Option lists are constant arrays from which the matching types are derived, so adding an
 * option widens its type too. The functions are pure and fall back to a usable value on unknown
 * input instead of throwing.
 */
import type { Capability } from '@/core/auth'

export const DOCUMENT_CATEGORY_OPTIONS = [
  { value: 'ALL', label: 'Semua Dokumen' },
  { value: 'ADMINISTRATIVE', label: 'Administrasi' },
  { value: 'LEGAL', label: 'Legal' },
  { value: 'MANUAL', label: 'Manual' },
  { value: 'OTHER', label: 'Lainnya' },
] as const

export type DocumentCategory = (typeof DOCUMENT_CATEGORY_OPTIONS)[number]['value']

/**
 * Leaves out ALL, which is a filter choice and not a category that a document is stored under.
 */
export const STORED_CATEGORIES = ['ADMINISTRATIVE', 'LEGAL', 'MANUAL', 'OTHER'] as const

/**
 * The satisfies check rejects a value that is not a known capability, yet keeps the exact keys for
 * lookups.
 */
export const DOCUMENT_CATEGORY_VIEW_CAPABILITIES = {
  ADMINISTRATIVE: 'documents.view_administrative_documents',
  BILLING: 'documents.view_billing_documents',
  LEGAL: 'documents.view_legal_documents',
  MANUAL: 'documents.view_manual_documents',
  OTHER: 'documents.view_other_documents',
} satisfies Record<string, Capability>

/**
 * A code without an option is shown as it stands: LEGAL gives Legal, BILLING gives BILLING.
 */
export const categoryLabel = (code: string) =>
  DOCUMENT_CATEGORY_OPTIONS.find(({ value }) => value === code)?.label ?? code

/**
 * Keys must be upper case with underscores, because the lookup brings its input to that form
 * first.
 */
const aliases = new Map<string, DocumentCategory>([
  ...STORED_CATEGORIES.map((code) => [code, code] as const),
  ['ADMIN', 'ADMINISTRATIVE'],
  ['ADMINISTRASI', 'ADMINISTRATIVE'],
  ['COMPANY', 'ADMINISTRATIVE'],
  ['LEGAL_DOCUMENT', 'LEGAL'],
  ['MANUALS', 'MANUAL'],
  ['LAINNYA', 'OTHER'],
])

/** The filter that a text from outside a form stands for. */
export function normalizeDocumentCategory(value?: string | null): DocumentCategory {
  const code = (value ?? '').trim().toUpperCase()
  // For example " legal-document " becomes LEGAL_DOCUMENT and then LEGAL. Null, blank and unknown
  // texts end as ALL.
  return aliases.get(code.replace(/[\s-]+/g, '_')) ?? 'ALL'
}

type StoredFile = { id: string; file_original_name: string; size_bytes?: number | null; created_at: string }

export type OfficialDocument = StoredFile & {
  title: string
  category: string
  description?: string | null
  current_version?: number | null
}

export type DocumentVersion = StoredFile & { version: number }
export type DocumentSignedLink = { download_url: string; expires_at: string }
export type DocumentMetadata = { title: string; category: string; description?: string }
export type DocumentFilter = { page?: number; limit?: number; category?: string; search?: string; is_active: boolean }

export type MouFields = Partial<
  Record<'title' | 'nomor' | 'tanggal' | 'pihak_kedua_nama' | 'pihak_kedua_alamat' | 'description', string>
>

/**
 * The || also turns 0 into 1, as it does null and undefined.
 */
export const versionOf = ({ current_version }: OfficialDocument) => current_version || 1

export function formatDocumentSize(bytes: number | null | undefined) {
  // Rejects null, NaN, infinite and negative sizes. Zero passes and reads "0 B".
  if (typeof bytes !== 'number' || !Number.isFinite(bytes) || bytes < 0) return '-'
  if (bytes < 1024) return `${bytes} B`
  const units = ['KB', 'MB', 'GB', 'TB']
  let size = bytes / 1024
  // The first unit left in the list is the one that fits size, so both change together. The last
  // unit is never removed: anything beyond TB stays in TB.
  while (size >= 1024 && units.length > 1) {
    size /= 1024
    units.shift()
  }
  // One decimal below 10, none from there on: 1536 bytes give "1.5 KB", and 10485760 pass through
  // 10240 KB to "10 MB".
  return `${size >= 10 ? Math.round(size) : Math.round(size * 10) / 10} ${units[0]}`
}

export const DOCUMENT_ACTION_OPTIONS = [
  { value: 'ALL', label: 'Semua Aksi', variant: 'secondary' },
  { value: 'UPLOAD', label: 'Upload', variant: 'success' },
  { value: 'DOWNLOAD', label: 'Download', variant: 'info' },
  { value: 'DELETE', label: 'Delete', variant: 'destructive' },
] as const

export type DocumentActivityAction = (typeof DOCUMENT_ACTION_OPTIONS)[number]['value']

const actionOption = (code: string) => DOCUMENT_ACTION_OPTIONS.find(({ value }) => value === code)
export const getDocumentActionLabel = (code: string) => actionOption(code)?.label ?? code
/**
 * An action without an option gets the neutral badge that ALL has.
 */
export const getDocumentActionBadgeVariant = (code: string) => actionOption(code)?.variant ?? 'secondary'

export type DocumentActivity = {
  id?: string
  created_at: string
  action: string
  Document?: { title: string; category: string } | null
  ActorUser?: { full_name: string; email: string } | null
  actor_tenant_id?: string | null
}

export type ActivityFilter = { page?: number; limit?: number } & Partial<
  Record<'tenant_id' | 'document_id' | 'actor_user_id' | 'action' | 'date_from' | 'date_to', string>
>
