/*
 * Starts the updater of the app and shows how far an update has come. What it displays lives in
 * the updater's store: whether the dialog is open, the progress, both versions and the last error.
 * Only the restart is handled here, as a mutation that supplies the busy and failed states of its
 * button.
 */
import { useMutation } from '@tanstack/react-query'
import { useEffect } from 'react'

import { errorText } from '@/core/request'
import { applyOtaUpdate, startOtaLifecycle, useOta } from '@/core/updater'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { AppAlert } from '@/ui/feedback/AppAlert'
import { Progress } from '@/ui/feedback/Progress'

/** Keeps the phone app up to date, and says when a new version waits. */
export default function UpdateDialog() {
  const { isModalOpen, isReadyToReload, isDownloading, downloadProgress, currentVersion, manifest, error } = useOta()
  const restart = useMutation({ mutationFn: applyOtaUpdate })
  // Runs on mounting, not on opening, so this component must be mounted even while the dialog is
  // closed. If the start fails, a warning is logged and the app carries on without it.
  useEffect(() => {
    startOtaLifecycle(reportDevice).catch((reason: unknown) =>
      console.warn('[OTA] Inisialisasi lifecycle dilewati:', reason),
    )
  }, [])
  // Only hides the dialog; the other fields of the store, such as the download's progress, are
  // left as they are.
  const close = () => useOta.setState({ isModalOpen: false })
  // A failed restart comes before the updater's own error, since it answers what the user has just
  // pressed.
  const failure = restart.isError ? errorText(restart.error, 'Aplikasi gagal dimulai ulang.') : error
  return (
    <Modal isOpen={isModalOpen} onClose={close} title="Pembaruan aplikasi" size="sm">
      <p>
        {isReadyToReload
          ? 'Versi baru sudah siap. Simpan pekerjaan Anda, lalu mulai ulang aplikasi.'
          : isDownloading
            ? 'Versi baru sedang diunduh. Anda dapat terus bekerja.'
            : 'Versi baru belum terunduh. Aplikasi akan mencoba lagi.'}
      </p>
      <p className="mt-1 text-sm text-muted">
        v{currentVersion} → v{manifest?.version}
      </p>
      {isDownloading && <Progress value={downloadProgress} aria-label="Unduhan" className="mt-4" />}
      {failure && (
        <AppAlert variant="destructive" className="mt-4">
          {failure}
        </AppAlert>
      )}
      <ModalFooter>
        <AppButton variant="outline" onClick={close}>
          {isReadyToReload ? 'Nanti' : 'Tutup'}
        </AppButton>
        {isReadyToReload && (
          <AppButton isLoading={restart.isPending} onClick={() => restart.mutate()}>
            Mulai ulang
          </AppButton>
        )}
      </ModalFooter>
    </Modal>
  )
}

/** The school sees which versions its phones run. Each person has one of the two records. */
async function reportDevice() {
  // Loaded on demand, so the telemetry code is fetched only when a report is to be made.
  const { sendStudentAppTelemetryPing, sendGuruAppTelemetryPing } = await import('@/shell/telemetry/writes')
  // Neither call is awaited, so one does not wait for the other, and this function ends before
  // they are answered.
  void sendStudentAppTelemetryPing(true)
  void sendGuruAppTelemetryPing(true)
}
