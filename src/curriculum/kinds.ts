/**
 * Lists the curriculum's cache kinds and merges their type into `Kinds` of `@/core/cache` under
 * `curriculum`.
 */
export const kinds = {
  'beban-guru': [],
  'kurikulum-struktur': [],
  'kurikulum-standards': [],
  supervisi: [],
  'evaluasi-kinerja-guru': [],
  atp: [],
  kosp: [],
  'atp-template': [],
  'perangkat-ajar': [],
  'perangkat-library': [],
  'bahan-ajar-preset': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    curriculum: typeof kinds
  }
}
