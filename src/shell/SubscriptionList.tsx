/*
 * Lists the parents' devices that are registered for push messages, one page at a time and with a
 * search. The page number and the search text are the component's state and become the query key,
 * so a change to either one selects another answer. That answer supplies the rows, the total and
 * the number of pages, and the page count decides when Next is disabled. The table receives column
 * definitions as well as a card component for the same rows.
 */
import { keepPreviousData, queryOptions, useQuery } from '@tanstack/react-query'
import clsx from 'clsx'
import { RefreshCw } from 'lucide-react'
import { useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { useNavStore } from '@/navigation/state'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Table, type TableColumn } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Card, Page, Toolbar } from '@/ui/frame/Page'

import { getPushSubscriptions, type Subscription } from './api'

/**
 * Page and search both belong in the key; without one of them, different answers would share a
 * cache entry. While a new key loads, the previous answer stays as placeholder data, so the rows
 * and the total do not vanish between pages.
 */
const subscriptionsQuery = (page: number, search: string) =>
  queryOptions({
    queryKey: ['push-subscriptions', page, search],
    queryFn: () => getPushSubscriptions(page, search),
    placeholderData: keepPreviousData,
  })

export default function SubscriptionList() {
  const hub = useNavStore(({ activeHub }) => activeHub)
  const [page, setPage] = useState(1)
  // Typing puts the page back to 1 at once, while this text follows only after the input's delay.
  // A search begun on page 4 therefore never asks for page 4 of the new results, which may not
  // exist.
  const [search, setSearch] = useState('')
  const list = useQuery(subscriptionsQuery(page, search))
  // Before the first answer there are no rows, and the defaults of 0 and 1 disable both Previous
  // and Next on page 1.
  const { total = 0, pages = 1, rows } = list.data ?? {}
  return (
    <Page title="Push Subscriptions">
      <header className="max-lg:hidden">
        <p className="text-xs font-bold text-work-ink">{hub} MODULE</p>
        <p className="text-muted">Daftar perangkat orang tua yang terdaftar untuk notifikasi push.</p>
      </header>
      <Card>
        <Toolbar
          action={
            <>
              <span className="text-muted">Total: {total}</span>
              <AppButton variant="outline" disabled={list.isFetching} onClick={() => void list.refetch()}>
                <RefreshCw className={clsx(list.isFetching && 'animate-spin')} aria-hidden /> Refresh
              </AppButton>
            </>
          }
        >
          <DebouncedSearchInput
            value={search}
            delay={500}
            placeholder="Cari nama atau endpoint..."
            className="w-44 grow lg:w-72 lg:grow-0"
            onImmediateChange={() => setPage(1)}
            onChange={setSearch}
          />
        </Toolbar>
        <Table
          data={{ ...list, data: rows }}
          name="Perangkat"
          columns={columns}
          card={SubscriptionCard}
          emptyMessage={search ? 'Tidak ada perangkat yang cocok.' : 'Belum ada data subscription.'}
        />
        <footer className="flex justify-end gap-2 border-t px-gutter py-2 lg:px-3">
          <AppButton variant="outline" size="sm" disabled={page <= 1} onClick={() => setPage(page - 1)}>
            Previous
          </AppButton>
          <AppButton variant="outline" size="sm" disabled={page >= pages} onClick={() => setPage(page + 1)}>
            Next
          </AppButton>
        </footer>
      </Card>
    </Page>
  )
}

/**
 * The component above can use this constant because it reads it while rendering, after the whole
 * module has been evaluated.
 */
const columns: TableColumn<Subscription>[] = [
  {
    key: 'OrangTua',
    label: 'Orang Tua',
    // The parent may be missing, and an empty name or number also becomes a dash because of the ||
    // operator.
    render: (parent) => (
      <>
        {parent?.nama || '-'} <span className="ml-2 text-sm font-normal text-muted">{parent?.no_hp || '-'}</span>
      </>
    ),
  },
  {
    key: 'endpoint',
    label: 'Endpoint',
    className: 'max-w-72 truncate',
    // The cell is cut to one line, so the title holds the whole text.
    render: (text) => <span title={text}>{text}</span>,
  },
  {
    key: 'user_agent',
    label: 'Device',
    className: 'max-w-72 truncate',
    render: (text) => <span title={text}>{text || '-'}</span>,
  },
  { key: 'updated_at', label: 'Last Active', render: (date) => formatTanggal(date) },
]

/**
 * Repeats the fallbacks of the columns. Endpoints and user agents are long strings, so they may
 * break at any character and not widen the card.
 */
const SubscriptionCard = ({ OrangTua, endpoint, user_agent, updated_at }: Subscription) => (
  <UnfoldingCard title={OrangTua?.nama || '-'} line={`${OrangTua?.no_hp || '-'} · ${formatTanggal(updated_at)}`}>
    <p className="wrap-anywhere">{user_agent || '-'}</p>
    <p className="wrap-anywhere text-muted">{endpoint}</p>
  </UnfoldingCard>
)
