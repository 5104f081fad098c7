export type Codes = 'academic.students.manage' | 'academic.students.view.list'

declare module '@/core/auth' {
  interface Capabilities {
    students: Codes
  }
}
