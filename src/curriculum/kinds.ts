export const kinds = {
  'beban-guru': [],
  'kurikulum-struktur': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    curriculum: typeof kinds
  }
}
