export type Codes = 'rapor.manage'

declare module '@/core/auth' {
  interface Capabilities {
    grades: Codes
  }
}
