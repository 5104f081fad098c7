/*
 * Renders the account sheet alone, with the app's query cache and a router in memory, and checks
 * its news, signing out and the network badge. Each test signs in first, and answerOnce replaces a
 * single reply where a special one is needed.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, signIn } from '@tests/app'
import { MemoryRouter } from 'react-router'
import { expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'

import MobileAccountSheet from './MobileAccountSheet'

const onClose = vi.fn<() => void>()

const show = () =>
  render(
    <QueryClientProvider client={cache}>
      <MemoryRouter>
        <MobileAccountSheet isOpen onClose={onClose} />
      </MemoryRouter>
    </QueryClientProvider>,
  )

test('a teacher reads the news and signs out only after saying so twice', async () => {
  const user = userEvent.setup()
  // This is not valid JSON, so the sheet has to cope with an unreadable list and treat all news as
  // unread.
  localStorage.setItem('notifications_read_ids', 'rusak')
  await signIn('walikelas@sekolah.test')
  // 80 items are sent, but the badge counts 50. Item 7 alone has a path, so pressing it must also
  // close the sheet.
  const recentNotifications = Array.from({ length: 80 }, (_, i) => ({
    id: `n${i}`,
    subject: `Kabar ${i}`,
    path: i === 7 ? '/profile' : undefined,
  }))
  answerOnce('get', '/notifications/my', { body: { success: true, data: { recentNotifications } } })
  const { unmount } = show()
  await screen.findByText(/^Wali Kelas — XI PPLG 1$/)

  await user.click(await screen.findByRole('button', { name: /Notifikasi 50 belum dibaca/ }))
  await user.click(screen.getByRole('button', { name: /^Kabar 7/ }))
  // One item was read: 50 less 1.
  screen.getByRole('button', { name: /Notifikasi 49 belum dibaca/ })
  expect(onClose).toHaveBeenCalled() // its page would open behind the sheet
  await user.click(screen.getByRole('button', { name: 'Tandai semua dibaca' }))
  unmount()
  show()
  // A string name has to match in full, so this proves that no unread count is left after mounting
  // anew.
  screen.getByRole('button', { name: 'Notifikasi' })

  await user.click(screen.getByRole('button', { name: 'Keluar' }))
  expect(useAuthStore.getState().isAuthenticated).toBe(true)
  // The first press only brings up the question, whose button has the same name and comes last in
  // the document.
  await user.click(screen.getAllByRole('button', { name: 'Keluar' }).at(-1)!)
  await waitFor(() => expect(useAuthStore.getState().isAuthenticated).toBe(false))
})

test('news that cannot be read are not "no news"', async () => {
  const user = userEvent.setup()
  await signIn('walikelas@sekolah.test')
  // The reply has a message but no data, which must show as an error and not as an empty list.
  answerOnce('get', '/notifications/my', { body: { message: 'Sibuk' } })
  show()
  await user.click(screen.getByRole('button', { name: 'Notifikasi' }))
  expect((await screen.findByRole('alert')).textContent).toContain('Gagal memuat notifikasi')
  await user.click(screen.getByRole('button', { name: 'Coba lagi' }))
  // The special reply is used up by now, so the second attempt brings the list.
  await screen.findByRole('button', { name: 'Tandai semua dibaca' })
})

test('a phone tells here how it reaches the school', async () => {
  await signIn('siswa@sekolah.test')
  show()
  // The full description is the accessible name, while the visible text begins with the short
  // form.
  const network = await screen.findByRole('img', { name: /^Jaringan Lokal/ })
  expect(network.textContent).toMatch(/^Lokal/)
})
