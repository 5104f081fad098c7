/*
 * Checks with a hand-set clock that taps soon after a row has left are swallowed, and that a row
 * added at the end blocks nothing.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'

import { SteadyRows } from './SteadyRows'

test('quick taps that were aimed before the rows moved up hit nobody; the one after a pause counts', () => {
  let now = 1000
  vi.spyOn(performance, 'now').mockImplementation(() => now)
  const pressed = vi.fn<(name: string) => void>()
  const list = (...names: string[]) => (
    <SteadyRows ids={names}>
      {names.map((name) => (
        <button key={name} type="button" onClick={() => pressed(name)}>
          {name}
        </button>
      ))}
    </SteadyRows>
  )
  // With `detail` 0 the list would take the click for a key press and let it through.
  const tap = (name: string) => fireEvent.click(screen.getByText(name), { detail: 1 })
  const { rerender } = render(list('Ani', 'Budi', 'Citra'))
  tap('Ani')
  rerender(list('Budi', 'Citra'))
  // Citra is tapped at 1000, 1220 and 1440. Each blocked tap restarts the 400 ms, so Budi at 1890
  // counts.
  for (const pause of [220, 220, 450]) {
    tap('Citra')
    now += pause
  }
  tap('Budi')
  rerender(list('Budi', 'Citra', 'Dewi'))
  tap('Citra')
  expect(pressed.mock.calls.flat()).toEqual(['Ani', 'Budi', 'Citra'])
})
