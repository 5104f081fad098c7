import type { ComponentType, RefObject } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

import type { KbmSessionView, SesiAttendance } from './rules'

type Dialog = { isOpen: boolean; onClose: () => void }

type OpeningPhoto = Dialog & {
  /** Takes the photo as the address of a JPEG. */
  onConfirm: (photo: string) => void
  kelasNama: string
  mapelNama: string
  guruNama: string
  jenisKegiatan: string
  activityName?: string
  title?: string
  instructionText?: string
  isLoading?: boolean
}

/** Takes the photo that opens a lesson. */
export const BukaSesiFotoModal: ComponentType<OpeningPhoto> = MissingModule

/** A lesson's journal. */
export const JurnalKbmModal: ComponentType<Dialog & { sesiId?: string; initialData?: unknown }> = MissingModule

type Scanning = Dialog & {
  scannerInputRef: RefObject<HTMLInputElement | null>
  scannerInput: string
  setScannerInput: (text: string) => void
  scanLoading: boolean
  onSubmitScan: (code: string, isLate: boolean, student?: SesiAttendance) => void
  inputModalSesiId?: string
  sessionAttendanceRecords: SesiAttendance[]
  currentSession?: unknown
  kelasLabel?: string
}

/** Scans students into an open lesson. */
export const SesiScanningModal: ComponentType<Scanning> = MissingModule

type OnItem = (item: KbmSessionView) => void

type LiveWorkspace = Dialog & {
  timelineItem: KbmSessionView
  guruId?: string
  guruNama?: string
  onOpenPhotoModal: OnItem
  onOpenJournalModal: OnItem
  onOpenBahanAjar: OnItem
  onSessionFinished: () => void
}

/** A teacher's desk during one lesson. */
export const TeacherKbmLiveWorkspaceModal: ComponentType<LiveWorkspace> = MissingModule

type KbmCard = {
  mode: 'GURU'
  item: KbmSessionView
  isExpanded?: boolean
  onToggleExpand?: () => void
  onOpenWorkspace: OnItem
  onOpenScanModal: () => void
  onOpenPhotoModal: OnItem
  onOpenBahanAjar: OnItem
  onViewPhoto: OnItem
  onOpenJournalModal: () => void
  expandedContent?: React.ReactNode
}

/** One lesson, with what can be done in its state. */
export const UniversalKbmCard: ComponentType<KbmCard> = MissingModule

/** The terminal at the school gate. */
export const GateInputModule: ComponentType = MissingModule

/** Prints the day's lessons and their official report. */
export const RekapSesiKbmPrintModal: ComponentType<Dialog> = MissingModule
