/**
 * Lists this module's cache key names and adds them to the cache's type.
 */
export const kinds = {
  'tenant-access-info': [],
  'active-users': [],
  'push-subscriptions': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    shell: typeof kinds
  }
}
