import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'

import { SteadyRows } from './SteadyRows'

test('a tap that was aimed before the rows moved up hits nobody; the next one counts', async () => {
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
  const tap = (name: string) => fireEvent.click(screen.getByText(name), { detail: 1 })
  const { rerender } = render(list('Ani', 'Budi', 'Citra'))
  tap('Ani')
  rerender(list('Budi', 'Citra'))
  tap('Citra')
  await new Promise((resolve) => setTimeout(resolve, 450))
  tap('Budi')
  rerender(list('Budi', 'Citra', 'Dewi'))
  tap('Citra')
  expect(pressed.mock.calls.flat()).toEqual(['Ani', 'Budi', 'Citra'])
})
