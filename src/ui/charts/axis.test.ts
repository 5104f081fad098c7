/*
 * Checks which ticks axisOf lays out for open and fixed ranges, for nothing but zeros, for no
 * values and for gaps between values.
 */
import { expect, test } from 'vitest'

import { axisOf } from './axis'

test.each([
  [[88.1, 95.6], {}, [88, 90, 92, 94, 96]],
  [[12, 97], { min: 0, max: 100 }, [0, 25, 50, 75, 100]],
  [[0, 3], { min: 0 }, [0, 1, 2, 3]],
  [[0, 0], { min: 0 }, [0, 1]],
  [[], { min: 0 }, [0, 1]],
  [[null, 0.3, undefined, 0.1], {}, [0.1, 0.15, 0.2, 0.25, 0.3]],
])('the axis of %j in %j has the steps %j', (values, range, ticks) => {
  expect(axisOf(values, range).ticks).toEqual(ticks)
})
