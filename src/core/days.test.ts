/*
 * Checks the calendar arithmetic where it crosses a month, a year or a leap day, and the weeks
 * drawn around a month.
 */
import { expect, test } from 'vitest'

import { addDays, addMonths, daysOfMonth, monthGrid } from './days'

test.each([
  [addDays, '2026-12-31', 1, '2027-01-01'],
  [addDays, '2028-03-01', -1, '2028-02-29'],
  [addMonths, '2027-01-31', 1, '2027-02-28'],
  [addMonths, '2027-01-15', -13, '2025-12-15'],
  [addMonths, '2026-12', 1, '2027-01'],
])('%o: %s and %i gives %s', (add, day, count, sum) => {
  expect(add(day, count)).toBe(sum)
})

// 1 March 2026 is a Sunday: six days stand before it, and 6 + 31 fills up to 42 cells.
test.each([
  ['2027-02', 28, '2027-02-01', '2027-02-28'],
  ['2026-03-01', 31, '2026-02-23', '2026-04-05'],
  ['2026-01-31', 31, '2025-12-29', '2026-02-01'],
])('the month of %s has %i days, and its weeks run from %s to %s', (month, count, first, last) => {
  const grid = monthGrid(month)
  expect([daysOfMonth(month).length, grid[0], grid.at(-1)]).toEqual([count, first, last])
})
