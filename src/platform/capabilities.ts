/**
 * Adds the platform's one capability code to `Capabilities` in `@/core/auth`.
 */
export type Codes = 'core.sekolah.view.profile'

declare module '@/core/auth' {
  interface Capabilities {
    platform: Codes
  }
}
