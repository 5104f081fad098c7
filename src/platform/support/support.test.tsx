/*
 * Runs the support screens through the app's test helpers, with single requests made to fail.
 * Between them the tests cover resending an unsent ticket, the device's history, and the survival
 * of typed replies when a write or a read goes wrong.
 */
import { screen } from '@testing-library/react'
import { answerOnce, openApp, signIn, visit } from '@tests/app'
import { choose, fillIn, gone, press, pressLabel } from '@tests/screen'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'

import { supportHelpdeskApi } from './api'

test('a ticket that did not arrive says so, and is sent again', async () => {
  await openApp('/support')
  await press(/^Tambah/)
  await fillIn(/^Subjek/, 'Rapor tidak tercetak')
  await choose('Prioritas', /Mendesak/)
  await fillIn(/^Uraian/, 'Tombol cetak tidak bereaksi.')
  // Only this one post fails, so the later resend gets through.
  answerOnce('post', '/support/tickets', { status: 500 })
  await press('Kirim Tiket')
  await screen.findByText('Belum terkirim')
  await press('Kirim Ulang')
  await gone('Belum terkirim')
  // The reply box appears only for a ticket without a local mark, so finding it shows that the
  // ticket was filed.
  await screen.findByLabelText('Balasan')
  screen.getByText(/Mendesak/, { selector: 'header p' })
  // One row means that the filed ticket replaced the unsent one instead of joining it.
  expect(screen.getAllByText('Rapor tidak tercetak', { selector: 'button *' })).toHaveLength(1)
  await press('Mesin presensi gerbang timur mati')
  await screen.findByText('Mesin presensi gerbang timur mati', { selector: 'h3' })
})

test('the sample is marked, and the device’s history keeps schools apart', async () => {
  await openApp('/support', 'admin@sekolah2.test')
  await screen.findByText('CONTOH')
  await signIn('admin@sekolah2.test')
  localStorage.setItem(
    'kelvora_support_tickets_history',
    JSON.stringify([
      { id: 'a', tenantId: 'cakrawala' },
      { id: 'b', tenantId: 'samudra' },
    ]),
  )
  // Entry 'a' carries another school's tenantId and must be left out.
  expect((await supportHelpdeskApi.getTickets()).tickets.map(({ id }) => id)).toEqual(['b'])
})

test('support answers a school’s ticket, and a failed answer stays typed', async () => {
  await signIn('support@kelvora.test')
  visit('/superadmin/support?ticketId=tiket-1')
  await fillIn('Balasan', 'Teknisi datang besok.')
  answerOnce('post', '/support/tickets/tiket-1/messages', { status: 500 })
  await pressLabel('Kirim balasan')
  await screen.findByText('Pesan gagal dikirim. Coba lagi.')
  // The second press sends without typing anew, which works only if the failed reply left its text
  // in the field.
  await pressLabel('Kirim balasan')
  await screen.findByText('Teknisi datang besok.', { selector: 'li p' })
  expect(screen.getByLabelText('Balasan')).toHaveProperty('value', '')
})

test('a reply that is being typed outlasts a read that fails', async () => {
  await openApp('/support')
  await press('Mesin presensi gerbang timur mati')
  await fillIn('Balasan', 'Adaptor sudah diganti.')
  answerOnce('get', '/support/tickets', { status: 502 })
  // Invalidating makes the mounted query read again at once and meet the 502.
  await cache.invalidateQueries({ queryKey: ['support-tickets'] })
  await screen.findByText(/^Daftar tiket gagal/)
  // The text survives only while the conversation stays mounted, so the earlier tickets must still
  // be listed.
  expect(screen.getByLabelText('Balasan')).toHaveProperty('value', 'Adaptor sudah diganti.')
})
