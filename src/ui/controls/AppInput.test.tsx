/*
 * Checks that turning the wheel over a focused number field takes the focus off it, which then
 * falls back to the page body.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'

import { AppInput } from './AppInput'

afterEach(cleanup)

test('scrolling over a number leaves the field, for browsers count up or down in it', () => {
  render(<AppInput label="Sakit" type="number" defaultValue={5} />)
  const field = screen.getByLabelText('Sakit')
  field.focus()
  fireEvent.wheel(field)
  expect(document.activeElement).toBe(document.body)
})
