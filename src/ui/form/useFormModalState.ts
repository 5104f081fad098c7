import { useState } from 'react'

import type { FormMode } from './FormModal'

type State = { mode?: FormMode; selectedId?: string }

/** Which form a register has open, and for which record. */
export function useFormModalState() {
  const [{ mode, selectedId }, set] = useState<State>({})
  return {
    /** Nothing while no form is open. */
    mode,
    isOpen: !!mode,
    selectedId,
    openCreate: () => set({ mode: 'create' }),
    openEdit: (selectedId: string) => set({ mode: 'edit', selectedId }),
    openView: (selectedId: string) => set({ mode: 'view', selectedId }),
    close: () => set({}),
  }
}
