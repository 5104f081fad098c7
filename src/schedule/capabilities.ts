export type Codes = 'academic.schedules.view.list'

declare module '@/core/auth' {
  interface Capabilities {
    schedule: Codes
  }
}
