import { create } from 'zustand'

// Whom the gate officer has let through. Only this browser knows it: all its tabs, but no other device.

const KEY = 'piket_exited_gate_ids'
const UPDATED = 'piket_gate_store_updated'

/** Far more than a day's permits. Older ids match nothing any more. */
const KEPT = 1000

function parse(read: () => string | null) {
  try {
    const ids: unknown = JSON.parse(read() ?? '[]')
    return Array.isArray(ids) ? ids.filter((id) => typeof id === 'string') : undefined
  } catch {
    return undefined
  }
}

const stored = () => parse(() => localStorage.getItem(KEY))

type GateExits = {
  exitedGateIds: string[]
  confirmGateExit: (id: string) => void
  removeGateExit: (id: string) => void
}

export const useGateExitStore = create<GateExits>((set, get) => {
  const adopt = (exitedGateIds?: string[]) => exitedGateIds && set({ exitedGateIds })
  addEventListener('storage', ({ key, newValue }) => key === KEY && newValue && adopt(parse(() => newValue)))
  addEventListener(UPDATED, () => adopt(stored()))

  function write(ids: string[]) {
    adopt(ids)
    try {
      localStorage.setItem(KEY, JSON.stringify(ids))
      dispatchEvent(new Event(UPDATED))
    } catch {
      // Without storage the list lasts as long as the page.
    }
  }
  return {
    exitedGateIds: stored() ?? [],
    confirmGateExit: (id) => write([...new Set([...get().exitedGateIds, id])].slice(-KEPT)),
    removeGateExit: (id) => write(get().exitedGateIds.filter((other) => other !== id)),
  }
})
