/**
 * Lists the desk's data kinds and merges their type into the cache's.
 */
export const kinds = {
  'buku-tamu': ['buku_tamu_update'],
  'satpam-dashboard-stats': [],
  'attendance-device': ['devices_update'],
  'face-template': ['wajah_update'],
} as const

declare module '@/core/cache' {
  interface Kinds {
    securityPost: typeof kinds
  }
}
