/*
 * Plays the tunnel page through its visible texts and labels, and checks the requests it sent.
 * Within the first test each step builds on the tunnel left by the one before, so their order
 * matters. Answers prepared with answerOnce must be in place before the action that uses them.
 */
import { screen } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, fillIn, gone, press, pressLabel } from '@tests/screen'
import { expect, test } from 'vitest'

import { tunnelApi } from './api'

test('a tunnel is set up, restarted though its stop fails, diagnosed and removed', async () => {
  await openApp('/settings/tamsu-tunnel', 'admin@sekolah2.test')
  // The lookahead keeps the pattern from matching a button that begins with "Tambahkan".
  await press(/^Tambah(?!kan)/)
  await fillIn('Subdomain slug', 's')
  await fillIn('Nama Instansi atau Aplikasi', 'SMP Samudra{Enter}')
  await screen.findByText(/Subdomain slug minimal 2 karakter/)
  await fillIn('Subdomain slug', 'samudra{Enter}')
  await screen.findByText('TERPUTUS (OFFLINE)')
  // Enter was pressed twice, yet one post went out: the one-letter slug was stopped in the form.
  // Port 443 was never typed, so it is the form's default.
  expect(requests('post').map(({ body }) => body)).toEqual([
    { subdomain_slug: 'samudra', local_port: 443, app_name: 'SMP Samudra' },
  ])

  // The id is read from the list because the server gave it. With the stop refused, going online
  // shows that restart went on to start.
  answerOnce('post', `/system/tamsu-tunnel/tunnels/${(await tunnelApi.list())[0]!.id}/stop`, { status: 500 })
  await pressLabel('Restart tunnel')
  await screen.findByText('TERHUBUNG (ONLINE)')
  await pressLabel('Ubah port/nama')
  await fillIn('Port Lokal', '8443')
  await press('Simpan')
  await screen.findByText('Port Lokal: 127.0.0.1:8443')
  await press('Diagnosa')
  await screen.findByText('Koneksi Berfungsi dengan Catatan')
  await press('Tutup')
  await pressLabel('Hapus tunnel')
  await answer('Hapus')
  await screen.findByText('Belum ada tunnel')

  await fillIn('Nama custom domain sekolah', 'app.samudra.sch.id')
  // dispatchEvent returns false only if a listener cancelled the event, here because of the typed
  // but unsent domain.
  expect(dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(false) // leaving asks first
  await fillIn('Nama custom domain sekolah', 'app.samudra.sch.id{Enter}')
  await screen.findByText('https://app.samudra.sch.id')
})

test('WireGuard is offered once, while no tunnel is up, to a server that does not say whether it has it', async () => {
  await signIn()
  const info = { body: { success: true, data: { platform: 'Linux' } } }
  // Neither answer has wireguard_installed, so a second read cannot be what makes the offer
  // vanish.
  for (const _read of [1, 2]) answerOnce('get', '/system/tamsu-tunnel/system/info', info)
  visit('/settings/tamsu-tunnel')
  await screen.findByText('TERHUBUNG (ONLINE)')
  // Not offered yet, as this tunnel is up; the offer appears after "Putus" below.
  expect(screen.queryByText('Pasang WireGuard')).toBeNull()
  await press('Putus')
  await press('Pasang WireGuard')
  await gone('Pasang WireGuard')
  expect(requests('post', '/system/tamsu-tunnel/system/install-wireguard')).toHaveLength(1)
})

test('a diagnosis that finds faults keeps its lines', async () => {
  await signIn()
  const found = { success: false, message: 'Ada gangguan.', details: ['❌ Port tertutup'] }
  answerOnce('get', '/system/tamsu-tunnel/tunnels/a/diagnose', { body: found })
  // The same shape must come out whether diagnose returns the answer directly or rebuilds it from
  // a Failure.
  expect(await tunnelApi.diagnose('a')).toEqual(found)
})
