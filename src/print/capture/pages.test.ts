/*
 * Checks where a tall sheet is divided, using plain numbers and no elements. Each case overrides
 * parts of one base sheet and lists its expected pages as strips of top, bottom and place on the
 * page.
 */
import { expect, test } from 'vitest'

import { layOutPages } from './pages'

const row = (n: number) => ({ top: 200 + n * 30, bottom: 230 + n * 30 })
const table = { top: 170, bottom: 1400, head: { top: 170, bottom: 200 } }
const sheet = { page: 1000, margin: { top: 50, bottom: 50 }, whole: [], tables: [] }

// A first page that goes on may reach 950, the page less its bottom margin. A line from 940 to 960
// stands across that, so the cut moves up to 940.
test.each([
  ['goes on where its text is', { height: 1500, whole: [{ top: 940, bottom: 960 }] }, [[0, 940, 0]], [[940, 1500, 50]]],
  [
    'of a table repeats its head',
    { height: 1450, whole: Array.from({ length: 40 }, (_, n) => row(n)), tables: [table] },
    [[0, 950, 0]],
    [
      [170, 200, 50],
      [950, 1450, 80],
    ],
  ],
  [
    'is cut between rows that seem to overlap',
    { height: 1500, whole: Array.from({ length: 50 }, (_, n) => ({ top: n * 30 - 0.3, bottom: n * 30 + 30.1 })) },
    [[0, 929.7, 0]],
    [[929.7, 1500, 50]],
  ],
  ['that is hardly too tall needs no second page', { height: 1030 }, [[0, 1000, 0]]],
  [
    'holds one picture taller than a page',
    { height: 1800, whole: [{ top: 0, bottom: 1800 }] },
    [[0, 950, 0]],
    [[950, 1800, 50]],
  ],
])('a tall sheet %s', (_, tall, ...pages) => {
  expect(
    layOutPages({ ...sheet, ...tall }).map((strips) => strips.map(({ top, bottom, y }) => [top, bottom, y])),
  ).toEqual(pages)
})
