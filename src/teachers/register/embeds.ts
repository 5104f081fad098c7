import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

type GuruFormProps = {
  /** Whom to change or show. */
  guruId?: string
  mode?: 'create' | 'edit' | 'view'
  /** Also asks which subjects the person teaches. */
  enableMapelAssignments?: boolean
  defaultTab?: string
  onSuccess?: () => void
  onCancel?: () => void
}

export const GuruForm: ComponentType<GuruFormProps> = MissingModule
