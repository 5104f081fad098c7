/*
 * Tests the desk through the address bar, links and buttons, as a user meets it. `openDesk` sets
 * the address, renders a small desk inside the real router, query cache and leave guard, and
 * returns a user to click with. The cases cover which section an address opens, how a choice
 * changes the address, what happens to a section that is closed, and a refresh that fails. The
 * cache is the application's own and is shared by the tests here.
 */
import { QueryClientProvider, useQuery } from '@tanstack/react-query'
import { cleanup, render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useEffect, useState, type ReactNode } from 'react'
import toast from 'react-hot-toast'
import { BrowserRouter, Link } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { ConfirmProvider } from '@/ui/dialog/Confirm'
import { LeaveGuard, useUnsaved } from '@/ui/dialog/Unsaved'

import { DeskFrame } from './DeskFrame'
import { useDesk } from './useDesk'

afterEach(cleanup)

const menu = [
  { id: 'ringkasan', label: 'Ringkasan' },
  { id: 'loker', label: 'Lowongan' },
]

type Props = { sections: Record<string, ReactNode>; inPlace?: boolean }

function Careers({ sections, inPlace }: Props) {
  // `audit` can be opened by its address although the menu does not list it.
  const desk = useDesk({ ecosystem: 'bkk', menu, unlisted: { audit: 'Audit' }, inPlace })
  return <DeskFrame desk={desk} title="BKK" sections={sections} />
}

function openDesk(search: string, props: Props) {
  // The address must be set before rendering, because the router reads it when it mounts.
  history.replaceState(null, '', `/dashboard${search}`)
  render(
    <QueryClientProvider client={cache}>
      <BrowserRouter>
        <ConfirmProvider>
          <LeaveGuard />
          <Link to="/dashboard?tab=hubin">Hubin</Link>
          <Careers {...props} />
        </ConfirmProvider>
      </BrowserRouter>
    </QueryClientProvider>,
  )
  return userEvent.setup()
}

const link = (name: string) => screen.getByRole('link', { name })
/**
 * `gaji` has content but appears neither in the menu nor among the unlisted sections, so having
 * content must not be enough to open it.
 */
const sections = { ringkasan: 'isi ringkasan', loker: 'isi loker', audit: 'isi audit', gaji: 'isi gaji' }

test.each([
  ['loker', 'isi loker'],
  ['audit', 'isi audit'],
  ['gaji', 'isi ringkasan'], // not in this user's menu
  ['constructor', 'isi ringkasan'],
])('subtab=%s shows "%s" alone', (subtab, shown) => {
  // `constructor` is a name that plain objects inherit. A bare lookup by key would find something
  // there, yet the desk has to fall back to its first section.
  openDesk(`?tab=bkk&subtab=${subtab}`, { sections })
  // `getByText` throws when several elements match, so this also proves that no second section is
  // visible.
  expect(screen.getByText(/^isi/).textContent).toBe(shown)
})

// Normally a choice adds one history entry and drops the search term `cari`. In place, the other
// parameters are kept and no entry is pushed, so going back does not step through the sections.
test.each([
  [false, '?tab=bkk&cari=las', '?tab=bkk&subtab=loker', 1],
  [true, '?cari=las', '?cari=las&tab=bkk&subtab=loker', 0],
])('in place: %s, a choice leads from %s to %s', async (inPlace, from, to, steps) => {
  const user = openDesk(from, { sections, inPlace })
  // The spy is set after the desk has opened, so that calls made during the first render are not
  // counted.
  const push = vi.spyOn(history, 'pushState')
  await user.click(link('Lowongan'))
  expect([location.search, push.mock.calls.length]).toEqual([to, steps])
})

test('a section runs only while it is open, and what was typed into it is not lost unasked', async () => {
  // Follows the effect of the section: true while it is mounted and active, false once its cleanup
  // has run.
  let isRunning = false
  function Vacancy() {
    const [text, setText] = useState('')
    useUnsaved(!!text)
    useEffect(() => {
      isRunning = true
      return () => void (isRunning = false)
    }, [])
    return <input value={text} onChange={(event) => setText(event.target.value)} />
  }
  const user = openDesk('?tab=bkk', { sections: { ...sections, loker: <Vacancy /> } })
  // The section was handed over as an element, but its effect must not run before it is opened.
  expect(isRunning).toBe(false)
  await user.click(link('Lowongan'))
  await user.type(screen.getByRole('textbox'), 'Teknisi')
  await user.click(link('Ringkasan'))
  // The effect has been cleaned up and the field is out of reach by role, though what was typed
  // must survive, as the later steps show.
  expect([isRunning, screen.queryByRole('textbox')]).toEqual([false, null])

  // This link leads out of the desk. The warning has to appear even though the section with the
  // unsaved text is closed at that moment.
  await user.click(link('Hubin'))
  await screen.findByRole('alertdialog', { description: 'Perubahan yang belum disimpan akan hilang.' })
  await user.click(screen.getByRole('button', { name: 'Tetap di sini' }))
  await user.click(link('Lowongan'))
  // The text is held in the component's own state, so finding it again shows that closing the
  // section did not discard that state.
  expect(screen.getByRole<HTMLInputElement>('textbox').value).toBe('Teknisi')

  await user.click(link('Ringkasan'))
  // Unmounts the desk while the section with the text is closed. `dispatchEvent` returns false if
  // a listener cancels the event, so true means that no warning about unsaved text is left behind.
  cleanup()
  expect(dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(true)
})

test('a refresh whose read fails is not reported as done', async () => {
  const failed = vi.spyOn(toast, 'error')
  // The first read succeeds and later ones fail, so the data is on screen before the refresh goes
  // wrong.
  const queryFn = vi.fn<() => Promise<string>>().mockResolvedValueOnce('3 lowongan').mockRejectedValue(new Error())
  // Without `retry: false`, the query would try again with pauses and the error would come too
  // late for the wait below.
  const Home = () => useQuery({ queryKey: ['mitra'], queryFn, retry: false }).data
  const user = openDesk('', { sections: { ringkasan: <Home /> } })
  await screen.findByText('3 lowongan')
  await user.click(screen.getByRole('button', { name: 'Segarkan Data' }))
  await waitFor(() => expect(failed).toHaveBeenCalledWith('Gagal memperbarui data'))
})
