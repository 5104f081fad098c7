/**
 * Lists two cache kinds and merges their type into the cache module's `Kinds` interface.
 */
export const kinds = { 'dapodik-config': [], 'dapodik-staging-meta': [] } as const

declare module '@/core/cache' {
  interface Kinds {
    national: typeof kinds
  }
}
