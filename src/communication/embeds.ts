import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

type Dialog = { isOpen: boolean; onClose: () => void }

export * from '@/communication/sending/embeds'
export * from '@/communication/whatsapp/embeds'

/** What the school's chatbot has talked about. */
export const WhatsAppChatLogView: ComponentType = MissingModule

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
