/**
 * Lists the first parts of this folder's own query keys and adds them to the cache's `Kinds` type.
 */
export const kinds = {
  'kejadian-khusus': [],
  'teacher-locator': [],
  'rekap-kbm': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    monitoring: typeof kinds
  }
}
