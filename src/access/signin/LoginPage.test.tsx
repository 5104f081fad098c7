/*
 * Plays sign-in through the whole app against a simulated server, then checks the two card readers
 * on their own. The page tests open a school or a session, queue special answers with
 * `answerOnce`, and judge by address, form and stored session. Queued answers must be in place
 * before the action that triggers the request. Many cases concern a shared computer, where one
 * person's session or secret must not reach the next.
 */
import { act, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, openApp, openNewSchool, requests, signIn, visit } from '@tests/app'
import { expect, test, vi } from 'vitest'

import { demo } from '@/core/platform'
import { useAuthStore } from '@/core/session'

import { readExamCard } from './examCard'
import { extractAuthFromQrText } from './loginCard'

/**
 * Finding waits for the label to appear, so awaiting a field also serves as a wait for its form.
 */
const field = (label: string) => screen.findByLabelText<HTMLInputElement>(label)

test('whoever comes without a session signs in, and then sees the page they wanted', async () => {
  const user = userEvent.setup()
  openNewSchool()
  visit('/academic/kelas')
  await user.click(await screen.findByRole('button', { name: 'Masuk' }))
  await screen.findByText('Kata sandi wajib diisi')
  await user.type(await field('Email atau NISN/NIP'), 'guru@sekolah.test')
  await user.type(await field('Kata Sandi'), 'salah{Enter}')
  await screen.findByRole('alert')
  // A refused password stays in the field for correction, which is why the next step has to clear
  // it first.
  expect(await field('Kata Sandi')).toHaveProperty('value', 'salah')

  await user.clear(await field('Kata Sandi'))
  await user.type(await field('Kata Sandi'), 'rahasia{Enter}')
  await waitFor(() => expect(location.pathname).toBe('/academic/kelas'))
})

test('the next person at a computer begins at their own first page, whoever signed out returns', async () => {
  await openApp('/users')
  // The order matters: the admin returns to `/users`, and from that very page the pupil's turn
  // begins. The pupil must land on `/dashboard` and not inherit the page of the admin.
  for (const [name, path] of [
    ['admin', '/users'],
    ['siswa', '/dashboard'],
  ]) {
    await screen.findByRole('heading', { level: 1, name: 'Manajemen Pengguna' })
    // `act` lets React finish drawing the signed-out state before the next step looks for the
    // form.
    act(useAuthStore.getState().logout)
    await field('Kata Sandi')
    await act(() => useAuthStore.getState().loginAction(`${name}@sekolah.test`, 'rahasia'))
    await waitFor(() => expect(location.pathname).toBe(path))
  }
})

test('an exam card whose PIN is refused leaves it in the form, and nowhere else', async () => {
  openNewSchool()
  // Silences the console and records it as well, so the last line can search everything logged for
  // the PIN.
  const log = vi.spyOn(console, 'error').mockImplementation(() => {})
  visit('/login?u=PAS-0001&p=000000')
  await screen.findAllByText(/salah|gagal/i)
  // The PIN came in with the address, so the query has to be gone from it even after a refusal.
  expect(location.search).toBe('')
  expect(await field('Email atau NISN/NIP')).toHaveProperty('value', 'PAS-0001')
  expect(JSON.stringify(log.mock.calls)).not.toContain('000000')
})

test('on a shared computer, an exam card never opens the exam of the pupil before', async () => {
  await signIn('petugas@sekolah.test')
  // The staff session is still valid here. A page that trusted it would redirect at once, so
  // staying on `/login` shows that the refused card took precedence.
  answerOnce('post', '/auth/login', { status: 401, body: { message: 'PIN salah.' } })
  visit('/login?u=PAS-0001&p=000000')
  await screen.findAllByText('PIN salah.')
  expect(location.pathname).toBe('/login')

  // Second half, with the right PIN: a fresh school, again with a staff member signed in before
  // the card arrives.
  const { accounts } = openNewSchool()
  await useAuthStore.getState().loginAction('petugas@sekolah.test', 'rahasia')
  visit(`/login?u=PAS-0001&p=${accounts.examPin}`)
  await waitFor(() => expect(location.search).toBe('?tab=cbt'))
  // The address alone would not tell whose exam is open; the user in the store must have changed
  // to the pupil.
  expect(useAuthStore.getState().user?.email).toBe('siswa@sekolah.test')
})

test('whoever sets a new password signs in with it, not into the account of a colleague', async () => {
  // The colleague's session stays open throughout the reset.
  await signIn('walikelas@sekolah.test')
  answerOnce('post', '/auth/confirm-password-reset', { body: { success: true } })
  visit('/reset-password?token=abc')
  await userEvent.type(await field('Kata Sandi Baru'), 'pagi-0640')
  await userEvent.type(await field('Konfirmasi Sandi'), 'pagi-0640')
  await userEvent.click(screen.getByRole('button', { name: 'Perbarui Kata Sandi' }))
  await userEvent.click(await screen.findByText('Masuk Sekarang'))
  // `LoginPage` sends anybody still signed in onward, so an empty login field proves that the
  // colleague's session was ended on the way.
  expect(await field('Email atau NISN/NIP')).toHaveProperty('value', '')
})

test('a server whose only school has not registered yet asks for that first', async () => {
  openNewSchool()
  const data = { is_single_tenant: true, is_registered: false, school_name: 'SMK Bahari', subdomain: 'bahari' }
  // Each queued answer serves a single request, so the preset is queued once for each of the two
  // pages.
  for (const _ of ['login', 'registration']) {
    answerOnce('get', '/auth/registration-preset', { body: { success: true, data } })
  }
  visit('/login')
  expect(await field('Nama Sekolah')).toHaveProperty('value', 'SMK Bahari')
  // An unregistered school has no details to ask for yet, so this request must not go out.
  expect(requests('get', '/auth/tenant-info')).toEqual([])
})

test('a demo role is entered with one click, and only a session that was opened counts as a demo', async () => {
  const user = userEvent.setup()
  const { store } = openNewSchool()
  // Demo roles are switched on with no mappings of their own.
  store.of(demo.tenantId).put('demo', { id: 'settings', is_demo_enabled: true, mappings: {} })
  visit('/login')
  // The parents' portal needs a token, which is a setting.
  expect(await screen.findByText('Wali kelas')).toBeTruthy()
  expect(screen.queryByText('Orang tua')).toBeNull()

  await user.type(screen.getByLabelText('Cari peran'), 'piket')
  // The list filters by a deferred copy of the search, hence the wait.
  await waitFor(() => expect(screen.queryByText('Wali kelas')).toBeNull())
  // Applies to one request only: the first click is refused, and the same click further down gets
  // the ordinary answer.
  answerOnce('post', '/auth/demo-login', { status: 403, body: { message: 'Akun demo tidak tersedia.' } })
  await user.click(screen.getByText('Guru piket'))
  within(await screen.findByRole('alert')).getByText('Akun demo tidak tersedia.')
  // The mark of a demo session may be set only after success; otherwise an ordinary login would
  // later be taken for a demo.
  expect(sessionStorage.getItem('is_demo_session')).toBeNull()
  expect(requests('post', '/auth/login')).toEqual([]) // no built-in password is tried

  await user.click(screen.getByText('Guru piket'))
  await waitFor(() => expect(location.pathname).toBe('/dashboard'))
  expect(sessionStorage.getItem('demo_active_role')).toBe('Guru piket')
})

/**
 * `btoa` writes one byte per character, so `\xe9` becomes the single byte E9 and not its UTF-8
 * pair. The escape protects `+`, `/` and `=`, which have a meaning of their own in a query.
 */
const code = (card: string) => encodeURIComponent(btoa(card))

// Rules in order: `u` and `p` work as a pair; `cbtAuth` wins over them; a lone Latin-1 byte and a
// numeric PIN are both read as text. An unreadable `cbtAuth` voids the address, even though a
// complete pair follows.
test.each([
  ['?u=A1&p=12', { identifier: 'A1', secret: '12' }],
  ['?u=A1', undefined],
  [`?cbtAuth=${code('{"username":"A1","password":"12"}')}&u=B2&p=34`, { identifier: 'A1', secret: '12' }],
  [`?cbtAuth=${code('{"u":"S\xe9","p":12}')}`, { identifier: 'Sé', secret: '12' }],
  ['?cbtAuth=%%&u=B2&p=34', undefined],
])('the exam card address %s', (search, card) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  expect(readExamCard(search)).toEqual(card)
})

// A text splits only where the result is unambiguous: `a:b:c` stays whole, and in `PAS-0001|1:2`
// the colon decides, not the bar. `isQuickLogin` is true exactly where a password was found.
// Unlike the address reader, a link with a broken `cbtAuth` still falls back to its other
// parameters, and without any to the last part of its path.
test.each([
  ['  ', { identifier: '' }],
  [' 0081117340 ', { identifier: '0081117340' }],
  ['PAS-0001 : 123456', { identifier: 'PAS-0001', password: '123456', isQuickLogin: true }],
  ['PAS-0001|1:2', { identifier: 'PAS-0001|1', password: '2', isQuickLogin: true }],
  ['a:b:c', { identifier: 'a:b:c' }],
  ['a|  ', { identifier: 'a|' }],
  [
    `https://s.test/login?cbtAuth=${encodeURIComponent(Buffer.from('{"nisn":"Zoë","pin":12}').toString('base64'))}`,
    { identifier: 'Zoë', password: '12', isQuickLogin: true },
  ],
  ['https://s.test/?cbtAuth=%%&email=a@s.test', { identifier: 'a@s.test', isQuickLogin: false }],
  ['https://s.test/kartu/0081117340', { identifier: '0081117340' }],
  ['https://s.test', { identifier: 'https://s.test' }], // no user "https" with a password
  ['{"nip":"1978"}', { identifier: '1978', isQuickLogin: false }],
  ['[1]', { identifier: '[1]' }],
])('the code %s on a card', (text, card) => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  // `toEqual` ignores keys that are undefined, so a missing `password` or `isQuickLogin` here may
  // also be present without a value.
  expect(extractAuthFromQrText(text)).toEqual(card)
})

test('a refused sign-in without a reason speaks of no session', async () => {
  openNewSchool()
  visit('/login')
  await userEvent.type(await field('Email atau NISN/NIP'), 'guru@sekolah.test')
  await userEvent.type(await field('Kata Sandi'), 'keliru')
  // The empty body gives no reason, so the page must supply its own fallback sentence. A 401 must
  // not be worded as an expired session, since none existed.
  answerOnce('post', '/auth/login', { status: 401, body: {} })
  await userEvent.click(screen.getByRole('button', { name: /Masuk|Login/ }))
  expect(await screen.findByText('Login gagal. Silakan coba lagi.')).toBeTruthy()
})
