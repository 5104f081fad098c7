/**
 * Lists the permission codes of attendance and merges them into `Capabilities` of `@/core/auth`
 * under the key `attendance`.
 */
export type Codes =
  | 'attendance.gate.scan'
  | 'attendance.gate.tap.entry'
  | 'attendance.guests.view'
  | 'attendance.reports.view'
  | 'attendance.scan'
  | 'attendance.schedules.view.list'
  | 'attendance.sessions.create'
  | 'attendance.sessions.update.attendance'
  | 'attendance.sessions.view.list'

declare module '@/core/auth' {
  interface Capabilities {
    attendance: Codes
  }
}
