/*
 * Drives the whole profile page as a user would, once each as student, administrator and teacher.
 * `openApp` opens the page with a login, `answerOnce` bends a single reply, and `requests` tells
 * what was sent. Within a test the steps build on each other: refusals come first, and the success
 * after them shows that the page has recovered.
 */
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, openApp, requests } from '@tests/app'
import { beforeEach, expect, test, vi } from 'vitest'

import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'

// jsdom reads no pictures.
beforeEach(() => void vi.stubGlobal('createImageBitmap', async () => ({ width: 4000, height: 3000, close() {} })))

/**
 * Stands in for the canvas, which jsdom does not draw. The pen does nothing and `toBlob` hands out
 * the same JPEG whatever was drawn, so a test can check the name and type of an upload but not its
 * picture.
 */
function drawPhotos() {
  const jpeg = new Blob([Uint8Array.of(0xff, 0xd8, 0xff, 0xe0)], { type: 'image/jpeg' })
  const pen = { fillRect() {}, drawImage() {} }
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(pen as never)
  vi.spyOn(HTMLCanvasElement.prototype, 'toBlob').mockImplementation((done) => done(jpeg))
}

const file = (name: string, type: string) => new File(['isi'], name, { type })

test('a student replaces the formal photo, which is refused first', async () => {
  drawPhotos()
  // By default user-event drops files that the input's `accept` rules out. The GIF would then
  // never arrive, and the page's own refusal would go untested.
  const user = userEvent.setup({ applyAccept: false })
  await openApp('/profile', 'siswa@sekolah.test')
  // The upload address contains the student's id, known only after the login.
  const id = useAuthStore.getState().user!.siswa_id!
  const picker = await screen.findByLabelText('Berkas foto')
  await user.upload(picker, file('saya.gif', 'image/gif'))
  await screen.findByText('Format foto tidak didukung. Gunakan JPG, PNG, atau WEBP.')

  const path = `/academic/siswa/${id}/documents`
  // The reply holds for one request, so the next upload needs an answer of its own.
  answerOnce('post', path, { status: 507, body: { message: 'Penyimpanan sekolah penuh' } })
  await user.upload(picker, file('saya.png', 'image/png'))
  await screen.findByText('Penyimpanan sekolah penuh')
  answerOnce('post', path, { body: { success: true, data: { id: '1' } } })
  // Set up only now, so the failed upload before it is not among the recorded calls.
  const sent = vi.spyOn(globalThis, 'fetch')
  // Two dots in the name show that only the last ending goes: 'foto.saya' stays in the title, and
  // the file becomes 'foto.saya.jpg'.
  await user.upload(picker, file('foto.saya.png', 'image/png'))
  await screen.findByText('Foto profil berhasil diperbarui')
  // A busy page may have asked for something else meanwhile.
  const form = sent.mock.calls.map(([, request]) => request?.body).find((body) => body instanceof FormData)
  // Taken by position, so the order in which the form data is filled matters here.
  const [judul, kategori, photo] = form!.values()
  expect([judul, kategori]).toEqual(['Foto Formal - foto.saya - Muhammad Rizky Ramadhan', 'FOTO'])
  expect(photo).toMatchObject({ name: 'foto.saya.jpg', type: 'image/jpeg' })
})

test('an administrator has no formal photo, and changes the account in a short form', async () => {
  const user = userEvent.setup()
  await openApp('/profile')
  await user.upload(await screen.findByLabelText('Berkas foto'), file('saya.png', 'image/png'))
  await screen.findByText('Akun Administrator tidak memiliki profil siswa/guru untuk foto formal dokumen.')
  // The refusal comes before any request is made.
  expect(requests('post')).toEqual([])

  await user.click(screen.getByText('Edit Profil'))
  await user.type(await screen.findByLabelText('No HP'), '0811')
  // After a failed save the alert stands inside the dialog and the typed number is still there.
  answerOnce('put', '/users/me', { status: 500 })
  await user.click(screen.getByText('Simpan'))
  await within(screen.getByRole('dialog')).findByRole('alert')
  expect(screen.getByLabelText<HTMLInputElement>('No HP').value).toBe('0811')
  // Meanwhile the same administrator was at work at another computer.
  await apiRequest('put', '/users/me', { data: { no_hp: '0899', kode: 'ADM' } })
  // This save meets the foreign '0899' and brings up a notice instead of success. The next click
  // confirms the own value.
  await user.click(screen.getByText('Simpan'))
  await screen.findByText(/diubah orang lain: “0899”/)
  await user.click(screen.getByText('Simpan'))
  await screen.findByText('Profil berhasil diperbarui.')
  // What the server keeps besides stays as it is.
  expect(requests('put', '/users/me').at(-1)?.body).toEqual({ no_hp: '0811' })
  // Text queries do not look into input values, so this is the number on the page itself, shown
  // after the reload.
  await screen.findByText('0811')
})

test('password and login address change only with the password', async () => {
  const user = userEvent.setup()
  await openApp('/profile', 'guru@sekolah.test')
  await user.click(await screen.findByText('Ganti Email'))
  const dialog = within(await screen.findByRole('dialog'))
  // Sought by role within the dialog, because the dialog's title and the button on the page carry
  // the same words.
  const submit = () => user.click(dialog.getByRole('button', { name: 'Ganti Email' }))
  await user.type(dialog.getByLabelText('Email Baru'), 'budi@sekolah.test')
  await submit()
  // Read without waiting: the schema finds the missing password without asking the server.
  dialog.getByText('Mohon isi email baru dan password saat ini.')
  await user.type(dialog.getByLabelText('Password Saat Ini'), 'keliru')
  await submit()
  await dialog.findByText('Password saat ini salah.')
  await user.clear(dialog.getByLabelText('Password Saat Ini'))
  await user.type(dialog.getByLabelText('Password Saat Ini'), 'rahasia')
  await submit()
  await screen.findByText('Email berhasil diperbarui.')
  // The page shows the new address without being opened again.
  await screen.findByText('budi@sekolah.test')

  await user.click(screen.getByText('Ganti Password'))
  const password = await screen.findByLabelText('Password Saat Ini')
  // What was typed into the email dialog must not turn up in this one.
  expect(password).toHaveProperty('value', '')
  await user.type(password, 'rahasia')
  await user.type(screen.getByLabelText('Password Baru'), 'rahasia-baru')
  // Enter in the last field has to submit the form just as the button does.
  await user.type(screen.getByLabelText('Konfirmasi Password Baru'), 'rahasia-baru{Enter}')
  await screen.findByText('Password berhasil diperbarui.')
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  const body = { current_password: 'rahasia', new_password: 'rahasia-baru' }
  // The repeated password stays in the browser.
  expect(requests('post', '/auth/change-password')[0]?.body).toEqual(body)
})
