import { expect, test } from 'vitest'

import { ungrouped } from './typedNumbers'

test.each([
  ['1.250', '1250'],
  ['12.7', '12.7'],
])('"%s" of whole things are %s', (typed, whole) => {
  expect(ungrouped(typed)).toBe(whole)
})
