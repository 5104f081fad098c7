export type Codes = 'notify.send.test.whatsapp' | 'whatsapp.manage.config'

declare module '@/core/auth' {
  interface Capabilities {
    communication: Codes
  }
}
