/**
 * Adds the curriculum's permission codes to the `Capabilities` that `@/core/auth` declares.
 */
export type Codes = 'curriculum.manage' | 'curriculum.view'

declare module '@/core/auth' {
  interface Capabilities {
    curriculum: Codes
  }
}
