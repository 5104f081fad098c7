/**
 * Merges this module's one capability code into the shared `Capabilities` interface.
 */
export type Codes = 'attendance.reports.view'

declare module '@/core/auth' {
  interface Capabilities {
    attendanceRecords: Codes
  }
}
