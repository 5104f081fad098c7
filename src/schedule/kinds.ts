/**
 * Lists strings for each kind of schedule data and merges their type into the cache module's
 * Kinds.
 */
export const kinds = {
  'jadwal-kbm': ['jadwal:updated', 'jadwal_kbm_update', 'kurikulum:jadwal_updated'],
  'jadwal-kegiatan': ['jadwal_kegiatan_update'],
  'periode-kbm': ['periode_kbm_update'],
  'pembina-upacara': [],
  'pembina-upacara-wa': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    schedule: typeof kinds
  }
}
