import { lazy, type ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** One lesson, with what can be done in its state. */
export const UniversalKbmCard = lazy(() => import('./UniversalKbmCard'))

/** A class at a glance: who is there, who is not, who has yet to be counted. */
export const ClassRoll = lazy(() => import('./ClassRoll'))

/** Asks why a student is away. */
export const CatatanAbsensiModal = lazy(async () => ({
  default: (await import('./CatatanAbsensiModal')).CatatanAbsensiModal,
}))

/** A lesson's journal. */
export const JurnalKbmModal = lazy(() => import('./JurnalKbmModal'))

/** Scans students into an open lesson. `KbmScanner` brings that lesson's own students along. */
export const SesiScanningModal = lazy(() => import('./SesiScanningModal'))
export const KbmScanner = lazy(() => import('./KbmScanner'))

/** A teacher's desk during one lesson. */
export const TeacherKbmLiveWorkspaceModal = lazy(() => import('./TeacherKbmLiveWorkspaceModal'))

/** A teacher's lessons with their journals, substitute duties and a test alarm. */
export const StaffKbmAbsenTab: ComponentType = MissingModule

/** Prints the day's lessons and their official report. */
export const RekapSesiKbmPrintModal: ComponentType<{ isOpen: boolean; onClose: () => void }> = MissingModule
