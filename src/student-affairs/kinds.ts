export const kinds = {
  bpbk: [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    studentAffairs: typeof kinds
  }
}
