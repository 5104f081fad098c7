/*
 * Turns mouse, wheel and touch events on the desk's scroll box into scrolling and zooming. Both
 * hooks attach plain DOM listeners in an effect and take them off again in its cleanup. Panning
 * writes the scroll position straight to the box and puts only the dragging flag in React state.
 * Zooming holds no scale of its own: it reads the caller's, works out the next one, bounds it with
 * `zoomTo` and hands it back.
 */
import { useEffect, useLayoutEffect, useRef, useState, type RefObject } from 'react'

import { zoomTo } from './zoom'

type Desk = RefObject<HTMLDivElement | null>

/** Whatever answers to a press itself. */
const interactive = 'button, input, textarea, select, a, [role=button]'
const isInteractive = (target: EventTarget | null) => target instanceof Element && !!target.closest(interactive)

/** Lets a mouse push the desk around like paper. Fingers do so by themselves. Tells whether it is being pushed. */
export function usePanning(desk: Desk, canPan: boolean) {
  const [isDragging, setDragging] = useState(false)
  useEffect(() => {
    const box = desk.current
    if (!box || !canPan) return
    // Empty until a press starts, so that the cleanup may call it at any time, also in the middle
    // of a drag.
    let end = () => {}
    const start = (event: MouseEvent) => {
      if (event.button > 1 || isInteractive(event.target)) return
      event.preventDefault()
      // The sum of scroll and pointer stays constant during a drag. Scrolled to 100 and pressed at
      // 300 gives 400; with the pointer at 250 the box scrolls to 150.
      const [left, top] = [box.scrollLeft + event.clientX, box.scrollTop + event.clientY]
      const move = ({ clientX, clientY }: MouseEvent) => box.scrollTo({ left: left - clientX, top: top - clientY })
      end = () => {
        removeEventListener('mousemove', move)
        removeEventListener('mouseup', end)
        setDragging(false)
      }
      addEventListener('mousemove', move, { passive: true })
      addEventListener('mouseup', end)
      setDragging(true)
    }
    box.addEventListener('mousedown', start)
    return () => {
      box.removeEventListener('mousedown', start)
      end()
    }
  }, [desk, canPan])
  return isDragging
}

type Zooming = { scale: number; zoom: (scale: number) => void; toggle: () => void }

/** Zooms the sheets, and not the page, by Ctrl and wheel, by two fingers and by a double tap. */
export function usePinching(desk: Desk, zooming: Zooming) {
  const now = useRef(zooming)
  // Runs after each render, so the listeners below see the newest scale without being attached
  // anew.
  useLayoutEffect(() => void (now.current = zooming))

  useEffect(() => {
    const box = desk.current
    if (!box) return
    let pinch: { apart: number; scale: number } | undefined
    // Minus infinity makes the gap to a first tap endless, so one tap alone cannot toggle.
    let tap = { at: -Infinity, x: 0, y: 0 }

    const wheel = (event: WheelEvent) => {
      if (!event.ctrlKey && !event.metaKey) return
      event.preventDefault()
      now.current.zoom(zoomTo(now.current.scale + (event.deltaY < 0 ? 0.15 : -0.15)))
    }
    const touch = (event: TouchEvent) => {
      const [first, second] = event.touches
      if (!first || !second) return
      event.preventDefault()
      pinch = { apart: distance(first, second), scale: now.current.scale }
    }
    const move = (event: TouchEvent) => {
      const [first, second] = event.touches
      if (!pinch || !first || !second) return
      event.preventDefault()
      // Measured from the start of the pinch, so rounding does not add up: scale 1 with fingers
      // 100 apart gives 1.5 at 150.
      now.current.zoom(zoomTo((pinch.scale * distance(first, second)) / pinch.apart))
    }
    const release = (event: TouchEvent) => {
      const finger = event.changedTouches[0]
      // `touches` holds the fingers still down. The pinch lasts until the last one lifts, which is
      // then not taken for a tap.
      if (event.touches.length > 0 || !finger) return
      const wasPinch = !!pinch
      pinch = undefined
      if (wasPinch || isInteractive(event.target)) return
      const last = tap
      tap = { at: event.timeStamp, x: finger.clientX, y: finger.clientY }
      const isSamePlace = Math.hypot(tap.x - last.x, tap.y - last.y) < 24 // two swipes are no double tap
      if (tap.at - last.at >= 300 || !isSamePlace) return
      // A third quick tap starts a new pair instead of toggling back.
      tap.at = -Infinity
      now.current.toggle()
    }
    // Only listeners that are not passive may keep the page from zooming.
    box.addEventListener('wheel', wheel, { passive: false })
    box.addEventListener('touchstart', touch, { passive: false })
    box.addEventListener('touchmove', move, { passive: false })
    box.addEventListener('touchend', release)
    return () => {
      box.removeEventListener('wheel', wheel)
      box.removeEventListener('touchstart', touch)
      box.removeEventListener('touchmove', move)
      box.removeEventListener('touchend', release)
    }
  }, [desk])
}

/**
 * At least 1, because a pinch divides by it.
 */
const distance = (a: Touch, b: Touch) => Math.max(1, Math.hypot(a.clientX - b.clientX, a.clientY - b.clientY))
