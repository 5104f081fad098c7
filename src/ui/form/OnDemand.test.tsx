/*
 * Checks that a part whose code fails to load takes neither the page nor its typing with it, by
 * opening and closing such parts beside a filled input.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { lazy, useState } from 'react'
import { expect, test, vi } from 'vitest'

import { Apart, OnDemand } from './OnDemand'

/**
 * `lazy` keeps the rejected promise, so each opening fails anew.
 */
const Details = lazy((): Promise<{ default: (props: { onClose?: () => void }) => null }> =>
  Promise.reject(new TypeError('Failed to fetch dynamically imported module: /assets/Details.js')),
)

/**
 * The first dialog brings its own `onClose`, the second relies on that of `OnDemand`. `Apart` has
 * none and fails at the first drawing, where it must simply show nothing.
 */
function Sheet() {
  const [isOpen, open] = useState(false)
  const [isShown, preview] = useState(false)
  return (
    <>
      <input aria-label="Nilai" />
      <button onClick={() => open(true)}>Rincian</button>
      <button onClick={() => preview(true)}>Pratinjau</button>
      <OnDemand>{isOpen && <Details onClose={() => open(false)} />}</OnDemand>
      <OnDemand onClose={() => preview(false)}>{isShown && <Details />}</OnDemand>
      <Apart>
        <Details onClose={() => {}} />
      </Apart>
    </>
  )
}

test('what was typed outlives a dialog and a part of the frame whose code does not arrive', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  render(<Sheet />)
  await userEvent.type(screen.getByLabelText('Nilai'), '85')
  // "Rincian" comes twice because closing has to clear the caught error, or a dialog could not be
  // opened again.
  for (const name of ['Rincian', 'Pratinjau', 'Rincian']) {
    await userEvent.click(screen.getByRole('button', { name }))
    await userEvent.click(await screen.findByRole('button', { name: 'Tutup' }))
    expect(screen.queryByRole('alertdialog')).toBeNull()
  }
  expect(screen.getByLabelText<HTMLInputElement>('Nilai').value).toBe('85')
})
