/*
 * Checks the navigation as users meet it: the menu beside a module, the command palette, the dock
 * and its menus on phones, the bars of workspaces, and TV mode. Most tests open the whole app at
 * an address as a given user and go by roles and names on screen; the others render one component
 * or hook inside at(), which supplies the router and the query cache. Stores and localStorage
 * outlive a test, so afterEach resets those touched here. Tests about phones set innerWidth before
 * rendering, because assigning it fires no resize event.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { act, cleanup, fireEvent, render, renderHook, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, openApp, requests, signIn } from '@tests/app'
import type { ReactNode } from 'react'
import { MemoryRouter, useNavigate } from 'react-router'
import { afterEach, expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { useTvMode } from '@/ui/frame/pageState'

import RoleDashboardSidebar from './RoleDashboardSidebar'
import { useMobileSidebarStore, useOnLeaving, useTopbars } from './state'
import TvModeToggle from './TvModeToggle'
import UniversalEcosystemTopbar from './UniversalEcosystemTopbar'

// cleanup unmounts first, so the resets that follow reach no component that is still mounted.
afterEach(() => {
  cleanup()
  innerWidth = 1024
  useMobileSidebarStore.setState({ isOpen: false, activeScope: '' })
  useTvMode.getState().setTvMode(false)
  localStorage.removeItem('kelvora_sidebar_collapsed')
})

// Follows one visit from a failed menu request through folding, navigation and TV mode, so each
// step needs the state left by the one before.
test('a module’s pages stand beside it, wide or as a rail, also after the next visit', async () => {
  await openApp('/dashboard')
  await screen.findByTitle('Profil & Pengaturan Akun')
  // Only the next request for the menu fails, which lets the retry further down succeed.
  answerOnce('get', '/menus/sidebar', { status: 400 })
  // pushState changes the address without telling the router; the popstate event makes it read the
  // new one, with no reload.
  history.pushState(null, '', '/academic/lain')
  fireEvent.popState(window)
  const menu = await screen.findByRole('navigation', { name: 'Menu Akademik' })
  // A menu that could not be read is not an empty one.
  await userEvent.click(await within(menu).findByRole('button', { name: 'Coba lagi' }))
  await within(menu).findByText('Kelas')
  await userEvent.click(screen.getByRole('button', { name: 'Ciutkan Sidebar' }))
  expect(localStorage.getItem('kelvora_sidebar_collapsed')).toBe('true')
  await userEvent.click(within(menu).getByRole('link', { name: 'Kelas' }))
  // After folding, the link has no visible text, so it is found by its aria-label, and its current
  // mark shows that the page changed.
  await within(menu).findByRole('link', { name: 'Kelas', current: 'page' })
  await screen.findByRole('heading', { level: 1, name: 'Manajemen Kelas' })

  act(() => useTvMode.getState().setTvMode(true))
  // The queries return null for what is absent, where the getBy ones would throw.
  expect(screen.queryByRole('navigation', { name: 'Menu Akademik' })).toBeNull()
  expect(screen.queryByRole('banner')).toBeNull()
  // Only the page that began it can end it.
  act(() => history.back())
  // Going back changes the pathname, and with that MainLayout's effect turns TV mode off, so the
  // bar returns.
  await screen.findByRole('banner')
})

// The link home is drawn outside the list of entries, so it does not depend on what the menu
// holds.
test('whoever finds no pages in a module’s menu still finds the way home', async () => {
  await openApp('/rapor', 'siswa@sekolah.test')
  const menu = await screen.findByRole('navigation', { name: 'Menu Rapor' })
  await userEvent.click(within(menu).getByRole('link', { name: 'Beranda Portal' }))
  await waitFor(() => expect(location.pathname).toBe('/dashboard'))
})

test('pages are found by keyboard', async () => {
  await openApp('/dashboard')
  await screen.findByTitle('Profil & Pengaturan Akun')
  await userEvent.keyboard('{Control>}k{/Control}')
  const search = await screen.findByRole('combobox', { name: 'Cari menu' })
  // Before anything is typed there are already five suggestions.
  expect(screen.getAllByRole('option')).toHaveLength(5)
  await userEvent.type(search, 'zzz{Enter}')
  // Enter with no match leaves the palette open, so the note is still there to be read.
  screen.getByText('Tidak ada hasil ditemukan.')
  await userEvent.clear(search)
  // The upper-case word shows that case does not matter in the search, and the arrows that Enter
  // takes the marked option.
  await userEvent.type(search, 'AKADEMIK{ArrowUp}{ArrowUp}{Enter}')
  await waitFor(() => expect(location.pathname).toBe('/academic/kelas'))
})

test('on phones the dock opens the menu of whoever is signed in', async () => {
  innerWidth = 360
  await openApp('/dashboard?tab=binaan', 'walikelas@sekolah.test')
  const dock = await screen.findByRole('navigation', { name: 'Navigasi Bawah Seluler' })
  within(dock).getByRole('button', { current: 'page', name: 'Beranda Rombel Binaan' })
  await screen.findByText('Presensi Hari Ini') // the desk takes the menu over from the dock when it has come
  // The name is matched by its beginning only, so further text after it does no harm.
  await userEvent.click(within(dock).getByRole('button', { name: /^Menu Walas/ }))
  const menu = await screen.findByRole('dialog')
  await userEvent.click(within(menu).getByRole('button', { name: /^Deteksi/ }))
  await waitFor(() => expect(location.search).toBe('?tab=binaan&subtab=deteksi'))
  // Choosing an entry must both change the address and close the dialog, and both happen after the
  // click has returned, hence waitFor.
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())

  await userEvent.click(within(dock).getByRole('button', { name: /^Menu Walas/ }))
  await userEvent.click(await screen.findByRole('button', { name: /Keluar dari Akun/ }))
  await userEvent.click(await screen.findByRole('button', { name: 'Ya, Keluar' }))
  await screen.findByText('Berhasil keluar dari akun!')
  expect(location.pathname).toBe('/login')
})

// MenuDrawer asks for a user's examinees through a hook that runs on each of its renders. A
// cooperative member must cause no such request when it opens.
test('opening the menu asks for examinees only as somebody who may examine', async () => {
  innerWidth = 360
  await openApp('/cooperative/dashboard', 'anggota@sekolah.test')
  await screen.findByText('Riwayat Belanja Saya') // the portal takes the menu over from the dock when it has come
  screen.getByRole('button', { name: 'Ringkasan Anggota', current: 'page' })
  await userEvent.click(screen.getByRole('button', { name: /^Menu Anggota/ }))
  await userEvent.click(await screen.findByRole('button', { name: /^Pengumuman/ }))
  // Waiting for the announcement gives the menu time to send what it would send before the
  // requests are counted.
  await screen.findByText('Jam layanan loket')
  expect(requests().filter(({ path }) => path.startsWith('/hubin/'))).toEqual([])
})

/**
 * Uses the app's own query cache and a router in memory, so the address of the test window stays
 * as it is.
 */
const at = (address: string, children: ReactNode) => (
  <QueryClientProvider client={cache}>
    <MemoryRouter initialEntries={[address]}>{children}</MemoryRouter>
  </QueryClientProvider>
)

/**
 * The same function serves onSelectTab and onClose. A test that finds it uncalled thus knows that
 * nothing was chosen and that the menu did not close either. The id is optional because closing
 * passes none.
 */
const careers = (choose: (id?: string) => void) => {
  const tabs = [
    { id: 'loker', label: 'Lowongan', disabled: true },
    { id: 'lain', label: 'Lain', category: 'asing' },
    { id: 'mitra', label: 'Mitra' },
    { id: 'mitra-lama', label: 'Mitra Lama', shortLabel: 'Mitra' },
  ]
  return <RoleDashboardSidebar isOpen title="BKK" roleBadge="bkk" tabs={tabs} onSelectTab={choose} onClose={choose} />
}

// An empty scope leaves the decision to the address: the careers menu opens for tab=bkk and
// /hubin/mitra, but not for tab=hubin. The last row asks for another scope by name, which
// overrules an address that would match.
test.each([
  ['/dashboard?tab=bkk', '', 1],
  ['/dashboard?tab=hubin', '', 0],
  ['/hubin/mitra', '', 1],
  ['/hubin/mitra', 'kurikulum', 0],
])(
  'on %s, when the menu %j was asked for, that of the careers office opens %i times',
  (address, activeScope, times) => {
    innerWidth = 360
    useMobileSidebarStore.setState({ isOpen: true, activeScope })
    render(
      at(
        address,
        careers(() => {}),
      ),
    )
    // queryAllByRole gives an empty list when nothing is found, so one assertion covers both 0 and
    // 1.
    expect(screen.queryAllByRole('dialog')).toHaveLength(times)
  },
)

test('a menu stays open while the dashboard finds out which tab comes first', async () => {
  const close = vi.fn<() => void>()
  // The comma runs both hooks and returns only the second, so result.current is the navigate
  // function.
  const { result } = renderHook(() => (useOnLeaving(close), useNavigate()), {
    wrapper: ({ children }) => at('/dashboard', children),
  })
  // Adding the first tab by replacing the address is no departure, so the menu must stay.
  await act(() => result.current('/dashboard?tab=ringkasan', { replace: true }))
  expect(close).not.toHaveBeenCalled()
  // Moving from ringkasan to jadwal is one, and must close it exactly once.
  await act(() => result.current('/dashboard?tab=jadwal'))
  expect(close).toHaveBeenCalledTimes(1)
})

test('a menu’s entries can be told apart, and chosen unless they are disabled', async () => {
  innerWidth = 360
  const choose = vi.fn<(id?: string) => void>()
  render(at('/dashboard?tab=bkk', careers(choose)))
  await userEvent.click(screen.getByRole('button', { name: 'Lowongan' }))
  expect(choose).not.toHaveBeenCalled()
  await userEvent.click(screen.getByRole('button', { name: 'Lain' }))
  expect(choose).toHaveBeenCalledWith('lain')
  // The second entry has the short label 'Mitra', the same as its neighbour's label, so the full
  // label has to be shown.
  expect(screen.getAllByRole('button', { name: /^Mitra/ }).map(({ textContent }) => textContent)).toEqual([
    'Mitra',
    'Mitra Lama',
  ])
})

// Signs in without opening the app, since only the bar itself is rendered.
test('a workspace’s own bar stands in for the frame’s, and leads back', async () => {
  await signIn('admin@sekolah.test')
  const goBack = vi.fn<() => void>()
  const bar = <UniversalEcosystemTopbar ecosystem="portal" title="Beranda" backTo="/lain" onBack={goBack} />
  const { unmount } = render(at('/dashboard', bar))
  // A mounted bar counts itself in the store and takes itself out again on unmounting; a count
  // left behind would outlast the page.
  expect(useTopbars.getState().count).toBe(1)
  screen.getByText('Ruang Pendidik')
  screen.getByRole('button', { name: 'Pilih Dashboard Divisi' })
  await userEvent.click(screen.getByRole('button', { name: 'Kembali' }))
  // With both backTo and onBack given, the handler is called.
  expect(goBack).toHaveBeenCalledOnce()
  unmount()
  expect(useTopbars.getState().count).toBe(0)
})

test('TV mode also works where the browser refuses full screen, and ends with it', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  Object.assign(document.documentElement, { requestFullscreen: () => Promise.reject(new Error('no')) })
  render(<TvModeToggle />)
  await userEvent.click(screen.getByRole('button', { name: 'Toggle Kiosk TV Mode' }))
  expect(useTvMode.getState().isTvMode).toBe(true)
  // The event comes while no element is in full screen, which reads as having left it.
  fireEvent(document, new Event('fullscreenchange'))
  expect(useTvMode.getState().isTvMode).toBe(false)
  Reflect.deleteProperty(document.documentElement, 'requestFullscreen')
})

// An empty menu that was read successfully shows its own note, unlike the failed one in the first
// test.
test('teachers find only what is open to them beside the settings', async () => {
  await openApp('/settings', 'guru@sekolah.test')
  const menu = await screen.findByRole('navigation', { name: 'Menu Pengaturan' })
  expect(await within(menu).findByText('Tidak ada menu yang terdaftar di aplikasi ini.')).toBeTruthy()
})

test('the platform’s support is offered no page that refuses it', async () => {
  innerWidth = 360
  await openApp('/tenants', 'support@kelvora.test')
  await userEvent.click(await screen.findByRole('button', { name: 'Menu Platform' }))
  // An entry that support may see is awaited first; otherwise the absences below would hold merely
  // because the menu had not loaded.
  await within(await screen.findByRole('dialog')).findByText('Cadangan Sistem')
  expect(screen.queryByText('Kelola Menu')).toBeNull()
  expect(screen.queryByLabelText('Hak Akses & Role')).toBeNull()
})
