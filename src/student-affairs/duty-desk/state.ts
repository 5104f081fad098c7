import { create } from 'zustand'

import { remember } from '@/core/storage'

// When the gate officer let somebody through. It is the officer's own note: only this browser knows it, all its tabs
// but no other device, and no figure counts it.

const KEY = 'piket_exited_gate_times'

/** Far more than a day's permits. Older ids match nothing any more. */
const KEPT = 1000

type Times = Record<string, string>

function parse(text: string | null): Times | undefined {
  try {
    const times: unknown = JSON.parse(text ?? '{}')
    return typeof times === 'object' && times ? (times as Times) : undefined
  } catch {
    return undefined
  }
}

function stored() {
  try {
    return parse(localStorage.getItem(KEY))
  } catch {
    return undefined
  }
}

type GateExits = {
  /** By the permit's id. */
  exitTimes: Times
  confirmGateExit: (id: string) => void
  removeGateExit: (id: string) => void
}

export const useGateExitStore = create<GateExits>((set, get) => {
  const adopt = (exitTimes?: Times) => exitTimes && set({ exitTimes })
  addEventListener('storage', ({ key, newValue }) => key === KEY && newValue && adopt(parse(newValue)))

  function write(entries: [id: string, time: string][]) {
    const exitTimes = Object.fromEntries(entries.slice(-KEPT))
    adopt(exitTimes)
    remember(KEY, exitTimes)
  }
  const others = (id: string) => Object.entries(get().exitTimes).filter(([other]) => other !== id)
  return {
    exitTimes: stored() ?? {},
    confirmGateExit: (id) => write([...others(id), [id, get().exitTimes[id] ?? new Date().toISOString()]]),
    removeGateExit: (id) => write(others(id)),
  }
})
