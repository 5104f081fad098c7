export const kinds = {
  'beban-guru': [],
  'kurikulum-struktur': [],
  'perangkat-ajar': [],
  'bahan-ajar-preset': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    curriculum: typeof kinds
  }
}
