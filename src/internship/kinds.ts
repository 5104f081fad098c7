export const kinds = {
  mitra: [],
  'penempatan-pkl': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    internship: typeof kinds
  }
}
