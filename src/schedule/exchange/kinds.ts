/**
 * Names the one entry of this area's `kinds` and types it in the cache's `Kinds`.
 */
export const kinds = { 'jadwal-kontrak-kbm': ['jadwal_kontrak_kbm_update'] } as const

declare module '@/core/cache' {
  interface Kinds {
    scheduleExchange: typeof kinds
  }
}
