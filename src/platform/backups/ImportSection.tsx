/*
 * Takes a school from a chosen bundle to a running restore, and also offers to empty the school's
 * data. A picked file goes through the inspection, and its manifest opens the form with the mode
 * choice. After a confirmation the restore runs, and its reports feed the job state. That state
 * decides what is shown: while it is set, the progress bar stands in place of the form. Restore
 * and purge keep out of each other's way by disabling or hiding each other's controls.
 */
import { Trash2, Upload } from 'lucide-react'
import { useState } from 'react'

import { useAuthStore } from '@/core/session'
import { SectionCard } from '@/ui/cards/SectionCard'
import { AppButton } from '@/ui/controls/AppButton'
import { ChoiceCards } from '@/ui/controls/ChoiceCards'
import { useConfirm } from '@/ui/dialog/Confirm'

import { BundleDrop, JobProgress, ManifestFacts } from './parts'
import { contentsOf, restoreModeLabels, type BundleManifest, type RestoreMode } from './rules'
import { useInspection, usePurge, useRestoreJob } from './writes'

/**
 * Object.entries gives its keys as plain strings, so the cast brings back the mode type. The
 * choices come in the order of the label table.
 */
const modes = Object.entries(restoreModeLabels).map(([value, title]) => ({ value: value as RestoreMode, title }))
/** How long the end of a restore stays in sight. */
const LINGER = 1500

export function ImportSection() {
  // Undefined while no user is in the session store, and then the restore is started without a
  // target id.
  const targetTenantId = useAuthStore(({ user }) => user?.tenant_id)
  const confirm = useConfirm()
  const [restoreMode, setMode] = useState<RestoreMode>('AUTO')
  // Undefined means that no restore is in sight. Any value hides the file and mode controls and
  // disables the purge button.
  const [job, setJob] = useState<{ progress: number; message: string }>()
  const inspection = useInspection({
    done: (manifest) => `Paket terverifikasi: ${contentsOf(manifest).name}`,
    declined: 'Format berkas .kelvora tidak valid',
    failed: 'Gagal membaca paket .kelvora',
  })
  // A report without progress counts as 0, and a missing or empty message gives way to the general
  // text.
  const restore = useRestoreJob(({ progress = 0, message }) =>
    setJob({ progress, message: message || 'Memulihkan basis data dan berkas media...' }),
  )
  const purge = usePurge()
  // The mutation itself holds the chosen file and its manifest, so resetting it forgets both at
  // once and they can't get out of step.
  const { variables: file, data: manifest } = inspection

  function reset() {
    inspection.reset()
    setMode('AUTO')
  }

  // Asks first and changes nothing on a refusal. The file and manifest are tested before the
  // question, so the dialog can't open without a bundle to describe.
  async function start() {
    if (!file || !manifest || !(await confirm(askToRestore(manifest, restoreMode)))) return
    // Set before the request starts, so the form with its start button is gone while the upload
    // runs.
    setJob({ progress: 5, message: 'Mengunggah berkas cadangan ke server...' })
    restore.mutate(
      { file, targetTenantId, restoreMode },
      {
        // Only a success drops the bundle. After a failure the file, manifest and mode are kept,
        // and the form comes back ready for another try.
        onSuccess: ({ message }) => {
          setJob({ progress: 100, message: message || 'Pemulihan data selesai!' })
          reset()
        },
        // Runs after success and failure alike, so the bar can't stay for good. The start button
        // returns only when this timer clears the job, so a late timer can't wipe the progress of
        // a second restore.
        onSettled: () => void setTimeout(() => setJob(undefined), LINGER),
      },
    )
  }

  // The purge takes no variables, hence the undefined before the callbacks. Its success also drops
  // the inspected bundle, which brings the drop area back.
  async function empty() {
    if (await confirm(askToPurge)) purge.mutate(undefined, { onSuccess: () => inspection.reset() })
  }

  return (
    <SectionCard title="Pemulihan Paket Cadangan (.kelvora)" icon={Upload} fullWidth>
      {job ? (
        <JobProgress {...job} />
      ) : file && manifest ? (
        <>
          <ManifestFacts file={file} manifest={manifest} />
          <ChoiceCards
            legend="Mode Pemulihan"
            name="restore_mode"
            choices={modes}
            value={restoreMode}
            onChange={setMode}
          />
          <div className="flex flex-wrap justify-end gap-2">
            <AppButton variant="outline" onClick={reset}>
              Ganti Berkas
            </AppButton>
            <AppButton disabled={purge.isPending} onClick={() => void start()}>
              Pulihkan Data
            </AppButton>
          </div>
        </>
      ) : (
        <BundleDrop
          isInspecting={inspection.isPending}
          disabled={purge.isPending}
          onPick={(picked) => inspection.mutate(picked)}
        />
      )}
      <div className="flex flex-wrap items-center justify-between gap-2 border-t pt-4">
        <p className="min-w-48 flex-1 text-sm text-muted">
          Pemulihan hanya menambahkan data yang belum ada. Siswa yang dihapus lalu dimasukkan lagi akan tercatat dua
          kali; temukan dengan “Cek Kualitas NIS/NISN”. Untuk kembali ke isi cadangan, kosongkan data lebih dahulu.
          Pengaturan sekolah tetap seperti sekarang.
        </p>
        <AppButton variant="toolbarDanger" disabled={!!job} isLoading={purge.isPending} onClick={() => void empty()}>
          <Trash2 aria-hidden /> Kosongkan Data
        </AppButton>
      </div>
    </SectionCard>
  )
}

/**
 * Builds the question from the manifest and the chosen mode, so the user confirms the school name
 * and amounts read from this very bundle. The const assertion keeps the style a literal instead of
 * a plain string.
 */
function askToRestore(manifest: BundleManifest, mode: RestoreMode) {
  const { name, records, media } = contentsOf(manifest)
  const label = restoreModeLabels[mode]
  return {
    title: `Mulai Pemulihan Data (${label})?`,
    description: `Sistem akan memulihkan data sekolah "${name}" (${records} data database, ${media} berkas media). Mode: ${label}. Data duplikat akan otomatis dilewati dan berkas media tetap terhubung sinkron.`,
    confirmText: 'Mulai Pemulihan',
    cancelText: 'Batalkan',
    style: 'primary',
  } as const
}

/**
 * A constant, since the question depends on neither the bundle nor the mode.
 */
const askToPurge = {
  title: 'Kosongkan Seluruh Data Sekolah?',
  description:
    'PERINGATAN: Semua data akademik (Siswa, Guru, Mapel, Kelas, Presensi, Jadwal) pada sekolah ini akan DIHAPUS BERSIH. Akun Admin Anda yang sedang login AKAN TETAP AKTIF dan tersimpan aman.',
  confirmText: 'Ya, Kosongkan Data Sekolah',
  cancelText: 'Batal',
  style: 'danger',
} as const
