/*
 * Offers two ways to use a stored snapshot: adding its contents to an existing tenant, or cloning
 * it into a new school. Both dialogs start from values derived from the backup record, let the
 * user change them and close only when the write succeeds. Restoring needs just a tenant id, while
 * cloning checks its fields before anything is sent.
 */
import { useState } from 'react'

import { told, useLongWrite } from '@/platform/writes'
import { AppInput } from '@/ui/controls/AppInput'
import { WorkDialog } from '@/ui/dialog/WorkDialog'
import { AppAlert } from '@/ui/feedback/AppAlert'

import { superadminBackupsApi as api } from './api'
import { CloneFields } from './parts'
import { cloneProblem, cloneTarget, schoolKeyOf, schoolNameOf, type BackupRecord } from './rules'

type Props = { backup: BackupRecord; onClose: () => void }

export function RestoreSnapshotModal({ backup, onClose }: Props) {
  // Only a first value: the user may aim the snapshot at another tenant than the one it came from.
  const [target, setTarget] = useState(schoolKeyOf(backup))
  // Trimmed here as well as in the checks below, so spaces around a pasted id don't reach the
  // server and an id of spaces alone can't start a restore.
  const restore = useLongWrite(() => api.restore(backup.id, target.trim()), ['backups', 'tenants'], {
    working: 'Memulihkan snapshot...',
    done: told('Snapshot berhasil dipulihkan.'),
    failed: 'Gagal memulihkan snapshot',
  })
  return (
    <WorkDialog
      title="Pulihkan Snapshot"
      action="Pulihkan"
      canStart={!!target.trim()}
      isWorking={restore.isPending}
      onStart={() => restore.mutate(undefined, { onSuccess: onClose })}
      onClose={onClose}
    >
      <p>
        Isi snapshot <b>{schoolNameOf(backup)}</b> ditambahkan ke tenant tujuan. Data yang sudah ada di sana dilewati.
      </p>
      <AppInput
        label="Target Tenant ID"
        value={target}
        error={!target.trim() && 'Target Tenant ID wajib diisi'}
        onChange={(event) => setTarget(event.target.value)}
      />
    </WorkDialog>
  )
}

export function CloneSnapshotModal({ backup, onClose }: Props) {
  // The name is suggested, for example "SMA 1 (Demo)" for a snapshot of "SMA 1". The subdomain
  // starts empty and is left to the user.
  const [copy, setCopy] = useState({ subdomain: '', name: `${schoolNameOf(backup)} (Demo)` })
  const [problem, setProblem] = useState<string>()
  const clone = useLongWrite(() => api.cloneSnapshot(backup.id, cloneTarget(copy)), ['backups', 'tenants'], {
    working: 'Mengkloning snapshot ke tenant baru...',
    done: told('Kloning tenant berhasil!'),
    failed: 'Gagal mengkloning snapshot',
  })
  // The result is stored even when there is no problem, which clears the message of an earlier
  // try. The test uses the local value, because the state changes only with the next render.
  function start() {
    const found = cloneProblem(copy)
    setProblem(found)
    if (!found) clone.mutate(undefined, { onSuccess: onClose })
  }
  return (
    <WorkDialog
      title="Kloning ke Sekolah Baru"
      action="Mulai Kloning"
      isWorking={clone.isPending}
      onStart={start}
      onClose={onClose}
    >
      {problem && <AppAlert variant="destructive">{problem}</AppAlert>}
      <CloneFields copy={copy} onChange={setCopy} />
    </WorkDialog>
  )
}
