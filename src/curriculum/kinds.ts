export const kinds = {
  'beban-guru': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    curriculum: typeof kinds
  }
}
