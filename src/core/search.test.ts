/*
 * Runs both searches over the same texts, so that each row shows what trimming changes: "x " finds
 * "XI" only without its blank.
 */
import { expect, test } from 'vitest'

import { mentions, mentionsAsTyped } from './search'

test.each([
  [' SITI ', true, false],
  ['xi akl', true, true],
  ['x ', true, false],
  ['  ', true, true],
  ['aminah xi', false, false],
  ['null', false, false],
  ['nur’aini', true, true],
  ["ma'ruf", true, true],
])('the search "%s" finds her: %s, and as typed: %s', (search, isFound, isFoundAsTyped) => {
  // The null stands for a missing text, which must not be found by the word "null".
  const texts = ['Siti Aminah', null, 'XI AKL 1', "Nur'aini Ma’ruf"]
  expect([mentions(search, ...texts), mentionsAsTyped(search, ...texts)]).toEqual([isFound, isFoundAsTyped])
})
