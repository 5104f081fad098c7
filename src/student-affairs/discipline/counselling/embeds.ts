import type { ComponentType } from 'react'

import { MissingModule } from '@/ui/frame/MissingModule'

/** All that counselling and discipline have recorded of one student. */
export const BpbkSiswaHistoryView: ComponentType<{ siswaId: string }> = MissingModule
