/*
 * Mounts the guard around an input for a user with an empty list of capabilities, then has the
 * user read again. The input must survive, and the number of reads must stay small.
 */
import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, requests, signIn } from '@tests/app'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'

import { useAuthStore } from '@/core/session'

import { ProtectedRoute } from './ProtectedRoute'

test('a user who is read again keeps the page; one without any rights is not read for ever', async () => {
  await signIn('guru@sekolah.test')
  const data = { ...useAuthStore.getState().user, capabilities: [] }
  // More answers than the two reads allowed below, so that repeated reading would show in the
  // count.
  for (let i = 0; i < 9; i++) answerOnce('get', '/auth/me', { delay: 20, body: { success: true, data } })
  useAuthStore.setState({ user: data as never })
  render(
    <MemoryRouter>
      <ProtectedRoute>
        <input />
      </ProtectedRoute>
    </MemoryRouter>,
  )
  const field = screen.getByRole('textbox')
  await userEvent.type(field, 'Ketikan')
  await act(() => useAuthStore.getState().loadUser())
  await act(() => new Promise((resolve) => setTimeout(resolve, 300)))
  // `toBe` compares the element itself: a page mounted anew would have another input.
  expect(screen.getByRole('textbox')).toBe(field)
  const reads = requests('get', '/auth/me').length
  expect([reads > 0, reads <= 2]).toEqual([true, true])
})
