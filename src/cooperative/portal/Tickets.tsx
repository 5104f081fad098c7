/*
 * Lists tickets, either all that an officer handles or just the user's own, and opens one by
 * navigating to its conversation. The role flags and `own` settle `manages` first; it then selects
 * the scope of the query, the heading, the sender column and whether a ticket can be raised. The
 * rows pass through useCutPages before they reach the table. The form for a new ticket is mounted
 * only while isRaising is set.
 */
import { useQuery } from '@tanstack/react-query'
import { lazy, Suspense, useState } from 'react'
import { useNavigate } from 'react-router'

import NonMemberBanner from '@/cooperative/members/NonMemberBanner'
import { memberQueries } from '@/cooperative/members/queries'
import { useIsMobile } from '@/core/breakpoints'
import { formatTanggal } from '@/core/dates'
import { useLiveQuery } from '@/core/live'
import { useRoleFlags } from '@/core/rights'
import { AppButton } from '@/ui/controls/AppButton'
import { AddButton } from '@/ui/data/AddButton'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useCutPages } from '@/ui/data/useCutPages'
import { useListFilter } from '@/ui/data/useListFilter'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { ticketQueries } from './queries'
import type { CoopTicket } from './rules'
import { PriorityTag, StatusTag } from './TicketTags'

/**
 * Loaded apart from the list, when the form is first rendered.
 */
const TicketForm = lazy(() => import('./TicketForm'))

/**
 * As a column's render it is also handed the ticket as second argument; taking the date alone
 * keeps that away from formatTanggal's options.
 */
const day = (date: string) => formatTanggal(date, { day: '2-digit' })
/**
 * An empty name falls back to "Anggota" too, not just a missing member.
 */
const sender = ({ member }: CoopTicket) => member?.name || 'Anggota'

const columns: TableColumn<CoopTicket>[] = [
  { key: 'subject', label: 'Subjek Aduan', sortable: true },
  { key: 'member', label: 'Pengirim', sortable: true, sortValue: sender, render: (_, ticket) => sender(ticket) },
  {
    key: 'priority',
    label: 'Prioritas',
    sortable: true,
    // Sorts by urgency instead of by letter: LOW is not found, so -1 + 1 = 0, MEDIUM gives 1 and
    // HIGH 2. An unknown priority ranks with LOW.
    sortValue: ({ priority }) => ['MEDIUM', 'HIGH'].indexOf(priority) + 1,
    render: (priority) => <PriorityTag priority={priority} />,
  },
  { key: 'status', label: 'Status', sortable: true, render: (status) => <StatusTag status={status} /> },
  { key: 'createdAt', label: 'Tanggal Dibuat', sortable: true, className: 'whitespace-nowrap', render: day },
]

/**
 * hideLayout follows `own` unless it is given, so `<Tickets own />` comes without a page frame.
 */
export default function Tickets({ own = false, hideLayout = own }: { own?: boolean; hideLayout?: boolean }) {
  const { isAdmin, canAny } = useRoleFlags()
  // `own` is tested first: within the member desk even an admin gets the member's view and scope.
  const manages =
    !own &&
    (isAdmin || canAny(['cooperative.tickets.view.list', 'cooperative.tickets.manage', 'cooperative.tickets.reply']))
  const navigate = useNavigate()
  const open = ({ id }: CoopTicket) => void navigate(`/cooperative/tickets/${id}`)
  const isMobile = useIsMobile()
  // Membership matters only to someone who doesn't manage. The data is null for a non-member and
  // undefined until it is known, hence the strict comparisons below: while loading there is no
  // banner, and the add button is already there.
  const me = useQuery({ ...memberQueries.me(), enabled: !manages })
  const tickets = useLiveQuery(ticketQueries.list(manages ? 'manage' : 'own'))
  const { filter, paging } = useListFilter({})
  // `shown` replaces the query's data in the table, while the rest of the query's state is passed
  // on as it is.
  const { shown, sorting } = useCutPages(tickets.data, filter)
  const [isRaising, setRaising] = useState(false)
  // On a phone the button per row is left out, since the card opens the conversation itself. The
  // card names the priority only when it is HIGH.
  const page = (
    <div className="grid grid-cols-1 gap-3">
      <Suspense>{!manages && me.data === null && <NonMemberBanner />}</Suspense>
      <Card>
        <Table
          name="Tiket"
          data={{ ...tickets, data: shown }}
          columns={columns.filter(({ key }) => manages || key !== 'member')}
          emptyMessage="Belum ada aduan."
          toolbarLeft={<h2 className="font-semibold">{manages ? 'Aduan Anggota' : 'Aduan Saya'}</h2>}
          toolbarRight={!manages && me.data !== null && <AddButton name="Aduan" onClick={() => setRaising(true)} />}
          card={(ticket) => (
            <RowCard
              title={ticket.subject}
              label={`Lihat percakapan ${ticket.subject}`}
              badge={
                <>
                  {ticket.priority === 'HIGH' && <PriorityTag priority="HIGH" />}
                  <StatusTag status={ticket.status} />
                </>
              }
              onOpen={() => open(ticket)}
            >
              {day(ticket.createdAt)} {manages && `• ${sender(ticket)}`}
            </RowCard>
          )}
          actions={
            !isMobile &&
            ((ticket) => (
              <AppButton variant="outline" size="sm" onClick={() => open(ticket)}>
                Lihat Percakapan
              </AppButton>
            ))
          }
          {...sorting}
          {...paging}
        />
      </Card>
      <OnDemand>{isRaising && <TicketForm onClose={() => setRaising(false)} />}</OnDemand>
    </div>
  )
  return hideLayout ? page : <AcademicPageLayout title="Tiket & Bantuan">{page}</AcademicPageLayout>
}
