import type { ComponentType, RefObject } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

type Dialog = { isOpen: boolean; onClose: () => void }

type DocumentToSend = Dialog & {
  /** Holds the document's sheets. */
  deskRef: RefObject<HTMLElement | null>
  orientation?: 'portrait' | 'landscape'
  defaultFileName?: string
}

/** Sends an open document as a PDF by WhatsApp. */
export const SendDocumentWaModal: ComponentType<DocumentToSend> = MissingModule

type Message = Dialog & {
  title: string
  subtitle?: string
  defaultMessage?: string
  defaultRecipientType?: 'TEACHER' | 'STUDENT' | 'PARENT' | 'GROUP' | 'MANUAL'
  defaultRecipientTarget?: string
  defaultRecipientLabel?: string
}

/** Sends a text by WhatsApp, through the school's gateway or the user's own phone. */
export const UniversalSendWaModal: ComponentType<Message> = MissingDialog

/** Scans who has come to a meeting. */
export const TeacherSosialisasiScanModal: ComponentType<Dialog> = MissingModule

/** Nothing takes its place: it would float over every screen. */
export const FloatingMessenger: ComponentType = () => null

type Normalization = Dialog & {
  targetType: 'siswa' | 'guru'
  /** Has the server tidy every number, and counts what it did. */
  onRunNormalization: () => Promise<{ message?: string; data: object }>
  onSuccessRefresh?: () => void
}

/** Brings all WhatsApp numbers to one form. */
export const WaNormalizationModal: ComponentType<Normalization> = MissingDialog

type ForEveryone = Dialog & { mode: 'siswa' | 'guru'; onSuccess?: () => void }

/** Gives many people their cards, one tap each. */
export const RfidPairingModal: ComponentType<ForEveryone> = MissingDialog

/** Takes the formal photos of many people. */
export const PhotoStudioModal: ComponentType<ForEveryone> = MissingDialog

/** Manages the meeting in which teachers are introduced to the platform. */
export const RapatSosialisasiPanel: ComponentType = MissingModule
