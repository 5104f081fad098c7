import type { UseQueryResult } from '@tanstack/react-query'
import clsx from 'clsx'
import { Eye, Pencil, School, Trash2 } from 'lucide-react'
import type { ReactNode } from 'react'

import { useJenjang } from '@/academic/state'
import { DebouncedSearchInput } from '@/ui/controls/DebouncedSearchInput'
import { SimpleFormField } from '@/ui/controls/FieldFrame'
import { Select } from '@/ui/controls/Select'
import { Switch } from '@/ui/controls/Switch'
import { MoreFilters } from '@/ui/data/MoreFilters'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table, type TableColumn } from '@/ui/data/Table'
import { useListFilter } from '@/ui/data/useListFilter'
import { Badge } from '@/ui/feedback/Badge'
import { Card } from '@/ui/frame/Page'
import { JurusanSelect } from '@/ui/select/pickers'

import { byGrade, waliKelas, type Kelas } from './rules'

export type KelasActions = {
  canManage?: boolean
  onEdit: (kelas: Kelas) => void
  onDelete: (kelas: Kelas) => void
  onToggleActive: (kelas: Kelas) => void
  /** The class that is being switched on or off. */
  togglingId?: string
}

type Props = KelasActions & {
  kelas: UseQueryResult<Kelas[]>
  isDeleting: boolean
  onView: (kelas: Kelas) => void
  onAdd: false | (() => void)
  /** Buttons above the list. */
  tools: ReactNode
}

const noFilter = { search: '', tingkat: 0, jurusanId: '', state: 'ALL' as keyof typeof states }

/** Every class at once, so that sorting and searching reach all of them. */
export function KelasList({ kelas, isDeleting, onView, onAdd, tools, ...actions }: Props) {
  const { canManage, onEdit, onDelete } = actions
  const { tingkatOptions, hasMajors } = useJenjang()
  const { filter, narrow, isNarrowed, clear } = useListFilter(noFilter)
  return (
    <Card>
      <Table
        data={kelas.data?.filter(matching(filter)).sort(byGrade) ?? kelas}
        name="Kelas"
        columns={columns(actions).filter(({ key }) => hasMajors || key !== 'Jurusan')}
        card={(row) => <KelasCard kelas={row} onView={() => onView(row)} />}
        actions={(row) => (
          <RowActions
            name={row.nama_kelas}
            actions={[
              { label: 'Lihat Detail Kelas', icon: Eye, onClick: () => onView(row), isOnCard: true },
              canManage && { label: 'Edit Data Kelas', icon: Pencil, onClick: () => onEdit(row) },
              canManage && {
                label: 'Hapus Data Kelas',
                icon: Trash2,
                onClick: () => onDelete(row),
                isLoading: isDeleting,
                isDanger: true,
              },
            ]}
          />
        )}
        toolbarLeft={
          <>
            <DebouncedSearchInput
              placeholder="Cari kelas atau wali kelas..."
              value={filter.search}
              onChange={(search) => narrow({ search })}
            />
            <Select
              aria-label="Tingkat"
              className="w-40 max-sm:w-auto max-sm:grow"
              options={[{ value: 0, label: 'Semua tingkat' }, ...tingkatOptions]}
              value={filter.tingkat}
              onChange={(tingkat) => narrow({ tingkat })}
            />
            <MoreFilters
              count={Number(!!filter.jurusanId) + Number(filter.state !== 'ALL')}
              onClear={() => narrow({ jurusanId: '', state: 'ALL' })}
            >
              {hasMajors && (
                <SimpleFormField label="Jurusan">
                  <JurusanSelect
                    clearable
                    placeholder="Semua jurusan"
                    value={filter.jurusanId}
                    onValueChange={(jurusanId) => narrow({ jurusanId })}
                  />
                </SimpleFormField>
              )}
              <SimpleFormField label="Keadaan">
                <Select options={stateOptions} value={filter.state} onChange={(state) => narrow({ state })} />
              </SimpleFormField>
            </MoreFilters>
          </>
        }
        toolbarRight={tools}
        emptyMessage={<NoRows name="kelas" icon={School} onClear={isNarrowed && clear} onAdd={onAdd} />}
        pagination={{ currentPage: 1, totalPages: 1 }}
      />
    </Card>
  )
}

const states = {
  ALL: { label: 'Semua kelas', fits: () => true },
  ACTIVE: { label: 'Aktif', fits: ({ is_active }: Kelas) => is_active },
  INACTIVE: { label: 'Nonaktif', fits: ({ is_active }: Kelas) => !is_active },
  NO_TEACHER: { label: 'Tanpa wali kelas', fits: (kelas: Kelas) => !waliKelas(kelas) },
  EMPTY: { label: 'Tanpa siswa', fits: ({ jumlah_siswa }: Kelas) => !jumlah_siswa },
}
const stateOptions = Object.entries(states).map(([value, { label }]) => ({
  value: value as keyof typeof states,
  label,
}))

const matching =
  ({ search, tingkat, jurusanId, state }: typeof noFilter) =>
  (kelas: Kelas) =>
    `${kelas.nama_kelas} ${waliKelas(kelas) ?? ''}`.toLowerCase().includes(search.trim().toLowerCase()) &&
    (!tingkat || kelas.tingkat === tingkat) &&
    (!jurusanId || kelas.jurusan_id === jurusanId) &&
    states[state].fits(kelas)

const columns = ({ canManage, togglingId, onToggleActive }: KelasActions): TableColumn<Kelas>[] => [
  {
    key: 'nama_kelas',
    label: 'Nama Kelas',
    sortable: true,
    className: 'w-px', // the majors' names are longer, and get the spare width
    render: (name, { tingkat }) => (
      <>
        {name} <span className="ml-1 text-sm font-normal text-muted">Tingkat {tingkat}</span>
      </>
    ),
  },
  {
    key: 'Jurusan',
    label: 'Jurusan',
    className: 'w-full max-w-0 truncate',
    render: (jurusan) => <span title={jurusan?.nama}>{jurusan?.nama || 'Umum'}</span>,
  },
  {
    key: 'WaliKelas',
    label: 'Wali Kelas',
    render: (_, kelas) => waliKelas(kelas) ?? <span className="text-faint">Belum ditentukan</span>,
  },
  {
    key: 'jumlah_siswa',
    label: 'Jumlah Siswa',
    sortable: true,
    align: 'right',
    render: (jumlah) => <span className={clsx(!jumlah && 'font-semibold text-danger-ink')}>{jumlah} siswa</span>,
  },
  {
    key: 'is_active',
    label: 'Status',
    render: (isActive, kelas) => (
      <span className="flex items-center gap-2">
        {canManage && (
          <Switch
            aria-label={`Toggle status ${kelas.nama_kelas}`}
            checked={isActive}
            disabled={togglingId === kelas.id}
            onCheckedChange={() => onToggleActive(kelas)}
          />
        )}
        {isActive ? <span className="text-muted">Aktif</span> : <Badge>Nonaktif</Badge>}
      </span>
    ),
  },
]

const KelasCard = ({ kelas, onView }: { kelas: Kelas; onView: () => void }) => (
  <RowCard
    title={kelas.nama_kelas}
    label={kelas.nama_kelas}
    badge={
      <>
        <span className="text-sm text-muted">Tk. {kelas.tingkat}</span>
        {!kelas.is_active && <Badge>Nonaktif</Badge>}
      </>
    }
    onOpen={onView}
  >
    Walas: {waliKelas(kelas) ?? '-'} • {kelas.jumlah_siswa} Siswa
  </RowCard>
)
