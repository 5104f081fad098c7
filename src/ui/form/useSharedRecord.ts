import { useEffect, useRef, useState } from 'react'

import { followRecord } from '@/core/edits'
import { useConfirm } from '@/ui/dialog/Confirm'

/**
 * For an editor that is no form, such as a plan or a page of settings. `merge` lays its state over the record as it is
 * now, and asks where somebody else has changed the same; nothing is left if the user goes back, or presses twice.
 * `settle` tells it what has been saved.
 */
export function useSharedRecord<Row extends object, Fields extends object>(
  /** As it was read; nothing for a new one. */
  record: Row | undefined,
  fieldsOf: (record: Row) => Fields,
  /** Says what somebody else has made of a place that both have changed. */
  theirsAt: (now: Fields, path: string[]) => string = textAt,
) {
  const confirm = useConfirm()
  const [under] = useState(() => {
    const followed = followRecord<Row, Fields>({} as Fields)
    if (record) followed.begin(record, fieldsOf(record))
    return followed
  })
  useEffect(() => {
    if (record && !under.record()) under.begin(record, fieldsOf(record))
  })

  const [isChecking, setChecking] = useState(false)
  const isBusy = useRef(false)

  async function merge(typed: Fields) {
    if (isBusy.current) return undefined
    isBusy.current = true
    setChecking(true)
    try {
      return await overLatest(typed)
    } finally {
      isBusy.current = false
      setChecking(false)
    }
  }

  async function overLatest(typed: Fields) {
    const later = await under.readAgain()
    if (!later) return typed
    const now = fieldsOf(later)
    const { value, both } = under.compare(typed, now)
    const theirs = [...new Set(both.map((path) => theirsAt(now, path.split('.'))))]
    const question = {
      title: 'Ganti perubahan orang lain?',
      description: `Sementara itu diubah orang lain: ${theirs.join('; ')}. Dengan menyimpan, isian Anda menggantikannya.`,
      confirmText: 'Ganti dan simpan',
      cancelText: 'Kembali',
      style: 'warning',
    } as const
    return !both.length || (await confirm(question)) ? value : undefined
  }
  return {
    merge,
    /** The record is read again, or the user is asked: the button that saves is busy already. */
    isChecking,
    /** For an editor that keeps only what was changed: the fields that this lies over. */
    seen: () => under.seen(),
    settle: (saved: Fields) => under.settle(saved),
  }
}

const textAt = (now: object, path: string[]) => {
  const value = path.reduce<unknown>((part, name) => (part as Record<string, unknown> | undefined)?.[name], now)
  return typeof value === 'string' ? `“${value}”` : 'isian yang sama'
}
