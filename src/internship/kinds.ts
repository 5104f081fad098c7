export const kinds = {
  'deskripsi-tp': [],
  'hubin-settings': [],
  'hubin-stats': [],
  mitra: [],
  'penempatan-pkl': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    internship: typeof kinds
  }
}
