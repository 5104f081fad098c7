import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'
import { MissingModule } from '@/ui/frame/MissingModule'

import type { Siswa } from './rules'

/** A student's scanned papers. */
export const SiswaDocsPanel: ComponentType<{ siswaId: string }> = MissingModule

type Onboarding = {
  isOpen: boolean
  onClose: () => void
  siswa?: Partial<Siswa> | null
  siswaId?: string
  mode?: 'create' | 'edit'
  initialStep?: 1 | 2 | 3
  /** One section of the record alone. */
  activeSection?: string
  onSuccess?: () => void
}

/** Adds a student, or lets a record be corrected step by step. */
export const SiswaOnboardingModal: ComponentType<Onboarding> = MissingDialog

/** The student master book. */
export const BukuIndukView: ComponentType<{ hideLayout?: boolean; readOnly?: boolean }> = MissingModule
