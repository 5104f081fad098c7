/**
 * Declares the time-off query key and adds it to the cache's known kinds.
 */
export const kinds = { 'guru-time-off': [] } as const

declare module '@/core/cache' {
  interface Kinds {
    scheduleActivities: typeof kinds
  }
}
