/*
 * Covers the staging page through the running app with answered requests, plus the title matching
 * on its own. The page tests sign in, work the dialogs by their visible labels and then check the
 * request bodies, so they depend on the Indonesian wording and on the figures in the test data.
 */
import { screen } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, fillIn, press, pressLabel, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { guessClassIdFromTitle } from './scan'

// The class names are written differently from the titles, down to a doubled space. The last row
// shows that XI RPL 1 must not fall back to X RPL 1.
test.each([
  ['RAPOR_XII-TKJ-1', 'XII TJKT 1'],
  ['Nilai XII AK 1', 'XII AKL 1'],
  ['X  RPL 1', 'X RPL 1'],
  ['XI RPL 1', undefined],
])('"%s" is the sheet of %s', (title, name) => {
  // The unclosed parenthesis in the last name would throw if a class name went unescaped into a
  // regular expression.
  const classes = ['XII TJKT 1', 'XII AKL 1', 'X RPL 1', 'X (A.'].map((value) => ({ value, nama_kelas: value }))
  expect(guessClassIdFromTitle(title, classes)).toBe(name)
})

test('a folder is scanned, its new sheets staged, and one is mapped and synced', async () => {
  await openApp('/rapor/staging', 'kurikulum@sekolah.test')
  await press('Tarik Berkas')
  await fillIn('Tautan folder', 'https://drive.google.com/drive/folders/contoh-rapor{Enter}')
  await screen.findByText('Ditemukan 5 berkas: 2 baru dicentang, 1 berkas non-rapor dilewati, 4 terpetakan ke kelas.')
  // Escape asks before discarding because a scan is held. Choosing to go on must keep both ticks,
  // which the next button's count confirms.
  await user.keyboard('{Escape}')
  await answer('Lanjut mengisi')
  await press('Tarik 2 Berkas')
  await screen.findByText('Berhasil menambahkan 2 berkas Google Sheet baru ke wadah.')

  await pressLabel('Pratinjau data kelas XI TKJ 1')
  await press('Sinkronkan ke e-Rapor')
  await press('3. Mapel')
  await choose('Pilih padanan mata pelajaran untuk B. Inggris', '[BIG] Bahasa Inggris')
  await user.keyboard('{Escape}')
  await answer('Lanjut mengisi')
  await press('Sinkronkan Sekarang')
  await screen.findByText(/^Sinkronisasi atomik berhasil! 1\d\d nilai .* \(1 siswa baru otomatis didaftarkan\)$/)
  // The sync is the latest post, after those for scanning and staging.
  expect(requests('post').at(-1)!.body).toMatchObject({
    kelas_id: 'xi-tjkt-1',
    subject_mapping: { 'B. Inggris': 'BIG' },
  })
})

test('a backfill keeps the stored signer fields that its sheet lacks', async () => {
  await openApp('/rapor/staging', 'kurikulum@sekolah.test')
  await press('Backfill Master')
  await fillIn('Tautan Google Sheet master', 'https://docs.google.com/spreadsheets/d/contoh-master{Enter}')
  await press('Tandai Semua sebagai Guru Baru')
  await user.keyboard('{Escape}')
  await answer('Lanjut mengisi')
  await press('Tinjau Perubahan')
  await press(/^Saya sudah memeriksa/)
  await press('Terapkan')
  await screen.findByText(/diterapkan: 3 wali kelas/)
  // Only the month and day are fixed, so the test does not depend on the year.
  expect(requests('post', '/rapor/staging/master/execute')[0]!.body).toMatchObject({
    custom_settings: {
      nip_kepsek: '196805121994031007',
      tempat_terbit: 'Kota Bandung',
      tanggal_rapor_genap: expect.stringMatching(/06-20$/),
    },
  })
})

test('the principal only reads, and a source that is no web address is no link', async () => {
  await signIn('kepsek@sekolah.test')
  const data = [{ id: 'a', nama_kelas: 'X A', source_url: 'javascript:alert(1)' }]
  answerOnce('get', '/rapor/staging', { body: { success: true, data } })
  visit('/rapor/staging')
  await screen.findByText('Belum terisi')
  // Checked after the row has rendered; before that, both would be absent anyway.
  expect([screen.queryByLabelText(/^Buka Google Sheet/), screen.queryByText('1-Click Sync')]).toEqual([null, null])
})
