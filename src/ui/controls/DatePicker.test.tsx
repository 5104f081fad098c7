import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'

import { DatePicker, monthGrid } from './DatePicker'
import { SimpleFormField } from './FieldFrame'

afterEach(cleanup)

test.each([
  ['2027-02-14', '2027-02-01', '2027-02-28', 4],
  ['2026-03-01', '2026-02-23', '2026-04-05', 6],
  ['2026-01-31', '2025-12-29', '2026-02-01', 5],
])('the weeks around %s run from %s to %s', (day, first, last, weeks) => {
  const grid = monthGrid(day)
  expect([grid[0], grid.at(-1), grid.length / 7]).toEqual([first, last, weeks])
})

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
  await user.click(screen.getByLabelText('1 Januari 2026'))
  expect(field.textContent).toBe('1 Januari 2026')
  expect(screen.queryByRole('dialog')).toBeNull()

  await user.click(field)
  await user.keyboard('{ArrowLeft}')
  await screen.findByText('Desember 2025')
  await user.keyboard('{Escape}')
  expect(screen.queryByRole('dialog')).toBeNull()

  await user.click(screen.getByLabelText('Hapus tanggal'))
  expect(field.textContent).toBe('Pilih tanggal')
})
