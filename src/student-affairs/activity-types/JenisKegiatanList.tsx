/*
 * Shows the activity types in a table, with a card layout for each row. The caller owns the query,
 * the search text and the form, and hears of searches and openings through callbacks; switching,
 * deleting and exporting are done here. Without `canManage` the controls that change data are
 * gone, while viewing and refreshing remain.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { Eye, Pencil, Power, RefreshCw, Trash2 } from 'lucide-react'

import { useIsMobile } from '@/core/breakpoints'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { useExportTool } from '@/print/xlsx/useExportTool'
import { ActiveState } from '@/ui/controls/ActiveState'
import { IconButton } from '@/ui/controls/AppButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { AddButton } from '@/ui/data/AddButton'
import { ListTools } from '@/ui/data/ListTools'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useRowAction } from '@/ui/dialog/useRowAction'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import type { OpenForm } from '@/ui/form/FormModal'
import { Card } from '@/ui/frame/Page'

import type { JenisKegiatan } from './rules'
import { useDeleteJenisKegiatan, useToggleJenisKegiatan } from './writes'

type Props = {
  /**
   * The whole query result is needed, not just its rows: the refresh button and the export both
   * call its `refetch`.
   */
  items: UseQueryResult<JenisKegiatan[]>
  search: string
  onSearchChange: (search: string) => void
  canManage: boolean
  /**
   * The form is not rendered here. Viewing and editing pass the type's id, creating passes none.
   */
  onOpen: (form: OpenForm) => void
}

export function JenisKegiatanList({ items, search, onSearchChange, canManage, onOpen }: Props) {
  const isMobile = useIsMobile()
  const toggle = useToggleJenisKegiatan()
  // Each type gets the same question, so the callback ignores the row it is given.
  const remove = useRowAction(useDeleteJenisKegiatan(), () => deletion)
  const exportTool = useExportTool({
    // Uses the rows already loaded, and fetches only when there are none. `throwOnError` makes a
    // failed fetch reject; otherwise it would end as an empty list and export a sheet without
    // rows.
    read: async () => items.data ?? (await items.refetch({ throwOnError: true })).data ?? [],
    columns: sheet,
    fileName: 'Laporan_Jenis_Kegiatan',
    title: 'DATA MASTER KATEGORI KEGIATAN',
  })
  // Built inside the component, unlike the other columns, because it needs the mutation and
  // `canManage`.
  const status: TableColumn<JenisKegiatan> = {
    key: 'aktif',
    label: 'Status',
    // One mutation serves all rows, so the id it was last called with tells which row is being
    // switched; without that comparison every row would look busy.
    render: (aktif, type) => (
      <ActiveState
        isActive={aktif}
        name={type.nama}
        isSwitching={toggle.isPending && toggle.variables.id === type.id}
        onSwitch={canManage && (() => toggle.mutate(type))}
      />
    ),
  }
  return (
    <Card>
      {isMobile && <h2 className="sr-only">Daftar Jenis Kegiatan</h2>}
      <Table
        data={items}
        name="Jenis kegiatan"
        columns={[...columns, status]}
        card={(type) => (
          <RowCard
            title={type.nama}
            badge={!type.aktif && <Badge>Nonaktif</Badge>}
            onOpen={() => onOpen({ mode: 'view', id: type.id })}
          >
            <Kind tipe={type.tipe} /> Urutan: {type.urutan ?? '-'}
          </RowCard>
        )}
        actions={(type) => (
          <RowActions
            name={type.nama}
            buttons={3}
            actions={[
              {
                label: 'Lihat Detail Jenis Kegiatan',
                icon: Eye,
                isOnCard: true,
                // Opens the same view as a tap on the card does.
                onClick: () => onOpen({ mode: 'view', id: type.id }),
              },
              canManage && {
                label: 'Edit Data Jenis Kegiatan',
                icon: Pencil,
                onClick: () => onOpen({ mode: 'edit', id: type.id }),
              },
              canManage &&
                isMobile && {
                  label: type.aktif ? 'Nonaktifkan' : 'Aktifkan',
                  icon: Power,
                  // On a small screen this action offers the switch that the status column has in
                  // the table. Both call the same mutation with the whole type, not with the
                  // wanted state.
                  onClick: () => toggle.mutate(type),
                },
              canManage && {
                label: 'Hapus Data Jenis Kegiatan',
                icon: Trash2,
                isDanger: true,
                // Goes through the row action, which holds the question text, and not straight to
                // the mutation.
                onClick: () => remove.run(type),
              },
            ]}
          />
        )}
        toolbarLeft={
          <DebouncedSearchInput placeholder="Cari jenis kegiatan..." value={search} onChange={onSearchChange} />
        }
        toolbarRight={
          <>
            <IconButton
              variant="outline"
              label="Refresh Data"
              icon={RefreshCw}
              isLoading={items.isFetching}
              onClick={() => void items.refetch()}
            />
            <ListTools tools={[!isMobile && { ...exportTool, label: 'Export Excel', caption: undefined }]} />
            {canManage && <AddButton name="Jenis" onClick={() => onOpen({ mode: 'create' })} />}
          </>
        }
        emptyMessage="Tidak ada data kategori kegiatan ditemukan."
      />
    </Card>
  )
}

/**
 * `as const` keeps `style` as the literal 'danger'; otherwise its type would widen to string.
 */
const deletion = {
  title: 'Hapus Kategori Kegiatan?',
  description: 'Menghapus kategori ini dapat berdampak pada data sesi yang sudah ada. Lanjutkan?',
  confirmText: 'Ya, Hapus',
  cancelText: 'Batal',
  style: 'danger',
} as const

/**
 * A kind without an entry here still gets a badge, in the outline look, with its own text.
 */
const kindLooks: Record<string, BadgeVariant> = { KBM: 'default', ESKUL: 'info', PEMBIASAAN: 'success' }
const Kind = ({ tipe }: { tipe: string }) => <Badge variant={kindLooks[tipe] ?? 'outline'}>{tipe}</Badge>
/**
 * Gives the export the state as a word, since a sheet cannot show the table's switch.
 */
const statusText = ({ aktif }: JenisKegiatan) => (aktif ? 'Aktif' : 'Nonaktif')

/**
 * The columns that depend on nothing but the row, kept outside the component so they are made
 * once. The status column is appended when rendering.
 */
const columns: TableColumn<JenisKegiatan>[] = [
  {
    key: 'nama',
    label: 'Nama Kegiatan',
    sortable: true,
    render: (nama) => (
      <>
        <p>{nama}</p>
        <p className="text-xs font-normal text-muted">Kategori Aktivitas</p>
      </>
    ),
  },
  { key: 'tipe', label: 'Tipe', render: (tipe) => <Kind tipe={tipe} /> },
  { key: 'urutan', label: 'Urutan', align: 'right', render: (urutan) => urutan ?? '-' },
]

/**
 * A missing order is left as an empty cell, where the table shows "-"; an order of 0 is exported
 * as 0.
 */
const sheet: ExportColumn<JenisKegiatan>[] = [
  { header: 'Nama Kegiatan', accessor: ({ nama }) => nama, width: 25 },
  { header: 'Tipe', accessor: ({ tipe }) => tipe, width: 15 },
  { header: 'Urutan', accessor: ({ urutan }) => urutan ?? '', width: 10 },
  { header: 'Status', accessor: statusText, width: 15 },
]
