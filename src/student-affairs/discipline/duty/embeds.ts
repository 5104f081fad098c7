import { lazy, type ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'

/** A teacher asks for leave, or for a duty elsewhere. */
export const PengajuanIzinGuruModal: ComponentType<{ isOpen: boolean; onClose: () => void }> = MissingDialog

/** The WhatsApp reminders of the duty roster. */
export const PiketNotifModal = lazy(() => import('./PiketNotifModal'))
