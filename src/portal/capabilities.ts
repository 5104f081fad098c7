/**
 * Declares the portal's capability code and merges it into the auth module's Capabilities.
 */
export type Codes = 'portal.manage'

declare module '@/core/auth' {
  interface Capabilities {
    portal: Codes
  }
}
