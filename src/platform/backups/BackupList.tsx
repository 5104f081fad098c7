/*
 * Lists snapshots with their school, time, size, state and actions, as table rows or unfolding
 * cards. The page that uses it owns the query and the handlers, and this list only passes the
 * chosen backup back. Row and card draw on the same `State` and `Actions`, so what can be done
 * with a snapshot doesn't depend on the layout.
 */
import type { UseQueryResult } from '@tanstack/react-query'
import { Archive } from 'lucide-react'

import { AppButton } from '@/ui/controls/AppButton'
import { Table } from '@/ui/data/Table'
import { UnfoldingCard } from '@/ui/data/UnfoldingCard'
import { Badge, type BadgeVariant } from '@/ui/feedback/Badge'
import { Notice } from '@/ui/feedback/Feedback'
import { Card } from '@/ui/frame/Page'

import {
  backupSize,
  canClone,
  getReplicaSyncStatus,
  newestBySchool,
  schoolKeyOf,
  schoolNameOf,
  type BackupRecord,
  type ReplicaBadge,
  type ReplicationStatus,
} from './rules'

type Handler = (backup: BackupRecord) => void
/**
 * Cloning is optional: without `onClone` its button isn't drawn at all.
 */
type Handlers = { onDownload: Handler; onRestore: Handler; onClone?: Handler }
type Props = Handlers & {
  backups: UseQueryResult<BackupRecord[]>
  /** Until it is read, nothing is said about copies. */
  replication?: ReplicationStatus
}

export default function BackupList({ backups, replication, ...handlers }: Props) {
  // Maps a school's key to the id of its newest backup, so a row is marked TERBARU when its own id
  // is the one stored under its school. Until the list has loaded, the map is built from an empty
  // array.
  const newest = newestBySchool(backups.data ?? [])
  const school = (backup: BackupRecord) => (
    <span className="font-semibold">
      {schoolNameOf(backup)} {newest[schoolKeyOf(backup)] === backup.id && <Badge variant="primary">TERBARU</Badge>}
    </span>
  )
  return (
    <Card>
      <Table
        data={backups}
        name="Daftar cadangan"
        columns={[
          { key: '_school', label: 'Sekolah', render: (_, backup) => school(backup) },
          { key: 'snapshot_date', label: 'Waktu', render: timeOf },
          { key: 'file_size_bytes', label: 'Ukuran', align: 'right', render: backupSize },
          {
            key: 'status',
            label: 'Status',
            // Goes through the whole backup and not just the status, because the copy badge needs
            // `file_path` too.
            render: (_, backup) => <State backup={backup} replication={replication} />,
          },
          { key: '_actions', label: 'Aksi', render: (_, backup) => <Actions backup={backup} {...handlers} /> },
        ]}
        card={(backup) => (
          <UnfoldingCard
            title={schoolNameOf(backup)}
            label={`${schoolNameOf(backup)}, ${timeOf(backup.snapshot_date)}`}
            badge={<State backup={backup} replication={replication} />}
            line={`${timeOf(backup.snapshot_date)} • ${backupSize(backup.file_size_bytes)}${newest[schoolKeyOf(backup)] === backup.id ? ' • Terbaru' : ''}`}
          >
            <Actions backup={backup} {...handlers} />
          </UnfoldingCard>
        )}
        emptyMessage={
          <Notice icon={Archive} title="Belum ada snapshot" text="Buat snapshot pertama lewat tombol di atas." />
        }
      />
    </Card>
  )
}

/** `26 Des 2026, 16.05`, by this device's clock: the platform's staff work for schools in every zone. */
const timeOf = (date: string) =>
  new Date(date).toLocaleString('id-ID', {
    day: '2-digit',
    month: 'short',
    year: 'numeric',
    hour: '2-digit',
    minute: '2-digit',
  })

/**
 * A status that isn't listed here falls back to the error colour in `State`. `READY` never gets
 * that far, as it is shown as plain text.
 */
const statusColours: Record<string, BadgeVariant> = { RESTORED: 'info', PURGED: 'secondary' }
/**
 * `satisfies` makes the compiler demand a colour for each replica type, so a new type in the rules
 * fails here first.
 */
const replicaColours = {
  PRIMARY_STANDALONE: 'slate',
  HA_SYNCED: 'emerald',
  PARTIALLY_SYNCED: 'amber',
  REPLICA_OFFLINE: 'rose',
} satisfies Record<ReplicaBadge['type'], BadgeVariant>

function State({ backup: { status, file_path }, replication }: Pick<Props, 'replication'> & { backup: BackupRecord }) {
  // Copies are looked up for `READY` snapshots only, and only once the replication status has been
  // read. Otherwise this is falsy and no second badge appears.
  const copies = status === 'READY' && replication && getReplicaSyncStatus(file_path, replication)
  return (
    <span className="flex flex-wrap gap-1.5">
      {status === 'READY' ? (
        <span className="text-sm text-muted">{status}</span>
      ) : (
        <Badge variant={statusColours[status] ?? 'error'}>{status === 'PURGED' ? 'DIBERSIHKAN' : status}</Badge>
      )}
      {copies && (
        <Badge variant={replicaColours[copies.type]} title={copies.tooltip}>
          {copies.label}
        </Badge>
      )}
    </span>
  )
}

/**
 * Each button has its own condition. A purged snapshot keeps its download button, but disabled;
 * restoring is offered for `READY` alone; cloning needs both the handler and the consent of
 * `canClone`.
 */
const Actions = ({ backup, onDownload, onRestore, onClone }: Handlers & { backup: BackupRecord }) => (
  <span className="flex gap-1.5">
    <AppButton variant="outline" size="sm" disabled={backup.status === 'PURGED'} onClick={() => onDownload(backup)}>
      Unduh
    </AppButton>
    {backup.status === 'READY' && (
      <AppButton variant="outline" size="sm" onClick={() => onRestore(backup)}>
        Pulih
      </AppButton>
    )}
    {onClone && canClone(backup) && (
      <AppButton variant="outline" size="sm" onClick={() => onClone(backup)}>
        Kloning
      </AppButton>
    )}
  </span>
)
