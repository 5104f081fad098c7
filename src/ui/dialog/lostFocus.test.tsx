/*
 * Drives keepFocus with simulated keys and clicks and checks which element has the focus after a
 * rerender. Steps is a small page whose middle element changes on each press, so every kind of
 * replacement comes up in turn. Each test stores the function that keepFocus gives in `stop`, and
 * afterEach calls it so that no listener or observer reaches into the next test. The focus is
 * moved by a MutationObserver after the change, hence the waitFor around those checks.
 */
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { afterEach, expect, test } from 'vitest'

import { keepFocus } from './lostFocus'

/**
 * Every test must assign this before anything in it can fail, since afterEach calls it
 * unconditionally.
 */
let stop: () => void
afterEach(() => {
  stop()
  cleanup()
})

function Steps() {
  const [step, go] = useState(1)
  const next = () => go(step + 1)
  return (
    <main id="isi">
      <section>
        <button type="button">Tutup</button>
        {step === 1 && <button onClick={next}>Ambil foto</button>}
        {step === 2 && (
          <div>
            <button data-undo>Ulangi</button>
            <button onClick={next}>Gunakan</button>
          </div>
        )}
        {step === 3 && <p>Memuat...</p>}
        {step === 4 && <input aria-label="Catatan" />}
        <button onClick={next}>Lanjut</button>
      </section>
    </main>
  )
}

test('the focus goes on to what replaces the pressed button, and a mouse is left alone', async () => {
  stop = keepFocus()
  const user = userEvent.setup()
  render(<Steps />)
  // The first Tab lands on Tutup, the second on Ambil foto.
  await user.tab()
  await user.tab()
  await user.keyboard('{Enter}')
  // The div of step 2 took the place of the button. Ulangi stands first in it but carries
  // `data-undo`, so Gunakan gets the focus.
  await waitFor(() => expect(document.activeElement).toBe(screen.getByText('Gunakan')))
  await user.keyboard('{Enter}')
  // A paragraph holds no control, so it is given tabIndex -1 and takes the focus itself.
  await waitFor(() => expect(document.activeElement).toBe(screen.getByText('Memuat...')))
  cleanup()

  render(<Steps />)
  await user.click(screen.getByText('Ambil foto'))
  // The pointerdown of the click clears what keepFocus remembers, so the focus stays on the body,
  // where it falls when the button goes.
  expect(document.activeElement).toBe(document.body)
})

test('a key that is pressed again while the button is busy does not lose the place', async () => {
  stop = keepFocus()
  const user = userEvent.setup()
  render(<Steps />)
  await user.tab()
  await user.tab()
  const button = screen.getByText('Ambil foto')
  button.blur() // as browsers do when it is disabled
  // This keydown has the body as its target, which keepFocus passes over, so it still remembers
  // the button.
  await user.keyboard('{Enter}')
  // click() sends no pointerdown, so the change still counts as one made by keyboard.
  button.click()
  await waitFor(() => expect(document.activeElement).toBe(screen.getByText('Gunakan')))
})

test('a field that was disabled while it was saved has the focus again', async () => {
  stop = keepFocus()
  const user = userEvent.setup()
  const form = (isSaving: boolean) => (
    <fieldset disabled={isSaving}>
      <input aria-label="Tunai" />
    </fieldset>
  )
  const { rerender } = render(form(false))
  await user.tab()
  await user.keyboard('5000{Enter}')
  const field = screen.getByLabelText('Tunai')
  rerender(form(true))
  field.blur() // as browsers do by themselves
  // Taking `disabled` off the fieldset is the change that brings the focus back. During the
  // rerender before it the field still matched :disabled and was left alone.
  rerender(form(false))
  await waitFor(() => expect(document.activeElement).toBe(field))
})
