/**
 * Lists the office's kinds of cached data with the update names tied to each, and merges them into
 * the `Kinds` type of the core cache.
 */
export const kinds = {
  'surat-masuk': ['surat_masuk_update'],
  'surat-keluar': ['surat_keluar_update'],
  'surat-keterangan': [],
  'rapat-global': ['rapat_update'],
  /** The collective grade list and its cover letters. */
  correspondence: [],
  'correspondence-bast-ijazah': ['clearance_update'],
  'preview-bebas-administrasi': [],
  documents: [],
  'document-activities': [],
  'office-stats': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    office: typeof kinds
  }
}
