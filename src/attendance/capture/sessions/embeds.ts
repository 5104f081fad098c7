/*
 * Types what a host screen hands to `SessionManagerModule`. The chosen class stays in the host's
 * state and changes through `setSelectedKelasId`.
 */
import type { ComponentType } from 'react'

import type { SessionUser } from '@/core/session'
import { MissingModule } from '@/ui/frame/MissingModule'

type Props = {
  selectedKelasId: string
  setSelectedKelasId: (id: string) => void
  kelasOptions: { value: string; label: string }[]
  isPetugasSiswa: boolean
  managedKelasIds: string[]
  canCreateSession: boolean
  userRole?: string
  user: SessionUser | null
}

/** The day's sessions of one class or of all. */
export const SessionManagerModule: ComponentType<Props> = MissingModule
