/**
 * Lists the kinds of print cache and merges their type into the cache module's Kinds.
 */
export const kinds = {
  'print-logo': [],
  'print-centre': [],
  'prep-checklist': [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    print: typeof kinds
  }
}
