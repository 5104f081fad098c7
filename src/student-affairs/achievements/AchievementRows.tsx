import { Eye, Pencil, Trash2 } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import type { AchievementRecord } from '@/student-affairs/rules'
import { Facts } from '@/ui/cards/Facts'
import { AppButton, IconButton } from '@/ui/controls/AppButton'
import type { TableColumn } from '@/ui/data/Table'
import { Modal } from '@/ui/dialog/Modal'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { StudentChip } from '@/ui/people/StudentIdentityChip'

import { levelLabelOf, levelOf } from './rules'

type Handler = (record: AchievementRecord) => void
export type AchievementActions = { onDetail: Handler; onEdit: Handler | false; onDelete: Handler | false }
type Props = { record: AchievementRecord }

const colours: Record<string, BadgeVariant> = {
  INTERNASIONAL: 'purple',
  NASIONAL: 'rose',
  PROVINSI: 'amber',
  KOTA: 'sky',
}

const Level = ({ record }: Props) => <Badge variant={colours[levelOf(record)]}>{levelLabelOf(record)}</Badge>

const Reward = ({ record }: Props) => (
  <span className="font-semibold whitespace-nowrap text-success-ink">+{record.poin} Poin</span>
)

const Changes = ({ record, onEdit, onDelete }: Props & AchievementActions) => (
  <>
    {onEdit && (
      <IconButton
        small
        label={`Edit Prestasi ${record.nama_prestasi}`}
        title="Edit Prestasi"
        icon={Pencil}
        onClick={() => onEdit(record)}
      />
    )}
    {onDelete && (
      <IconButton
        small
        label={`Hapus Prestasi ${record.nama_prestasi}`}
        title="Hapus Prestasi"
        icon={Trash2}
        onClick={() => onDelete(record)}
      />
    )}
  </>
)

export const achievementColumns = (actions: AchievementActions): TableColumn<AchievementRecord>[] => [
  { key: 'tanggal', label: 'Tanggal', sortable: true, className: 'w-px', render: (day) => formatTanggal(day) },
  {
    key: '_siswa',
    label: 'Profil Siswa',
    className: 'max-w-72',
    render: (_, record) => <StudentChip student={record.Siswa} />,
  },
  {
    key: 'nama_prestasi',
    label: 'Kategori / Kejuaraan',
    className: 'py-1.5 whitespace-normal',
    render: (title, record) => (
      <>
        <Level record={record} /> <span className="text-xs text-muted">{record.Jenis?.kategori}</span>
        <p>{title}</p>
      </>
    ),
  },
  { key: 'poin', label: 'Reward', sortable: true, render: (_, record) => <Reward record={record} /> },
  {
    key: 'keterangan',
    label: 'Keterangan & Penyelenggara',
    className: 'text-sm whitespace-normal',
    render: (note) => <p className="line-clamp-2">{note || '-'}</p>,
  },
  {
    key: 'actions',
    label: 'Aksi',
    className: 'w-px',
    render: (_, record) => (
      <div className="flex gap-0.5">
        <IconButton
          small
          label={`Lihat Detail Prestasi ${record.nama_prestasi}`}
          title="Lihat Detail Prestasi"
          icon={Eye}
          onClick={() => actions.onDetail(record)}
        />
        <Changes record={record} {...actions} />
      </div>
    ),
  },
]

export const AchievementCard = ({ record, ...actions }: Props & AchievementActions) => (
  <div className="grid grid-cols-1 gap-1.5 text-sm">
    <div className="flex items-start justify-between gap-2">
      <StudentChip student={record.Siswa} />
      <Reward record={record} />
    </div>
    <div className="rounded-md bg-sunken px-3 py-2">
      <p className="text-xs text-muted">Nama Prestasi & Penghargaan</p>
      <p className="text-base font-medium">{record.nama_prestasi}</p>
      {record.Jenis?.kategori && <p className="text-muted">Bidang: {record.Jenis.kategori}</p>}
      {record.keterangan && <p className="text-muted">&quot;{record.keterangan}&quot;</p>}
    </div>
    <div className="flex items-center gap-2">
      <div className="grow text-muted">
        <Level record={record} /> <span className="whitespace-nowrap">{formatTanggal(record.tanggal)}</span>
      </div>
      <AppButton size="sm" variant="outline" onClick={() => actions.onDetail(record)}>
        Detail
      </AppButton>
      <Changes record={record} {...actions} />
    </div>
  </div>
)

export const AchievementDetail = ({ record, onClose }: Props & { onClose: () => void }) => (
  <Modal title="Detail Prestasi" size="lg" onClose={onClose}>
    <StudentChip student={record.Siswa} />
    <div className="mt-3">
      <Facts
        facts={{
          Prestasi: record.nama_prestasi,
          Tingkat: levelLabelOf(record),
          Bidang: record.Jenis?.kategori,
          Tanggal: formatTanggal(record.tanggal),
          Reward: <Reward record={record} />,
          'Keterangan & Penyelenggara': record.keterangan,
        }}
      />
    </div>
  </Modal>
)
