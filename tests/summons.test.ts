/*
 * Drives one parent summons through three browser sessions: the counsellor's, the principal's and
 * a phone without an account. The counsellor's form creates the summons, the principal's letter
 * list yields the number and public token of its letter, and the phone opens the page behind that
 * token before and after the signature. The stages must run in this order, since each uses what
 * the one before it left in the school. At the end the page and the downloaded PDF must carry the
 * same facts.
 */
import { readFileSync } from 'node:fs'

import { expect, inject, onTestFinished, test } from 'vitest'

import { signIn } from '../scripts/look.mjs'
import { openBrowser } from './browser.ts'
import { readPdf } from './pdf.ts'

test('parents are summoned: the letter enters the register, is signed, and only then opens for them', async () => {
  const browser = await openBrowser()
  onTestFinished(() => browser.close())
  const errors: string[] = []
  // Other kinds of problem pass unrecorded: one that starts with `502 ` is kept, a 404 is not. The
  // list is read only at the end, so an early error does not stop the journey.
  const report = (problem: string) => /^(page error|error boundary|5\d\d )/.test(problem) && errors.push(problem)
  const open = (account?: string, device?: 'phone') =>
    signIn(browser, account, { device, site: inject('site'), password: 'rahasia', report })
  const [counsellor, principal, parent] = await Promise.all([open('bpbk'), open('kepsek'), open(undefined, 'phone')])
  // A second try meets the first one's summons.
  const reason = `Alpa sepekan tanpa kabar ${Date.now() % 100_000}`

  await counsellor.goto('/bpbk/pemanggilan')
  await counsellor.getByRole('button', { name: 'Tambah Pemanggilan' }).click()
  const form = counsellor.getByRole('dialog')
  await form.getByLabel('Siswa').first().fill('siswa-0300')
  await counsellor.keyboard.press('Enter')
  await form.getByText('Ganti Siswa').waitFor()
  await form.getByLabel('Alasan Pemanggilan').fill(reason)
  await form.getByLabel('Jam').fill('09:30')
  await form.getByLabel('Tempat').fill('Ruang BK Lantai 2')
  // Listening starts before the click, because an answer that came first would be missed. The
  // pupil's name is taken from it, as the form was filled with `siswa-0300` only.
  const saving = counsellor.waitForResponse(
    (answer) => answer.request().method() === 'POST' && new URL(answer.url()).pathname.endsWith('/pemanggilan'),
  )
  await form.getByRole('button', { name: 'Simpan' }).click()
  const student: string = (await (await saving).json()).data.Siswa.nama_siswa
  const summons = counsellor.getByRole('row', { name: reason })
  await summons.getByRole('button', { name: 'Kirim', exact: true }).click()
  await summons.getByText('Catat Hasil').waitFor()

  const listing = principal.waitForResponse(/\/api\/correspondence\/surat-keluar\?/)
  await principal.goto('/correspondence/surat-keluar')
  const letters: Record<string, string>[] = (await (await listing).json()).data
  // The letter is recognised by the reason at the end of its summary. If none matches, the
  // destructuring throws here.
  const { nomor_surat, public_token, status } = letters.find(({ isi_ringkas }) => isi_ringkas?.endsWith(reason))!
  expect(status).toBe('MENUNGGU_TTD')
  await parent.goto(`/surat/${public_token}`)
  await parent.getByText(/belum ditandatangani/).waitFor()

  const letter = principal.getByRole('row', { name: nomor_surat })
  await letter.getByRole('button', { name: /^Tanda Tangani/ }).click()
  await principal.getByRole('dialog').getByText('Ruang BK Lantai 2').waitFor()
  await principal.getByRole('button', { name: 'Setujui & Tanda Tangani' }).click()
  await principal.getByRole('dialog').waitFor({ state: 'detached' })

  await parent.reload()
  await parent.getByText('Ditandatangani secara elektronik').waitFor()
  const downloading = parent.waitForEvent('download')
  await parent.getByRole('button', { name: 'Unduh PDF Resmi' }).click()
  const { all } = await readPdf(new Blob([readFileSync(await (await downloading).path())]))
  const shown = await parent.getByRole('main').innerText()
  for (const told of [nomor_surat!, student, reason, '09:30', 'Ruang BK Lantai 2']) {
    expect(shown).toContain(told)
    // Lower case on both sides lets the PDF set a name in capitals, while the page must show it
    // exactly.
    expect(all.toLowerCase()).toContain(told.toLowerCase())
  }
  expect(all).toContain('Bambang Sutrisno')
  expect(errors).toEqual([])
})
