/*
 * Checks who is shown a toast for a support message and when it is held back. Messages arrive in
 * two ways: posted through the API as another person, or handed directly to the page's socket,
 * which makes repeats and chosen ids possible. The first test takes the side of a school, the
 * second that of support staff.
 */
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { openApp, withLiveEvents } from '@tests/app'
import { beforeEach, expect, test, vi } from 'vitest'

import { authApiModule } from '@/core/authApi'
import { apiRequest } from '@/core/request'
import { SocketService } from '@/core/socket'

/** Somebody else writes in the school's ticket. */
async function write(who: string, message: string) {
  // The token travels with the post itself, so the message counts as this person's and not as that
  // of whoever has the app open.
  const { token } = (await authApiModule.login(who, 'rahasia')).data
  const params = { tenant_id: 'cakrawala' }
  await apiRequest('post', '/support/tickets/tiket-1/messages', { token, params, data: { message } })
}
/** The server's own words, once more. */
const hear = (news: object) => SocketService.getSocket()!['onevent']({ data: ['support:message', news] })
/**
 * A message written before the socket is connected could be missed by the page, so both tests wait
 * for this first.
 */
const connected = () => waitFor(() => expect(SocketService.isConnected()).toBe(true))

beforeEach(withLiveEvents)

test('a school hears what support answers, once, and opens the talk from there', async () => {
  const user = userEvent.setup()
  await openApp('/academic/kelas')
  await connected()
  await write('guru@sekolah.test', 'Kami menunggu.') // its own people's questions are no news
  await write('support@kelvora.test', 'Mesin pengganti dikirim besok.')
  // By text: a look for a role may take as long as the news stand there.
  const toast = await screen.findByText('"Mesin pengganti dikirim besok."')
  expect(toast.closest('button')!.textContent).toMatch(/^💬BALASAN CS MASUK/)
  expect(screen.queryByText(/Kami menunggu/)).toBeNull()

  const opened = vi.fn<(detail: unknown) => void>()
  // The listener has to stand before the click, because the toast dispatches its event during the
  // click.
  addEventListener('open-floating-messenger', (event) => opened((event as CustomEvent).detail), { once: true })
  await user.click(toast)
  expect(opened).toHaveBeenCalledWith({ ticketId: 'tiket-1' })

  const news = { ticket_id: 'tiket-1', sender_type: 'SUPPORT', message: 'Sudah tiba?' }
  const count = () => screen.queryAllByText('"Sudah tiba?"').length
  hear(news) // without an id
  Object.assign(globalThis, { __ACTIVE_FLOATING_TICKET_ID__: 'tiket-1' })
  // The ticket counts as being on view, so this id is remembered but brings no toast.
  hear({ ...news, id: 'dibaca' })
  Object.assign(globalThis, { __ACTIVE_FLOATING_TICKET_ID__: '' })
  hear({ ...news, id: 'baru' })
  hear({ ...news, id: 'baru' })
  // Of the four messages only the first 'baru' shows: one had no id, one belonged to the open
  // ticket and one was a repeat.
  await waitFor(() => expect(count()).toBe(1))
  screen.getByText('"Sudah tiba?"').click()
  // The old toast must be gone first, or the last count of 1 would prove nothing.
  await waitFor(() => expect(count()).toBe(0))
  // Ids are remembered before the sender is looked at, so these hundred customer messages stay
  // silent for a school and still push 'baru' out of the memory of 100.
  for (let i = 0; i < 100; i++) hear({ id: `lain-${i}`, sender_type: 'CUSTOMER' })
  hear({ ...news, id: 'baru' }) // long ago by now
  await waitFor(() => expect(count()).toBe(1))
})

test('support staff hear what schools ask', async () => {
  await openApp('/profile', 'support@kelvora.test')
  await connected()
  await write('guru@sekolah.test', 'Mesin mati lagi.')
  const toast = await screen.findByText('CHAT ADUAN MASUK')
  expect(toast.parentElement!.textContent).toContain('"Mesin mati lagi."')
})
