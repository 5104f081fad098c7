/**
 * Lists the platform's kinds, where only `support-tickets` has an entry, and declares them to
 * `@/core/cache`.
 */
export const kinds = {
  tenants: [],
  backups: [],
  'backup-replication': [],
  'system-update': [],
  'support-tickets': ['support:message'],
  'tamsu-tunnels': [],
  'tamsu-domain': [],
  'tamsu-system': [],
  'tamsu-checks': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    platform: typeof kinds
  }
}
