import { expect, test } from 'vitest'

import { cleanRecapRow, meanPercent, percentText } from './rules'

test('an internship that has not begun has no percentage, and does not lower that of the others', () => {
  const rows = [{ dailyMap: { 1: 'H' }, persentase: 90 }, { dailyMap: { 1: 'A' }, persentase: 0 }, {}].map(
    cleanRecapRow,
  )
  expect(rows.map(percentText)).toEqual(['90%', '0%', '–'])
  expect([meanPercent(rows), meanPercent([])]).toEqual([45, null])
})
