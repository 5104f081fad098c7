/*
 * Checks how the dialogs behave towards the page around them: which one Escape reaches, what
 * counts as a press on the backdrop, where events stop and where the focus goes. Dialogs are
 * opened and closed by rendering again with other props, as the close handlers here are mocks or
 * do nothing. Some presses are fired as single events where a test needs a sequence that a normal
 * click would not give.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ReactNode } from 'react'
import { afterEach, expect, test, vi } from 'vitest'

import { BasicModal } from './BasicModal'
import { Modal } from './Modal'

afterEach(cleanup)

/**
 * Climbs from a text in the dialog to the nearest ancestor with the presentation role, which takes
 * the presses outside the panel.
 */
const backdrop = (text: string) => screen.getByText(text).closest<HTMLElement>('[role=presentation]')!

test('one Escape closes only the highest dialog, and the page scrolls again after the last one', async () => {
  const user = userEvent.setup()
  const close = vi.fn<(name: string) => void>()
  // The preview stands first in the markup but has z-index 120, so picking the last one rendered
  // would close the wrong dialog.
  const dialogs = (isPreviewOpen: boolean, isFormOpen = true) => (
    <>
      <Modal isOpen={isPreviewOpen} zIndex={120} onClose={() => close('preview')}>
        Pratinjau
      </Modal>
      <Modal isOpen={isFormOpen} onClose={() => close('form')}>
        Formulir
      </Modal>
    </>
  )
  const { rerender } = render(dialogs(true))
  await user.keyboard('{Escape}')
  expect(close.mock.calls).toEqual([['preview']])
  rerender(dialogs(false))
  // The form is still open, so the page must stay locked after the preview has gone.
  expect(document.body.style.overflow).toBe('hidden')
  await user.keyboard('{Escape}')
  expect(close).toHaveBeenLastCalledWith('form')
  rerender(dialogs(false, false))
  expect(document.body.style.overflow).toBe('')
})

test('a dialog closes when the backdrop is pressed, not when selected text or a double click ends there', async () => {
  const user = userEvent.setup()
  const close = vi.fn<() => void>()
  const { rerender } = render(<Modal onClose={close}>Isi</Modal>)
  // A press in the panel that is released outside is a click on what contains both.
  fireEvent.pointerDown(screen.getByText('Isi'))
  // The press began in the panel, so this click on the backdrop must not close the dialog.
  fireEvent.click(backdrop('Isi'))
  fireEvent.pointerDown(backdrop('Isi'))
  // `detail` is the click count; 2 marks the second click of a double click.
  fireEvent.click(backdrop('Isi'), { detail: 2 })
  expect(close).not.toHaveBeenCalled()
  await user.click(backdrop('Isi'))
  expect(close).toHaveBeenCalledOnce()

  rerender(
    <Modal disableClose onClose={close}>
      Isi
    </Modal>,
  )
  await user.click(backdrop('Isi'))
  await user.keyboard('{Escape}')
  expect(screen.queryByLabelText('Tutup dialog')).toBeNull()
  // Still the one call from before: with `disableClose`, neither the backdrop nor Escape added
  // another.
  expect(close).toHaveBeenCalledOnce()
})

test('what happens in a dialog stays there: a submit, and the focus until it closes', async () => {
  const user = userEvent.setup()
  const outside = vi.fn<() => void>()
  // React passes events up the component tree, even out of a portal, so the inner submit could
  // reach the outer form if the dialog did not stop it.
  const view = (isOpen: boolean) => (
    <form onSubmit={outside}>
      <button type="button">Buka</button>
      <Modal isOpen={isOpen} title="Guru" onClose={() => {}}>
        <form onSubmit={(event) => event.preventDefault()}>
          <input aria-label="Nama" />
          <button>Simpan</button>
        </form>
      </Modal>
    </form>
  )
  const { rerender } = render(view(false))
  screen.getByText('Buka').focus()
  rerender(view(true))
  expect(document.activeElement).toBe(screen.getByLabelText('Nama'))
  await user.click(screen.getByText('Simpan'))
  expect(outside).not.toHaveBeenCalled()
  // Tab from the last button must wrap to the dialog's first control and not reach the page
  // behind.
  await user.tab()
  expect(document.activeElement).toBe(screen.getByLabelText('Tutup dialog'))
  rerender(view(false))
  expect(document.activeElement).toBe(screen.getByText('Buka'))
})

test('an opener that the dialog has disabled hands the focus to what stands beside it', () => {
  const page = (isOpen: boolean, isPaid = false) => (
    <>
      <button disabled={isPaid}>Bayar</button>
      <button>Antrean</button>
      <Modal isOpen={isOpen} onClose={() => {}}>
        <input aria-label="Tunai" />
      </Modal>
    </>
  )
  const { rerender } = render(page(false))
  screen.getByText('Bayar').focus()
  rerender(page(true))
  expect(document.activeElement).toBe(screen.getByLabelText('Tunai'))
  // The dialog closes and its opener becomes disabled in the same render. A disabled button cannot
  // take the focus, so the next button gets it.
  rerender(page(false, true))
  expect(document.activeElement).toBe(screen.getByText('Antrean'))
})

test('a form that is still loading is entered once it is there, and only once', () => {
  const view = (child?: ReactNode) => (
    <Modal title="Guru" onClose={() => {}}>
      {child}
    </Modal>
  )
  const { rerender } = render(view())
  const dialog = screen.getByRole('dialog')
  // With no field to enter yet, the focus rests on the dialog itself.
  expect(document.activeElement).toBe(dialog)
  rerender(view(<input />))
  expect(document.activeElement).toBe(screen.getByRole('textbox'))
  dialog.focus() // as after a press beside the fields
  // The field is there already, so this render must not pull the focus back into it.
  rerender(view(<input />))
  expect(document.activeElement).toBe(dialog)
})

test('the store dialog ignores Escape', async () => {
  const user = userEvent.setup()
  const close = vi.fn<() => void>()
  render(
    <BasicModal title="Stok" onClose={close}>
      Isi
    </BasicModal>,
  )
  await user.keyboard('{Escape}')
  expect(close).not.toHaveBeenCalled()
  // The backdrop still closes this dialog, so only Escape is ignored.
  await user.click(backdrop('Isi'))
  expect(close).toHaveBeenCalledOnce()
})
