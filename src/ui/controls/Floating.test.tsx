/*
 * Checks in a simulated page how keyboard focus leaves and moves within floating panels, through
 * the controls that open them.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { Pencil } from 'lucide-react'
import { afterEach, expect, test } from 'vitest'

import { RowActions } from '@/ui/data/RowActions'

import { DatePicker } from './DatePicker'

// Without it a control left from one case could be found by the queries of the next.
afterEach(cleanup)

const actions = ['Lihat', 'Ubah', 'Salin', 'Hapus'].map((label) => ({ label, icon: Pencil, onClick: () => {} }))

test.each([
  ['menu', 'Aksi lain Eka', <RowActions key="" name="Eka" actions={actions} />],
  ['dialog', 'Tanggal', <DatePicker key="" aria-label="Tanggal" onChange={() => {}} />],
])('Tab closes a %s and goes on from its control', async (role, label, control) => {
  render(control)
  await userEvent.click(screen.getByLabelText(label))
  // `fireEvent` returns false once a listener has called `preventDefault`, so true means the
  // browser may still move the focus on.
  const isLeftToBrowser = fireEvent.keyDown(document.activeElement!, { key: 'Tab' })
  expect([screen.queryByRole(role), document.activeElement, isLeftToBrowser]).toEqual([
    null,
    screen.getByLabelText(label),
    true,
  ])
})

test('within a calendar, Tab still reaches the months', async () => {
  render(<DatePicker onChange={() => {}} />)
  await userEvent.click(screen.getByRole('combobox'))
  // Going backwards there is still a stop inside the panel, so it must stay open.
  await userEvent.tab({ shift: true })
  expect(document.activeElement).toBe(screen.getByLabelText('Bulan berikutnya'))
})
