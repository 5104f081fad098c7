/*
 * Runs the platform-wide backup screen: it reads the snapshots and the replication status,
 * switches between two views and opens the dialogs. The list reports a chosen backup through
 * callbacks, which either start a download or store the backup in the dialog state. That state
 * decides which dialog is mounted, and each dialog gets the same `onClose` to clear it.
 */
import { useQuery } from '@tanstack/react-query'
import { Download, Plus, RefreshCw, RotateCcw, Upload } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'

import { saveFile } from '@/core/files'
import { useLongWrite } from '@/platform/writes'
import { AppButton } from '@/ui/controls/AppButton'
import { TabSwitcher } from '@/ui/controls/Tabs'
import { ListTools } from '@/ui/data/ListTools'
import { FailedRead } from '@/ui/feedback/FailedRead'
import { Spinner } from '@/ui/feedback/Feedback'
import { OnDemand } from '@/ui/form/OnDemand'
import { SuperAdminPageLayout } from '@/ui/frame/SuperAdminPageLayout'

import { superadminBackupsApi } from './api'
import { backupQueries } from './queries'
import { backupFileName, newestFirst, type BackupRecord } from './rules'
import { CloneSnapshotModal, RestoreSnapshotModal } from './SnapshotDialogs'

/**
 * Views and dialogs load when first rendered, so opening the page doesn't fetch the code of a
 * wizard nobody has asked for. `lazy` needs a default export from each of these modules.
 */
const BackupList = lazy(() => import('./BackupList'))
const ReplicationSettingsPanel = lazy(() => import('./ReplicationSettingsPanel'))
const ManualSnapshotModal = lazy(() => import('./ManualSnapshotModal'))
const MigrationExportModal = lazy(() => import('./MigrationExportModal'))
const MigrationImportWizard = lazy(() => import('./MigrationImportWizard'))
const FactoryResetModal = lazy(() => import('./FactoryResetModal'))

const views = [
  { id: 'snapshots', label: 'Snapshot' },
  { id: 'replication', label: 'Replikasi' },
] as const

/**
 * One value for all dialogs means that two can't be open at once. Restore and clone carry their
 * backup along, so neither can open without one.
 */
type Dialog = 'snapshot' | 'export' | 'import' | 'reset' | { restore: BackupRecord } | { clone: BackupRecord }

/** The snapshots of every school, and of the platform itself. */
export default function BackupsPage() {
  // Sorting in `select` leaves the cached answer as the server sent it, which matters because the
  // school's own history uses the same query options. As `newestFirst` is a stable function, it
  // runs again only when the data changes.
  const backups = useQuery({ ...backupQueries.list(), select: newestFirst })
  const status = useQuery(backupQueries.replicationStatus())
  // The type is taken from `views`, so a new tab there widens it. The render below treats anything
  // but `snapshots` as replication, and a third view would need its own branch.
  const [view, show] = useState<(typeof views)[number]['id']>('snapshots')
  const [dialog, open] = useState<Dialog>()
  const onClose = () => open(undefined)
  // The file is named after the last part of its path: `a/b/x.kelvora` is saved as `x.kelvora`. An
  // empty last part, as after a closing slash, falls through `||` to the general name; `??` would
  // keep the empty one.
  const download = useLongWrite(
    async ({ id, file_path }: BackupRecord) =>
      saveFile(await superadminBackupsApi.downloadBlob(id), file_path.split('/').at(-1) || backupFileName()),
    [],
    {
      working: 'Mengunduh paket cadangan...',
      done: 'Paket cadangan .kelvora berhasil diunduh!',
      failed: 'Gagal mengunduh paket cadangan',
    },
  )
  return (
    <SuperAdminPageLayout
      title="Cadangan Sistem"
      description="Snapshot semua sekolah dan baseline platform, beserta replikasinya."
      breadcrumbs={[{ label: 'Superadmin Console', path: '/superadmin' }, { label: 'Cadangan Sistem' }]}
      toolbar={
        <div className="flex flex-wrap items-center gap-2 max-lg:px-gutter">
          <TabSwitcher options={views} activeTab={view} onChange={show} />
          <div className="ml-auto flex gap-2">
            <ListTools
              tools={[
                { label: 'Ekspor Migrasi', icon: Download, onClick: () => open('export') },
                { label: 'Impor Migrasi', icon: Upload, onClick: () => open('import') },
                {
                  label: 'Segarkan',
                  icon: RefreshCw,
                  // Both are read again because the copy badges are worked out from the two
                  // together.
                  onClick: () => void Promise.all([backups.refetch(), status.refetch()]),
                },
                { label: 'Reset Pabrik', icon: RotateCcw, isDanger: true, onClick: () => open('reset') },
              ]}
            />
            <AppButton onClick={() => open('snapshot')}>
              <Plus aria-hidden /> Buat Snapshot
            </AppButton>
          </div>
        </div>
      }
    >
      <FailedRead query={status} name="Status replikasi" />
      <Suspense fallback={<Spinner />}>
        {view === 'snapshots' ? (
          <BackupList
            backups={backups}
            replication={status.data}
            onDownload={(backup) => download.mutate(backup)}
            onRestore={(restore) => open({ restore })}
            onClone={(clone) => open({ clone })}
          />
        ) : (
          <ReplicationSettingsPanel />
        )}
      </Suspense>
      <OnDemand>
        {dialog === 'snapshot' && <ManualSnapshotModal onClose={onClose} />}
        {dialog === 'export' && <MigrationExportModal onClose={onClose} />}
        {dialog === 'import' && <MigrationImportWizard onClose={onClose} />}
        {dialog === 'reset' && <FactoryResetModal onClose={onClose} />}
        {typeof dialog === 'object' &&
          ('restore' in dialog ? (
            <RestoreSnapshotModal backup={dialog.restore} onClose={onClose} />
          ) : (
            <CloneSnapshotModal backup={dialog.clone} onClose={onClose} />
          ))}
      </OnDemand>
    </SuperAdminPageLayout>
  )
}
