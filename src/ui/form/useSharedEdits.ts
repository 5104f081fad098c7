import { useState } from 'react'

import { isSame } from '@/core/edits'
import { useUnsaved } from '@/ui/dialog/Unsaved'

import { useSharedRecord } from './useSharedRecord'

type Options = {
  /** Whether the write is under way. */
  isPending: boolean
  /** The record only fills the fields and is not the one that is written: what was changed is saved alone. */
  isForeign?: boolean
}

/**
 * A page of settings, of which only what was changed is kept, so that the rest follows what others save. `save` hands
 * the settings to be written to `write`, which reports `stored` with what stands on the server then.
 */
export function useSharedEdits<Row extends object, Fields extends object>(
  record: Row | null | undefined,
  fieldsOf: (record: Row | null) => Fields,
  { isPending, isForeign }: Options,
) {
  const [edits, setEdits] = useState<Partial<Fields>>({})
  const shared = useSharedRecord(record ?? undefined, fieldsOf)
  const read = fieldsOf(record ?? null)
  const value = { ...read, ...edits }
  const isChanged = !isSame(value, read)
  useUnsaved(isChanged, isPending)

  async function save(write: (whole: Fields, stored: (now?: Fields) => void) => void) {
    const whole = isForeign ? (edits as Fields) : await shared.merge({ ...value, ...shared.seen(), ...edits })
    if (!whole) return
    write(whole, (now = whole) => {
      if (!isForeign) shared.settle(now)
      // What was typed while the record was read again is not saved yet.
      setEdits((latest) => (latest === edits ? {} : latest))
    })
  }
  return {
    value,
    isChanged,
    isSaving: shared.isChecking || isPending,
    change: (changes: Partial<Fields>) => setEdits((latest) => ({ ...latest, ...changes })),
    save,
  }
}
