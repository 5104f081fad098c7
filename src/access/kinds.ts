/**
 * Lists this area's kinds of cached data and registers them in `Kinds`.
 */
export const kinds = {
  users: [],
  roles: [],
  permissions: [],
  menus: [],
  'activity-logs': [],
  'demo-profiles': [],
  registration: [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    access: typeof kinds
  }
}
