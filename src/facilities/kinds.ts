export const kinds = {
  ruangan: [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    facilities: typeof kinds
  }
}
