/*
 * Walks through the date picker as a user would, with mouse and keyboard, inside a labelled field.
 */
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'

import { DatePicker } from './DatePicker'
import { SimpleFormField } from './FieldFrame'

afterEach(cleanup)

/**
 * Holds the day as a real caller does, since the picker shows a choice only once it comes back as
 * `value`.
 */
function Form() {
  const [day, setDay] = useState('2026-01-31')
  return (
    <SimpleFormField label="Mulai">
      <DatePicker value={day} onChange={setDay} />
    </SimpleFormField>
  )
}

test('a day is chosen with the keyboard or by hand, beyond the month, and cleared', async () => {
  const user = userEvent.setup()
  render(<Form />)
  const field = screen.getByRole('combobox', { name: 'Mulai' })
  expect(field.textContent).toBe('31 Januari 2026')
  await user.click(field)
  await user.click(screen.getByLabelText('Bulan sebelumnya'))
  screen.getByText('Desember 2025')
  // The grid of December 2025 ends with days of January, so this day is chosen without turning the
  // month back.
  await user.click(screen.getByLabelText('1 Januari 2026'))
  expect(field.textContent).toBe('1 Januari 2026')
  expect(screen.queryByRole('dialog')).toBeNull()

  await user.click(field)
  // From 1 January one step left is 31 December, which turns the month.
  await user.keyboard('{ArrowLeft}')
  await screen.findByText('Desember 2025')
  await user.keyboard('{Escape}')
  expect(screen.queryByRole('dialog')).toBeNull()

  await user.click(screen.getByLabelText('Hapus tanggal'))
  expect(field.textContent).toBe('Pilih tanggal')
})
