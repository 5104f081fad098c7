/*
 * Checks that `fitInto` shrinks the longer side to 800, keeps proportions and leaves smaller
 * pictures alone.
 */
import { expect, test } from 'vitest'

import { fitInto } from './compressImage'

test.each([
  [4000, 3000, 800, 600],
  [3000, 4000, 600, 800],
  [600, 400, 600, 400],
  [900, 900, 800, 800],
])('a photo of %d by %d is sent as %d by %d', (width, height, ...size) => {
  expect(Object.values(fitInto(width, height, 800, 800))).toEqual(size)
})
