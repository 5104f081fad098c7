import { expect, test } from 'vitest'

import { openTrial } from '../engine/trial.ts'

test.each([
  ['piket', true],
  ['kaprog', true],
  ['koperasi', false],
])('the duty desk in the menu of %s: %s', async (who, isListed) => {
  const answer = await openTrial().ask(who, 'GET', 'menus/sidebar')
  expect(JSON.stringify(answer).includes('"/kesiswaan/piket"')).toBe(isListed)
})
