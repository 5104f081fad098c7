/*
 * Puts the staging view in a full-size dialog and loads its code on first use, showing a spinner
 * inside the open dialog meanwhile.
 */
import { lazy, Suspense } from 'react'

import { Modal } from '@/ui/dialog/Modal'
import { Spinner } from '@/ui/feedback/Feedback'

import type { StagingProps } from './AttendanceStagingView'

/**
 * Declared at module level, so the loaded component is kept between openings.
 */
const AttendanceStagingView = lazy(() => import('./AttendanceStagingView'))

export default function AttendanceStagingModal(desk: StagingProps & { onClose: () => void }) {
  return (
    <Modal title="Wadah Penampung Presensi" size="full" contentClassName="p-0" onClose={desk.onClose}>
      <Suspense fallback={<Spinner text="Memuat Wadah Penampung Presensi..." />}>
        <AttendanceStagingView {...desk} isModal />
      </Suspense>
    </Modal>
  )
}
