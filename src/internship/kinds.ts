export const kinds = {
  'deskripsi-tp': [],
  'hubin-settings': [],
  'hubin-stats': [],
  mitra: [],
  'absensi-pkl': ['absensi_pkl_update'],
  'penempatan-pkl': ['penempatan_pkl_update'],
} as const

declare module '@/core/cache' {
  interface Kinds {
    internship: typeof kinds
  }
}
