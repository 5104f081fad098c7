/**
 * Lists the portal's cache kinds and merges them into the cache's Kinds.
 */
export const kinds = { portal: [], 'portal-articles': [], 'portal-schools': [], 'registration-preset': [] } as const

declare module '@/core/cache' {
  interface Kinds {
    portal: typeof kinds
  }
}
