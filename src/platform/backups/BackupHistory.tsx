/*
 * Shows the log of exports and restores as a table, with a card form of the same entries. One
 * query feeds it, and small helpers turn an entry into a date, a kind, a status and a short
 * checksum. Table and card share those helpers, so a change to a badge shows in both.
 */
import { useQuery } from '@tanstack/react-query'
import { History, RefreshCw } from 'lucide-react'

import { formatTanggal } from '@/core/dates'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { Table, type TableColumn } from '@/ui/data/Table'
import { Badge } from '@/ui/feedback/Badge'
import { Notice, Spinner } from '@/ui/feedback/Feedback'

import { backupQueries } from './queries'
import { backupSize, isRestore, type BackupRecord } from './rules'

export function BackupHistory() {
  const history = useQuery(backupQueries.list())
  // Pending means that there is no answer yet. Refreshing a list that has already loaded leaves
  // the table in place.
  const { isPending } = history
  return (
    <SectionCard
      title="Riwayat Aktivitas Cadangan"
      icon={History}
      fullWidth
      noPadding
      actions={
        <AppButton variant="outline" size="sm" disabled={isPending} onClick={() => void history.refetch()}>
          <RefreshCw aria-hidden className={isPending ? 'animate-spin' : ''} /> Segarkan
        </AppButton>
      }
    >
      {isPending ? (
        <Spinner text="Memuat riwayat aktivitas..." />
      ) : (
        <Table
          data={history}
          name="Riwayat cadangan"
          columns={columns}
          card={card}
          emptyMessage={
            <Notice
              icon={History}
              title="Belum ada riwayat aktivitas pencadangan"
              text="Riwayat ekspor dan pemulihan data akan tercatat secara otomatis di sini."
            />
          }
        />
      )}
    </SectionCard>
  )
}

const dayOf = (date: string) => formatTanggal(date, { day: '2-digit' })
/**
 * Sixteen characters are enough to compare by eye, but the full checksum can't be read from here.
 */
const digest = (checksum: string) => <code className="text-sm">{checksum.slice(0, 16)}...</code>

/**
 * The caller passes both wordings because the card uses shorter ones than the table, while the
 * colours stay the same.
 */
const kindOf = (entry: BackupRecord, restore: string, backup: string) =>
  isRestore(entry) ? <Badge variant="amber">{restore}</Badge> : <Badge variant="blue">{backup}</Badge>

/**
 * A completed restore outranks the entry's own status: `READY` with `restore_status` `COMPLETED`
 * reads SELESAI, not READY.
 */
const statusOf = ({ status, restore_status }: BackupRecord) =>
  restore_status === 'COMPLETED' ? (
    <Badge variant="success">SELESAI</Badge>
  ) : (
    <Badge variant={status === 'READY' ? 'info' : 'secondary'}>{status}</Badge>
  )

const columns: TableColumn<BackupRecord>[] = [
  { key: 'snapshot_date', label: 'Waktu Snapshot', render: dayOf },
  {
    key: '_kind',
    label: 'Jenis Aktivitas',
    // `_kind` is no field of the entry, so the first argument is ignored and the kind is worked
    // out from the whole entry.
    render: (_, entry) => kindOf(entry, 'Pemulihan Data (Restore)', 'Ekspor Cadangan (.kelvora)'),
  },
  { key: 'file_size_bytes', label: 'Ukuran Berkas', align: 'right', render: backupSize },
  { key: 'checksum_sha256', label: 'Checksum SHA-256', render: (checksum) => (checksum ? digest(checksum) : '-') },
  { key: 'status', label: 'Status', render: (_, entry) => statusOf(entry) },
]

/**
 * An entry without a checksum drops the SHA-256 part altogether, where the table shows a dash.
 */
const card = (entry: BackupRecord) => (
  <div className="grid gap-1">
    <div className="flex flex-wrap items-center gap-2">
      <b>{dayOf(entry.snapshot_date)}</b> {kindOf(entry, 'Pemulihan (Restore)', 'Ekspor (.kelvora)')} {statusOf(entry)}
    </div>
    <p className="text-sm text-muted">
      {backupSize(entry.file_size_bytes)} {entry.checksum_sha256 && <>• SHA-256 {digest(entry.checksum_sha256)}</>}
    </p>
  </div>
)
