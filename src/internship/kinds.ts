/**
 * Lists the internship area's kinds of cached data, each with the update names tied to it, and
 * merges them into the cache module's Kinds type.
 */
export const kinds = {
  'deskripsi-tp': [],
  'hubin-settings': [],
  'hubin-stats': [],
  mitra: [],
  'absensi-pkl': ['absensi_pkl_update'],
  'penempatan-pkl': ['penempatan_pkl_update'],
  'hubin-lowongan': [],
  'hubin-lamaran': [],
  'hubin-tracer': [],
  'hubin-tefa': [],
  'bkk-dashboard': [],
  'ukk-hasil': [],
  'ukk-settings': [],
  'ukk-jadwal': [],
  'ukk-berita-acara': [],
  'ukk-rab': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    internship: typeof kinds
  }
}
