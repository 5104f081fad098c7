import type { MouseEvent } from 'react'

/** A quick second tap hits whatever the first has put there: the next step, or the next person. */
const SOON = 500
const NEAR = 24

let last = { at: -Infinity, x: 0, y: 0 }
let isSecondTap = false

addEventListener(
  'pointerdown',
  ({ pointerType, timeStamp: at, clientX: x, clientY: y }) => {
    isSecondTap = pointerType === 'touch' && at - last.at < SOON && Math.hypot(x - last.x, y - last.y) < NEAR
    last = { at, x, y }
  },
  true,
)

/** Whether this is the second half of a double click. Not every browser counts the taps of a finger. */
export const isSecondPress = ({ detail }: MouseEvent) => detail > 1 || (detail === 1 && isSecondTap)
