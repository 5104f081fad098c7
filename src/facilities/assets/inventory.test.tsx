/*
 * Drives the asset screens through the app, signed in as a given user, and checks both what is
 * shown and what was sent. Steps go through the helpers for rows, fields and buttons, while
 * `requests` gives back the calls recorded for a method and path. Within a test the order counts,
 * as later steps build on the page and records left by earlier ones.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests } from '@tests/app'
import { answer, choose, column, fillIn, press, pressLabel, row, rowAction, rowActions, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { sarprasApi } from '@/facilities/api'

const open = (path = '/sarpras/inventory') => openApp(path, 'sarpras@sekolah.test')

test('an edit sends the whole asset; a new one starts from the catalogue', async () => {
  await open()
  await rowAction('Bola Voli', 'Ubah')
  await fillIn('Jumlah Unit', '12')
  await press('Simpan Perubahan')
  // Waiting for the new number on the row makes sure that the save has gone through before the
  // request is read.
  await (await row('Bola Voli')).findByText('12')
  expect(requests('put', '/sarpras/assets/aset-bola')[0]?.body).toMatchObject({ jumlah: 12, kondisi: 'BAIK' })

  await pressLabel('Tambah Aset')
  await choose('Isi dari katalog standar', 'Switch 24 Port')
  await press('Simpan')
  await screen.findByText('Aset berhasil ditambahkan')
  expect(requests('post', '/sarpras/assets').map(({ body }) => body)).toMatchObject([
    { nama: 'Switch 24 Port', brand: 'TP-Link', category_id: 'jaringan', kondisi: 'BAIK', is_loanable: true },
  ])
})

test.each([
  ['Bola Voli', 'Tersedia (8 unit)'],
  ['Kamera DSLR', 'Tidak tersedia'],
])('%s is said to be "%s"', async (name, text) => {
  await open()
  await rowAction(name, 'Lihat')
  expect(await screen.findByText(text)).toBeTruthy()
})

test("an asset's history is its own", async () => {
  await open()
  await rowAction('Kamera DSLR', 'Lihat')
  await press('Riwayat Peminjaman')
  // The expected borrowers come from the API for this one asset, so a loan of another asset in the
  // tab would fail the comparison.
  const own = await sarprasApi.getLoans({ asset_id: 'aset-kamera', limit: 20 })
  await waitFor(() => expect(column('Peminjam')).toEqual(own.rows.map(({ Peminjam }) => Peminjam?.full_name)))
})

test('the principal is offered no write', async () => {
  await openApp('/sarpras/inventory', 'kepsek@sekolah.test')
  // An exact list: an edit or delete action would fail it. As it waits for the row, the absence
  // checked next is not that of an unloaded page.
  expect(await rowActions('Bola Voli')).toEqual(['Pilih Bola Voli', 'Lihat Bola Voli', 'Cetak Label Bola Voli'])
  expect(screen.queryByText('Import Excel')).toBeNull()
})

test('an import takes workbooks only, and shows the first fifty errors', async () => {
  await open()
  await press('Import Excel')
  const pick = async (name: string) => user.upload(await screen.findByLabelText('File aset'), new File(['x'], name))
  await pick('ASET.XLSX')
  await screen.findByText('Format file harus Excel (.xlsx atau .xls)')
  await pick('aset.xlsx')
  const errors = Array.from({ length: 120 }, (_, n) => `Baris ${n + 2}`)
  // Must be set before the press that sends the import.
  answerOnce('post', '/sarpras/assets/import', {
    body: { success: true, data: { created: 1, updated: 0, failed: 120, errors } },
  })
  await press('Proses Import')
  // Of 120 errors 50 are listed and 120 - 50 = 70 are summed up in one more line, so the parent
  // has 50 + 1 = 51 children.
  expect((await screen.findByText('... dan 70 error lainnya')).parentElement?.children).toHaveLength(51)
})

test('assets are narrowed to a place; a location is saved without the blanks around its name, and deleted alone', async () => {
  await open()
  await row('Bola Voli')
  await choose('Semua lokasi', /^Lab Komputer 2/)
  // The set folds repeated places into one, so it passes only when each listed row is in that
  // place.
  await waitFor(() => expect(new Set(column('Lokasi'))).toEqual(new Set(['Lab Komputer 2'])))
  await pressLabel('Lokasi')
  await fillIn('Nama', '  Lab RPL {Enter}')
  await screen.findByText('Lab RPL')
  expect(requests('post', '/sarpras/locations')[0]?.body).toEqual({ nama: 'Lab RPL' })
  await pressLabel('Hapus Lab RPL')
  await answer('Hapus')
  await waitFor(() => expect(screen.queryByLabelText('Hapus Lab RPL')).toBeNull())
  expect(screen.getByLabelText(/^Hapus Ruang Guru/)).toBeTruthy()
})

test('the procurement check says only what the register knows', async () => {
  await open('/sarpras/siplah/PO-SIPLAH-7001')
  await row('Kamera DSLR')
  // The start of a registered number, one digit short, must count as not found.
  await fillIn(/^Nomor pesanan SIPLaH/, 'PO-SIPLAH-700{Enter}')
  await screen.findByText('Tidak tercatat di inventaris')
  await fillIn(/^Nomor pesanan SIPLaH/, 'PO{Enter}')
  expect(await screen.findByText('Nomor pesanan SIPLaH atau SN minimal 3 karakter')).toBeTruthy()
})

test('a catalogue item may bring a category of its own, and is loanable unless it says otherwise', async () => {
  await open('/sarpras/catalog')
  await pressLabel('Tambah Item Katalog')
  await fillIn('Nama Barang Standar', 'Lensa 50 mm')
  await choose('Kategori Standar', 'Kategori baru...')
  await fillIn('Kategori Kustom Baru', 'Jurusan: DKV')
  await press('Tambah Item')
  await row('Lensa 50 mm')
  // The typed name is sent in place of the picker's own marker, and the switch was left at its
  // default.
  expect(requests('post', '/sarpras/catalog')[0]?.body).toMatchObject({
    category_name: 'Jurusan: DKV',
    is_loanable: true,
  })
})
