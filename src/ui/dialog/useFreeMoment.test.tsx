/*
 * Renders useFreeMoment on fake timers beside something that holds it back, an open dialog or a
 * focused field, and checks that the call appears only after that has ended.
 */
import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { useFreeMoment } from './useFreeMoment'

beforeEach(() => void vi.useFakeTimers())
afterEach(cleanup)

const Call = () => useFreeMoment(true) && <p>Panggilan</p>
/**
 * Covers two of the hook's 500 ms ticks, far from the 60 after which typing no longer counts; act
 * applies the state they set.
 */
const wait = () => act(() => void vi.advanceTimersByTime(1000))

test.each([
  [
    'a dialog is open',
    <div key="d" aria-modal role="dialog" data-testid="work" />,
    () => screen.getByTestId('work').removeAttribute('aria-modal'),
  ],
  ['somebody types', <input key="i" data-testid="work" />, () => screen.getByTestId('work').blur()],
])('a call waits while %s, and then stays', (_, work, end) => {
  render(
    <>
      {work}
      <Call />
    </>,
  )
  // Matters for the input only: the div cannot take the focus, and holds the call back by its
  // aria-modal.
  screen.getByTestId('work').focus()
  wait()
  expect(screen.queryByText('Panggilan')).toBeNull()
  end()
  wait()
  screen.getByText('Panggilan')
})
