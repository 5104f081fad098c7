import { screen, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { fillIn, press, user } from '@tests/screen'
import { expect, test } from 'vitest'

test('a student applies, but not with a script as the link', async () => {
  await openApp('/dashboard', 'alumni@sekolah.test')
  await press('Lowongan Kerja')
  await user.click(within(await screen.findByLabelText('Mekanik')).getByText('Lamar Sekarang'))
  await fillIn(/Tautan CV/, 'javascript:alert(1)')
  await press('Kirim Lamaran')
  await screen.findByText('Tautan CV Digital / Portofolio harus berupa URL valid')
  await fillIn(/Tautan CV/, 'https://cv.example/dimas')
  await press('Kirim Lamaran')
  await screen.findByText('Sudah Dilamar')
  expect(requests('post', '/hubin/bkk/lamaran')).toHaveLength(1)
})

test('the desk invents no figures for graduates', async () => {
  await signIn('bkk@sekolah.test')
  answerOnce('get', '/hubin/tracer/stats', { status: 403 })
  visit('/dashboard?tab=bkk')
  await screen.findByText('Serapan Alumni')
  expect(screen.queryByText(/\d%/)).toBeNull()
})
