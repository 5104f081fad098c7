/*
 * Frames the list of pending classmates in a dialog, which rises from the bottom on a phone and is
 * centred elsewhere. The frame appears at once, with a spinner in it while the code of the list is
 * loading.
 */
import { lazy, Suspense } from 'react'

import { useIsMobile } from '@/core/breakpoints'
import { AppButton } from '@/ui/controls/AppButton'
import { Modal, ModalFooter } from '@/ui/dialog/Modal'
import { Spinner } from '@/ui/feedback/Feedback'

/**
 * Fetched when the dialog is first rendered, and not with the dashboard. lazy needs a default
 * export on the other side, and it must stay outside the component, or each render would make a
 * new type and mount the list afresh.
 */
const NotPresentStudents = lazy(() => import('./NotPresentStudents'))

type Props = { onClose: () => void; kelasId: string; currentClassName: string }

/** Where a class officer records the classmates who have not come through the gate. */
export default function NotPresentStudentsDialog({ kelasId, currentClassName, ...dialog }: Props) {
  const isMobile = useIsMobile()
  return (
    <Modal
      {...dialog}
      title="Daftar Siswa Belum Absensi"
      description={`Kelas ${currentClassName} • Presensi Manual Petugas Kelas`}
      size="3xl"
      placement={isMobile ? 'bottom' : 'center'}
    >
      <Suspense fallback={<Spinner text="Memuat daftar siswa belum absen..." />}>
        <NotPresentStudents kelasId={kelasId} />
      </Suspense>
      <ModalFooter>
        <p className="grow text-sm text-muted">Presensi manual akan langsung tersinkron secara real-time.</p>
        <AppButton onClick={dialog.onClose}>Selesai & Tutup</AppButton>
      </ModalFooter>
    </Modal>
  )
}
