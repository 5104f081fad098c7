export const kinds = {
  'action-hub': [],
  'kepegawaian-stats': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    dashboards: typeof kinds
  }
}
