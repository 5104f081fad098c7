import { CalendarRange, CircleCheck, Eye, Pencil, Trash2 } from 'lucide-react'
import { useState } from 'react'

import { dataChanged } from '@/core/cache'
import { useLiveQuery } from '@/core/live'
import type { ExportColumn } from '@/print/xlsx/export.utils'
import { ExportButton } from '@/print/xlsx/ExportButton'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { Select } from '@/ui/controls/Select'
import { AddButton } from '@/ui/data/AddButton'
import { BulkDelete } from '@/ui/data/BulkDelete'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'

import { tahunPelajaranApi } from './api'
import { tahunPelajaranQueries } from './queries'
import type { TahunPelajaran } from './rules'
import { useTahunActivation, useTahunDeletion } from './tahunActions'

type Props = {
  onView: (year: TahunPelajaran) => void
  onEdit: (year: TahunPelajaran) => void
  /** Given to those who may add years, who may then also change them. */
  onAdd: false | (() => void)
}

export function TahunPelajaranList({ onView, onEdit, onAdd }: Props) {
  const { filter, narrow, isNarrowed, clear, paging } = useListFilter({ search: '', status: 'ALL' })
  const years = useLiveQuery(tahunPelajaranQueries.list(filter))
  const activate = useTahunActivation()
  const remove = useTahunDeletion()
  const [selected, select] = useState<string[]>([])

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
              onAdd && { label: 'Ubah', icon: Pencil, onClick: () => onEdit(year) },
              onAdd && { label: 'Aktifkan', icon: CircleCheck, onClick: () => activate(year) },
              onAdd && { label: 'Hapus', icon: Trash2, onClick: () => remove(year), isDanger: true },
            ]}
          />
        )}
        selectedRowKeys={selected}
        onSelectedRowKeysChange={onAdd ? select : undefined}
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
            <Select
              aria-label="Status"
              className="w-40 max-sm:w-auto max-sm:grow"
              options={statuses}
              value={filter.status}
              onChange={(status) => narrow({ status })}
            />
          </>
        }
        toolbarRight={
          <>
            <ExportButton
              read={() => tahunPelajaranApi.getAll({ search: filter.search, status: filter.status })}
              columns={sheet}
              fileName="Laporan_Tahun_Pelajaran"
              title="Laporan Tahun Pelajaran"
            />
            {onAdd && <AddButton name="Tahun" onClick={onAdd} />}
          </>
        }
        emptyMessage={
          <NoRows name="tahun pelajaran" icon={CalendarRange} onClear={isNarrowed && clear} onAdd={onAdd} />
        }
        {...paging}
      />
    </Card>
  )
}

const statuses = [
  { value: 'ALL', label: 'Semua status' },
  { value: 'ACTIVE', label: 'Aktif' },
  { value: 'INACTIVE', label: 'Nonaktif' },
]

const columns: TableColumn<TahunPelajaran>[] = [
  { key: 'tahun', label: 'Tahun Pelajaran', sortable: true },
  { key: '_semester', label: 'Semester', align: 'right', render: (_, { _count }) => _count.Semester },
  { key: '_siswa', label: 'Siswa', align: 'right', render: (_, { _count }) => _count.Siswa.toLocaleString('id-ID') },
  { key: 'is_active', label: 'Status', render: (isActive) => <Status isActive={isActive} /> },
]

const sheet: ExportColumn<TahunPelajaran>[] = [
  { header: 'Tahun Pelajaran', accessor: ({ tahun }) => tahun },
  { header: 'Jumlah Semester', accessor: ({ _count }) => _count.Semester },
  { header: 'Jumlah Siswa', accessor: ({ _count }) => _count.Siswa },
  { header: 'Status', accessor: ({ is_active }) => (is_active ? 'Aktif' : 'Nonaktif') },
]

const Status = ({ isActive }: { isActive: boolean }) =>
  isActive ? <Badge variant="success">Sistem Berjalan</Badge> : <span className="text-sm text-muted">Nonaktif</span>

const YearCard = ({ year, onView }: { year: TahunPelajaran; onView: () => void }) => (
  <RowCard
    title={year.tahun}
    label={`tahun pelajaran ${year.tahun}`}
    badge={<Status isActive={year.is_active} />}
    onOpen={onView}
  >
    {year._count.Semester} Semester • {year._count.SiswaAktif.toLocaleString('id-ID')} Siswa
  </RowCard>
)
