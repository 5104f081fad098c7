import { getList } from '@/core/lists'
import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { recall, remember } from '@/core/storage'
import { getCurrentMonth } from '@/core/time'

import { normalizeTicket, sampleTicket, type RawTicket, type SupportTicket, type TicketForm } from './rules'

const path = '/support/tickets'
const HISTORY = 'kelvora_support_tickets_history'
const schoolId = () => useAuthStore.getState().user?.tenant_id

/** The tickets opened on this device, in whichever school. */
function readHistory() {
  const tickets = recall(HISTORY)
  return Array.isArray(tickets) ? (tickets as RawTicket[]).map(normalizeTicket) : undefined
}

/** Where it cannot be kept, the server has it, or the page says that it has not. */
function note(ticket: SupportTicket, earlierId: string) {
  const others = (readHistory() ?? []).filter(({ id }) => id !== ticket.id && id !== earlierId)
  remember(HISTORY, [ticket, ...others])
}

/** The server's tickets, after those that have not reached it. Where it gives none, the device's history stands in. */
async function getTickets() {
  const filed = await getList(path, { clean: normalizeTicket }).catch(() => undefined)
  const history = readHistory()
  const own = history?.filter(({ tenantId }) => tenantId === schoolId()) ?? []
  const unsent = own.filter(({ local }) => local === 'unsent')
  const hasHistory = own.length > 0 || history?.length === 0
  const standIn = hasHistory || schoolId() === 'system' ? own : [sampleTicket()]
  return { tickets: filed?.length ? [...unsent, ...filed] : standIn, isUnread: !filed }
}

/** A ticket that does not reach the server is kept on this device, marked as unsent. */
async function sendTicket(draft: SupportTicket) {
  const { kategori, prioritas, judul, pesan } = draft
  const filed = await apiRequest<RawTicket | null>('post', path, { data: { kategori, prioritas, judul, pesan } }).catch(
    () => undefined,
  )
  const ticket = normalizeTicket({
    ...draft,
    ...filed?.data,
    tenantId: schoolId(),
    local: filed ? undefined : 'unsent',
  })
  note(ticket, draft.id)
  return ticket
}

export const supportHelpdeskApi = {
  getTickets,
  sendTicket,
  createTicket(form: TicketForm) {
    const nomorTiket = `TCK-${getCurrentMonth().replace('-', '')}-${100 + Math.floor(Math.random() * 900)}`
    return sendTicket(normalizeTicket({ ...form, nomorTiket }))
  },
  /** Whether the message was delivered. */
  replyTicket: (id: string, message: string) =>
    apiRequest('post', `${path}/${encodeURIComponent(id)}/messages`, {
      event: true,
      data: { message },
      bare: true,
    }).then(
      () => true,
      () => false,
    ),
}
