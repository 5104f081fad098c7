/**
 * Names the facilities' kinds of cached data and merges them into the cache's `Kinds` interface,
 * so that the type there follows this object.
 */
export const kinds = {
  ruangan: [],
  'sarpras-assets': [],
  'sarpras-catalog': [],
  'sarpras-categories': [],
  'sarpras-loans': [],
  'sarpras-repairs': [],
  spasial: [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    facilities: typeof kinds
  }
}
