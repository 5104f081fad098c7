/*
 * Drives the guard over unsaved work by links, "back" and beforeunload, and checks whether the
 * question comes and where the user ends up. ConfirmProvider stands around whatever asks, and
 * LeaveGuard inside both it and the router, because it uses both. The guard keeps its counts at
 * module level and the history belongs to the window, so a page left mounted by one test would
 * still count in the next.
 */
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { BrowserRouter, Link, Route, Routes } from 'react-router'
import { afterEach, beforeEach, expect, test } from 'vitest'

import { ConfirmProvider, useConfirm } from './Confirm'
import { Modal } from './Modal'
import { LeaveGuard, useUnsaved, useUnsavedText } from './Unsaved'
import { useDiscardGuard } from './useDiscardGuard'

beforeEach(cleanup) // another file's pages share the window's history
afterEach(cleanup)

/**
 * Counts as unsaved for as long as it is mounted; leaving its page unmounts it and takes it out of
 * the count.
 */
function Grid() {
  useUnsaved(true)
  return <Link to="/lain">Lain</Link>
}

function Row() {
  const confirm = useConfirm()
  return <button onClick={() => void confirm({ title: 'Hapus baris?' })}>Hapus</button>
}

/** No form watches over its field. */
const Note = () => (
  <Modal title="Catatan" onClose={() => {}}>
    <input aria-label="Isi" defaultValue="Lama" />
    <Link to="/lain">Lain</Link>
  </Modal>
)

test('what is typed into any dialog is left behind only after a question', async () => {
  const user = userEvent.setup()
  // The router takes its first page from the window's address, so this has to come before the
  // render.
  history.replaceState(null, '', '/catatan')
  render(
    <BrowserRouter>
      <ConfirmProvider>
        <LeaveGuard />
        <Routes>
          <Route path="/catatan" element={<Note />} />
          <Route path="/lain" element="Halaman lain" />
        </Routes>
      </ConfirmProvider>
    </BrowserRouter>,
  )
  // Before the first key the guard notes 'Lama'. The field then holds 'Lama baru', which differs,
  // so the link brings the question.
  await user.type(screen.getByLabelText('Isi'), ' baru')
  await user.click(screen.getByText('Lain'))
  await user.click(await screen.findByText('Tetap di sini'))
  // Five backspaces remove ' baru' again. The field equals what was noted, so the next link goes
  // through without a question.
  await user.type(screen.getByLabelText('Isi'), '{Backspace>5}')
  await user.click(screen.getByText('Lain'))
  expect(await screen.findByText('Halaman lain')).toBeDefined()
})

test('the question whether to lose work goes once that has been saved', async () => {
  function Form({ isUnsaved }: { isUnsaved: boolean }) {
    const guard = useDiscardGuard(isUnsaved)
    return <button onClick={() => guard(() => {})}>Tutup</button>
  }
  const { rerender } = render(<Form isUnsaved />, { wrapper: ConfirmProvider })
  await userEvent.click(screen.getByText('Tutup'))
  await screen.findByText('Buang isian?')
  rerender(<Form isUnsaved={false} />)
  // Nobody has answered, so only the change to saved can close the question. That does not happen
  // at once, hence the wait.
  await waitFor(() => expect(screen.queryByText('Buang isian?')).toBeNull())
})

test('an editor that holds its own text is asked before the page is left', () => {
  // Changing it renders nothing: the guard can learn of the text only by calling the editor's
  // function when the event comes.
  let text = ''
  function Editor() {
    useUnsavedText(() => text !== '')
    return <LeaveGuard />
  }
  // dispatchEvent returns false once a listener has prevented the event, so a held page gives
  // true. Without cancelable, preventDefault would do nothing and no page would seem held.
  const isHeld = () => !dispatchEvent(new Event('beforeunload', { cancelable: true }))
  const { unmount } = render(
    <BrowserRouter>
      <ConfirmProvider>
        <Editor />
      </ConfirmProvider>
    </BrowserRouter>,
  )
  expect(isHeld()).toBe(false)
  text = 'Modul ajar'
  expect(isHeld()).toBe(true)
  // The text is still there, so the last check holds only if unmounting has taken the editor out.
  unmount()
  expect(isHeld()).toBe(false)
})

test('unsaved changes are left behind only after a question, by a link as by "back"', async () => {
  const user = userEvent.setup()
  history.replaceState(null, '', '/awal')
  render(
    <BrowserRouter>
      <ConfirmProvider>
        <LeaveGuard />
        <Routes>
          <Route
            path="/awal"
            element={
              <>
                <Link to="/isi">Isi</Link> <Link to="/baris">Baris</Link>
              </>
            }
          />
          <Route path="/isi" element={<Grid />} />
          <Route path="/baris" element={<Row />} />
          <Route path="/lain" element="Halaman lain" />
        </Routes>
      </ConfirmProvider>
    </BrowserRouter>,
  )
  // A page's own question goes with it.
  await user.click(screen.getByText('Baris'))
  await user.click(screen.getByText('Hapus'))
  await screen.findByText('Hapus baris?')
  // Nothing is unsaved on this page, so "back" is let through, and the new path makes LeaveGuard
  // dismiss the question.
  history.back()
  await waitFor(() => expect(screen.queryByText('Hapus baris?')).toBeNull())

  await user.click(await screen.findByText('Isi'))
  await user.click(screen.getByText('Lain'))
  await user.click(await screen.findByText('Tetap di sini'))
  // The old question has to be gone first, or the next search could find its button instead of a
  // new one.
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull())
  expect(location.pathname).toBe('/isi')

  // The browser is already at /awal when the guard hears of it. It is sent one step forward again,
  // and stays there because the user declines.
  history.back()
  await user.click(await screen.findByText('Tetap di sini'))
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull())
  expect(location.pathname).toBe('/isi')
  // The address alone would not tell whether the router still shows the page.
  screen.getByText('Lain')

  // This time the user agrees, so the guard repeats the step back and the links of /awal appear.
  history.back()
  await user.click(await screen.findByText('Buang perubahan'))
  await user.click(await screen.findByText('Isi'))
  await user.click(screen.getByText('Lain'))
  await user.click(await screen.findByText('Buang perubahan'))
  await screen.findByText('Halaman lain')
})

// Both go from subtab a to b. For ringkasan the guard compares 'ringkasan a' with 'ringkasan b',
// two pages, and asks; for kurikulum it compares the tab alone, finds the same page and lets the
// link through.
test.each([
  ['ringkasan', 'a'], // the teacher's home shows one section at a time
  ['kurikulum', 'b'],
])('in %s, who goes to another section with unsaved work is at %s', async (tab, place) => {
  const user = userEvent.setup()
  history.replaceState(null, '', `/dashboard?tab=${tab}&subtab=a`)
  function Section() {
    useUnsaved(true)
    return <Link to={`/dashboard?tab=${tab}&subtab=b`}>Lain</Link>
  }
  render(
    <BrowserRouter>
      <ConfirmProvider>
        <LeaveGuard />
        <Section />
      </ConfirmProvider>
    </BrowserRouter>,
  )
  await user.click(screen.getByText('Lain'))
  // In kurikulum nobody answers, so a question that came there would keep the address at a and
  // fail the test.
  if (place === 'a') await user.click(await screen.findByText('Tetap di sini'))
  expect(new URLSearchParams(location.search).get('subtab')).toBe(place)
})
