export type Codes = 'bpbk.manage' | 'bpbk.view' | 'kesiswaan.manage' | 'kesiswaan.view' | 'view_bpbk'

declare module '@/core/auth' {
  interface Capabilities {
    studentAffairs: Codes
  }
}
