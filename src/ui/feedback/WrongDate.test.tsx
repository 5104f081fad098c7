/*
 * Renders the notice with no server offset, with zero and with two days, and expects words only
 * from the last.
 */
import { render } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'

import { WrongDate } from './WrongDate'

const DAY = 86_400_000
const page = globalThis as { __SERVER_TIME_OFFSET__?: number }

afterEach(() => delete page.__SERVER_TIME_OFFSET__)

test("a device two days ahead of the school's server is told of it, a right one is not", () => {
  // Renders anew on each call, since the dates are read while rendering.
  const shown = () => render(<WrongDate />).container.textContent
  expect(shown()).toBe('')
  page.__SERVER_TIME_OFFSET__ = 0
  expect(shown()).toBe('')
  page.__SERVER_TIME_OFFSET__ = 2 * DAY
  expect(shown()).toContain('Perbaiki tanggal perangkat')
})
