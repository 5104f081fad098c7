/*
 * Walks a new school from registration through the mailed link and sign-in to its first year,
 * semester and class. Two pages of one browser context take part: `desk` does the work, while
 * `other` is opened once on the empty class list and never reloaded. What later appears there must
 * therefore have reached it without any navigation. Each step waits for its visible result before
 * the next builds on it.
 */
import { readFileSync } from 'node:fs'

import { expect, inject, onTestFinished, test } from 'vitest'

import { openBrowser } from './browser.ts'

/**
 * The keys are the form's labels, used to find each field; the email and password serve again at
 * sign-in.
 */
const registration = {
  NPSN: '20555777',
  'Nama Sekolah': 'SMK Bahari',
  'Alamat Sekolah': 'Jl. Pelabuhan 7, Cirebon',
  'Nama Lengkap': 'Sri Handayani',
  'Nomor HP': '0812-3456-7890',
  Email: 'sri@bahari.test',
  'Kata Sandi': 'sandi-baru',
  'Ulangi Kata Sandi': 'sandi-baru',
}

test('a school registers and opens its first year; another window shows it all by itself', async () => {
  const browser = await openBrowser()
  onTestFinished(() => browser.close())
  const errors: Error[] = []
  const context = await browser.newContext({ baseURL: inject('site'), viewport: { width: 1366, height: 768 } })
  context.on('weberror', (failure) => errors.push(failure.error()))
  const desk = await context.newPage()
  // The last match wins, because a dialog may repeat the name of the button that opened it.
  const press = (name: string) => desk.getByRole('button', { name, exact: true }).last().click()
  const choose = async (field: string, option: string) => {
    await desk.getByPlaceholder(field).click()
    await desk.getByRole('option', { name: option }).click()
  }

  await desk.goto('/register-tenant')
  // Exact, since "Kata Sandi" is also part of "Ulangi Kata Sandi" and would match both fields.
  for (const [label, text] of Object.entries(registration)) await desk.getByLabel(label, { exact: true }).fill(text)
  await desk.getByLabel(/^Saya menyetujui/).click()
  await press('Daftarkan Sekolah')
  // Without this wait the second press could hit the form's button again instead of the one in the
  // dialog.
  await desk.getByRole('alertdialog').waitFor()
  await press('Daftarkan Sekolah')
  await desk.waitForURL('**/check-email')
  // Takes the last link in the letters file, so earlier letters do not matter. The match starts at
  // the path, which `goto` resolves against `baseURL`.
  await desk.goto(
    readFileSync(inject('letters'), 'utf8')
      .match(/\/verify-email\S+/g)!
      .at(-1)!,
  )
  await desk.getByText('Email Terverifikasi').waitFor()

  await desk.goto('/academic/tahun-pelajaran')
  await desk.getByLabel('Email atau NISN/NIP').fill(registration.Email)
  await desk.getByLabel('Kata Sandi').fill(registration['Kata Sandi'])
  await press('Masuk')
  await desk.getByText('Belum ada tahun pelajaran', { exact: true }).waitFor()
  // The same context shares cookies and local storage with `desk`. It must show the empty list
  // before anything is created, or the later waits would prove nothing.
  const other = await context.newPage()
  await other.goto('/academic/kelas')
  await other.getByText('Belum ada kelas').waitFor()

  await press('Tambah Tahun')
  await desk.getByRole('textbox', { name: 'Tahun Pelajaran' }).fill('2026/2027')
  await desk.getByRole('switch').click()
  await press('Buat Periode Baru')
  await desk.getByRole('row', { name: /2026\/2027.*Sistem Berjalan/ }).waitFor()

  await desk.getByRole('link', { name: 'Semester', exact: true }).click()
  await press('Tambah Semester')
  await choose('Pilih Tahun Pelajaran', '2026/2027')
  await choose('Pilih Semester', 'Semester Ganjil')
  await desk.getByRole('switch').click()
  await press('Ya, Aktifkan')
  await press('Buat Semester Baru')
  await desk.getByRole('row', { name: /Semester Ganjil.*Aktif/ }).waitFor()
  await other.getByText('2026/2027 Ganjil').waitFor()

  await desk.getByRole('link', { name: 'Kelas', exact: true }).click()
  await press('Tambah Kelas')
  await desk.getByRole('button', { name: /^Tambah Manual/ }).click()
  await desk.getByLabel('Nama Kelas').fill('X RPL 1')
  await press('Buat Kelas Baru')
  for (const page of [desk, other]) await page.getByRole('row', { name: /X RPL 1/ }).waitFor()
  // Comes last, to cover uncaught errors from both pages over the whole journey.
  expect(errors).toEqual([])
})
