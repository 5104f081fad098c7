import type { PointerEvent as Press } from 'react'

/** A finger never stands quite still. */
const SLACK = 3

const swallow = (event: Event) => event.stopPropagation()

/**
 * Follows the pointer that was pressed, in screen pixels from where it began, until it is lifted or a second finger
 * comes. What has been a drag ends in no click.
 */
export function followDrag(
  press: Press,
  onMove: (dx: number, dy: number) => void,
  onEnd?: (hasMoved: boolean) => void,
) {
  const listening = new AbortController()
  const { signal } = listening
  let hasMoved = false
  const move = ({ pointerId, clientX, clientY }: PointerEvent) => {
    if (pointerId !== press.pointerId) return
    const [dx, dy] = [clientX - press.clientX, clientY - press.clientY]
    hasMoved ||= Math.hypot(dx, dy) > SLACK
    if (hasMoved) onMove(dx, dy)
  }
  const end = ({ type }: Event) => {
    listening.abort()
    onEnd?.(hasMoved || type !== 'pointerup')
    if (!hasMoved) return
    addEventListener('click', swallow, true)
    setTimeout(() => removeEventListener('click', swallow, true))
  }
  addEventListener('pointermove', move, { signal })
  for (const type of ['pointerup', 'pointercancel', 'pointerdown'])
    addEventListener(type, end, { signal, capture: true })
}

/** The left button, or the first finger. */
export const beginsDrag = ({ button, pointerType, isPrimary }: Press) =>
  button === 0 && (pointerType !== 'touch' || isPrimary)
