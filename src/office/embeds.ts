import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

type FieldDocument = {
  entityType: 'SISWA' | 'GURU'
  entityId?: string
  entityName?: string
  /** The document's kind: `KK`. */
  kategori: string
  label: string
  disabled?: boolean
  className?: string
}

/** Uploads, shows and replaces one document beside the field that it proves. */
export const FieldDocumentTrigger: ComponentType<FieldDocument> = MissingModule

/** The administration office's desk. */
export const TataUsahaDashboard: ComponentType = MissingModule

/** The school's meetings, with their attendance and minutes. */
export const RapatManagementView: ComponentType = MissingModule

/** Issues a certificate of a student's status. */
export const SuratKeteranganModal: ComponentType<{ isOpen: boolean; onClose: () => void; siswaId?: string }> =
  MissingDialog
