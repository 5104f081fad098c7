import { useEffect, useRef, useState } from 'react'

import { isScreenOutdated } from '@/core/cache'
import { isSame } from '@/core/edits'
import { useUnsaved } from '@/ui/dialog/Unsaved'

import { useSharedRecord } from './useSharedRecord'

type Options<Row, Fields> = {
  /** Reads the settings once more, before they are saved: `() => readAnew(configQuery())`. */
  readAgain: () => Promise<Row | null | undefined>
  /** Whether the write is under way. */
  isPending: boolean
  /** The record only fills the fields and is not the one that is written: what was changed is saved alone. */
  isForeign?: boolean
  theirsAt?: (now: Fields, path: string[]) => string
}

/**
 * A page of settings, of which only what was changed is kept, so that the rest follows what others save. `save` hands
 * the settings to be written to `write`, which reports `stored` with what stands on the server then.
 */
export function useSharedEdits<Row extends object, Fields extends object>(
  record: Row | null | undefined,
  fieldsOf: (record: Row | null) => Fields,
  { readAgain, isPending, isForeign, theirsAt }: Options<Row, Fields>,
) {
  /** What was typed, and what stood there before. */
  const [edits, setEdits] = useState<{ typed: Partial<Fields>; before: Partial<Fields> }>(none)
  const shared = useSharedRecord(record, fieldsOf, { readAgain, ...(theirsAt && { theirsAt }) })
  const read = fieldsOf(record ?? null)
  const latestRead = useRef(read)
  useEffect(() => {
    latestRead.current = read
  })

  /** What was sent over the latest that could be read. Once it is known to be stored, it stays in view until then. */
  const [sent, setSent] = useState<{ fields: Fields; over: Fields; isStored: boolean }>()
  const unread = sent && isSame(sent.over, read) ? sent : undefined
  const shown = unread?.isStored ? unread.fields : read
  const value = { ...shown, ...edits.typed }
  // Where the answer was lost, setting it back is a change, too.
  const isChanged = !isSame(value, shown) || (!!unread && !isSame(value, unread.fields))
  useUnsaved(isChanged, isPending)

  function change(changes: Partial<Fields>) {
    setEdits(({ typed, before }) => ({
      typed: { ...typed, ...changes },
      before: { ...valuesAt(changes, shown), ...before },
    }))
  }

  async function save(write: (whole: Fields, stored: (now?: Fields) => void) => void) {
    const whole = isForeign ? (edits.typed as Fields) : await shared.merge(value, { ...shown, ...edits.before })
    if (!whole) return
    const note = (fields: Fields, isStored: boolean) =>
      setSent(isForeign ? undefined : { fields, over: latestRead.current, isStored })
    note(whole, false)
    write(whole, (now = whole) => {
      shared.goOnFrom(now)
      if (isScreenOutdated()) note(now, true)
      else setSent(undefined)
      // What was typed meanwhile is not saved yet, and lies over one's own values.
      setEdits((latest) => (latest === edits ? none : { ...latest, before: valuesAt(latest.typed, now) }))
    })
  }
  return {
    value,
    isChanged,
    isSaving: shared.isChecking || isPending,
    change,
    discard: () => {
      setEdits(none)
      if (!unread?.isStored) setSent(undefined)
    },
    save,
  }
}

/** What these fields hold there. */
const valuesAt = <Fields extends object>(changes: Partial<Fields>, fields: Fields) =>
  Object.fromEntries(Object.keys(changes).map((name) => [name, fields[name as keyof Fields]])) as Partial<Fields>

const none = { typed: {}, before: {} }
