export const kinds = {
  'jadwal-kbm': ['jadwal_kbm_update'],
  'jadwal-kegiatan': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    schedule: typeof kinds
  }
}
