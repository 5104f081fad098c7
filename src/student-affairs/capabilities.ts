/**
 * Names the permission codes of student affairs and merges them into the Capabilities interface of
 * the auth module, under studentAffairs.
 */
export type Codes =
  | 'affairs.permits.manage'
  | 'affairs.permits.refer'
  | 'affairs.permits.verify'
  | 'affairs.violations.report'
  | 'affairs.violations.view.list'
  | 'bk.cases.manage'
  | 'bk.cases.view.list'
  | 'bk.recyclebin.restore'
  | 'bpbk.manage'
  | 'bpbk.view'
  | 'kesiswaan.manage'
  | 'kesiswaan.view'
  | 'view_bpbk'

declare module '@/core/auth' {
  interface Capabilities {
    studentAffairs: Codes
  }
}
