/*
 * Adds announcements and tickets to the store's kinds; a stored ticket holds memberId in place of
 * the member.
 */
import type { CoopAnnouncement, CoopTicket, CoopTicketMessage } from '../../../src/cooperative/portal/rules.ts'

declare module '../../engine/kinds.ts' {
  interface Kinds {
    'cooperative/announcements': CoopAnnouncement
    'cooperative/tickets': Omit<CoopTicket, 'member'> & { memberId: string; messages: CoopTicketMessage[] }
  }
}
