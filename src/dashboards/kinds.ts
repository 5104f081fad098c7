/**
 * Registers the dashboards' kinds of data with the cache's `Kinds` type by declaration merging.
 */
export const kinds = {
  'action-hub': [],
  'kaprog-stats': [],
  'dashboard-overview': [],
  'daily-briefing': [],
  'daily-briefing-target': [],
  'kepegawaian-stats': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    dashboards: typeof kinds
  }
}
