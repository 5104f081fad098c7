/*
 * Shows what applying the plotted rows would change, one line for each class group that has both a
 * class and a teacher chosen. Each such row is first joined with the assignment stored for its
 * class and year, and the columns then only read the flags worked out there. It keeps no state and
 * changes nothing.
 */
import clsx from 'clsx'

import { Tabular, type TabularColumn } from '@/ui/data/Tabular'
import { Badge } from '@/ui/feedback/Badge'

import { AUTO_CREATE, existingWalasOf, isReadyRow, type MasterBackfillPreview, type WalasPlotRow } from './backfill'

type Props = { preview: MasterBackfillPreview; yearId: string; rows: WalasPlotRow[] }

/**
 * A null, undefined or empty NIP renders nothing.
 */
const Nip = ({ nip }: { nip?: string | null }) => nip && <div className="text-sm text-muted">NIP: {nip}</div>

/** Each class's homeroom teacher, before and after. */
export function WalasChanges({ preview, yearId, rows }: Props) {
  // The same filter as in assignmentsOf, so the table lists the rows that would be sent.
  const changes = rows.filter(isReadyRow).map((row) => {
    const before = existingWalasOf(preview, row.selectedKelasId, yearId)
    // Stored teacher u1 and chosen u2 make a replacement; u1 and u1 make none. AUTO_CREATE differs
    // from a stored id, so a new teacher for a class that has one is a replacement too.
    return {
      ...row,
      before,
      isReplaced: !!before && before.userId !== row.selectedGuruUserId,
      isNew: row.selectedGuruUserId === AUTO_CREATE,
    }
  })
  const columns: TabularColumn<(typeof changes)[number]>[] = [
    { key: 'no', label: 'No', render: (_, index) => index + 1 },
    {
      key: 'kelas',
      label: 'Kelas',
      render: ({ kelasNama, selectedKelasId }) => (
        <>
          <strong>{kelasNama}</strong>
          <div className="text-sm text-muted">
            {preview.availableClasses.find(({ id }) => id === selectedKelasId)?.jurusanNama}
          </div>
        </>
      ),
    },
    {
      key: 'before',
      label: 'Walas Saat Ini',
      render: ({ before, isReplaced }) =>
        before ? (
          <>
            <span
              className={clsx('mr-1.5 inline-block size-2 rounded-full', isReplaced ? 'bg-warning' : 'bg-line-strong')}
            />
            {before.guruNama}
            <Nip nip={before.guruNip} />
          </>
        ) : (
          <i className="text-muted">(Belum ada Walas terdaftar)</i>
        ),
    },
    {
      key: 'change',
      label: 'Perubahan',
      // Replacement is tested first, because a replaced row also has a "before" and would
      // otherwise read as unchanged.
      render: ({ before, isReplaced }) =>
        isReplaced ? (
          <Badge variant="warning">➔ Ganti Walas</Badge>
        ) : before ? (
          <Badge>Tetap (Sama)</Badge>
        ) : (
          <Badge variant="success">+ Baru</Badge>
        ),
    },
    {
      key: 'after',
      label: 'Walas Baru',
      // A teacher still to be created is not in availableGurus, so the name comes from the sheet.
      render: ({ isNew, isReplaced, walasNama, walasNip, selectedGuruUserId }) => (
        <>
          <span className={clsx('font-medium', isReplaced ? 'text-warning-ink' : 'text-success-ink')}>
            {isNew
              ? walasNama
              : preview.availableGurus.find(({ user_id }) => user_id === selectedGuruUserId)?.nama_guru}
          </span>{' '}
          <Badge variant={isNew ? 'info' : 'neutral'}>{isNew ? 'Record Baru' : 'Guru Master'}</Badge>
          <Nip nip={walasNip} />
        </>
      ),
    },
  ]
  return (
    <Tabular
      compact
      className="rounded-md border"
      data={changes}
      columns={columns}
      emptyMessage="Belum ada rombel yang siap diterapkan"
    />
  )
}
