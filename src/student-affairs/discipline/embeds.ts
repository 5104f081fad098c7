import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** A teacher asks for leave, or for a duty elsewhere. */
export const PengajuanIzinGuruModal: ComponentType<{ isOpen: boolean; onClose: () => void }> = MissingModule
