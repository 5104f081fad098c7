/*
 * Replays key presses at chosen times through the handler and checks whether `take` is told that
 * the code is sure.
 */
import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'

import { useScansWithin } from './useScansWithin'

test.each([
  ['a card', '0012345678'.split(''), 50, true],
  ['a short code', '017'.split(''), 10, true],
  ['ten million rupiah, typed with a key for 000', ['1', '0', '000', '000'], 120, false],
  ['a PIN, typed quickly', '191201'.split(''), 60, false],
])('%s is told from what is typed', (_, presses, pause, expected) => {
  const take = vi.fn<(code: string, before: undefined, isSure: boolean) => boolean>()
  const { result } = renderHook(() => useScansWithin(() => undefined, take))
  const press = (key: string, timeStamp: number) =>
    result.current({ key, timeStamp, target: null, preventDefault: () => {} })
  // The keys of one press share a time stamp: 1, 0, 000, 000 at 120 ms make eight characters in
  // 480 ms, 60 each.
  presses.forEach((keys, place) => keys.split('').forEach((key) => press(key, place * pause)))
  press('Enter', presses.length * pause)
  expect(take.mock.lastCall?.[2]).toBe(expected)
})
