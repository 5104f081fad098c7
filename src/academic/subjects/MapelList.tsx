/*
 * Shows the school's subjects in a table with search, filters, row actions and an export. The list
 * is read whole and `matching` narrows it in the browser, so changing a filter sends no new
 * request. The parent decides what the user may do: a handler given as false takes its button or
 * action away. Deletion and export are run from here, while viewing, editing, adding and importing
 * are handed back to the parent.
 */
import { BookOpen, Eye, Pencil, Trash2 } from 'lucide-react'

import { useJenjang } from '@/academic/state'
import { useLiveQuery } from '@/core/live'
import { mentions } from '@/core/search'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { useExportTool } from '@/print/xlsx/useExportTool'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { Filters } from '@/ui/data/Filters'
import { importTool, ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Card } from '@/ui/frame/Page'

import { mapelApi } from './api'
import { useMapelDeletion } from './mapelActions'
import { mapelQueries } from './queries'
import type { Mapel } from './rules'

type Props = {
  onView: (mapel: Mapel) => void
  /** What the user may not do is not given. */
  onEdit: false | ((mapel: Mapel) => void)
  /**
   * Also given to the message for an empty list, so false removes the offer to add there as well.
   */
  onAdd: false | (() => void)
  /**
   * When false, the tools still hold the export.
   */
  onImport: false | (() => void)
  /**
   * A flag and not a handler, since the list runs the deletion itself.
   */
  canDelete: boolean
}

/**
 * Here 0 and 'ALL' mean no restriction. `matching`, the count of active filters, the reset and the
 * first option of each select use the same two values, so they must change together.
 */
const noFilter = { search: '', tingkat: 0, kelompok: 'ALL' }

/** Every subject at once, so that sorting and searching reach all of them. */
export function MapelList({ onView, onEdit, onAdd, onImport, canDelete }: Props) {
  const { tingkatOptions, kelompokOptions } = useJenjang()
  const { filter, narrow, isNarrowed, clear } = useListFilter(noFilter)
  // Read anew: the pickers keep the same list for minutes.
  const mapel = useLiveQuery({ ...mapelQueries.whole(), staleTime: 0 })
  const deletion = useMapelDeletion()
  // The export reads the subjects again, up to 1000 of them, and does not pass on the search or
  // the filters. A narrowed table therefore still exports the wider list.
  const exportTool = useExportTool({
    read: () => mapelApi.getAll({ limit: 1000 }),
    columns: sheet,
    fileName: 'Laporan_Mata_Pelajaran',
    title: 'DATA MASTER MATA PELAJARAN SEKOLAH',
    done: 'Data mata pelajaran berhasil diekspor.',
  })

  // A group that the school's level does not list is shown by its stored value, so that such
  // subjects do not end up without a group name.
  const groupName = (kelompok: string) => kelompokOptions.find(({ value }) => value === kelompok)?.label ?? kelompok
  // Only groups that occur in the loaded subjects can be chosen, each once: B, A, B and an empty
  // one give A and B. Until the data is there, the set is empty and only 'ALL' is offered.
  const groups = [...new Set(mapel.data?.map(({ kelompok }) => kelompok))].filter(Boolean).sort()
  return (
    <Card>
      <Table
        data={mapel}
        matches={matching(filter)}
        name="Mata pelajaran"
        columns={columns(groupName)}
        card={(row) => (
          <RowCard title={row.nama_mapel} onOpen={() => onView(row)}>
            {[row.kode_mapel, gradeName(row)].filter(Boolean).join(' • ')}
          </RowCard>
        )}
        actions={(row) => (
          <RowActions
            name={row.nama_mapel}
            actions={[
              { label: 'Lihat', icon: Eye, onClick: () => onView(row), isOnCard: true },
              onEdit && { label: 'Ubah', icon: Pencil, onClick: () => onEdit(row) },
              canDelete && {
                label: 'Hapus',
                icon: Trash2,
                // The loading state below asks whether any deletion is pending, not whether it is
                // this row's, so it applies to all rows while one runs.
                onClick: () => deletion.run(row),
                isLoading: !!deletion.pendingId,
                isDanger: true,
              },
            ]}
          />
        )}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari nama atau kode..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <Filters
              count={Number(filter.tingkat !== 0) + Number(filter.kelompok !== 'ALL')}
              onClear={() => narrow({ tingkat: 0, kelompok: 'ALL' })}
            >
              <Select
                aria-label="Tingkat"
                className="w-40"
                options={[{ value: 0, label: 'Semua tingkat' }, ...tingkatOptions]}
                value={filter.tingkat}
                onChange={(tingkat) => narrow({ tingkat })}
              />
              <Select
                aria-label="Kelompok"
                className="w-44"
                options={[
                  { value: 'ALL', label: 'Semua kelompok' },
                  ...groups.map((value) => ({ value, label: groupName(value) })),
                ]}
                value={filter.kelompok}
                onChange={(kelompok) => narrow({ kelompok })}
              />
            </Filters>
          </>
        }
        toolbarRight={
          <>
            <ListTools tools={[onImport && importTool(onImport), exportTool]} />
            {onAdd && <AddButton name="Mapel" onClick={onAdd} />}
          </>
        }
        emptyMessage={<NoRows name="mata pelajaran" icon={BookOpen} onClear={isNarrowed && clear} onAdd={onAdd} />}
      />
    </Card>
  )
}

/**
 * Covers null as well as 0: a subject without a grade belongs to all of them.
 */
const gradeName = ({ tingkat }: Mapel) => (tingkat ? `Kelas ${tingkat}` : 'Semua tingkat')

/**
 * All three conditions must hold. A subject without a grade passes every grade filter, because it
 * is taught in that grade too: with 10 chosen, subjects of grade 10 and those for all grades stay,
 * while those of grade 11 go. The group must match exactly.
 */
const matching =
  ({ search, tingkat, kelompok }: typeof noFilter) =>
  (mapel: Mapel) =>
    mentions(search, `${mapel.nama_mapel} ${mapel.kode_mapel}`) &&
    (!tingkat || !mapel.tingkat || mapel.tingkat === tingkat) &&
    (kelompok === 'ALL' || mapel.kelompok === kelompok)

/**
 * A function, because the group names depend on the school's level and are known only inside the
 * component.
 */
const columns = (groupName: (kelompok: string) => string): TableColumn<Mapel>[] => [
  { key: 'nama_mapel', label: 'Nama Mata Pelajaran', sortable: true },
  {
    key: 'kode_mapel',
    label: 'Kode Mapel',
    sortable: true,
    render: (kode) => kode || <span className="text-faint">-</span>,
  },
  {
    key: 'tingkat',
    label: 'Tingkat',
    sortable: true,
    // The text comes from the whole row through `gradeName`, as on the cards; the cell value only
    // decides the colour.
    render: (tingkat, mapel) => <span className={tingkat ? '' : 'text-muted'}>{gradeName(mapel)}</span>,
  },
  {
    key: 'kelompok',
    label: 'Kelompok',
    sortable: true,
    render: (kelompok) => <span className="text-sm text-muted">{groupName(kelompok)}</span>,
  },
]

/**
 * The exported sheet has fewer columns than the table: grade and group are left out. A missing
 * code is written as a dash.
 */
const sheet: ExportColumn<Mapel>[] = [
  { header: 'Nama Mata Pelajaran', accessor: ({ nama_mapel }) => nama_mapel, width: 30 },
  { header: 'Kode Mapel', accessor: ({ kode_mapel }) => kode_mapel || '-', width: 15 },
]
