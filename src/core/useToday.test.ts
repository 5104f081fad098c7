/*
 * Starts ten seconds before midnight with two days side by side, one of them chosen.
 */
import { act, renderHook } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'

import { useChosenDay } from './useToday'

afterEach(() => void vi.useRealTimers())

test('a day that nobody has chosen follows the calendar, and a chosen one stays', async () => {
  vi.useFakeTimers({ now: new Date('2026-10-06T23:59:50+07:00') })
  const { result } = renderHook(() => [useChosenDay(), useChosenDay()] as const)
  act(() => result.current[1][1]('2026-10-05'))
  // The check after 15 seconds falls at 00:00:05, so the unchosen day has moved on.
  await act(() => vi.advanceTimersByTimeAsync(30_000))
  expect(result.current.map(([day]) => day)).toEqual(['2026-10-07', '2026-10-05'])
})
