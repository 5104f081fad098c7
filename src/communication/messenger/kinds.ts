/** The floating messenger hears its events for every screen. */
export const kinds = { 'internal-communication': [] } as const

declare module '@/core/cache' {
  interface Kinds {
    messenger: typeof kinds
  }
}
