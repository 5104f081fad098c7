/**
 * Adds the schedule area's two permission codes to the core Capabilities interface.
 */
export type Codes = 'academic.schedules.view.list' | 'academic.schedules.manage'

declare module '@/core/auth' {
  interface Capabilities {
    schedule: Codes
  }
}
