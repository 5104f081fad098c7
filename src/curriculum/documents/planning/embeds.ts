import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'

export type BuilderProps = {
  isOpen: boolean
  onClose: () => void
  initialMapelId?: string
  initialFase?: string
  /** Whose flow it is, where that is not the user's own. */
  guruId?: string
  /** The period that the document is filed under, where that is not the active one. */
  tahunPelajaranId?: string
  semesterId?: string
  onSaved?: () => void
}

/** Where a teacher writes the learning goals of a subject. */
export const AtpBuilderModal: ComponentType<BuilderProps> = MissingDialog
/** Derives the assessment criteria from those goals. */
export const KktpBuilderModal: ComponentType<BuilderProps> = MissingDialog
/** Derives the yearly or the semester programme. */
export const ProtaPromesBuilderModal: ComponentType<BuilderProps & { kind: 'PROTA' | 'PROMES' }> = MissingDialog
