export type Codes =
  | 'rapor.manage'
  | `rapor.settings.${'view' | 'manage'}`
  | `academic.activities.grades.${'view' | 'update'}`

declare module '@/core/auth' {
  interface Capabilities {
    grades: Codes
  }
}
