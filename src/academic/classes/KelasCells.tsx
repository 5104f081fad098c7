/*
 * Describes how a class looks as a table row and as a card. `kelasColumns` is a function because
 * the status column needs the caller's rights, its toggle handler and the id of the class being
 * switched; the other columns depend on the row alone.
 */
import clsx from 'clsx'

import { ActiveState } from '@/ui/controls/ActiveState'
import { RowCard } from '@/ui/data/RowCard'
import type { TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'

import { waliKelas, type Kelas } from './rules'

export type KelasActions = {
  canManage?: boolean
  onEdit: (kelas: Kelas) => void
  onDelete: (kelas: Kelas) => void
  onToggleActive: (kelas: Kelas) => void
  /** The class that is being switched on or off. */
  togglingId?: string
}

/**
 * The edit and delete handlers in the same object are not used here; the list puts them in its row
 * actions.
 */
export const kelasColumns = ({ canManage, togglingId, onToggleActive }: KelasActions): TableColumn<Kelas>[] => [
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
    // The column is cut to the spare width, so the title carries the full name. A class without a
    // major reads "Umum".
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
    // A class with no students stands out in the danger colour.
    render: (jumlah) => <span className={clsx(!jumlah && 'font-semibold text-danger-ink')}>{jumlah} siswa</span>,
  },
  {
    key: 'is_active',
    label: 'Status',
    // Without `canManage` a falsy value is passed instead of a handler. The wrapper binds this
    // row's class, and the id comparison marks just this row as switching.
    render: (isActive, kelas) => (
      <ActiveState
        isActive={isActive}
        name={kelas.nama_kelas}
        isSwitching={togglingId === kelas.id}
        onSwitch={canManage && (() => onToggleActive(kelas))}
      />
    ),
  },
]

export const KelasCard = ({ kelas, onView }: { kelas: Kelas; onView: () => void }) => (
  <RowCard
    title={kelas.nama_kelas}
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
