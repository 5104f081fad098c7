/**
 * Ties the `rapat-sosialisasi` query keys to `sosialisasi_update` in the cache's types.
 */
export const kinds = {
  'rapat-sosialisasi': ['sosialisasi_update'],
} as const

declare module '@/core/cache' {
  interface Kinds {
    socialisation: typeof kinds
  }
}
