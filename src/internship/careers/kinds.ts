/**
 * Names kinds of cached data, each with an empty list, and merges them into the cache's `Kinds`.
 */
export const kinds = {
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
    careers: typeof kinds
  }
}
