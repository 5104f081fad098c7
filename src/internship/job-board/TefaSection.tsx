/*
 * Lists teaching factory orders with search, a status filter, and actions to add, edit and delete.
 * One query feeds the table, and filtering happens in the browser through the matches callback.
 * Small helpers turn an order into display text and are shared by the table columns and the card,
 * so both show the same wording. Adding and editing go through a single piece of state that
 * decides whether the form is open and for which order.
 */
import { useQuery } from '@tanstack/react-query'
import { Factory, Pencil, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatTanggal } from '@/core/dates'
import { formatRupiah } from '@/core/format'
import { mentions } from '@/core/search'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { AcademicPageLayout } from '@/ui/frame/AcademicPageLayout'
import { Card } from '@/ui/frame/Page'

import { careerQueries } from './queries'
import { TEFA_STATES, type TefaOrder } from './rules'
import { useDeleteOrder } from './writes'

/**
 * Loaded on first opening, so the list does not wait for the form and its validation code.
 */
const TefaForm = lazy(() => import('./TefaForm'))

/**
 * Search uses this too, so it looks through the partner text as displayed, including the fallback
 * for an order without a partner.
 */
const partnerOf = ({ mitra_nama }: TefaOrder) => mitra_nama || 'Tanpa mitra'
/**
 * The loose comparison catches both null and undefined, while a contract value of 0 is still
 * formatted as an amount.
 */
const valueOf = ({ nilai_kontrak }: TefaOrder) => (nilai_kontrak == null ? '-' : formatRupiah(nilai_kontrak))

/**
 * A status that is not in TEFA_STATES still gets a badge: it shows the raw value, with no variant
 * set.
 */
function stateOf({ status_proyek }: TefaOrder) {
  const state = TEFA_STATES.find(({ value }) => value === status_proyek)
  return <Badge variant={state?.colour}>{state?.label ?? status_proyek}</Badge>
}

/**
 * The partner and status columns are not sortable. The key _mitra is just a column id; its render
 * ignores the cell value and works from the whole order.
 */
const columns: TableColumn<TefaOrder>[] = [
  { key: 'nama_proyek', label: 'Proyek / Order', sortable: true },
  { key: '_mitra', label: 'Mitra', render: (_, order) => partnerOf(order) },
  {
    key: 'nilai_kontrak',
    label: 'Nilai Kontrak',
    align: 'right',
    sortable: true,
    render: (_, order) => valueOf(order),
  },
  { key: 'tanggal_mulai', label: 'Mulai', sortable: true, render: (day) => formatTanggal(day) },
  { key: 'tanggal_target', label: 'Target', sortable: true, render: (day) => formatTanggal(day) },
  { key: 'status_proyek', label: 'Status', render: (_, order) => stateOf(order) },
]

/** The orders that the teaching factory's workshops carry out. */
export default function TefaSection() {
  const orders = useQuery(careerQueries.orders())
  // An empty status means no status filter. The matches callback tests whether filter.status is in
  // a list of the empty string and the order's own status: with '' every order passes, with
  // 'PERENCANAAN' only orders in that state do.
  const { filter, narrow, isNarrowed, clear } = useListFilter({ search: '', status: '' })
  // Three cases in one state: undefined keeps the form closed, an empty object opens it for a new
  // order, and an object with an order opens it for editing. That is why the form is rendered on
  // editing itself and not on editing.order.
  const [editing, edit] = useState<{ order?: TefaOrder }>()
  // Pairs the delete mutation with the confirmation text for the order concerned. The row's delete
  // button calls remove.run and does not call the mutation directly.
  const remove = useRowAction<TefaOrder>(useDeleteOrder(), ({ nama_proyek }) => ({
    title: 'Hapus order',
    description: `${nama_proyek} akan dihapus.`,
    confirmText: 'Hapus',
    style: 'danger',
  }))
  return (
    <AcademicPageLayout title="Teaching Factory" hardeningModuleKey="hubin_tefa">
      <Card>
        <Table
          name="Order TEFA"
          data={orders}
          matches={(order) =>
            ['', order.status_proyek].includes(filter.status) &&
            mentions(filter.search, order.nama_proyek, partnerOf(order))
          }
          columns={columns}
          card={(order) => (
            <RowCard title={order.nama_proyek} onOpen={() => edit({ order })}>
              <p className="truncate">
                {stateOf(order)} {valueOf(order)} • {partnerOf(order)}
              </p>
            </RowCard>
          )}
          actions={(order) => (
            <RowActions
              name={order.nama_proyek}
              actions={[
                { label: 'Ubah', icon: Pencil, onClick: () => edit({ order }) },
                { label: 'Hapus', icon: Trash2, isDanger: true, onClick: () => remove.run(order) },
              ]}
            />
          )}
          emptyMessage={<NoRows name="order" icon={Factory} onClear={isNarrowed && clear} onAdd={() => edit({})} />}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari proyek atau mitra..."
                value={filter.search}
                onChange={(search) => narrow({ search })}
              />
              <Filters count={filter.status ? 1 : 0} onClear={clear}>
                <Select
                  aria-label="Status"
                  className="lg:w-48"
                  options={[{ value: '', label: 'Semua status' }, ...TEFA_STATES]}
                  value={filter.status}
                  onChange={(status) => narrow({ status })}
                />
              </Filters>
            </>
          }
          toolbarRight={<AddButton name="Order" onClick={() => edit({})} />}
        />
      </Card>
      <OnDemand>{editing && <TefaForm order={editing.order} onClose={() => edit(undefined)} />}</OnDemand>
    </AcademicPageLayout>
  )
}
