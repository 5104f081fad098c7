import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { signIn } from '@tests/app'
import { expect, test, vi } from 'vitest'

import { App } from '@/App'
import { useAuthStore } from '@/core/session'

import { readExamCard } from './examCard'

async function openSignedOut(address: string) {
  await signIn()
  useAuthStore.getState().logout()
  history.replaceState(null, '', address)
  render(<App />)
}

test('whoever comes without a session signs in, and then sees the page they wanted', async () => {
  const user = userEvent.setup()
  await openSignedOut('/academic/kelas')
  await user.click(await screen.findByRole('button', { name: 'Masuk' }))
  await screen.findByText('Kata sandi wajib diisi')
  await user.type(screen.getByLabelText('Email atau NISN/NIP'), 'guru@sekolah.test')
  await user.type(screen.getByLabelText('Kata Sandi'), 'salah{Enter}')
  await screen.findByRole('alert')
  expect(screen.getByLabelText<HTMLInputElement>('Kata Sandi').value).toBe('salah')

  await user.clear(screen.getByLabelText('Kata Sandi'))
  await user.type(screen.getByLabelText('Kata Sandi'), 'rahasia{Enter}')
  await vi.waitFor(() => expect(location.pathname).toBe('/academic/kelas'))
})

test('an exam card whose PIN is refused leaves it in the form, not in the address', async () => {
  await openSignedOut('/login?u=PAS-0001&p=000000')
  await screen.findAllByText(/salah|gagal/i)
  expect(location.search).toBe('')
  expect(screen.getByLabelText<HTMLInputElement>('Email atau NISN/NIP').value).toBe('PAS-0001')
})

const code = (card: string) => encodeURIComponent(btoa(card))

test.each([
  ['?u=A1&p=12', { identifier: 'A1', secret: '12' }],
  ['?u=A1', undefined],
  [`?cbtAuth=${code('{"username":"A1","password":"12"}')}&u=B2&p=34`, { identifier: 'A1', secret: '12' }],
  [`?cbtAuth=${code('{"u":"S\xe9","p":12}')}`, { identifier: 'Sé', secret: '12' }],
  ['?cbtAuth=%%&u=B2&p=34', undefined],
])('the exam card %s', (search, card) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(readExamCard(search)).toEqual(card)
})
