/**
 * Lists the capability codes of internships and merges them into the `Capabilities` interface of
 * the core, so that the core's types know them without importing from here.
 */
export type Codes =
  | 'bkk.manage'
  | 'bkk.view'
  | 'hubin.absensi.view.history'
  | 'hubin.bkk.manage'
  | 'hubin.guidance.manage'
  | 'hubin.lamaran.manage'
  | 'hubin.logbook.manage'
  | 'hubin.manage'
  | 'hubin.mou.manage'
  | 'hubin.mou.view.list'
  | 'hubin.partners.manage'
  | 'hubin.pkl.manage'
  | 'hubin.pkl.view.list'
  | 'hubin.self.bkk'
  | 'hubin.self.logbook'
  | 'hubin.self.pkl'
  | 'hubin.self.tracer'
  | 'hubin.tefa.manage'
  | 'hubin.tracer.manage'
  | 'hubin.tracer.view'
  | 'hubin.view'

declare module '@/core/auth' {
  interface Capabilities {
    internship: Codes
  }
}
