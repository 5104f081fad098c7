/*
 * Drives the WhatsApp screens, and in places the api or cache directly, against a test server,
 * then checks both what is shown and what was posted. `answerOnce` replaces a single answer, after
 * which the server's usual answers return; several tests rely on this to fail once and then
 * succeed. The steps within a test build on each other, so their order matters.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { answer, choose, fillIn, gone, press, pressLabel, row, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'

import { whatsappApi } from './api'
import { withDefaults } from './configRules'
import KbmWaBroadcastModal from './KbmWaBroadcastModal'
import { whatsappQueries } from './queries'

/**
 * The bodies of the posts made to one WhatsApp path, oldest first. Earlier posts stay in the list,
 * so later checks must count them.
 */
const sent = (path: string) => requests('post', `/whatsapp/${path}`).map(({ body }) => body)

test('wrong settings are not saved, and a test uses the stored gateway until they are', async () => {
  await openApp('/settings/whatsapp')
  await press('External API (BYOG)')
  await fillIn('Sender Number', '0812 x')
  await press('Uji Coba')
  await screen.findByText('Perubahan Belum Disimpan!')
  // The external provider is picked but not saved, so the test panel still names the local
  // gateway.
  screen.getByText('LOCAL GATEWAY')
  await press('Template')
  await fillIn(/^Template Absen Pulang/, 'Ananda sudah pulang')
  await press('Simpan Konfigurasi WhatsApp')
  await screen.findByText('Nomor pengirim hanya boleh angka')
  // The wrong number blocks the whole save, including the valid template edited on another tab.
  expect(sent('config')).toEqual([])

  await fillIn('Sender Number', '0812')
  await fillIn('Provider Name', 'wowa')
  // A colleague words another message meanwhile.
  const theirs = { template_absen_masuk: 'Ananda sudah tiba' }
  // Saved behind the open form's back. The form's next save must keep this wording, though it was
  // loaded before the change.
  await whatsappApi.saveWhatsappConfig({ ...withDefaults(await whatsappApi.getWhatsappConfig()), ...theirs })
  await press('Simpan Konfigurasi WhatsApp')
  await gone('Ada perubahan yang belum disimpan.')
  // The first post is the colleague's, so it is cut off. Exactly one must remain, holding their
  // template next to this form's own edits, with the provider name in capitals.
  expect(sent('config').slice(1)).toMatchObject([
    {
      ...theirs,
      provider_name: 'WOWA',
      sender_number: '0812',
      is_active: true,
      template_absen_pulang: 'Ananda sudah pulang',
    },
  ])
  await press('Uji Coba')
  await screen.findByText('External API (BYOG - WOWA)')
  await fillIn('Nomor WA Tujuan', '081234567890{Enter}')
  await screen.findByText('Gateway WhatsApp sekolah belum terhubung.')
})

test('the number is unlinked, and linked again by its code', async () => {
  await openApp('/settings/whatsapp')
  await press('Putuskan Koneksi')
  await answer('Putuskan')
  // The first read of the code fails, which leaves it `null`. The status is still `connecting`, so
  // the next poll, 3 seconds later, fetches it.
  answerOnce('get', '/whatsapp/qr', { status: 404 }) // it is still being made
  await press('Hubungkan WhatsApp')
  await screen.findByText(/^Kode QR /)
  // Stands for the phone having scanned the code: the next poll finds the account linked, and the
  // code must go.
  answerOnce('get', '/whatsapp/status', {
    body: { success: true, data: { status: 'connected', phoneNumber: '62811' } },
  })
  await screen.findByText('Nomor tertaut: 62811')
  expect(screen.queryByText(/^Kode QR /)).toBeNull()
})

test('one group at a time hears about lessons', async () => {
  await openApp('/settings/whatsapp')
  await press('Grup')
  await user.click((await row('Dewan Guru dan Staf')).getByText('Pilih untuk KBM'))
  await screen.findByText('Target KBM')
  await press('Pilih untuk KBM')
  await (await row('Info Orang Tua Kelas X')).findByText('Target KBM')
  await press('Lepas')
  await gone('Target KBM')
  // Choosing the second group replaces the first without a release in between, and letting go
  // posts `null`. That makes three posts in this order.
  expect(sent('kbm-notification')).toMatchObject(
    ['120363001@g.us', '120363002@g.us', null].map((groupJid) => ({ groupJid })),
  )
})

// A refused request must show as a loading error. The `disconnected` fallback of the health query
// is only for an answer that lacks the gateway's part.
test('a gateway whose health cannot be read is not called unconfigured', async () => {
  await signIn()
  answerOnce('get', '/notifications/health', { status: 403 })
  visit('/notifications/wa-health')
  await screen.findByText('Kondisi gateway gagal dimuat')
  expect(screen.queryByText('Disconnected')).toBeNull()
})

test('health turns to broken when a later reading fails, and a verification is sent as typed', async () => {
  await openApp('/notifications/wa-health')
  await screen.findByText('🟢 Optimal')
  await fillIn('Nomor WhatsApp tujuan verifikasi', '0812-3456-7890{Enter}')
  await screen.findByText(/^✓ Pesan uji coba terkirim/)
  expect(sent('test')).toEqual([{ test_number: '0812-3456-7890', message: expect.stringContaining('Verifikasi') }])
  // Now an earlier reading exists, so the same refusal shows the gateway as broken instead of the
  // loading error of the test above.
  answerOnce('get', '/notifications/health', { status: 403 })
  await press('Periksa Ulang')
  await screen.findByText('🔴 Terputus')
})

test('a refused greeting keeps its edited text, and a sent one stands in the log', async () => {
  await openApp('/notifications/wa-onboarding')
  await screen.findByText(/^Menampilkan halaman 1 dari 1\d\d /)
  await choose('Peran', '👔 Para Waka')
  // The old rows stay as placeholders while the new role loads. Waiting for the page line to go
  // makes sure that the row clicked next belongs to the filtered list.
  await gone(/^Menampilkan halaman/)
  await user.click((await row(/^Dewi Anggraini/)).getByText('Sapa WA'))
  await fillIn(/^Daftar Menu/, 'Selamat pagi')
  // A refusal inside an ordinary answer: `success` is false, and its message has to reach the
  // user. The second press meets the usual answer and goes through.
  answerOnce('post', '/whatsapp/send-greeting', { body: { success: false, message: 'Antrean penuh.' } })
  await press('Kirim Pesan Sapaan WA')
  await screen.findByText('Antrean penuh.')
  await press('Kirim Pesan Sapaan WA')
  await gone('Preview Pesan Sapaan WA Bot')

  await press('Sapa Semua yang Belum Komunikasi (3)')
  await press('Proses Sapa Masal (3)')
  await screen.findByText('3 pesan sapaan masuk antrean.')
  // The bulk post carries the filter and not a list of people, so the server works out who is
  // greeted.
  expect(sent('send-greeting-bulk')).toEqual([{ role: 'WAKA', search: '' }])

  await user.click((await row(/^Dewi Anggraini/)).getByText('Lihat Percakapan'))
  // Finding the edited text in the log proves that the refusal did not reset it. The selector
  // keeps the match to message paragraphs inside the log.
  const greeting = await screen.findByText('Selamat pagi', { selector: '[role=log] p' })
  // Others have asked the bot for their attendance.
  expect(greeting.closest('[role=log]')!.textContent).not.toContain('Kehadiran')
})

test('where the last page has lost its last person, the one before is shown', async () => {
  await signIn('admin@sekolah.test')
  const list = await whatsappApi.getWhatsappOnboardingUsers({
    role: 'WAKA',
    status: 'BELUM',
    search: '',
    page: 2,
    limit: 20,
  })
  // Three people fit on one page of 20, so asking for page 2 has to come back as page 1 with all
  // three.
  expect([list.page, list.rows.length]).toEqual([1, 3])
})

test('the teachers of some lessons are written to for just these lessons', async () => {
  await openApp('/notifications/wa-chat-logs', 'kurikulum@sekolah.test')
  await press('Siaran KBM')
  await choose('Hari', 'Selasa')
  await choose('Dari jam', 'JP 3')
  await choose('Sampai jam', 'JP 4')
  await press(/^Tulis Pengumuman \(\d/)
  await waitFor(() => expect(requests('get', '/whatsapp/kbm-teachers-preview')).not.toEqual([]))
  const { tanggal, slots } = requests('get', '/whatsapp/kbm-teachers-preview')[0]!.query
  // `getDay()` counts from Sunday as 0, so 2 is the chosen Tuesday. Both ends of the range are
  // included: JP 3 to JP 4 is sent as `3,4`.
  expect([new Date(tanggal!).getDay(), slots]).toEqual([2, '3,4'])
})

test('an announcement reaches only the chosen teachers who still teach in the chosen hours', async () => {
  const teacher = (guru_id: string, hasValidPhone = true) => {
    return { guru_id, nama_guru: guru_id, mapelList: [], kelasList: [], jamRangeLabel: 'JP 1', hasValidPhone }
  }
  // Sets who teaches in the hours for the next preview request only, so it must be called before
  // the step that triggers that request.
  const preview = (...teachers: object[]) =>
    answerOnce('get', '/whatsapp/kbm-teachers-preview', { body: { success: true, data: { teachers } } })
  await signIn('kurikulum@sekolah.test')
  preview(teacher('Ani'), teacher('Budi'), teacher('Citra'), teacher('Dedi', false))
  showDialog(<KbmWaBroadcastModal tanggal="2026-03-02" onClose={() => {}} />)
  await screen.findByText('No. HP kosong')
  // Takes Ani out of the choice. Dedi has no valid number and never counted, which leaves Budi and
  // Citra.
  await press('Ani')
  screen.getByText('Kirim ke 2 Guru')
  preview(teacher('Ani'), teacher('Budi'))
  // Switches JP 2 off, as the later request holds only slot 1. In the new preview Citra is gone
  // and Ani stays unchosen, so one teacher is left.
  await pressLabel('JP 2')
  await press('Kirim ke 1 Guru')
  expect(sent('kbm-teachers-broadcast')).toEqual([]) // the gap in the text is not filled yet

  await fillIn('Isi pengumuman', 'Apel dimajukan')
  const failed = [{ nama_guru: 'Budi', reason: 'Nomor tidak terdaftar' }]
  answerOnce('post', '/whatsapp/kbm-teachers-broadcast', { body: { success: true, data: { sent: 0, failed } } })
  await press('Kirim ke 1 Guru')
  await screen.findByText('Budi (Nomor tidak terdaftar)')
  // The first broadcast reached nobody, so Budi is still chosen and the same request goes out
  // again.
  await press('Kirim ke 1 Guru') // whoever lacks it stays chosen
  const request = { tanggal: '2026-03-02', slots: [1], guru_ids: ['Budi'], message: 'Apel dimajukan' }
  await waitFor(() => expect(sent('kbm-teachers-broadcast')).toEqual([request, request]))
})

test('a log that fills its limit goes on', async () => {
  await signIn('kurikulum@sekolah.test')
  const data = ['62811', '62812'].map((phone) => ({ phone, last_at: '2026-03-02T01:00:00Z' }))
  answerOnce('get', '/whatsapp/chat-logs', { body: { success: true, data } })
  // Two conversations for a limit of 2 fill the answer, so there may be more and `pages` becomes
  // 2.
  expect((await cache.fetchQuery(whatsappQueries.conversations('', 2))).pages).toBe(2)
})
