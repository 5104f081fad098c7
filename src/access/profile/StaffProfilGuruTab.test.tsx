/*
 * Exercises the staff profile tab and its account form against prepared answers. Each test signs
 * in, renders, works the page by its visible texts and then checks which requests went out. The
 * request bodies matter as much as the screen, because a field sent needlessly could overwrite a
 * stored value. Requests add up within a test, so later steps count on from earlier ones.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, requests, signIn } from '@tests/app'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { ConfirmProvider } from '@/ui/dialog/Confirm'
import { Toasts } from '@/ui/feedback/Toasts'

import AccountSettingsModal from './AccountSettingsModal'
import StaffProfilGuruTab from './StaffProfilGuruTab'

/**
 * Takes other content so that a single dialog can stand alone under the same providers as the tab.
 */
const showTab = (content = <StaffProfilGuruTab />) =>
  render(
    <QueryClientProvider client={cache}>
      <MemoryRouter>
        <ConfirmProvider>{content}</ConfirmProvider>
      </MemoryRouter>
      <Toasts />
    </QueryClientProvider>,
  )

test('figures that the school does not tell are not made up', async () => {
  await signIn('tu@sekolah.test')
  const month = '/attendance/rekap/guru/me/bulanan'
  // Two failures are lined up because the read is tried twice before it counts as failed. The
  // retry button then makes the third request.
  answerOnce('get', month, { status: 500 })
  answerOnce('get', month, { status: 500 })
  showTab()
  await screen.findByText('Kepala Tata Usaha')
  await waitFor(() => expect(requests('get', month)).toHaveLength(2))
  await waitFor(() => expect(requests('get', '/dashboard/my-action-hub')).toHaveLength(1))
  for (const title of ['Kehadiran', 'Disiplin Waktu', 'Beban Mengajar', 'Jurnal Ajar']) {
    expect(screen.getByText(title).nextSibling?.textContent).toBe('-')
  }
  await screen.findByText('Data performa dan tugas gagal dimuat.')
  await userEvent.click(screen.getByText('Coba lagi'))
  await waitFor(() => expect(requests('get', month)).toHaveLength(3))
})

test('a teacher changes the number freely, the login address with the password, one part of the record at a time', async () => {
  const user = userEvent.setup()
  await signIn('guru@sekolah.test')
  showTab()
  // A function, not a list, so that each look includes what was sent since the last one.
  const sent = () => requests('put', '/academic/guru/me').map(({ body }) => body)
  const save = () => user.click(screen.getByText('Simpan'))

  await user.click(await screen.findByText('Keamanan Akun'))
  const phone = await screen.findByLabelText('No. HP / WhatsApp')
  await user.clear(phone)
  await user.type(phone, '0812')
  await save()
  await screen.findByText('Pengaturan akun & password berhasil diperbarui!')
  // The untouched login address goes along, yet no password is needed, as only the number differs.
  expect(sent()).toEqual([{ no_hp: '0812', email: 'guru@sekolah.test' }])

  // The first dialog has to be gone, or the next lookup could find its fields instead of the new
  // ones.
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  await user.click(screen.getByText('Keamanan Akun'))
  const email = await screen.findByLabelText('Email Login')
  await user.clear(email)
  await user.type(email, 'budi@sekolah.test')
  await save()
  await screen.findByText('Password lama wajib diisi!')
  // Still the one request from before: a new address without the old password stops in the form.
  expect(sent()).toHaveLength(1)
  await user.type(screen.getByLabelText('Password Lama'), 'rahasia')
  await user.type(screen.getByLabelText('Password Baru'), 'sandi-baru')
  await save()
  await waitFor(() => expect(useAuthStore.getState().user?.email).toBe('budi@sekolah.test'))
  expect(sent()[1]).toEqual({
    no_hp: '0812',
    email: 'budi@sekolah.test',
    old_password: 'rahasia',
    new_password: 'sandi-baru',
  })

  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
  await user.click(screen.getByText('Alamat Rumah'))
  await user.type(await screen.findByLabelText('Dusun'), 'Cikoneng')
  await save()
  await screen.findByText('Biodata berhasil diperbarui.')
  // The third request holds the typed field alone, not the rest of the address or the record.
  expect(sent()[2]).toEqual({ dusun: 'Cikoneng' })
})

test('a new password leaves alone a number that could not be read', async () => {
  const user = userEvent.setup()
  await signIn('guru@sekolah.test')
  showTab(<AccountSettingsModal guru={{}} email="guru@sekolah.test" onClose={() => {}} />)
  await user.type(await screen.findByLabelText('Password Lama'), 'rahasia')
  await user.type(screen.getByLabelText('Password Baru'), 'sandi-baru')
  // Set just before saving, so that no earlier read can use up this single answer.
  answerOnce('get', '/academic/guru/me', { status: 404 })
  await user.click(screen.getByText('Simpan'))
  await screen.findByText('Pengaturan akun & password berhasil diperbarui!')
  // The number is left out altogether, since an empty one would say that it should be cleared.
  expect(requests('put').at(-1)!.body).not.toHaveProperty('no_hp')
})
