/*
 * Lists the minutes of an exam as a table, or as cards, and passes each action up to its parent.
 * It holds no state and reads no data itself. Opening a card and the print action both lead to the
 * preview, while creating and editing appear only if the parent supplies a handler for them.
 */
import { ClipboardList, Pencil, Printer } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import { AddButton } from '@/ui/data/AddButton'
import { NoRows } from '@/ui/data/NoRows'
import { RowActions } from '@/ui/data/RowActions'
import { RowCard } from '@/ui/data/RowCard'
import { Table } from '@/ui/data/Table'
import { Card } from '@/ui/frame/Page'

import type { UkkMinutes } from './rules'

type Open = (record: UkkMinutes) => void
/**
 * Passing false for onCreate or onEdit removes that button, so the parent decides who may write.
 * The preview handler is required, since reading stays possible without either.
 */
type Props = { minutes: UkkMinutes[]; onCreate: false | (() => void); onEdit: false | Open; onPreview: Open }

/**
 * Shared by the table column and the card so that both read alike: 28 present of 30 registered
 * gives "28/30 hadir".
 */
const presenceOf = (record: UkkMinutes) => `${record.jumlah_hadir}/${record.jumlah_peserta} hadir`

export default function UkkMinutesPanel({ minutes, onCreate, onEdit, onPreview }: Props) {
  return (
    <Card>
      <Table
        name="Berita acara"
        data={minutes}
        columns={[
          { key: 'nama_sesi', label: 'Sesi' },
          { key: 'tanggal', label: 'Tanggal', render: (day) => formatTanggal(day) },
          { key: 'ruang', label: 'Ruang' },
          { key: 'jumlah_hadir', label: 'Peserta', render: (_, record) => presenceOf(record) },
          { key: 'foto_dokumentasi', label: 'Foto', align: 'right', render: (photos) => photos.length },
        ]}
        card={(record) => (
          <RowCard title={record.nama_sesi} onOpen={() => onPreview(record)}>
            {formatTanggal(record.tanggal)} • {presenceOf(record)}
          </RowCard>
        )}
        actions={(record) => (
          <RowActions
            name={record.nama_sesi}
            actions={[
              { label: 'Pratinjau & Cetak', icon: Printer, isOnCard: true, onClick: () => onPreview(record) },
              onEdit && { label: 'Ubah', icon: Pencil, onClick: () => onEdit(record) },
            ]}
          />
        )}
        emptyMessage={<NoRows name="berita acara" icon={ClipboardList} />}
        toolbarRight={onCreate && <AddButton name="Berita Acara" onClick={onCreate} />}
      />
    </Card>
  )
}
