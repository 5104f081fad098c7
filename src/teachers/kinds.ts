/**
 * Names the cache kinds of this area and merges them into the cache module's `Kinds` type.
 */
export const kinds = {
  guru: ['guru_update'],
  'guru-mapel': ['guru_mapel_update'],
  'guru-docs': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    teachers: typeof kinds
  }
}
