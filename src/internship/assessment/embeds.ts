import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

/** The pages of internship certificates and report cards, drawn on an open PDF. */
export const loadPklPages = () => import('./PklPages')

/** The industry office's desk. */
export const HubinDashboard: ComponentType = MissingModule

/** Examines interns and grades them. */
export const NilaiPklView: ComponentType = MissingModule

/** Shows one placement's certificate before it is printed. */
export const SertifikatPklPrintModal: ComponentType<{
  isOpen: boolean
  onClose: () => void
  penempatanId: string
  siswa: { id: string; nama_siswa: string; nis?: string; nisn?: string }
}> = MissingDialog
