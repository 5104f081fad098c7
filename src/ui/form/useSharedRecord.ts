import { useEffect, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { mergeEdits, snapshot } from '@/core/edits'
import { readLatest } from '@/core/live'
import { errorText } from '@/core/request'
import { useConfirm } from '@/ui/dialog/Confirm'
import { useUnsaved } from '@/ui/dialog/Unsaved'

type Options<Row, Fields> = {
  /** Reads it once more, before it is saved: `() => readAnew(denahQueries.list())`. */
  readAgain: () => Promise<Row | null | undefined>
  /** While nothing is typed, the editor shows the record as it is read. Others show it as it was when they were opened. */
  isUntouched?: boolean
  /** Says what somebody else has made of a place that both have changed. */
  theirsAt?: (now: Fields, path: string[]) => string
}

/**
 * For an editor that is no form, such as a plan. `merge` puts its state over the record as it is now, and asks where
 * somebody else has changed the same. Nothing is left if the user goes back, if the record cannot be read, or at a second
 * press.
 */
export function useSharedRecord<Row extends object, Fields extends object>(
  /** As it was read; nothing for a new one. */
  record: Row | null | undefined,
  fieldsOf: (record: Row) => Fields,
  { readAgain, isUntouched = false, theirsAt = textAt }: Options<Row, Fields>,
) {
  const confirm = useConfirm()
  /** The state that the typing began with, and what has been sent since, with what it was typed over. */
  const known = useRef<{ record?: Row; before?: Fields; sent?: { mine: Fields; before: Fields } }>({})
  useEffect(() => {
    if (!record || record === known.current.record || (known.current.record && !isUntouched)) return
    known.current = { record, before: snapshot(fieldsOf(record)) }
  })

  const [isChecking, setChecking] = useState(false)
  useUnsaved(isChecking) // nothing has been sent yet
  const isBusy = useRef(false)

  async function merge(mine: Fields, before = known.current.before) {
    if (!record || !before) return mine
    if (isBusy.current) return undefined
    isBusy.current = true
    setChecking(true)
    try {
      const latest = await readLatest(readAgain)
      if (!latest) return void toast.error('Belum tersimpan: data ini tidak ditemukan lagi.')
      const theirs = fieldsOf(latest)
      // Of what nobody has touched here, the last try has sent what others have changed since.
      const sent = known.current.sent && mergeEdits({ ...known.current.sent, theirs: before }).merged
      const { merged, conflicts } = mergeEdits({ mine, before, theirs, sent })
      const texts = conflicts.map((path) => theirsAt(theirs, path.split('.')))
      if (texts.length && !(await confirm(questionOf(texts)))) return undefined
      known.current.sent = snapshot({ mine, before })
      return merged
    } catch (error) {
      return void toast.error(errorText(error, 'Belum tersimpan: data terbaru tidak dapat dibaca. Coba lagi.'))
    } finally {
      isBusy.current = false
      setChecking(false)
    }
  }

  return {
    merge,
    /** For an editor that holds only some of the record: the rest, as it was when the typing began. */
    before: () => known.current.before,
    /** The record is read again, or the user is asked: the button that saves is busy already. */
    isChecking,
    /** The editor goes on from what it has saved. */
    goOnFrom: (saved: Fields) => {
      known.current = { ...known.current, before: snapshot(saved), sent: undefined }
    },
  }
}

const questionOf = (theirs: string[]) =>
  ({
    title: 'Ganti perubahan orang lain?',
    description: `Sementara itu diubah orang lain: ${[...new Set(theirs)].join('; ')}. Dengan menyimpan, isian Anda menggantikannya.`,
    confirmText: 'Ganti dan simpan',
    cancelText: 'Kembali',
    style: 'warning',
  }) as const

const textAt = (now: object, path: string[]) => {
  const value = path.reduce<unknown>((part, name) => (part as Record<string, unknown> | undefined)?.[name], now)
  return typeof value === 'string' ? `“${value}”` : 'isian yang sama'
}
