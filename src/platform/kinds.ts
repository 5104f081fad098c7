export const kinds = {
  tenants: [],
} as const

declare module '@/core/cache' {
  interface Kinds {
    platform: typeof kinds
  }
}
