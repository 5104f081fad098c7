/**
 * Adds the communication codes to the `Capabilities` interface by declaration merging.
 */
export type Codes = 'communication.broadcast.send' | 'notify.send.test.whatsapp' | 'whatsapp.manage.config'

declare module '@/core/auth' {
  interface Capabilities {
    communication: Codes
  }
}
