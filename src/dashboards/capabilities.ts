/**
 * Names the dashboard view rights and merges them into the `Capabilities` interface of
 * `@/core/auth`.
 */
export type Codes =
  | 'dashboard.view.bkk'
  | 'dashboard.view.gerbang'
  | 'dashboard.view.hubin'
  | 'dashboard.view.kepsek'
  | 'dashboard.view.kesiswaan'
  | 'dashboard.view.kurikulum'
  | 'dashboard.view.petugas'
  | 'dashboard.view.walikelas'

declare module '@/core/auth' {
  interface Capabilities {
    dashboards: Codes
  }
}
