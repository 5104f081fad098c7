export type Codes =
  | 'bkk.manage'
  | 'bkk.view'
  | 'hubin.bkk.manage'
  | 'hubin.guidance.manage'
  | 'hubin.absensi.view.history'
  | 'hubin.logbook.manage'
  | 'hubin.manage'
  | 'hubin.mou.manage'
  | 'hubin.partners.manage'
  | 'hubin.pkl.manage'
  | 'hubin.pkl.view.list'
  | 'hubin.self.logbook'
  | 'hubin.self.pkl'
  | 'hubin.tracer.manage'
  | 'hubin.view'

declare module '@/core/auth' {
  interface Capabilities {
    internship: Codes
  }
}
