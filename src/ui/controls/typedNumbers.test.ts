import { expect, test } from 'vitest'

import { ungrouped } from './typedNumbers'

test.each([
  ['1.250', '1250'],
  ['1250.000', '1250000'], // how "1.250.000" arrives when it is typed
  ['12.7', '12.7'],
  ['0.500', '0.500'],
])('"%s" of whole things are %s', (typed, whole) => {
  expect(ungrouped(typed)).toBe(whole)
})
