import { useLayoutEffect, useRef, useState } from 'react'

/**
 * Where a table's head sticks. Usually the page scrolls, and the head stays below the bar. A table that is wider than
 * its frame has to scroll by itself, and a head can only stick to what scrolls nearest to it.
 */
export function useHeadInView() {
  const frame = useRef<HTMLDivElement>(null)
  const [isTooWide, setTooWide] = useState(false)
  const [top, setTop] = useState(0)
  useLayoutEffect(() => {
    const box = frame.current!
    const table = box.firstElementChild!
    const sizes = new ResizeObserver(() => {
      setTooWide(table.clientWidth > box.clientWidth + 1)
      setTop(isInScrollingBox(box) ? 0 : barHeight())
    })
    sizes.observe(box)
    sizes.observe(table)
    return () => sizes.disconnect()
  }, [])
  return { frame, isTooWide, top: isTooWide ? 0 : top }
}

const barHeight = () =>
  Math.max(0, ...Array.from(document.querySelectorAll<HTMLElement>('header.sticky'), (bar) => bar.offsetHeight))

/** As in a dialog. */
function isInScrollingBox({ parentElement: box }: Element): boolean {
  if (!box || box === document.body) return false
  return /auto|scroll|hidden/.test(getComputedStyle(box).overflowY) || isInScrollingBox(box)
}
