export type Codes =
  | 'correspondence.inbox.manage'
  | 'correspondence.inbox.view'
  | 'correspondence.outbox.manage'
  | 'correspondence.outbox.sign'
  | 'correspondence.outbox.view'

declare module '@/core/auth' {
  interface Capabilities {
    office: Codes
  }
}
