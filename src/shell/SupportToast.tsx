/*
 * Draws the notice of a support message as one large button, worded and coloured for support staff
 * or for a school. A click first calls onOpen, with which the caller dismisses the toast, and then
 * leads to the ticket by one of two ways.
 */
import clsx from 'clsx'

import type { SupportMessage } from './SupportMessages'

type Props = SupportMessage & { isForStaff: boolean; onOpen: () => void }

export default function SupportToast({ ticket_id, sender_type, message, Sender, isForStaff, onOpen }: Props) {
  function open() {
    onOpen()
    // Staff get a full page load, with the id encoded so that a character such as & cannot split
    // the query. Everybody else stays on the page, and a window event carries the ticket id to
    // whoever listens.
    if (isForStaff) location.assign(`/superadmin/support?ticketId=${encodeURIComponent(ticket_id)}`)
    else dispatchEvent(new CustomEvent('open-floating-messenger', { detail: { ticketId: ticket_id } }))
  }
  return (
    <div role="status">
      <button
        type="button"
        className={clsx(
          'flex gap-3 rounded-lg border-l-4 bg-raised px-4 py-2 text-left shadow-card max-lg:w-full lg:w-96',
          isForStaff ? 'border-warning' : 'border-info',
        )}
        onClick={open}
      >
        <span className="text-xl" aria-hidden>
          {isForStaff ? '🔔' : '💬'}
        </span>
        <span className="min-w-0 grow">
          <span className={clsx('block text-xs font-bold', isForStaff ? 'text-warning-ink' : 'text-info-ink')}>
            {isForStaff ? 'CHAT ADUAN MASUK' : 'BALASAN CS MASUK'}
          </span>
          <span className="block truncate font-semibold">
            {Sender?.full_name || (sender_type === 'SUPPORT' ? 'Official CS' : 'Sekolah')}
          </span>
          <span className="line-clamp-3 text-muted">"{message}"</span>
        </span>
        <span className="self-center text-sm font-semibold text-work-ink">BUKA</span>
      </button>
    </div>
  )
}
