/*
 * Lays out the ticket list beside the open conversation and loads the form for new tickets on
 * demand. The open ticket is kept as ticketId in the address: a clicked row, a submitted form and
 * a resent ticket all go through select, and the next render looks that id up in the list.
 * Platform staff get another title and no add button. On small screens one of the two panes shows,
 * depending on whether a ticket is selected.
 */
import clsx from 'clsx'
import { ArrowLeft, LifeBuoy } from 'lucide-react'
import { lazy, useState } from 'react'
import { useSearchParams } from 'react-router'

import { formatTanggal } from '@/core/dates'
import { useIsReader } from '@/core/rights'
import { asksForHelp } from '@/platform/readers'
import { useIsPlatformStaff } from '@/platform/state'
import { AppButton } from '@/ui/controls/AppButton'
import { AddButton } from '@/ui/data/AddButton'
import { Badge } from '@/ui/feedback/Badge'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Notice, Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'

import { useTickets } from './queries'
import { ticketCategories, type SupportTicket } from './rules'
import { Conversation } from './SupportConversation'

/**
 * This stays outside the components: a lazy call during render would make a new component type
 * each time, and the form would lose what was typed.
 */
const NewTicketForm = lazy(() => import('./NewTicketForm'))

/** A school's tickets with the platform's support. That support sees those of every school here. */
export default function SupportHelpdeskPage() {
  const title = useIsPlatformStaff() ? 'Tiket Bantuan Sekolah' : 'Pusat Bantuan'
  return (
    <AcademicPageLayout title={title} canView={useIsReader(asksForHelp)}>
      <Tickets />
    </AcademicPageLayout>
  )
}

/**
 * As a component of its own, it starts its ticket query only when the layout renders it.
 */
function Tickets() {
  const isPlatform = useIsPlatformStaff()
  const query = useTickets()
  const [search, setSearch] = useSearchParams()
  const [isAdding, setAdding] = useState(false)
  // Undefined tickets mean that nothing has been read yet and show the reading state, while an
  // empty list shows the notice, unless the read failed.
  const { tickets, isUnread = false } = query.data ?? {}
  // Looking the ticket up on each render, rather than storing it, lets new messages and a changed
  // status show after a refresh. An unknown id gives undefined, and the pane then asks the user to
  // pick a ticket.
  const selected = tickets?.find(({ id }) => id === search.get('ticketId'))
  // This replaces the whole query string, so any other parameter is dropped. The back button on
  // small screens clears the selection in the same way, with an empty object.
  const select = (ticketId: string) => setSearch({ ticketId })
  return (
    <>
      <FailedRead
        query={{ isError: isUnread, isFetching: query.isFetching, refetch: query.refetch }}
        name="Daftar tiket"
      />
      <div className="grid h-[calc(100dvh-11rem-var(--news))] min-h-96 card grid-cols-1 grid-rows-1 overflow-hidden lg:h-[calc(100dvh-8rem-var(--news))] lg:grid-cols-[24rem_minmax(0,1fr)]">
        <section aria-label="Daftar tiket" className={clsx('flex flex-col lg:border-r', selected && 'max-lg:hidden')}>
          <header className="flex min-h-14 items-center justify-between gap-2 border-b px-3">
            <h2 className="font-semibold">Tiket Bantuan</h2>
            {!isPlatform && <AddButton name="Tiket" onClick={() => setAdding(true)} />}
          </header>
          {!tickets ? (
            <Reading query={query} name="Daftar tiket" />
          ) : tickets.length ? (
            <ul className="overflow-y-auto">
              {tickets.map((ticket) => (
                <TicketRow
                  key={ticket.id}
                  ticket={ticket}
                  isSelected={ticket === selected}
                  onSelect={() => select(ticket.id)}
                />
              ))}
            </ul>
          ) : (
            !isUnread && <Notice icon={LifeBuoy} title="Belum ada tiket" />
          )}
        </section>
        <section aria-label="Percakapan" className={clsx('flex flex-col', !selected && 'justify-center max-lg:hidden')}>
          {selected ? (
            <>
              <AppButton variant="ghost" className="self-start lg:hidden" onClick={() => setSearch({})}>
                <ArrowLeft aria-hidden /> Daftar tiket
              </AppButton>
              <Conversation key={selected.id} ticket={selected} onFiled={select} />
            </>
          ) : (
            <Notice icon={LifeBuoy} title="Pilih tiket untuk membuka percakapannya" />
          )}
        </section>
      </div>
      <OnDemand>{isAdding && <NewTicketForm onCreated={select} onClose={() => setAdding(false)} />}</OnDemand>
    </>
  )
}

/**
 * The row is marked through isSelected, which the list gets by comparing objects; that works
 * because the selected ticket comes from the same array. A category without a label is shown by
 * its raw code.
 */
const TicketRow = ({
  ticket,
  isSelected,
  onSelect,
}: {
  ticket: SupportTicket
  isSelected: boolean
  onSelect: () => void
}) => (
  <li>
    <button
      type="button"
      aria-current={isSelected}
      className={clsx(
        'grid w-full grid-cols-1 gap-0.5 border-b p-3 text-left',
        isSelected ? 'bg-pick-soft' : 'hover:bg-hover',
      )}
      onClick={onSelect}
    >
      <span className="flex justify-between gap-2 text-sm text-muted">
        <span className="truncate">{[ticket.nomorTiket, ticket.tenant_name].filter(Boolean).join(' • ')}</span>
        <span className="shrink-0">{formatTanggal(ticket.createdAt, { day: '2-digit', year: undefined })}</span>
      </span>
      <b className="truncate">{ticket.judul}</b>
      <span className="truncate text-sm text-muted">{ticket.pesan}</span>
      <span className="flex flex-wrap items-center gap-1.5 text-sm text-muted">
        <TicketState ticket={ticket} /> {ticketCategories[ticket.kategori] ?? ticket.kategori}
      </span>
    </button>
  </li>
)

function TicketState({ ticket: { local, status } }: { ticket: SupportTicket }) {
  // This has to come first: normalizing gives an unsent ticket the status OPEN, which would
  // otherwise show it as active with support.
  if (local === 'unsent') return <Badge variant="error">Belum terkirim</Badge>
  // The sample gets two badges, its own mark and the one for its status. OPEN and IN_PROGRESS both
  // count as active.
  return (
    <>
      {local === 'sample' && <Badge variant="info">CONTOH</Badge>}
      {status === 'RESOLVED' ? <Badge variant="success">✓ SELESAI</Badge> : <Badge variant="warning">⏳ AKTIF</Badge>}
    </>
  )
}
