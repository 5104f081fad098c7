/*
 * Tests the list of connected people with a second live connection, and the functions that keep
 * its summary without any page. The first test renders just the menu inside the query cache and
 * the socket provider, then lets a teacher connect and leave. The table after it applies one
 * change at a time to the same cleaned summary and compares the total and the role counts.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { signIn } from '@tests/app'
import { io } from 'socket.io-client'
import { afterEach, expect, test } from 'vitest'

import { authApiModule } from '@/core/authApi'
import { cache } from '@/core/cache'

import { cleanSummary, withCount, withoutUser, withUser, type ActiveUsers } from './presence'
import { SocketProvider } from './SocketProvider'
import TopbarUserMenu from './TopbarUserMenu'

const closing: (() => void)[] = []
// Taking the closers out with splice empties the list, so each one runs once, even after a test
// that failed halfway.
afterEach(() => closing.splice(0).forEach((close) => close()))

test('people come and go while the list is open', async () => {
  const user = userEvent.setup()
  await signIn()
  render(
    <QueryClientProvider client={cache}>
      <SocketProvider>
        <TopbarUserMenu />
      </SocketProvider>
    </QueryClientProvider>,
  )
  await user.click(await screen.findByRole('button', { name: '1 Aktif' }))
  await screen.findByText('Anda')

  const { token, user: guru } = (await authApiModule.login('guru@sekolah.test', 'rahasia')).data
  // With forceNew this socket does not share the page's connection, so disconnecting it takes away
  // the teacher alone.
  const socket = io({ auth: { token }, transports: ['websocket'], forceNew: true })
  closing.push(() => socket.disconnect())
  await screen.findByText(guru.full_name!)
  screen.getByText('2 user terhubung', { exact: false })
  screen.getByText('GURU: 1')
  await user.type(screen.getByRole('searchbox'), 'siswa')
  screen.getByText('Tidak ada user yang cocok')
  // With the search still in place the teacher's row would be absent anyway, and the check after
  // disconnecting would prove nothing.
  await user.clear(screen.getByRole('searchbox'))
  socket.disconnect()
  await waitFor(() => expect(screen.queryByText(guru.full_name!)).toBeNull())
  expect(screen.queryByText('GURU: 1')).toBeNull()
})

/**
 * Trimmed and upper-cased, 'guru' and 'GURU ' are one code, which gives 3 + 2 = 5. The count under
 * null goes to ADMIN, as does user b, who has no role. No total is given, so the two listed users
 * make it 2.
 */
const listed = cleanSummary({
  users: [{ id: 'a', role: 'guru ' }, { id: 'b' }],
  roleCounts: { guru: 3, 'GURU ': 2, null: 1 },
})

// Each change is a function, so it runs inside its own test and a failure there is reported under
// that name.
test.each<[string, () => ActiveUsers, Pick<ActiveUsers, 'total' | 'roles'>]>([
  ['codes that mean the same are counted together', () => listed, { total: 2, roles: { GURU: 5, ADMIN: 1 } }],
  [
    'a second tab changes no count',
    () => withUser(listed, { userId: 'a', role: 'GURU', tabsCount: 2 }),
    { total: 2, roles: listed.roles },
  ],
  ['a role is known from the list', () => withoutUser(listed, { userId: 'b' }), { total: 1, roles: { GURU: 5 } }],
  ['the announced total holds', () => withCount(listed, { count: 7 }), { total: 7, roles: listed.roles }],
  ['no number, no change', () => withCount(listed, { count: '7' }), { total: 2, roles: listed.roles }],
])('%s', (_, change, expected) => {
  const { total, roles } = change()
  expect({ total, roles }).toEqual(expected)
})
