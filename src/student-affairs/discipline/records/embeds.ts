import type { ComponentType } from 'react'

import { MissingDialog } from '@/ui/frame/MissingDialog'

type Props = { isOpen: boolean; onClose: () => void; onSuccess?: () => void }

/** Confirms the coaching of many late students at once. */
export const TindakMasalPelanggaranModal: ComponentType<Props> = MissingDialog
