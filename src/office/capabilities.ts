/**
 * Lists the office capability codes and adds them to the auth module's Capabilities interface by
 * declaration merging, so that the shared module need not import anything from here.
 */
export type Codes =
  | 'correspondence.inbox.manage'
  | 'correspondence.inbox.view'
  | 'correspondence.outbox.manage'
  | 'correspondence.outbox.sign'
  | 'correspondence.outbox.view'
  | 'documents.audit'
  | 'documents.delete'
  | 'documents.view_administrative_documents'
  | 'documents.view_billing_documents'
  | 'documents.view_legal_documents'
  | 'documents.view_manual_documents'
  | 'documents.view_other_documents'
  | 'tu.finance.invoices.view.list'
  | 'tu.finance.payments.view.history'

declare module '@/core/auth' {
  interface Capabilities {
    office: Codes
  }
}
