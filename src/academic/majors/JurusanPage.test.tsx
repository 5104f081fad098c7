/*
 * Drives the majors page the way a user does: a test opens the app at the page, clicks and types
 * by visible labels, then checks both the screen and the requests that were recorded. Small
 * helpers cover the repeated gestures. `answerOnce` replaces a single answer, so it is set just
 * before the action that should meet it, and a repeat of that action gets the ordinary answer.
 * Checks that something is absent come after a wait for something that proves the page has moved
 * on.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests } from '@tests/app'
import { press, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { programKeahlianApi } from './api'

const path = '/academic/jurusan'
const open = async (tab: string) => user.click(await screen.findByRole('tab', { name: tab }))
/**
 * The text becomes a regular expression, so part of an option's name is enough to find it.
 * Characters such as brackets would be read as a pattern, which is why plain names are passed.
 */
const pick = async (placeholder: string, text: string) => {
  await user.type(await screen.findByPlaceholderText(placeholder), text)
  await user.click(await screen.findByRole('option', { name: new RegExp(text) }))
}
/**
 * Adding starts at the method chooser, so two presses are needed before a form or the wizard
 * appears.
 */
const add = async (method: string) => {
  await user.click(await screen.findByLabelText('Tambah Jurusan'))
  await press(method)
}
const bodies = (method: string, path: string) => requests(method, path).map(({ body }) => body)

test('a head of programme reads the majors, and others are refused', async () => {
  await openApp(path, 'kaprog@sekolah.test')
  await screen.findByLabelText('Lihat Kuliner')
  // The row found above shows that the list has loaded; before that, these labels would be absent
  // for everyone and the check would prove nothing.
  for (const label of [/^Tambah/, /^Impor/, /^Ubah/, /^Aksi lain/])
    expect(screen.queryAllByLabelText(label)).toEqual([])
  await open('Program Keahlian')
  await user.click(await screen.findByLabelText('Lihat Kuliner'))
  await press('Tutup Detail')

  await openApp(path, 'guru@sekolah.test')
  await screen.findByText('Anda tidak memiliki izin untuk mengakses data jurusan.')
  // `canView` is handed to the hook behind the figures, so a refused user must not cause a request
  // for them.
  expect(requests('get', '/academic/stats')).toEqual([])
})

// Covers three cases of one pick: the programme exists already, its creation fails, and its
// creation succeeds.
test('a preset brings its programme along, once', async () => {
  await openApp(path)
  await add('Tambah Manual')
  const search = 'Cari jurusan di katalog...'
  // A function, because the field's value changes with each pick and has to be read again.
  const program = () => screen.getByRole<HTMLInputElement>('combobox', { name: 'Program Keahlian' }).value

  await pick(search, 'Teknik Ototronik')
  await waitFor(() => expect(program()).toBe('Teknik Otomotif (TO)'))
  // The school has this programme, so it is selected without being created a second time.
  expect(requests('post')).toEqual([])

  answerOnce('post', '/academic/program-keahlian', { status: 500 })
  // Takes away the programme left by the first pick, so that the empty value checked further down
  // cannot be confused with it.
  await user.clear(screen.getByRole('combobox', { name: 'Program Keahlian' }))
  await user.click(screen.getByLabelText(/^Bersihkan/))
  await pick(search, 'Perhotelan')
  await screen.findByText('Gagal mendaftarkan Program Keahlian induk otomatis.')
  // A failed programme does not undo the rest of the pick: the major's name is filled in and only
  // the programme stays empty.
  expect(screen.getByLabelText<HTMLInputElement>('Nama Jurusan').value).toBe('Perhotelan')
  expect(program()).toBe('')

  // The failure was set for one request, so the same pick now creates the programme.
  await pick(search, 'Perhotelan')
  await waitFor(() => expect(program()).toBe('Perhotelan (PHT)'))
  await press('Buat Jurusan Baru')
  await screen.findByLabelText('Lihat Perhotelan')
  // An array given to `toMatchObject` must also agree in length, so this proves that exactly one
  // major was sent. Its code HTL is its own and differs from PHT, the code of its programme.
  expect(bodies('post', '/academic/jurusan')).toMatchObject([{ kode: 'HTL', singkatan: 'HTL', warna: 'indigo' }])
})

test('a major is changed: wrong short names are refused, a code is cleared, a logo is uploaded', async () => {
  await openApp(path)
  await user.click(await screen.findByLabelText('Ubah Kuliner'))
  const short = await screen.findByLabelText('Singkatan')
  // Each text breaks a different rule: `x` is stopped by the length, while `kul` is long enough
  // and fails on its small letters.
  for (const [text, problem] of [
    ['x', 'Singkatan minimal 2 karakter'],
    ['kul', 'Singkatan hanya boleh huruf kapital dan angka'],
  ] as const) {
    await user.clear(short)
    await user.type(short, text)
    await press('Simpan Perubahan')
    await screen.findByText(problem)
  }
  await user.clear(short)
  await user.clear(screen.getByLabelText('Kode Jurusan'))
  // Both files carry the same name and type, so it is their bytes alone that get one refused and
  // the other accepted.
  const logo = (...bytes: number[]) => new File([Uint8Array.from(bytes)], 'logo.png', { type: 'image/png' })
  await user.upload(screen.getByLabelText('Berkas logo'), logo(1))
  await screen.findByText(/^Format berkas tidak didukung/)
  // With `success` undefined the answer offers just the address, and the upload must still be
  // reported as done.
  answerOnce('post', '/upload/file', { body: { success: undefined, url: '/uploads/logo.png' } })
  await user.upload(screen.getByLabelText('Berkas logo'), logo(0x89, 0x50, 0x4e, 0x47))
  await screen.findByText('Logo jurusan berhasil diunggah')
  await user.selectOptions(screen.getByLabelText('Lama Pendidikan'), 'Program 4 tahun')
  await press('Simpan Perubahan')
  await screen.findByText('Jurusan berhasil diperbarui')
  const [body] = bodies('put', '/academic/jurusan/KUL')
  expect(body).toMatchObject({ logo_url: expect.stringContaining('uploads/'), durasi_jurusan: '4_TAHUN' })
  // An emptied code is left out of the body, not sent as empty text.
  expect(body).not.toHaveProperty('kode')
  await waitFor(() => expect(screen.queryByText('KUL')).toBeNull())
})

test('many majors at once: none twice, and programmes by the names that the school knows', async () => {
  await openApp(path)
  // The school has taken this programme from the other catalogue, where its code is PM.
  await open('Program Keahlian')
  await user.click(await screen.findByLabelText('Tambah Program'))
  await pick('Cari program keahlian...', 'Pemasaran')
  await press('Simpan')
  await screen.findByLabelText('Ubah Pemasaran')

  await open('Konsentrasi Keahlian')
  await add('Tambah Massal (SMK Presets)')
  await press('Pemasaran (PMS)')
  await press('Teknik Otomotif (TO)')
  // Two programmes are ticked but no major, which does not count as a choice; the one request
  // counted below is the programme added at the start.
  await press(/^Simpan/)
  await screen.findByText('Pilih setidaknya satu Konsentrasi Keahlian (Jurusan) untuk disimpan.')
  expect(requests('post')).toHaveLength(1)

  expect(screen.getAllByText('SUDAH ADA')).toHaveLength(2)
  // The buttons are collected once, before the first click, because a clicked one changes its text
  // to "Kosongkan Semua".
  for (const all of screen.getAllByText('Centang Semua')) await user.click(all)
  expect(screen.getAllByText('Kosongkan Semua')).toHaveLength(2)
  await press('Simpan 4 Jurusan')
  await screen.findByLabelText('Lihat Bisnis Digital')
  const [request] = bodies('post', '/academic/jurusan/bulk-wizard')
  // The school's code PM replaces the catalogue's PMS, both on the programme and in the major's
  // `program_keahlian_kode`. The last PM is a major's own code.
  expect(request).toMatchObject({
    programs: [{ kode: 'TO' }, { nama: 'Pemasaran', kode: 'PM' }],
    jurusans: [{ kode: 'TAB' }, { kode: 'TOTR' }, { kode: 'BD', program_keahlian_kode: 'PM' }, { kode: 'PM' }],
  })
  await open('Program Keahlian')
  await waitFor(() => expect(screen.getAllByLabelText('Ubah Pemasaran')).toHaveLength(1))
})

test('programmes with majors stay, and one that cannot be deleted does not hold up the others', async () => {
  await openApp(path)
  await open('Program Keahlian')
  for (const name of ['Perhotelan', 'Animasi', 'Seni Rupa']) {
    await user.click(await screen.findByLabelText('Tambah Program'))
    // The spaces around the name are there to be trimmed; the body checked below holds
    // `Perhotelan` without them, and null for the code left empty.
    await user.type(await screen.findByLabelText('Nama Program Keahlian'), ` ${name} `)
    await press('Simpan')
    await user.click(await screen.findByLabelText(`Pilih ${name}`))
  }
  expect(bodies('post', '/academic/program-keahlian')[0]).toMatchObject({ nama: 'Perhotelan', kode: null })

  // One programme with a major blocks the whole selection, so the three empty ones are not deleted
  // either. The ticks survive the refusal, and the second click on Kuliner removes its tick.
  await user.click(screen.getByLabelText('Pilih Kuliner'))
  await press('Hapus')
  await screen.findByText(/^Tidak bisa menghapus: ada 1 Program Keahlian/)

  await user.click(screen.getByLabelText('Pilih Kuliner'))
  // The id was given when the programme was created, so it is looked up to aim the failing answer
  // at this one record.
  const [busy] = await programKeahlianApi.getAll({ search: 'Animasi' })
  const message = 'Masih dipakai di jadwal.'
  answerOnce('delete', `/academic/program-keahlian/${busy!.id}`, { status: 409, body: { message } })
  await press('Hapus')
  const dialog = within(await screen.findByRole('alertdialog'))
  dialog.getByText('Hapus 3 Program Keahlian terpilih?')
  await user.click(dialog.getByText('Hapus'))
  await screen.findByText('Berhasil menghapus 2 program, 1 gagal.')
  await screen.findByText(`Animasi: ${message}`)
  // Once Seni Rupa has gone, the list has been refreshed, so finding Animasi afterwards means that
  // it was really kept.
  await waitFor(() => expect(screen.queryByText('Seni Rupa')).toBeNull())
  screen.getByText('Animasi')
})
