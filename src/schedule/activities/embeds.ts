import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'

type BulkAssign = {
  isOpen: boolean
  onClose: () => void
  activeHari: string
  selectedTpId: string
  selectedSemId: string
  guruList: { id: string; nama_guru: string; nip?: string | null }[]
  onSuccess?: () => void
  getSlotStartTime: (slot: number) => string
  getSlotEndTime: (slot: number) => string
}

/** Puts many teachers on duty for one weekday. */
export const BulkAssignModal: ComponentType<BulkAssign> = MissingDialog
