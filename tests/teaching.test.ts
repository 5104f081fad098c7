/*
 * Takes one lesson from assignment to recap with a newly made teacher. Direct API calls first
 * create her, change her password and empty the timetable of the class; then the curriculum office
 * assigns and places the lesson in one browser context, and she opens the session and writes the
 * journal in another, as narrow as a phone. The number of hours links both ends: the length chosen
 * in the timetable must come back in her recap. Page errors from both contexts gather in one list,
 * checked last.
 */
import { expect, inject, onTestFinished, test } from 'vitest'

import { clockIn } from '../school/engine/clock.ts'
import { lessonsOn } from '../school/seed/bells.ts'
import { openBrowser } from './browser.ts'

/** A class without a timetable, which no other journey needs. */
const kelas = { id: 'x-dkv-2', name: 'X DKV 2' }

test('an assigned lesson is placed, opened and written up, and counts in the teaching recap', async () => {
  // The two Chromium switches supply an artificial camera and grant access to it without a prompt,
  // which the photo below needs on a machine that has none.
  const browser = await openBrowser('--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream')
  onTestFinished(() => browser.close())
  const errors: Error[] = []
  // A context of its own for each account keeps the two sign-ins apart. The address is requested
  // before signing in, and the form is expected to appear there.
  async function open(email: string, address: string, { width = 1366, password = 'rahasia' } = {}) {
    const context = await browser.newContext({ baseURL: inject('site'), viewport: { width, height: 800 } })
    context.setDefaultTimeout(90_000)
    context.on('weberror', (failure) => errors.push(failure.error()))
    const page = await context.newPage()
    await page.goto(address)
    await page.getByLabel('Email atau NISN/NIP').fill(email)
    await page.getByLabel('Kata Sandi').fill(password)
    await page.getByRole('button', { name: 'Masuk' }).click()
    return page
  }
  // The login goes out without a token. A refusal throws with the path and the server's message,
  // so the preparation cannot fail unnoticed.
  async function ask(path: string, body: object, token = '') {
    const answer = await fetch(new URL(`/api/${path}`, inject('site')), {
      method: 'POST',
      headers: { 'content-type': 'application/json', authorization: `Bearer ${token}` },
      body: JSON.stringify(body),
    })
    const { data, message } = await answer.json()
    if (!answer.ok) throw new Error(`${path}: ${message}`)
    return data
  }

  // A teacher of her own for each try, so that the recap counts nothing else.
  const [mark, password] = [Date.now(), 'sandi-laras']
  const teacher = { nama_guru: `Laras ${mark}`, email: `laras${mark}@sekolah.test`, jenis_ptk: 'PENDIDIK' }
  const { token } = await ask('auth/login', { email: 'admin@sekolah.test', password: 'rahasia' })
  const current_password = 'dari-kantor'
  await ask('academic/guru', { ...teacher, password: current_password }, token)
  const own = await ask('auth/login', { email: teacher.email, password: current_password })
  // The office's password serves for one sign-in and is then replaced; the phone signs in with the
  // new one.
  await ask('auth/change-password', { current_password, new_password: password }, own.token)
  // A lesson left by an earlier try could occupy the first hour, and the button for an empty `jam
  // 1` would not be found.
  await ask('kurikulum/jadwal-kbm/clear', { kelas_id: kelas.id }, token)

  const office = await open('kurikulum@sekolah.test', '/kurikulum/guru-mapel')
  const dialog = office.getByRole('dialog')
  // Select-all comes before typing, so that text already in the field is replaced and not added
  // to.
  async function choose(field: ReturnType<typeof office.getByLabel>, option: string) {
    await field.click()
    await office.keyboard.press('ControlOrMeta+a')
    await office.keyboard.type(option)
    await office.getByRole('option', { name: option }).first().click()
  }
  await office.getByRole('button', { name: /^Tambah/ }).click()
  await office.getByRole('button', { name: /^Satu Penugasan/ }).click()
  await choose(dialog.getByLabel('Pilih Guru'), teacher.nama_guru)
  await choose(dialog.getByLabel('Mata Pelajaran'), 'Matematika')
  await dialog.getByRole('button', { name: 'Khusus Rombel' }).click()
  await choose(dialog.getByLabel('Target Rombel / Kelas'), kelas.name)
  await dialog.getByRole('button', { name: 'Simpan Penugasan' }).click()
  await dialog.waitFor({ state: 'detached' })

  // The practice school is in the middle of a school day at any hour: a lesson that fills the day runs now.
  const { hari } = lessonsOn(clockIn('Asia/Jakarta').slice(0, 10), false)
  // The same number picks the option, such as `6 JP` on `JUMAT`, and is looked for in the recap.
  const hours = hari === 'JUMAT' ? 6 : 10
  await office.goto('/kurikulum/jadwal')
  await choose(office.getByPlaceholder('Pilih kelas'), kelas.name)
  await office.getByRole('button', { name: `${hari} jam 1: kosong` }).click()
  await choose(dialog.getByLabel('Mata Pelajaran'), 'Matematika')
  // The test never fills in the teacher: the page has to find her through the assignment, and
  // polling waits for that before saving.
  await expect.poll(() => dialog.getByLabel('Guru Pengampu').inputValue()).toContain(teacher.nama_guru)
  await dialog.getByLabel('Durasi').selectOption({ label: `${hours} JP` })
  await dialog.getByRole('button', { name: 'Simpan' }).click()
  await dialog.waitFor({ state: 'detached' })

  const phone = await open(teacher.email, '/dashboard', { width: 360, password })
  // With a dialog open, the page behind it may hold a button of the same name, so the last one in
  // the document is taken.
  const press = (name: string) => phone.getByRole('button', { name, exact: true }).last().click()
  await phone.getByRole('article').filter({ hasText: kelas.name }).getByRole('button', { name: /^Buka/ }).click()
  await press('Ambil foto')
  await press('Buka Sesi')
  await phone
    .getByRole('dialog')
    .getByRole('button', { name: /Jurnal/ })
    .click()
  await phone.getByLabel('Judul Materi').fill('Barisan aritmetika')
  await press('Simpan Jurnal')
  await phone.getByText('Jurnal KBM berhasil disimpan!').waitFor()
  await phone.goto('/attendance/riwayat-ajar')
  // Only a closed entry matches, so this click opens it and cannot close it.
  await phone.getByRole('listitem').filter({ hasText: kelas.name }).getByRole('button', { expanded: false }).click()
  await phone.getByText('Barisan aritmetika').first().waitFor()

  await office.goto('/kurikulum/rekap-kbm')
  const recap = office.getByRole('article').filter({ hasText: teacher.nama_guru })
  await recap.filter({ hasText: new RegExp(`Terlaksana\\s*${hours} JP`) }).waitFor()
  expect(errors).toEqual([])
})
