// Homeroom teachers and class officers hold posts: they are of the kind `struktur`.
export const kinds = {
  'walas-dashboard': [],
  'walas-jurnal': ['jurnal_update'],
  'walas-ews': [],
  'sk-arsip': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    homeroom: typeof kinds
  }
}
