import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

/** A teacher asks for leave, or for a duty elsewhere. */
export const PengajuanIzinGuruModal: ComponentType<{ isOpen: boolean; onClose: () => void }> = MissingDialog

/** The student office's desk. */
export const KesiswaanDashboard: ComponentType = MissingModule

/** The counsellors' desk. */
export const BpbkDashboard: ComponentType = MissingModule

/** The duty desk. */
export const StaffPiketOperasionalTab: ComponentType = MissingModule
