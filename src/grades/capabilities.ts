/**
 * Names the capability codes for grades and merges them into the app's Capabilities interface.
 */
export type Codes =
  | 'rapor.manage'
  | 'academic.manage.academic'
  | 'core.sekolah.update.profile'
  | `rapor.settings.${'view' | 'manage'}`
  | `academic.activities.grades.${'view' | 'update'}`

declare module '@/core/auth' {
  interface Capabilities {
    grades: Codes
  }
}
