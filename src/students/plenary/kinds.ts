/**
 * Registers this folder's cache kind with the shared Kinds interface by declaration merging.
 */
export const kinds = { pleno: [] } as const

declare module '@/core/cache' {
  interface Kinds {
    plenary: typeof kinds
  }
}
