/*
 * Mounts a list whose rows vanish when pressed and taps whichever button is first three times, to
 * see which taps count.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, test } from 'vitest'

import { AppButton } from './AppButton'

function Rows() {
  const [names, setNames] = useState(['Ani', 'Budi', 'Citra'])
  return names.map((name) => (
    <AppButton key={name} isOnce onClick={() => setNames(names.filter((one) => one !== name))}>
      {name}
    </AppButton>
  ))
}

const tap = (clientY = 300) => {
  const first = screen.getAllByRole('button')[0]!
  fireEvent.pointerDown(first, { pointerType: 'touch', clientX: 50, clientY })
  fireEvent.click(first, { detail: 1 })
}
const left = () => screen.getAllByRole('button').map((button) => button.textContent)

test('the second half of a double tap does not hit the row that has moved up; a tap elsewhere counts', () => {
  render(<Rows />)
  tap()
  tap()
  expect(left()).toEqual(['Budi', 'Citra'])
  // From 300 to 500 is 200 pixels, beyond the 24 that secondPress.ts calls near, so this tap
  // counts however soon it comes.
  tap(500)
  expect(left()).toEqual(['Citra'])
})
