/**
 * Names the permission codes of this area and adds them to the `Capabilities` interface under
 * `facilities`, by declaration merging.
 */
export type Codes =
  | 'sarpras.inventory.manage'
  | 'sarpras.inventory.view.list'
  | 'sarpras.loans.manage'
  | 'sarpras.loans.view.list'
  | 'sarpras.manage'
  | 'sarpras.repairs.manage'
  | 'sarpras.repairs.report'
  | 'sarpras.view'

declare module '@/core/auth' {
  interface Capabilities {
    facilities: Codes
  }
}
