/*
 * Shows the budget of an exam with its totals, its status and a table of tools and materials that
 * can be filtered. The stored budget is read by query and passed through budgetOf on each render,
 * and the summary, table, forms and print view all work from that result. A single dialog state
 * decides whether the line form, the submission form or the print view is open. Deleting a line
 * goes through a confirmation and then rewrites the item list.
 */
import { useQuery } from '@tanstack/react-query'
import { Pencil, Printer, Send, Trash2, Wrench } from 'lucide-react'
import { lazy, useState } from 'react'

import { formatRupiah } from '@/core/format'
import { getTenantToday } from '@/core/time'
import { HubCard } from '@/ui/cards/Hub'
import { AppButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Badge } from '@/ui/feedback/Badge'
import { Reading } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'

import { categories, LineForm, SubmissionForm } from './budgetForms'
import { ukkQueries } from './queries'
import {
  availabilityOf,
  budgetOf,
  isLineShown,
  quantityOf,
  rabStateOf,
  summaryOf,
  type Exam,
  type UkkRabItem,
} from './rules'
import { useChangeBudget } from './writes'

/**
 * The print view's code is fetched when that dialog is first rendered, so opening the editor does
 * not load it.
 */
const UkkRabPrintView = lazy(() => import('./UkkRabPrintView'))

type Props = { exam: Exam; readOnly: boolean; jumlahPeserta: number }

/**
 * Kept outside the component, so the table gets the same array on each render.
 */
const columns: TableColumn<UkkRabItem>[] = [
  {
    key: 'nama_barang',
    label: 'Alat / Bahan',
    className: 'py-1',
    render: (name, { spesifikasi }) => (
      <>
        {name}
        <p className="text-sm font-normal text-muted">{spesifikasi}</p>
      </>
    ),
  },
  {
    key: 'kategori',
    label: 'Kategori',
    // A category that is not in the list is shown by its raw value, so the cell does not go blank.
    render: (kind) => categories.find(({ value }) => value === kind)?.label ?? kind,
  },
  { key: 'jumlah_total', label: 'Jumlah', align: 'right', render: (_, item) => quantityOf(item) },
  { key: 'harga_satuan', label: 'Harga Satuan', align: 'right', render: (price) => formatRupiah(price) },
  { key: 'total_harga', label: 'Total', align: 'right', render: (price) => formatRupiah(price) },
  { key: 'status_ketersediaan', label: 'Ketersediaan', render: (_, item) => availabilityOf(item) },
]

/** The tools and materials that the exam needs, as they go to the facilities office. */
export default function UkkRabEditor({ exam, readOnly, jumlahPeserta }: Props) {
  const stored = useQuery(ukkQueries.budget(exam))
  const change = useChangeBudget(exam, jumlahPeserta)
  // 'ALL' stands for no category filter. The Filters badge counts the category alone: it shows 0
  // for 'ALL' and 1 for anything else, whatever is typed in the search box.
  const { filter, narrow, isNarrowed, clear } = useListFilter({ search: '', kategori: 'ALL' })
  // One value for three dialogs, so two can't be open together. The item is set only when a line
  // is being changed; opening 'line' without it starts a new one.
  const [dialog, open] = useState<{ name: 'line' | 'submit' | 'print'; item?: UkkRabItem }>()
  const close = () => open(undefined)
  // The change is given as a function of the budget, so the line is removed from the items that
  // the mutation hands in and not from those on screen. Matching is by id: removing b from a, b, c
  // leaves a and c. The second argument supplies the wording of the confirmation.
  const remove = useRowAction<UkkRabItem>(
    { mutateAsync: (gone) => change.mutateAsync(({ items }) => ({ items: items.filter(({ id }) => id !== gone.id) })) },
    () => ({
      title: 'Hapus Item Kebutuhan?',
      description: 'Apakah Anda yakin ingin menghapus item ini dari daftar RAB UKK?',
      confirmText: 'Hapus Item',
      cancelText: 'Batal',
      style: 'danger',
    }),
  )
  // Must stay below the hooks, since React needs them to run in the same order on each render.
  // Only undefined counts as not yet read; any other value, null included, goes on to budgetOf.
  if (stored.data === undefined) return <Reading query={stored} name="RAB UKK" />
  // Derived anew on each render from the stored data, the exam, the number of examinees and
  // today's date, so it must not be changed in place.
  const rab = budgetOf(stored.data, exam, jumlahPeserta, getTenantToday())
  // Computed from the whole budget, so the total and the counts in the header stay the same while
  // the table is filtered.
  const summary = summaryOf(rab)
  const state = rabStateOf(summary.status)
  // Shared by both forms. The number of examinees comes from the derived budget and not from the
  // prop, so the forms work with the number shown in the subtitle.
  const forms = { exam, examinees: rab.jumlahPeserta, onClose: close }
  // With readOnly, the add button, the submit button and the row actions are left out, while
  // printing remains. Submitting is also disabled as long as there are no items. Each form is
  // mounted only while its dialog is open, so it starts without anything typed in an earlier
  // opening. The empty table offers to clear the filter only when one is narrowing it.
  return (
    <>
      <HubCard
        title="Rencana Anggaran Biaya"
        subtitle={`${rab.judulPenugasan} • ${rab.jumlahPeserta} peserta`}
        bodyClassName="grid gap-3"
      >
        <div className="flex flex-wrap items-center gap-2">
          <div className="mr-auto">
            <p className="flex flex-wrap items-center gap-x-3 text-2xl font-semibold">
              {formatRupiah(summary.grandTotal)} <Badge variant={state.colour}>{state.label}</Badge>
            </p>
            <p className="text-sm text-muted">
              {summary.alatCount} alat ({summary.alatTersediaCount} tersedia, {summary.alatPengadaanCount} perlu
              pengadaan) • {summary.bahanCount} bahan
            </p>
          </div>
          <AppButton variant="outline" onClick={() => open({ name: 'print' })}>
            <Printer aria-hidden /> Cetak RAB
          </AppButton>
          {!readOnly && (
            <AppButton variant="outline" disabled={!rab.items.length} onClick={() => open({ name: 'submit' })}>
              <Send aria-hidden /> Ajukan ke Sarpras
            </AppButton>
          )}
        </div>
        {rab.catatanSarpras && <AppAlert variant="warning">Catatan Sarpras: {rab.catatanSarpras}</AppAlert>}
      </HubCard>
      <Card>
        <Table
          name="Alat dan bahan"
          data={rab.items}
          matches={(item) => isLineShown(item, filter.kategori, filter.search)}
          columns={columns}
          card={(item) => (
            <>
              <p className="font-medium">{item.nama_barang}</p>
              <p className="text-sm text-muted">
                {quantityOf(item)} • {formatRupiah(item.total_harga)} • {availabilityOf(item)}
              </p>
            </>
          )}
          actions={
            !readOnly &&
            ((item) => (
              <RowActions
                name={item.nama_barang}
                actions={[
                  { label: 'Ubah', icon: Pencil, onClick: () => open({ name: 'line', item }) },
                  { label: 'Hapus', icon: Trash2, isDanger: true, onClick: () => remove.run(item) },
                ]}
              />
            ))
          }
          emptyMessage={<NoRows name="alat atau bahan" icon={Wrench} onClear={isNarrowed && clear} />}
          toolbarLeft={
            <>
              <DebouncedSearchInput
                placeholder="Cari alat atau bahan..."
                value={filter.search}
                onChange={(search) => narrow({ search })}
              />
              <Filters count={filter.kategori === 'ALL' ? 0 : 1} onClear={clear}>
                <Select
                  aria-label="Saring kategori"
                  className="lg:w-48"
                  options={[{ value: 'ALL', label: 'Semua kategori' }, ...categories]}
                  value={filter.kategori}
                  onChange={(kategori) => narrow({ kategori })}
                />
              </Filters>
            </>
          }
          toolbarRight={!readOnly && <AddButton name="Item" onClick={() => open({ name: 'line' })} />}
        />
      </Card>
      {dialog?.name === 'line' && <LineForm {...forms} item={dialog.item} />}
      {dialog?.name === 'submit' && <SubmissionForm {...forms} status={rab.statusPengajuan} />}
      <OnDemand>{dialog?.name === 'print' && <UkkRabPrintView rab={rab} onClose={close} />}</OnDemand>
    </>
  )
}
