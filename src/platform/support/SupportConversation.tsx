/*
 * Shows one support ticket as a chat, with a footer that depends on the ticket's local mark. The
 * default component finds the ticket by id in the shared list and leaves the drawing to
 * Conversation, which the helpdesk page uses directly with a ticket it has already found. A filed
 * ticket gets a reply box, the sample a plain note, and an unsent one a button that sends it
 * again.
 */
import clsx from 'clsx'
import { CheckCheck, Headset, LifeBuoy, Send } from 'lucide-react'
import { useState } from 'react'

import { formatJam, formatTanggal } from '@/core/dates'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import { Textarea } from '@/ui/controls/AppInput'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading } from '@/ui/feedback/Feedback'

import { useTickets } from './queries'
import { conversationOf, ticketPriorities, type SupportTicket, type TicketMessage } from './rules'
import { useReply, useSendTicket } from './writes'

export default function SupportConversation({ ticketId }: { ticketId: string }) {
  const query = useTickets()
  // This waits for the first data only. A later read that fails leaves data in place, so the
  // conversation and its reply box stay mounted.
  if (!query.data) return <Reading query={query} name="Tiket" />
  // The ticket query resolves even when the server's list could not be read, so isUnread, not the
  // query's own error, has to drive the failure message.
  const { tickets, isUnread } = query.data
  // A missing ticket is called not found only after a good read, because a failed one proves
  // nothing about the id.
  const ticket = tickets.find(({ id }) => id === ticketId)
  return (
    <>
      <FailedRead query={{ isError: isUnread, isFetching: query.isFetching, refetch: query.refetch }} name="Tiket" />
      {ticket ? (
        <Conversation key={ticketId} ticket={ticket} />
      ) : (
        !isUnread && <Notice icon={LifeBuoy} title="Tiket tidak ditemukan" />
      )}
    </>
  )
}

type Props = {
  ticket: SupportTicket
  /** An unsent ticket has reached the server, and has this id now. */
  onFiled?: (id: string) => void
}

export function Conversation({ ticket, onFiled }: Props) {
  // The retry waits on mutateAsync because callbacks given to mutate are dropped once the
  // component unmounts, which can happen when the refreshed list no longer holds the old id. If
  // sending fails again, the promise still resolves, with the id unchanged.
  const send = useSendTicket()
  return (
    <div className="flex min-h-0 grow flex-col">
      <header className="border-b px-3 py-2">
        <h3 className="font-semibold break-words">{ticket.judul}</h3>
        <p className="text-sm text-muted">
          {[ticket.nomorTiket, ticket.tenant_name, ticketPriorities[ticket.prioritas]].filter(Boolean).join(' • ')}
        </p>
      </header>
      {/* Laid out from the end, the newest message stays in view. */}
      <div className="flex min-h-0 grow flex-col-reverse overflow-y-auto bg-sunken">
        <ol className="grid grid-cols-1 gap-2 p-3">
          {conversationOf(ticket).map((message, place) => (
            // oxlint-disable-next-line react/no-array-index-key -- messages only ever follow, and may come without ids
            <Bubble key={place} {...message} isDelivered={!ticket.local} />
          ))}
        </ol>
      </div>
      <footer className="border-t p-2">
        {!ticket.local && <Reply ticketId={ticket.id} />}
        {ticket.local === 'sample' && <p className="p-2 text-muted">Tiket ini hanya contoh dan tidak dapat dibalas.</p>}
        {ticket.local === 'unsent' && (
          <div className="flex flex-wrap items-center justify-between gap-2">
            <p className="text-danger-ink">Tim dukungan belum menerima tiket ini.</p>
            <AppButton
              isLoading={send.isPending}
              onClick={() => void send.mutateAsync(ticket).then(({ id }) => onFiled?.(id))}
            >
              Kirim Ulang
            </AppButton>
          </div>
        )}
      </footer>
    </div>
  )
}

/**
 * Delivery belongs to the ticket as a whole: without a local mark, each of its bubbles gets the
 * check.
 */
const Bubble = ({ sender, senderName, message, createdAt, isDelivered }: TicketMessage & { isDelivered: boolean }) => (
  <li className={clsx('flex max-w-[85%] gap-2', sender === 'tenant' ? 'justify-self-end' : 'justify-self-start')}>
    {sender === 'agent' && <Headset aria-hidden className="mt-2 size-5 shrink-0 text-work-ink" />}
    <div className={clsx('min-w-0 rounded-lg border px-3 py-2', sender === 'tenant' ? 'bg-work-soft' : 'bg-surface')}>
      <p className="text-sm font-semibold">{senderName}</p>
      <p className="break-words whitespace-pre-wrap">{message}</p>
      <p className="flex items-center justify-end gap-1 text-xs text-muted">
        <time dateTime={createdAt} title={formatTanggal(createdAt)}>
          {formatJam(createdAt)}
        </time>
        {isDelivered && <CheckCheck aria-label="Terkirim" className="size-3.5" />}
      </p>
    </div>
  </li>
)

/**
 * The draft lives in this component, so the key on Conversation keeps it from moving to another
 * ticket.
 */
function Reply({ ticketId }: { ticketId: string }) {
  const [text, setText] = useState('')
  const reply = useReply(ticketId)
  return (
    <form
      className="flex items-end gap-2"
      onSubmit={(event) => {
        event.preventDefault()
        // The text is cleared only on success, so a failed reply can be sent again. The field is
        // read-only meanwhile, so nothing typed later is lost by the clearing.
        reply.mutate(text.trim(), { onSuccess: () => setText('') })
      }}
    >
      <div className="grow">
        <Textarea
          aria-label="Balasan"
          placeholder="Tulis balasan..."
          rows={2}
          value={text}
          readOnly={reply.isPending}
          onChange={({ target }) => setText(target.value)}
        />
      </div>
      <IconButton
        type="submit"
        variant="primary"
        label="Kirim balasan"
        icon={Send}
        disabled={!text.trim() || reply.isPending}
      />
    </form>
  )
}
