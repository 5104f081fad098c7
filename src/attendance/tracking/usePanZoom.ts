/*
 * Turns mouse and touch input on a scrolling element into panning and pinch zoom. A press stores a
 * function that knows where pointer and scroll position began, and the moves that follow call it.
 * Gesture data lives in refs because changing it needs no render, while zoom and panning mode are
 * state.
 */
import { useRef, useState, type MouseEvent, type TouchEvent } from 'react'

import { pinchedZoom } from './rules'

type Point = { clientX: number; clientY: number }
const spread = ({ touches }: TouchEvent) =>
  Math.hypot(touches[0]!.clientX - touches[1]!.clientX, touches[0]!.clientY - touches[1]!.clientY)

/** Dragging scrolls an area, and two fingers zoom it. `area` goes on the scrolling element. */
export function usePanZoom() {
  const [zoom, setZoom] = useState(1)
  const [isPanning, setPanning] = useState(false)
  const drag = useRef<(to: Point) => void>(undefined)
  const pinch = useRef<{ zoom: number; from: number }>(undefined)
  const hasMoved = useRef(false)

  function press(element: Element, { clientX, clientY }: Point) {
    const { scrollLeft, scrollTop } = element
    hasMoved.current = false
    // Measures from the press and not from the last move: pressed at 200 with scrollLeft 50, a
    // move to 170 gives x = -30 and scrollLeft 80.
    drag.current = (to) => {
      if (!isPanning) return
      const [x, y] = [to.clientX - clientX, to.clientY - clientY]
      if (Math.abs(x) > 4 || Math.abs(y) > 4) hasMoved.current = true
      Object.assign(element, { scrollLeft: scrollLeft - x, scrollTop: scrollTop - y })
    }
  }

  const area = {
    style: { touchAction: isPanning ? 'none' : 'pan-x pan-y', cursor: isPanning ? 'grab' : undefined },
    onMouseDown: (event: MouseEvent) => {
      if (event.button !== 0) return
      press(event.currentTarget, event)
      const follow = (to: Point) => drag.current?.(to)
      // Listening on the window keeps the drag going when the pointer leaves the element.
      addEventListener('mousemove', follow)
      addEventListener('mouseup', () => removeEventListener('mousemove', follow), { once: true })
    },
    onTouchStart: (event: TouchEvent) => {
      if (event.touches.length === 1) return press(event.currentTarget, event.touches[0]!)
      // A second finger ends the drag. The `|| 1` below keeps pinchedZoom from dividing by zero.
      drag.current = undefined
      pinch.current = { zoom, from: spread(event) || 1 }
    },
    onTouchMove: (event: TouchEvent) => {
      if (event.touches.length === 1) drag.current?.(event.touches[0]!)
      else if (pinch.current) setZoom(pinchedZoom(pinch.current.zoom, pinch.current.from, spread(event)))
    },
    // The end of a drag is no click on the cell below it.
    onClickCapture: (event: MouseEvent) => {
      if (hasMoved.current) event.stopPropagation()
      hasMoved.current = false
    },
  }
  return { zoom, setZoom, isPanning, setPanning, area }
}
