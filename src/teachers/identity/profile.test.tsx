/*
 * Runs the profile hooks against the test server with the shared cache, to see what is shown from
 * the session, what is requested and what a write refreshes.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { renderHook, waitFor } from '@testing-library/react'
import { requests, signIn } from '@tests/app'
import type { ReactNode } from 'react'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'

import { useMyGuruProfile } from './queries'
import { useUpdateMyGuruProfile } from './writes'

const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={cache}>{children}</QueryClientProvider>
)

test('a change of the own record is seen at once', async () => {
  await signIn('walikelas@sekolah.test')
  const { result } = renderHook(() => ({ me: useMyGuruProfile(), update: useUpdateMyGuruProfile() }), { wrapper })
  // Read straight after the first render, without waiting: the session alone must already tell
  // this.
  expect(result.current.me.identity.isWaliKelas).toBe(true)
  await result.current.update.mutateAsync({ no_hp: '0812000' })
  await waitFor(() => expect(result.current.me.identity.noHp).toBe('0812000'))
})

// A student who is not also recorded as a teacher leaves the query disabled, hence no request. The
// name still comes from the session.
test.each([
  ['admin@sekolah.test', 1],
  ['siswa@sekolah.test', 0],
])('%s asks %d times for a teacher of that name', async (email, asked) => {
  await signIn(email)
  const { result } = renderHook(() => useMyGuruProfile(), { wrapper })
  await waitFor(() => expect(result.current.isLoading).toBe(false))
  expect(requests('get', '/academic/guru/me')).toHaveLength(asked)
  expect(result.current.identity.nama).not.toBe('')
})
