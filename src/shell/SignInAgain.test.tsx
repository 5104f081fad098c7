/*
 * Plays through a session that runs out in the middle of a form, against the whole app. The steps
 * build on each other: fill the form, spoil the tokens, submit, sign in again, and look at the
 * form once more.
 */
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { openApp } from '@tests/app'
import { expect, test } from 'vitest'

import { useAuthStore } from '@/core/session'
import { readSessionKey, saveTokens } from '@/core/storage'

test('a session that ends over a half-filled form waits for its owner, and the form for both', async () => {
  const user = userEvent.setup()
  await openApp('/academic/mapel')
  await user.click(await screen.findByRole('button', { name: 'Tambah Mapel' }))
  await user.click(await screen.findByRole('button', { name: /Tambah Manual/ }))
  await user.type(await screen.findByLabelText(/Nama Mata Pelajaran/), 'Ilmu Pelayaran')
  await user.type(screen.getByLabelText(/Kode Mapel/), 'PLY')
  // Replaces the tokens behind the app's back, so that the next request, sent by the button below,
  // meets an ended session.
  saveTokens({ token: 'expired', refreshToken: 'used' })
  await user.click(screen.getByRole('button', { name: 'Buat Mapel Baru' }))

  const again = within(await screen.findByRole('dialog', { name: 'Sesi login Anda telah berakhir' }))
  // While the dialog waits, the access token is gone and the stored session no longer holds the
  // address.
  expect([readSessionKey('access_token'), localStorage.getItem('auth-storage')]).toEqual([
    null,
    expect.not.stringContaining('admin@'),
  ])
  await user.type(again.getByLabelText('Kata Sandi'), 'rahasia{Enter}')
  // The lapse ends only after the sign-in has been answered, so the form is checked after that.
  await waitFor(() => expect(useAuthStore.getState().isLapsed).toBe(false))
  expect(screen.getByLabelText(/Nama Mata Pelajaran/)).toHaveProperty('value', 'Ilmu Pelayaran')
})
