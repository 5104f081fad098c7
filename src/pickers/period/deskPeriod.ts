import { createContext, use, useCallback, useInsertionEffect, useRef } from 'react'

import { useConfirm } from '@/ui/dialog/Confirm'

/** Whether a sheet holds grades that are not saved. */
export type UnsavedMark = { current: boolean }

/** What is chosen in a desk's menu. Its sections work in it, and offer no second choice. */
export const DeskPeriod = createContext<
  { tahunPelajaranId: string; semesterId: string; sheets: Set<UnsavedMark> } | undefined
>(undefined)

const discard = {
  title: 'Buang nilai yang belum disimpan?',
  description: 'Perubahan pada lembar ini akan hilang.',
  confirmText: 'Buang perubahan',
  cancelText: 'Tetap di sini',
  style: 'warning',
} as const

/** Runs a step that empties the sheets, such as choosing another period, only once the user has agreed. */
export function useLeaving(sheets: Iterable<UnsavedMark>) {
  const confirm = useConfirm()
  return (go: () => void) => {
    const unsaved = [...sheets].filter(({ current }) => current)
    if (!unsaved.length) return go()
    void confirm(discard).then((agreed) => {
      if (!agreed) return
      for (const sheet of unsaved) sheet.current = false
      go()
    })
  }
}

/** For a screen on which grades are typed. Its own choices go through `leave`; for the period, the desk around it asks. */
export function useGradeSheet() {
  const ofDesk = use(DeskPeriod)?.sheets
  const mark = useRef(false)
  // Only this kind of effect goes on while the desk shows another section.
  useInsertionEffect(() => {
    ofDesk?.add(mark)
    return () => void ofDesk?.delete(mark)
  }, [ofDesk])
  const setUnsaved = useCallback((isUnsaved: boolean) => void (mark.current = isUnsaved), [])
  return { leave: useLeaving([mark]), setUnsaved }
}
