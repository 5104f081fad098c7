/*
 * Follows one cell through three edits: one left unchanged, one refused and then accepted, and one
 * during which the stored value changes.
 */
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, test, vi } from 'vitest'

import { QuickEditCell } from './QuickEditCell'

test('a refused value stays as it was typed; an unchanged one is not sent and does not undo what a colleague wrote', async () => {
  const user = userEvent.setup()
  const save = vi.fn<(text: string) => Promise<void>>().mockRejectedValueOnce(new Error('NIP sudah dipakai'))
  // Stands for the click of the table row. Each click in the test lies inside this div, so a cell
  // that let one bubble up would call it.
  const openRow = vi.fn<() => void>()
  const draw = (value: string) => (
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions, jsx-a11y/click-events-have-key-events
    <div onClick={openRow}>
      <QuickEditCell value={value} label="NIP" onSave={save} tempBadgePrefix="999" />
    </div>
  )
  const { rerender } = render(draw('9991'))
  await user.click(screen.getByText('9991 (Sementara)'))
  // Focus selects the whole value, so the typing replaces it. Trimmed, it equals "9991" again and
  // the editor closes without saving.
  await user.keyboard(' 9991 {Enter}')
  expect(save).not.toHaveBeenCalled()

  await user.click(screen.getByText('9991 (Sementara)'))
  await user.keyboard('198{Enter}')
  await waitFor(() => expect(screen.getByLabelText('NIP')).toHaveProperty('disabled', false))
  expect(screen.getByLabelText('NIP')).toHaveProperty('value', '198')
  save.mockResolvedValue()
  await user.click(screen.getByLabelText('Simpan (Enter)'))
  await waitFor(() => expect(screen.queryByLabelText('NIP')).toBeNull())
  expect(save).toHaveBeenLastCalledWith('198')
  rerender(draw('198'))
  await user.click(screen.getByText('198'))
  // Nothing is typed yet, so the open editor follows the new value, and Enter compares "1980" with
  // itself.
  rerender(draw('1980'))
  await user.keyboard('{Enter}')
  expect(save).toHaveBeenCalledTimes(2)
  screen.getByText('1980')
  expect(openRow).not.toHaveBeenCalled()
})
