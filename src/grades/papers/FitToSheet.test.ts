/*
 * Checks `findScale` against content that fits whole, in part, or not even at the floor of 0.25.
 */
import { expect, test } from 'vitest'

import { findScale } from './FitToSheet'

test.each([
  [1.4, 1],
  [0.6, 0.6],
  [0.1, 0.25],
])('content that fits up to a scale of %d gets %d', (limit, scale) => {
  // Fourteen halvings of the span of 0.75 leave an error below 0.00005, which is just what four
  // digits allow. Fewer rounds in `findScale` could fail the middle case.
  expect(findScale((tried) => tried <= limit)).toBeCloseTo(scale, 4)
})
