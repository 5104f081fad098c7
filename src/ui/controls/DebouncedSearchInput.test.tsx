/*
 * Checks when the search box reports, with a fake clock and the default delay of 400 ms. `search`
 * stands for the debounced listener and `hear` for the immediate one.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { DebouncedSearchInput } from './DebouncedSearchInput'

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

const box = () => screen.getByLabelText<HTMLInputElement>('Pencarian')
const type = (value: string) => fireEvent.change(box(), { target: { value } })
/**
 * Runs in `act`, so that state set by a timer is rendered before the next check.
 */
const pause = (ms: number) =>
  act(() => {
    vi.advanceTimersByTime(ms)
  })

test('one report a pause, none without a change, and at once when cleared', () => {
  const [search, hear] = [vi.fn<(text: string) => void>(), vi.fn<(text: string) => void>()]
  const show = (value: string) => <DebouncedSearchInput value={value} onChange={search} onImmediateChange={hear} />
  const page = render(show(''))
  ;['a', 'ab', 'abc'].forEach(type)
  pause(399)
  expect(search).not.toHaveBeenCalled()
  pause(1)
  expect([search.mock.calls, hear.mock.calls]).toEqual([[['abc']], [['a'], ['ab'], ['abc']]])

  // The page takes the text over late, when more has been typed already.
  type('abcd')
  page.rerender(show('abc'))
  expect(box().value).toBe('abcd')
  // Back at the text the page already has, so the pause brings no second report.
  type('abc')
  pause(400)
  expect(search).toHaveBeenCalledOnce()

  fireEvent.click(screen.getByLabelText('Hapus kata kunci pencarian'))
  expect(search).toHaveBeenLastCalledWith('')
  page.rerender(show(''))
  // A text from the page itself replaces the typed one and is not reported back, which leaves the
  // count at two.
  page.rerender(show('XI TKJ 1'))
  pause(400)
  expect(box().value).toBe('XI TKJ 1')
  expect(search).toHaveBeenCalledTimes(2)
})
