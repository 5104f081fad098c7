export const kinds = {
  'jadwal-ujian': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    exams: typeof kinds
  }
}
