/*
 * Drives the subject pages through the running app, from clicks to the messages on screen. The
 * tests cover manual entry, renaming, taking over many presets, a refused user and the upkeep of
 * the catalogue. They find elements by the Indonesian texts, so rewording a label or message
 * breaks them. Within a test the steps build on each other and cannot be reordered.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { press, rowAction, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { apiRequest } from '@/core/request'

/**
 * Serves both as the address of the page and as the path of the requests.
 */
const path = '/academic/mapel'
/** Of a school without subjects. */
const small = 'admin@sekolah2.test'

test('a subject is filled from the catalogue, changed, and deleted', async () => {
  await openApp(path, small)
  await user.click(await screen.findByLabelText('Tambah Mapel'))
  await press('Tambah Manual')
  await user.click(await screen.findByPlaceholderText('— Pilih Preset Mata Pelajaran —'))
  await press('Sejarah (SEJ · UMUM)')
  await screen.findByText('Autofill berhasil untuk mapel: Sejarah')
  // Typing adds to the filled code `SEJ`, and the field turns it into capitals, so the request
  // below must carry `SEJIN`.
  await user.type(screen.getByLabelText('Kode Mapel'), 'in')
  await press('Buat Mapel Baru')
  await screen.findByText('Mata pelajaran berhasil dibuat')
  expect(requests('post', path)[0]!.body).toEqual({ nama_mapel: 'Sejarah', kode_mapel: 'SEJIN', tingkat: null })

  await rowAction('Sejarah', 'Hapus')
  await press('Ya, Hapus Mapel')
  // The school began without subjects, so deleting the only one brings the empty message back.
  await screen.findByText('Belum ada mata pelajaran')
  // Nothing to export now.
  await user.click(screen.getByLabelText('Ekspor ke Excel'))
  await screen.findByText('Tidak ada data untuk diekspor.')
})

test('a code that the server has marked may stay when the subject is renamed', async () => {
  await signIn(small)
  // Stored by a direct request, because the form would put a new code through its own check.
  // Signing in comes first so that the request belongs to this school.
  await apiRequest('post', path, { data: { nama_mapel: 'Sejarah', kode_mapel: 'SEJ-SAMUDRA' } })
  visit(path)
  await user.click(await screen.findByLabelText('Ubah Sejarah'))
  // Added to the end of the existing name. The code is not touched, so saving shows that the
  // stored one is accepted.
  await user.type(await screen.findByLabelText('Nama Mata Pelajaran'), ' Bahari')
  await press('Simpan Perubahan')
  expect(await screen.findByText('Sejarah Bahari')).toBeTruthy()
})

test('many subjects are taken over at once, and a refusal keeps the choice', async () => {
  await openApp(path)
  await user.click(await screen.findByLabelText('Tambah Mapel'))
  await press('Gunakan Preset Kurikulum')
  expect(await screen.findByLabelText(/^Matematika/)).toHaveProperty('disabled', true)
  expect(screen.getByLabelText(/^Seni Rupa/).getAttribute('aria-checked')).toBe('true')
  await user.click(screen.getByLabelText(/^Seni Tari/))
  await press('Lanjut ke Mapel Kejuruan')
  // Clears the vocational subjects of the open major, which is why the accounting one must be
  // missing at the end.
  await press('Bersihkan')
  const apply = await screen.findByRole('button', { name: /^Terapkan \d+ Mapel/ })
  await waitFor(() => expect(apply).toHaveProperty('disabled', false))
  // Taken from the button and not fixed here, so the test holds when the catalogue grows: a label
  // with 12 in it makes the message below expect 12.
  const count = Number(apply.textContent.match(/\d+/)![0])

  // Replaces the answer to the next such request only. The first click meets this refusal, and the
  // second one gets the usual answer.
  answerOnce('post', `${path}/initialize-preset`, { body: { message: 'Katalog sedang diperbarui.' } })
  await user.click(apply)
  await screen.findByText('Katalog sedang diperbarui.')
  // Nothing is ticked again in between, so the same count in the message shows that the choice
  // outlived the refusal.
  await user.click(apply)
  await screen.findByText(`${count} mata pelajaran ditambahkan.`)
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  await screen.findByText('Seni Tari')
  expect(screen.queryByText('Praktik Kerja Lapangan Akuntansi')).toBeNull()
})

test('a teacher does not see this page', async () => {
  await openApp(path, 'guru@sekolah.test')
  expect(await screen.findByText('Anda tidak memiliki izin untuk mengakses data mata pelajaran.')).toBeTruthy()
})

test('the platform staff keep the catalogue', async () => {
  await openApp('/superadmin/mapel-presets', 'superadmin@kelvora.test')
  await user.click(await screen.findByLabelText('Tambah Preset'))
  // Searches stay inside the dialog, since the button that opened it bears the same label as the
  // one that submits it.
  const dialog = within(await screen.findByRole('dialog'))
  await user.selectOptions(await dialog.findByLabelText('Jenjang'), 'SMK')
  await user.type(dialog.getByLabelText('Kelompok Kategori'), 'mulok')
  await user.type(dialog.getByLabelText('Nama Mata Pelajaran'), 'Bahasa Bugis')
  await user.type(dialog.getByLabelText('Kode Mapel'), 'BUG')
  await user.click(dialog.getByText('Tambah Preset', { selector: 'button' }))
  // Looks within the new row only, so a group name in another row cannot satisfy the check. The
  // group was typed as `mulok` and must appear in capitals.
  const row = within((await screen.findByText('Bahasa Bugis')).closest('tr')!)
  row.getByText('MULOK')
  await user.click(row.getByLabelText('Hapus Bahasa Bugis'))
  await press('Hapus Preset')
  await waitFor(() => expect(screen.queryByText('Bahasa Bugis')).toBeNull())
})
