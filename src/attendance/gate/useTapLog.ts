/*
 * Keeps a terminal's latest tap results in component state, so they last only while the component
 * that calls the hook stays mounted.
 */
import { useState } from 'react'

import { newId } from '@/core/ids'
import { getTenantNow } from '@/core/time'

import { gateTime } from './rules'

type Entry = { id: string; type: 'success' | 'error'; message: string; time: string }

/** The last results of a terminal, the newest first. */
export function useTapLog(length: number) {
  const [entries, setEntries] = useState<Entry[]>([])
  function add(type: Entry['type'], message: string, at = getTenantNow()) {
    const entry = { id: newId(), type, message, time: gateTime(at) }
    // Builds on the earlier state, so two results added before one render both stay. With a length
    // of 3, a fourth entry drops the oldest.
    setEntries((earlier) => [entry, ...earlier].slice(0, length))
  }
  return { entries, add, clear: () => setEntries([]) }
}

export type TapLog = ReturnType<typeof useTapLog>
