/**
 * Lists the capability codes for students and merges them into the `Capabilities` interface of
 * `@/core/auth` under `students`.
 */
export type Codes =
  | 'academic.dapodik.view'
  | 'academic.homeroom.manage'
  | 'academic.transitions.manage'
  | 'academic.pleno.manage'
  | 'academic.pleno.view'
  | 'academic.students.create'
  | 'academic.students.delete'
  | 'academic.students.manage'
  | 'academic.students.update'
  | 'academic.students.view.list'

declare module '@/core/auth' {
  interface Capabilities {
    students: Codes
  }
}
