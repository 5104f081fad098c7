/*
 * Drives the sign-in pages through the rendered app, as a user would, against a prepared server
 * state. The first test is one long story in which each step needs the one before: register,
 * verify the e-mail, recover the password, sign in. Shorter tests cover a reset address without a
 * token and a backup restored as a clone. A table at the end checks single field rules without
 * rendering anything.
 */
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, mailbox, openNewSchool, requests, visit } from '@tests/app'
import { bundleFile } from '@tests/bundle'
import { expect, test } from 'vitest'

import { blank, validateRegistrationField, type FieldName } from './registration'

/**
 * Waits for the label to appear, so it can be used directly after a visit or a change of page.
 */
const field = (label: string) => screen.findByLabelText<HTMLInputElement>(label)
/**
 * Reads the newest mail at the moment of the call. It must therefore run after the page has
 * confirmed the sending, or it returns the link of an earlier mail.
 */
const latestLink = () => mailbox().at(-1)!.link

test('a school registers, confirms its e-mail, and its administrator resets a forgotten password', async () => {
  const user = userEvent.setup()
  // Fills the fields one by one in the order of the object, replacing what was there. That order
  // can matter, because typing a school name may change the subdomain.
  const fill = async (fields: Record<string, string>) => {
    for (const [label, text] of Object.entries(fields)) {
      await user.clear(await field(label))
      await user.type(await field(label), text)
    }
  }
  const signIn = async (password: string) => {
    visit('/login')
    await fill({ 'Email atau NISN/NIP': 'sri@bahari.test', 'Kata Sandi': password })
    await user.click(screen.getByRole('button', { name: 'Masuk' }))
  }
  openNewSchool()
  visit('/register-tenant')

  await fill({ NPSN: '20219345' })
  // The number belongs to a registered school, so the refusal appears while typing, without a
  // submission.
  await screen.findByText(/^Sekolah Sudah Terdaftar: /)
  expect((await field('NPSN')).getAttribute('aria-invalid')).toBe('true')
  await fill({ NPSN: '20219001' })
  // The name arrives through the lookup, and the subdomain is derived from it in the same update.
  await waitFor(async () => expect(await field('Nama Sekolah')).toHaveProperty('value', 'SMK Bina Nusantara Mandiri'))
  expect(await field('Subdomain')).toHaveProperty('value', 'smkbinanusantaramand')
  await fill({ Subdomain: 'portal' })
  await screen.findByText('Subdomain sudah digunakan.')
  // The subdomain is typed before the name. The next check shows that a later change of name no
  // longer overwrites it.
  await fill({ Subdomain: 'bahari', 'Nama Sekolah': 'SMK Bahari' })
  expect(await field('Subdomain')).toHaveProperty('value', 'bahari')

  // Both passwords match at first. Changing only the first one must bring up the mismatch at the
  // second, already visited field.
  await fill({ 'Kata Sandi': 'sandi-lama', 'Ulangi Kata Sandi': 'sandi-lama' })
  await fill({ 'Kata Sandi': 'sandi-baru' })
  await screen.findByText('Kata sandi tidak cocok.')
  await user.click(screen.getByRole('button', { name: 'Daftarkan Sekolah' }))
  await screen.findByText('Nama lengkap wajib diisi.') // nobody has been there yet
  // The click above revealed the errors, but no registration may have left the browser.
  expect(requests('post', '/auth/register-tenant')).toEqual([])

  await fill({
    'Nama Lengkap': 'Sri Handayani',
    'Nomor HP': '0812-3456-7890',
    Email: 'sri@bahari.test',
    'Ulangi Kata Sandi': 'sandi-baru',
  })
  await user.click(screen.getByLabelText(/Syarat & Ketentuan/))
  await user.click(screen.getByRole('button', { name: 'Daftarkan Sekolah' }))
  // The form and the dialog each have a button with this name. The last one found is the dialog's,
  // and it starts the request.
  await user.click((await screen.findAllByRole('button', { name: 'Daftarkan Sekolah' })).at(-1)!)
  await screen.findByText('sri@bahari.test')
  expect(location.pathname).toBe('/check-email')

  // The password is right, but the address isn't verified yet, so the sign-in is refused with a
  // link for a new mail.
  await signIn('sandi-baru')
  await screen.findByText(/belum diverifikasi/)
  expect(screen.getByRole('link', { name: 'Kirim ulang tautan' })).toHaveProperty('pathname', '/verify-email')
  visit(latestLink())
  await screen.findByText('Email Terverifikasi')

  visit('/forgot-password')
  await fill({ 'Email Terdaftar': 'sri@bahari.test' })
  await user.click(screen.getByRole('button', { name: 'Kirim Tautan Pemulihan' }))
  await screen.findByText('Tautan Terkirim!')
  visit(latestLink())
  await fill({ 'Kata Sandi Baru': 'sandi-ketiga', 'Konfirmasi Sandi': 'sandi-ketiga' })
  // Prepared before the click and used up by it. The second click gets the ordinary answer, and
  // works without retyping because the form keeps its values after a failure.
  answerOnce('post', '/auth/confirm-password-reset', { body: { message: 'Server sedang dipelihara.' } })
  await user.click(screen.getByRole('button', { name: 'Perbarui Kata Sandi' }))
  await screen.findByText('Server sedang dipelihara.') // a refusal under status 200 is none the less one
  await user.click(screen.getByRole('button', { name: 'Perbarui Kata Sandi' }))
  await screen.findByText('Sandi Berhasil Diperbarui!')

  await signIn('sandi-ketiga')
  await waitFor(() => expect(location.pathname).toBe('/dashboard'))
})

// The two passwords match and have ten characters, so only the missing token can keep the button
// disabled.
test('a reset address without its token sets no password', async () => {
  const user = userEvent.setup()
  openNewSchool()
  visit('/reset-password')
  await user.type(await field('Kata Sandi Baru'), 'sandi-baru')
  await user.type(await field('Konfirmasi Sandi'), 'sandi-baru')
  expect(screen.getByRole('button', { name: 'Perbarui Kata Sandi' })).toHaveProperty('disabled', true)
})

test('a backup is checked, and cloned only under a subdomain of its own', async () => {
  // Otherwise user-event would filter uploads by the input's `accept` attribute, and a file could
  // be dropped before the page's own check sees it.
  const user = userEvent.setup({ applyAccept: false })
  const { store } = openNewSchool()
  // Leaves only the system tenant, so the backup's school doesn't exist on this platform yet.
  for (const { id } of store.of('system').find('tenant')) if (id !== 'system') store.of('system').remove('tenant', id)
  visit('/register-tenant')
  await user.click(await screen.findByRole('tab', { name: 'Dari berkas cadangan' }))
  const picker = await field('Berkas cadangan')
  // The check of the extension is case-sensitive, so even a ZIP file is refused if its ending is
  // in capitals.
  await user.upload(picker, new File(['{}'], 'sekolah.ZIP'))
  await screen.findByText('Format berkas harus berekstensi .kelvora atau .zip')

  const backup = bundleFile({ name: 'SMK Bahari', subdomain: 'bahari' })
  await user.upload(picker, backup)
  await user.click(await screen.findByRole('tab', { name: 'Kloning / demo' }))
  const subdomain = await field('Subdomain Kloning')
  expect(subdomain.value).toBe('bahari-demo')
  await user.clear(subdomain)
  // The comparison with the source ignores case: "Bahari" still counts as "bahari".
  await user.type(subdomain, 'Bahari')
  await user.click(screen.getByRole('button', { name: 'Kloning Sekolah' }))
  await screen.findByText('Subdomain kloning harus berbeda dari subdomain asal (bahari)')

  // Typing continues the text in the field, giving "Bahari-2". The stored tenant is then found as
  // "bahari-2".
  await user.type(subdomain, '-2')
  await user.click(screen.getByRole('button', { name: 'Kloning Sekolah' }))
  await screen.findByText('SMK Bahari (Demo) siap digunakan')
  expect(store.of('system').find('tenant', { subdomain: 'bahari-2' })).toHaveLength(1)
})

// Each row puts one value into an otherwise blank form. An empty message means that the value is
// accepted, as for "smk-7".
test.each<[FieldName, string, string]>([
  ['tenant_domain', '-smk', 'Format subdomain tidak valid.'],
  ['tenant_domain', 'smk-7', ''],
  ['admin_phone', '+62 812-3456-789', ''],
  ['admin_phone', '0712345678', 'Nomor telepon tidak valid.'],
  ['npsn', '123456789', 'Harus 8 digit angka.'],
])('%s: "%s"', (name, value, message) => {
  expect(validateRegistrationField(name, { ...blank, [name]: value })).toBe(message)
})
