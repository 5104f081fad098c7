/*
 * Lists the calendar presets in a searchable, sortable, paged table and opens a dialog to add or
 * change one. The same query options feed two reads: one takes the rows whole for the figures at
 * the top, the other sorts, filters and pages them for the table. Search text, sort and page are
 * held by hooks of this component, so a change to one of them leads to a new selection from the
 * rows. Editing goes through one piece of state, deleting through a row action with its own dialog
 * text.
 */
import { useQuery } from '@tanstack/react-query'
import { CalendarRange, Pencil, Shapes, Trash2 } from 'lucide-react'
import { lazy, useState } from 'react'

import { presetQueries } from '@/academic/presets/queries'
import { pageOf } from '@/core/records'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { ReloadButton } from '@/ui/data/ReloadButton'
import { RowActions } from '@/ui/data/RowActions'
import { sortRows, useSort } from '@/ui/data/sorting'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { OnDemand } from '@/ui/form/OnDemand'
import { Card } from '@/ui/frame/Page'
import { SuperAdminPageLayout } from '@/ui/frame/SuperAdminPageLayout'

import { kindOf, matchesPreset, type CalendarPreset } from './rules'
import { useDeletePreset } from './writes'

/**
 * A lazy component suspends while its code is loading, which is why it is rendered inside OnDemand
 * at the end of the page. The import does not start before the dialog is first rendered.
 */
const CalendarPresetModal = lazy(() => import('./CalendarPresetModal'))

/** The platform's catalogue of agenda templates, which schools fill their calendars from. */
export default function CalendarPresetsPage() {
  const { filter, narrow, paging } = useListFilter({ search: '' })
  // The rows without search or paging. The two figures are counted from these, so typing in the
  // search box does not change them, and the reload button is tied to this read as well.
  const all = useQuery(presetQueries.kalender())
  const { sort, sorting } = useSort<CalendarPreset>()
  const presets = useQuery({
    ...presetQueries.kalender(),
    // Sorting comes before paging, so the order runs across the pages and not just within one.
    // With no sort chosen the rows keep the order they came in. Written inline, the function is a
    // new one at each render, so it works with the current filter and sort.
    select: (rows) => pageOf(filter, matchesPreset(filter.search))(sort ? sortRows(rows, sort) : rows),
  })
  // Three states in one value: undefined keeps the dialog closed, an empty object opens it for a
  // new preset, and an object with a preset opens it to change that one.
  const [editing, edit] = useState<{ preset?: CalendarPreset }>()
  const remove = useRowAction(useDeletePreset(), ({ judul }: CalendarPreset) => ({
    title: 'Hapus Preset Kalender',
    description: `Hapus preset "${judul}"? Tindakan ini tidak dapat dibatalkan.`,
    confirmText: 'Hapus',
    cancelText: 'Batal',
    style: 'danger',
  }))
  return (
    <SuperAdminPageLayout
      title="Katalog Preset Event Kalender"
      description="Kelola template event kalender pendidikan global untuk mempermudah setup tahun ajaran baru sekolah."
      breadcrumbs={[{ label: 'Platform Kurikulum' }, { label: 'Preset Kalender Akademik' }]}
      hardeningModuleKey="calendar_presets_page"
      instruction={guide}
      isLoadingStats={all.isLoading}
      stats={[
        {
          title: 'Total Preset',
          value: all.data?.length ?? '-',
          subtitle: 'Template event terdaftar',
          icon: <CalendarRange />,
        },
        {
          title: 'Tipe Kategori Event',
          value: all.data ? new Set(all.data.map(({ jenis }) => jenis)).size : '-',
          subtitle: 'Kelompok agenda pendidikan',
          icon: <Shapes />,
        },
      ]}
    >
      <Card>
        <Table
          data={presets}
          name="Preset"
          columns={columns}
          card={(preset) => <PresetCard {...preset} />}
          actions={(preset) => (
            <RowActions
              name={preset.judul}
              actions={[
                { label: 'Ubah', icon: Pencil, onClick: () => edit({ preset }) },
                { label: 'Hapus', icon: Trash2, onClick: () => remove.run(preset), isDanger: true },
              ]}
            />
          )}
          emptyMessage="Tidak ada preset event kalender ditemukan."
          toolbarLeft={
            <DebouncedSearchInput
              id="search-calendar-preset"
              aria-label="Cari preset event kalender"
              placeholder="Cari preset event..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
          }
          toolbarRight={
            <>
              <ReloadButton query={all} />
              <AddButton name="Preset" onClick={() => edit({})} />
            </>
          }
          {...paging}
          {...sorting}
        />
      </Card>
      <OnDemand>{editing && <CalendarPresetModal {...editing} onClose={() => edit(undefined)} />}</OnDemand>
    </SuperAdminPageLayout>
  )
}

/**
 * The keys are plain strings, so not every kind has to be listed. One without an entry, such as
 * LAINNYA, gets the secondary look in Kind.
 */
const looks: Record<string, BadgeVariant> = {
  LIBUR_NASIONAL: 'destructive',
  LIBUR_SEKOLAH: 'warning',
  PTS: 'info',
  PAS: 'primary',
  KEGIATAN: 'success',
}

const Kind = ({ jenis }: Pick<CalendarPreset, 'jenis'>) => (
  <Badge variant={looks[jenis] ?? 'secondary'}>{kindOf(jenis).label}</Badge>
)

/**
 * Empty parts are dropped before joining, so a preset without a note ends after its jenjang
 * instead of with a loose bullet.
 */
const PresetCard = ({ judul, jenis, jenjang, keterangan }: CalendarPreset) => (
  <>
    <div className="font-semibold wrap-anywhere">{judul}</div>
    <div className="truncate text-sm text-muted">
      {[kindOf(jenis).label, jenjang, keterangan].filter(Boolean).join(' • ')}
    </div>
  </>
)

/**
 * This and the guide below stand after the component that uses them. That works because they are
 * read when the page renders, by which time the whole module has run.
 */
const columns: TableColumn<CalendarPreset>[] = [
  {
    key: 'judul',
    label: 'Nama Agenda / Event',
    sortable: true,
    className: 'w-1/2 max-w-0 truncate',
    // Takes the cell's value first, then the whole row. The cell cuts off long text, so the note
    // is repeated in full as the tooltip; an empty note gets the fallback text there.
    render: (judul, { keterangan }) => (
      <span title={keterangan || 'Tidak ada keterangan'}>
        {judul} <span className="ml-2 text-sm font-normal text-muted">{keterangan}</span>
      </span>
    ),
  },
  {
    key: 'jenis',
    label: 'Kategori Agenda',
    sortable: true,
    render: (jenis) => <Kind jenis={jenis} />,
  },
  {
    key: 'jenjang',
    label: 'Jenjang Sasaran',
    sortable: true,
  },
]

const guide = {
  title: 'Panduan Preset Kalender Akademik',
  description:
    'Kelola template agenda, libur nasional, PTS/PAS, dan kegiatan rutin tahunan untuk seluruh tenant sekolah.',
  items: [
    { text: 'Preset ini digunakan saat sekolah melakukan sinkronisasi kalender akademik otomatis.' },
    { text: 'Tentukan jenjang spesifik atau pilih ALL untuk berlaku di seluruh jenjang sekolah.' },
    { text: 'Pilih jenis agenda sesuai kalender pendidikan dinas pendidikan.' },
  ],
}
