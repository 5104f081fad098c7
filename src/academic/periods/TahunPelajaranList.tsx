/*
 * Lists the school years as a table or as cards, with search, a status filter, an export and
 * actions for each row. The filter state feeds both the paged query and the export, so the two
 * follow the same narrowing. Viewing, editing and adding are handed to the parent, while
 * activation and deletion are done here. The selection is kept in this component, because a bulk
 * deletion has to leave the years that could not be deleted selected.
 */
import { CalendarRange, CircleCheck, Eye, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { dataChanged } from '@/core/cache'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { useExportTool } from '@/print/xlsx/useExportTool'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { BulkDelete } from '@/ui/data/BulkDelete'
import { Filters } from '@/ui/data/Filters'
import { ListTools } from '@/ui/data/ListTools'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { useSortedPages } from '@/ui/data/useSortedPages'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import { tahunPelajaranApi } from './api'
import { tahunPelajaranQueries } from './queries'
import type { TahunPelajaran } from './rules'
import { useTahunActivation, useTahunDeletion } from './tahunActions'

/**
 * False takes the place of a callback where the right is missing, so that a single value both
 * hides the control and handles the click.
 */
type Props = {
  onView: (year: TahunPelajaran) => void
  /** Given to those who may change years, who may then also activate and delete them. */
  onEdit: false | ((year: TahunPelajaran) => void)
  onAdd: false | (() => void)
}

/**
 * Without onEdit, viewing is the one row action left, and the table gets no handler for selecting
 * rows, so no bulk deletion can be started. Activation is also left out for the year that is
 * already active.
 */
export function TahunPelajaranList({ onView, onEdit, onAdd }: Props) {
  // 'ALL' stands for no status filter. The badge on the filter button and its clear action compare
  // with and return to the same word, so all of them must change together.
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', status: 'ALL' })
  const { list: years, sorting } = useSortedPages(tahunPelajaranQueries, filter)
  const activate = useTahunActivation()
  const remove = useTahunDeletion()
  // Holds ids, not records, as the bulk deletion passes them to the api.
  const [selected, select] = useState<string[]>([])
  const exportTool = useExportTool({
    // Takes the search and status of the moment, but no page or sort order: the export is meant to
    // hold the years matching the filter, not just the visible page.
    read: () => tahunPelajaranApi.getAll({ search: filter.search, status: filter.status }),
    columns: sheet,
    fileName: 'Laporan_Tahun_Pelajaran',
    title: 'Laporan Tahun Pelajaran',
  })

  // Receives the ids that are left after a bulk deletion and keeps those selected, so they can be
  // looked at or tried again. Semesters are reported as changed too, since their records carry the
  // year they belong to.
  const deleted = (left: string[]) => {
    select(left)
    return dataChanged('tahun-pelajaran', 'semester')
  }
  return (
    <Card>
      <Table
        data={years}
        name="Tahun pelajaran"
        columns={columns}
        card={(year) => <YearCard year={year} onView={() => onView(year)} />}
        actions={(year) => (
          <RowActions
            name={year.tahun}
            actions={[
              { label: 'Lihat', icon: Eye, onClick: () => onView(year), isOnCard: true },
              onEdit && { label: 'Ubah', icon: Pencil, onClick: () => onEdit(year) },
              onEdit && !year.is_active && { label: 'Aktifkan', icon: CircleCheck, onClick: () => activate(year) },
              onEdit && { label: 'Hapus', icon: Trash2, onClick: () => remove(year), isDanger: true },
            ]}
          />
        )}
        selectedRowKeys={selected}
        onSelectedRowKeysChange={onEdit ? select : undefined}
        bulkActions={
          <BulkDelete name="tahun pelajaran" ids={selected} remove={tahunPelajaranApi.remove} onDone={deleted} />
        }
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari tahun..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <Filters count={Number(filter.status !== 'ALL')} onClear={() => narrow({ status: 'ALL' })}>
              <Select
                aria-label="Status"
                className="w-40"
                options={statuses}
                value={filter.status}
                onChange={(status) => narrow({ status })}
              />
            </Filters>
          </>
        }
        toolbarRight={
          <>
            <ListTools tools={[exportTool]} />
            {onAdd && <AddButton name="Tahun" onClick={onAdd} />}
          </>
        }
        emptyMessage={
          <NoRows name="tahun pelajaran" icon={CalendarRange} onClear={isNarrowed && clear} onAdd={onAdd} />
        }
        {...paging}
        {...sorting}
      />
    </Card>
  )
}

/**
 * The values are what the filter holds and what the export passes to the api; only the labels are
 * for reading.
 */
const statuses = [
  { value: 'ALL', label: 'Semua status' },
  { value: 'ACTIVE', label: 'Aktif' },
  { value: 'INACTIVE', label: 'Nonaktif' },
]

/**
 * The two keys with an underscore are not fields of a year. Their render functions ignore the cell
 * value and take the number from _count of the whole row, which is also why just the year itself
 * is marked sortable.
 */
const columns: TableColumn<TahunPelajaran>[] = [
  { key: 'tahun', label: 'Tahun Pelajaran', sortable: true },
  { key: '_semester', label: 'Semester', align: 'right', render: (_, { _count }) => _count.Semester },
  { key: '_siswa', label: 'Siswa', align: 'right', render: (_, { _count }) => _count.Siswa.toLocaleString('id-ID') },
  { key: 'is_active', label: 'Status', render: (isActive) => <Status isActive={isActive} /> },
]

/**
 * The counts stay plain numbers here, unlike the formatted text in the table, so that a
 * spreadsheet can calculate with them. The status must remain the last column, because the export
 * test reads the last cell of each row.
 */
const sheet: ExportColumn<TahunPelajaran>[] = [
  { header: 'Tahun Pelajaran', accessor: ({ tahun }) => tahun },
  { header: 'Jumlah Semester', accessor: ({ _count }) => _count.Semester },
  { header: 'Jumlah Siswa', accessor: ({ _count }) => _count.Siswa },
  { header: 'Status', accessor: ({ is_active }) => (is_active ? 'Aktif' : 'Nonaktif') },
]

/**
 * Shared by table and card. The tests find the active year by the text of this badge, and inactive
 * ones by the text of the plain span.
 */
const Status = ({ isActive }: { isActive: boolean }) =>
  isActive ? <Badge variant="success">Sistem Berjalan</Badge> : <span className="text-sm text-muted">Nonaktif</span>

/**
 * Counts SiswaAktif, whereas the table and the export count Siswa, so the numbers for one year can
 * differ between the two views.
 */
const YearCard = ({ year, onView }: { year: TahunPelajaran; onView: () => void }) => (
  <RowCard
    title={year.tahun}
    label={`Detail tahun pelajaran ${year.tahun}`}
    badge={<Status isActive={year.is_active} />}
    onOpen={onView}
  >
    {year._count.Semester} Semester • {year._count.SiswaAktif.toLocaleString('id-ID')} Siswa
  </RowCard>
)
