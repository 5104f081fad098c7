/** What the application itself reads, whatever the domain. The domains' `kinds.ts` have the same form. */
export const kinds = {
  'my-tenant': ['tenant_update'],
  'system-config': [],
  notifications: [],
  'stored-file': [],
  'person-search': [],
} as const

declare module './cache' {
  interface Kinds {
    core: typeof kinds
  }
}
