/**
 * The shapes of announcements and tickets that requests, tags and pages share, with the one test
 * for whether a ticket is still open.
 */
export type CoopAnnouncement = {
  id: string
  title: string
  content: string
  isImportant?: boolean
  createdAt: string
  authorName?: string
}

/** Any other status is closed, any other priority low. */
export type CoopTicketStatus = 'OPEN' | 'IN_PROGRESS' | 'CLOSED'
export type CoopTicketPriority = 'HIGH' | 'MEDIUM' | 'LOW'

export type CoopTicket = {
  id: string
  subject: string
  member?: { name?: string } | null
  priority: CoopTicketPriority
  status: CoopTicketStatus
  createdAt: string
}

export type CoopTicketMessage = Record<'id' | 'text' | 'senderName' | 'createdAt', string> & { isOfficer: boolean }

/**
 * `isOwn` may be missing; TicketDetail then infers it from the user's rights.
 */
export type CoopTicketDetail = CoopTicket & { isOwn?: boolean; messages: CoopTicketMessage[] }

export const isTicketOpen = ({ status }: Pick<CoopTicket, 'status'>) => status === 'OPEN' || status === 'IN_PROGRESS'
