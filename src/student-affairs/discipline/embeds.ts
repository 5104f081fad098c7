import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'

/** A teacher asks for leave, or for a duty elsewhere. */
export const PengajuanIzinGuruModal: ComponentType<{ isOpen: boolean; onClose: () => void }> = MissingDialog
