import { createContext, use, useCallback, useEffect, useInsertionEffect, useRef, useState } from 'react'
import toast from 'react-hot-toast'

import { toastWarning } from '@/core/toasts'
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

type Period = { tahunPelajaranId: string; semesterId: string }

const moved =
  'Semester aktif sudah berganti. Lembar ini tetap pada semester sebelumnya sampai nilainya disimpan atau dibuang.'

/**
 * For a screen on which grades are typed. Its own choices go through `leave`; for the period, the desk around it asks.
 * Where the school goes on to its next semester meanwhile, a sheet with unsaved grades keeps the `period` that they are
 * meant for.
 */
export function useGradeSheet(current: Period) {
  const ofDesk = use(DeskPeriod)?.sheets
  const mark = useRef(false)
  const [held, hold] = useState<Period>()
  const { tahunPelajaranId, semesterId } = held ?? current
  // Only this kind of effect goes on while the desk shows another section.
  useInsertionEffect(() => {
    ofDesk?.add(mark)
    return () => void ofDesk?.delete(mark)
  }, [ofDesk])
  const isMoved =
    !!held && (held.semesterId !== current.semesterId || held.tahunPelajaranId !== current.tahunPelajaranId)
  const setUnsaved = useCallback(
    (isUnsaved: boolean) => {
      // Given up at the desk, while its section was out of sight. The sheet tells of them once more as it comes back.
      if (isUnsaved && isMoved && !mark.current) return
      mark.current = isUnsaved
      hold((now) => (isUnsaved ? (now ?? { tahunPelajaranId, semesterId }) : undefined))
    },
    [tahunPelajaranId, semesterId, isMoved],
  )
  useEffect(() => {
    if (!isMoved) return undefined
    // Its grades were given up at the desk, for the period that has been chosen there.
    // oxlint-disable-next-line react/set-state-in-effect -- only the mark knows of it
    if (!mark.current) return hold(undefined)
    const id = toastWarning(moved, { duration: 20_000 })
    return () => toast.dismiss(id)
  }, [isMoved, current.semesterId])

  const leave = useLeaving([mark])
  return {
    period: { tahunPelajaranId, semesterId },
    leave: (go: () => void) =>
      leave(() => {
        hold(undefined)
        go()
      }),
    setUnsaved,
  }
}
