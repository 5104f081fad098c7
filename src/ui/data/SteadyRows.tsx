import { useLayoutEffect, useRef, type ReactNode } from 'react'

/** Nobody sees that the rows have moved and aims anew in less time. */
const AIMED_BEFORE = 400

type Props = {
  ids: readonly string[]
  /** What the user has narrowed them by: he sees that they move when he changes it. */
  filter?: string
  children: ReactNode
}

/**
 * For rows whose buttons act at once, in a list that others change, too, or that a row leaves when it is done: a tap that
 * was aimed before the rows moved would hit the next person. It does nothing.
 */
export function SteadyRows({ ids, filter, children }: Props) {
  const shown = useRef({ ids, filter })
  const movedAt = useRef(-Infinity)
  useLayoutEffect(() => {
    const { current: before } = shown
    const hasMoved = before.filter === filter && before.ids.some((id, place) => ids[place] !== id)
    // The last row has nobody below it who could move up.
    if (hasMoved && ids.length) movedAt.current = performance.now()
    shown.current = { ids, filter }
  }, [ids, filter])
  return (
    <div
      role="presentation"
      className="contents"
      onClickCapture={(event) => {
        // Keys press what has the focus, which moves along.
        if (!event.detail || performance.now() - movedAt.current >= AIMED_BEFORE) return
        // Whoever taps quickly down the list has aimed all his taps before: none counts until he pauses, and looks.
        movedAt.current = performance.now()
        event.preventDefault()
        event.stopPropagation()
      }}
    >
      {children}
    </div>
  )
}
