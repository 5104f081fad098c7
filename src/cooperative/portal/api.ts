/*
 * The requests for announcements and tickets, with their paths kept in one place. Query and write
 * hooks call these functions, and no component of the portal shown here needs to know an address.
 */
import { getList } from '@/core/lists'
import { getRecord } from '@/core/records'
import { apiRequest } from '@/core/request'

import type { CoopAnnouncement, CoopTicket, CoopTicketDetail, CoopTicketStatus } from './rules'

const board = '/cooperative/announcements'

export type AnnouncementValues = Pick<CoopAnnouncement, 'title' | 'content' | 'isImportant'>

export const announcementApi = {
  list: () => getList<CoopAnnouncement>(board),
  // Without an id, or with an empty one, a new announcement is posted; otherwise the existing one
  // is put.
  save: (id: string | undefined, data: AnnouncementValues) =>
    id ? apiRequest('put', `${board}/${id}`, { data }) : apiRequest('post', board, { data }),
  remove: ({ id }: { id: string }) => apiRequest('delete', `${board}/${id}`),
}

const tickets = '/cooperative/tickets'
/**
 * Encoded because the id can come straight from the address bar: "a/b" becomes "a%2Fb" and stays
 * one path segment.
 */
const one = (id: string) => `${tickets}/${encodeURIComponent(id)}`

export type TicketScope = 'own' | 'manage'

export const ticketApi = {
  // The scope only asks for a selection; the rows are not filtered here.
  list: (scope: TicketScope) => getList<CoopTicket>(tickets, { params: { scope } }),
  get: (id: string) => getRecord<CoopTicketDetail>(one(id)),
  raise: (data: Pick<CoopTicket, 'subject' | 'priority'> & { message: string }) =>
    apiRequest('post', tickets, { data }),
  reply: (id: string, reply: string) => apiRequest('post', `${one(id)}/reply`, { data: { reply } }),
  setStatus: (id: string, status: CoopTicketStatus) => apiRequest('put', `${one(id)}/status`, { data: { status } }),
}
