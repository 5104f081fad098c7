/*
 * Shows one ticket as a conversation, with a reply form and a status choice for those who may use
 * them. The id in the path selects a live query, and its data goes down to Conversation, which
 * works out from the ticket and the user's rights whose side is shown. Replies and status changes
 * go out through the write hooks. Neither is written into the ticket here: the list and the tags
 * follow the query's data.
 */
import clsx from 'clsx'
import { useParams } from 'react-router'
import { z } from 'zod'

import { useLiveQuery } from '@/core/live'
import { useRights } from '@/core/rights'
import { formatTanggalJamZona } from '@/core/zoned'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Reading } from '@/ui/feedback/Feedback'
import { TextField } from '@/ui/form/Field'
import { useRecordForm } from '@/ui/form/FormModal'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { SearchableSelect } from '@/ui/select/SearchableSelect'

import { ticketQueries } from './queries'
import { isTicketOpen, type CoopTicketDetail, type CoopTicketStatus } from './rules'
import { PriorityTag, StatusTag } from './TicketTags'
import { useReplyToTicket, useSetTicketStatus } from './writes'

/**
 * The trim comes before the length check, so a reply of blanks alone becomes empty and is refused.
 */
const ticketReplySchema = z.object({ reply: z.string().trim().min(1, 'Pesan balasan tidak boleh kosong') })

const statuses: { value: CoopTicketStatus; label: string }[] = [
  { value: 'OPEN', label: 'Terbuka' },
  { value: 'IN_PROGRESS', label: 'Diproses' },
  { value: 'CLOSED', label: 'Selesai' },
]

export default function TicketDetail() {
  const { id = '' } = useParams()
  const ticket = useLiveQuery(ticketQueries.detail(id))
  // A failed refresh keeps the conversation on screen, with the failure above it; Reading stands
  // in only while there is no data at all. The key remounts Conversation for another id, so a
  // half-typed reply can't end up in the wrong ticket.
  return (
    <AcademicPageLayout title="Percakapan Tiket" hardeningModuleKey="coop-tickets">
      {ticket.data && <FailedRead query={ticket} name="Pesan terbaru" />}
      {ticket.data ? <Conversation key={id} ticket={ticket.data} /> : <Reading query={ticket} name="Tiket" />}
    </AcademicPageLayout>
  )
}

function Conversation({ ticket }: { ticket: CoopTicketDetail }) {
  // `read` has no use of its own below but counts in the fallback for isOwn. A value sent with the
  // ticket wins, even false; only when it is missing do the rights decide: with `manage` alone
  // granted, isOwn becomes false.
  const may = useRights({
    read: 'cooperative.tickets.view.list',
    reply: 'cooperative.tickets.reply',
    manage: 'cooperative.tickets.manage',
  })
  // Members without such a right read only what is theirs.
  const isOwn = ticket.isOwn ?? !Object.values(may).some(Boolean)
  const send = useReplyToTicket(ticket.id)
  const setStatus = useSetTicketStatus(ticket.id)
  const form = useRecordForm({
    schema: ticketReplySchema,
    blank: { reply: '' },
    // The field is emptied only on success, so a reply that failed to go out can be sent again
    // without retyping.
    save: ({ reply }) => send.mutate(reply, { onSuccess: () => form.resetField('reply') }),
  })
  // Any status but the two open ones hides the reply form and makes the select show CLOSED. The
  // select itself doesn't depend on this, so a manager can reopen a closed ticket.
  const isOpen = isTicketOpen(ticket)
  // A message goes left when isOfficer equals isOwn, which is when it comes from the other side.
  // For the member (isOwn true) an officer's message is left; for an officer (isOwn false) the
  // member's is.
  return (
    <HubCard
      className="max-w-3xl"
      title={<h2 className="font-semibold wrap-anywhere">{ticket.subject}</h2>}
      subtitle={ticket.member?.name || 'Anggota'}
      headerClassName="py-2"
      bodyClassName="grid grid-cols-1 gap-3"
      headerAction={
        <>
          <PriorityTag priority={ticket.priority} />
          <StatusTag status={ticket.status} />
        </>
      }
    >
      <ol className="grid grid-cols-1 gap-2">
        {ticket.messages.map(({ id, text, senderName, isOfficer, createdAt }) => (
          <li
            key={id}
            className={clsx(
              'max-w-[85%] rounded-lg px-3 py-2',
              isOfficer === isOwn ? 'mr-auto bg-sunken' : 'ml-auto bg-work-soft',
            )}
          >
            <p className="text-xs text-muted">
              {senderName}
              {isOfficer && ' (Pengurus)'} • {formatTanggalJamZona(createdAt)}
            </p>
            <p className="wrap-anywhere whitespace-pre-line">{text}</p>
          </li>
        ))}
      </ol>
      {!isOpen && <p className="text-muted">Tiket ini sudah selesai.</p>}
      {isOpen && (isOwn || may.reply || may.manage) && (
        <form noValidate className="flex items-start gap-2" onSubmit={form.submit}>
          <div className="min-w-0 grow">
            <TextField form={form} name="reply" label="Balasan" autoComplete="off" disabled={send.isPending} />
          </div>
          <AppButton type="submit" className="mt-6" isLoading={send.isPending}>
            Kirim
          </AppButton>
        </form>
      )}
      {may.manage && (
        <div className="flex items-center gap-2">
          <span className="text-sm text-muted">Status tiket</span>
          <div className="w-44">
            <SearchableSelect
              emptyMessage="Tidak ditemukan."
              aria-label="Status tiket"
              options={statuses}
              value={isOpen ? ticket.status : 'CLOSED'}
              disabled={setStatus.isPending}
              onValueChange={(status) => status && setStatus.mutate(status)}
            />
          </div>
        </div>
      )}
    </HubCard>
  )
}
