/*
 * Defines how an achievement record looks as a table column set, a card, a detail dialog and a row
 * of action buttons. The level badge and the reward text are small shared parts, so table and
 * dialog show the points alike. Nothing here loads or changes records: opening, editing and
 * deleting go back to the caller through handlers.
 */
import { Eye, Pencil, Trash2 } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import type { AchievementRecord } from '@/student-affairs/rules'
import { note, studentColumns } from '@/student-affairs/studentColumns'
import { Facts } from '@/ui/cards/Facts'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import type { TableColumn } from '@/ui/data/Table'
import { Modal } from '@/ui/dialog/Modal'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { StudentChip } from '@/ui/people/StudentIdentityChip'

import { levelLabelOf, levelOf } from './rules'

type Handler = (record: AchievementRecord) => void
/**
 * False takes the place of a handler the viewer may not use, and its button is then left out.
 * Details have no such choice and must be given.
 */
export type AchievementActions = { onDetail: Handler; onEdit: Handler | false; onDelete: Handler | false }
type Props = { record: AchievementRecord }

/**
 * Keyed by what `levelOf` returns. A level that is not listed gives an undefined variant, so the
 * badge gets no colour from here.
 */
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

/**
 * A refused action puts `false` into the list instead of an entry, so `RowActions` has to be able
 * to skip it. Only the detail button is marked for cards.
 */
export const AchievementButtons = ({ record, onDetail, onEdit, onDelete }: Props & AchievementActions) => (
  <RowActions
    name={record.nama_prestasi}
    actions={[
      { label: 'Lihat Detail Prestasi', icon: Eye, isOnCard: true, onClick: () => onDetail(record) },
      onEdit && { label: 'Edit Prestasi', icon: Pencil, onClick: () => onEdit(record) },
      onDelete && { label: 'Hapus Prestasi', icon: Trash2, isDanger: true, onClick: () => onDelete(record) },
    ]}
  />
)

/**
 * The keys name fields of the record. `Jenis` is an object, so its column draws `kategori` from
 * it, or a dash when there is none.
 */
export const achievementColumns: TableColumn<AchievementRecord>[] = [
  { key: 'tanggal', label: 'Tanggal', sortable: true, className: 'w-px', render: (day) => formatTanggal(day) },
  ...studentColumns,
  {
    key: 'nama_prestasi',
    label: 'Kategori / Kejuaraan',
    className: 'w-full max-w-0 min-w-48',
    // The cell's `max-w-0` together with `w-full` lets a long title shrink and be cut instead of
    // widening the table. The whole title stays readable as a tooltip, and the badge stands
    // outside the cut part.
    render: (title, record) => (
      <span className="flex items-center gap-2">
        <span className="truncate" title={title}>
          {title}
        </span>
        <Level record={record} />
      </span>
    ),
  },
  { key: 'Jenis', label: 'Bidang', isExtra: true, render: (type) => type?.kategori ?? '-' },
  { key: 'keterangan', label: 'Keterangan & Penyelenggara', isExtra: true, ...note },
  { key: 'poin', label: 'Reward', sortable: true, align: 'right', render: (_, record) => <Reward record={record} /> },
]

/**
 * The student may be missing from the record; the card then carries the general word `Siswa` as
 * its title.
 */
export const AchievementCard = ({ record, onOpen }: Props & { onOpen: () => void }) => (
  <RowCard title={record.Siswa?.nama_siswa ?? 'Siswa'} onOpen={onOpen}>
    <p className="line-clamp-1">
      <span className="text-success-ink">+{record.poin}</span> • {record.nama_prestasi}
    </p>
  </RowCard>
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
