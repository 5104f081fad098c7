/*
 * Checks the box that inkBox finds on small surfaces made by hand.
 */
import { expect, test } from 'vitest'

import { inkBox } from './ink'

/**
 * Sets only the fourth byte of a pixel, its alpha, because inkBox reads no other.
 */
const surface = (...ink: [x: number, y: number, alpha?: number][]) => {
  const data = new Uint8ClampedArray(100 * 60 * 4)
  for (const [x, y, alpha = 255] of ink) data[(y * 100 + x) * 4 + 3] = alpha
  return { data, width: 100, height: 60 }
}

// Ink from x 40 to 60 with a margin of 12 gives left 28 and width 72 - 28 = 44. At ratio 2 the
// margin is 24, and the corner cuts it off at 0.
test.each([
  ['nothing', surface(), 1, undefined],
  ['ink too faint to see', surface([50, 30, 20]), 1, undefined],
  ['a stroke in the middle', surface([40, 30], [60, 31]), 1, { left: 28, top: 18, width: 44, height: 25 }],
  ['a stroke in the corner, on a sharp display', surface([0, 0]), 2, { left: 0, top: 0, width: 24, height: 24 }],
])('cuts a signature to its ink: %s', (_, pixels, pixelRatio, box) => {
  expect(inkBox(pixels, pixelRatio)).toEqual(box)
})
