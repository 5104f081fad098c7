/**
 * Lists the permission codes of this area and merges them into the core `Capabilities` map under
 * the key `teachers`.
 */
export type Codes =
  | 'academic.teachers.create'
  | 'academic.teachers.delete'
  | 'academic.teachers.manage'
  | 'academic.teachers.update'
  | 'academic.teachers.view.list'
  | 'academic.teaching.manage'
  | 'academic.teaching.view'
  | 'documents.upload'
  | 'tu.staff.view.list'

declare module '@/core/auth' {
  interface Capabilities {
    teachers: Codes
  }
}
