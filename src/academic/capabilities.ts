/**
 * Names the permission codes of the academic area and merges them into the `Capabilities`
 * interface of `@/core/auth` under the key `academic`. It holds types alone, so nothing of it
 * exists at run time.
 */
export type Codes =
  | 'academic.classes.create'
  | 'academic.classes.update'
  | 'academic.dapodik.view'
  | 'academic.semesters.create'
  | 'academic.semesters.set.active'
  | 'academic.semesters.update'
  | 'academic.semesters.view.list'
  | 'academic.structures.create'
  | 'academic.structures.update'
  | 'academic.structures.view.list'
  | 'academic.structures.view.tree'
  | 'academic.subjects.create'
  | 'academic.subjects.delete'
  | 'academic.subjects.manage'
  | 'academic.subjects.update'
  | 'academic.subjects.view.list'
  | 'academic.years.create'
  | 'academic.years.view.list'

declare module '@/core/auth' {
  interface Capabilities {
    academic: Codes
  }
}
