import { useEffect, useState } from 'react'

import { useUnsaved } from '@/ui/dialog/Unsaved'

/** What is typed over the rows of a list, by their ids. It belongs to one `sheet` and goes when another is opened. */
export function useTyped<Fields extends object>(sheet: string, onUnsavedChange: (isUnsaved: boolean) => void) {
  type Rows = Record<string, Partial<Fields>>
  const [typed, setTyped] = useState({ sheet, rows: {} as Rows })
  if (typed.sheet !== sheet) setTyped({ sheet, rows: {} })
  const { rows } = typed
  const isUnsaved = Object.keys(rows).length > 0
  useUnsaved(isUnsaved)
  useEffect(() => onUnsavedChange(isUnsaved), [isUnsaved, onUnsavedChange])

  const change = (work: (now: Rows) => Rows) => setTyped((now) => ({ ...now, rows: work(now.rows) }))
  return {
    isUnsaved,
    of: (id: string): Partial<Fields> | undefined => rows[id],
    set: (id: string, fields: Partial<Fields>) => change((now) => ({ ...now, [id]: { ...now[id], ...fields } })),
    /** Forgets what stood here when it was handed out, but not what was typed while that was being saved. */
    settle: () => change((now) => Object.fromEntries(Object.entries(now).filter(([id, row]) => rows[id] !== row))),
  }
}
