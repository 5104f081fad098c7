/*
 * Runs the activity type screen inside the whole app and checks both what appears and which
 * requests went out. Each test signs in with a different account, because the rights of the
 * account decide what the screen offers. The first test depends on its order of steps: the new
 * type must be in the list before it can be switched off, and the failed read must be queued
 * before the edit form opens.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, visit } from '@tests/app'
import { column, fillIn, press, pressLabel, row, rowAction, rowActions } from '@tests/screen'
import { expect, test } from 'vitest'

const path = '/academic/jenis-kegiatan-master'

test('a type is added without an order, switched off, and never saved over one that was not read', async () => {
  await openApp('/academic/jenis-kegiatan', 'kurikulum@sekolah.test')
  await pressLabel('Tambah Jenis')
  await fillIn(/^Nama Kegiatan/, 'Literasi')
  await press('Buat Jenis Baru')
  await row('Literasi')
  // The blank order field leaves no `urutan` key in the body; it is not sent as 0 or as an empty
  // text.
  expect(requests('post', path)[0]!.body).toEqual({ nama: 'Literasi', tipe: 'KBM', aktif: true })
  await pressLabel('Toggle status Literasi')
  await screen.findByText('Kategori Literasi berhasil dinonaktifkan.')
  expect(requests('put')[0]!.body).toEqual({ aktif: false })

  // Without the stored record the form has no values to send back, so it must offer a retry and no
  // save button.
  answerOnce('get', `${path}/kegiatan-5`, { status: 404 })
  await rowAction('Pramuka', 'Edit Data Jenis Kegiatan')
  await screen.findByText(/^coba lagi$/i)
  expect(screen.queryByText('Simpan Perubahan')).toBeNull()
  await press(/^coba lagi$/i)
  await fillIn(/^Urutan Tampil/, '0')
  await press('Simpan Perubahan')
  await screen.findByText('Jenis kegiatan berhasil diperbarui')
  // An edit sends the whole record, unlike the switch above, and 0 arrives as a number.
  expect(requests('put', `${path}/kegiatan-5`)[0]!.body).toEqual({
    nama: 'Pramuka',
    tipe: 'ESKUL',
    urutan: 0,
    aktif: true,
  })
  // An order of 0 counts as a real order and puts the row first.
  await waitFor(() => expect(column('Nama Kegiatan')[0]).toContain('Pramuka'))
})

test('a club that is given another name has it in the schedule at once', async () => {
  await openApp('/kesiswaan/jadwal-kegiatan', 'kesiswaan@sekolah.test')
  await screen.findAllByText('Karate')
  visit('/academic/jenis-kegiatan')
  await rowAction('Karate', 'Edit Data Jenis Kegiatan')
  await fillIn(/^Nama Kegiatan/, 'Karate Inkai')
  await press('Simpan Perubahan')
  await row('Karate Inkai')
  // Moves within the running app, so a schedule still cached under the old name would fail here.
  visit('/kesiswaan/jadwal-kegiatan')
  expect(await screen.findAllByText('Karate Inkai')).toBeTruthy()
})

test('a teacher only looks', async () => {
  await openApp('/academic/jenis-kegiatan', 'guru@sekolah.test')
  expect(await rowActions('Pramuka')).toHaveLength(1)
  expect(screen.queryByLabelText('Tambah Jenis')).toBeNull()
})
