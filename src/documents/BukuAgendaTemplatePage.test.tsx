/*
 * Checks that a letter in the register can be printed again as what it was. The first test covers
 * `readLetter`, which works out module, document type and agenda from an entry's text and
 * category. The other two read the finished PDF: one goes through the page as a user would, the
 * other calls `printRegisteredLetter` directly. Both change the principal beforehand, so that a
 * reprint using the present name would fail.
 */
import { screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { requests, signIn, visit } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { expect, test, vi } from 'vitest'

import { formatTenantDateTime } from '@/core/dates'
import { useAuthStore } from '@/core/session'
import { tenantApi } from '@/core/tenant'
import { getTenantToday } from '@/core/time'

import { printRegisteredLetter } from './letterPdf'
import { readLetter } from './rules'

const from = (module: string) => `Digenerasikan dari modul Cetak Berkas (${module}). Agenda: Rapat`

// Neither text nor category decides alone. `Peringatan` gives the attendance warning even where
// the text names `kesiswaan`, while `Panggilan` gives `letter_summons` for `kesiswaan` but
// `letter_bk_call` for `attendance`. A text that speaks of BP/BK itself is enough under the
// category `Lain`, and `Dinas` ends as a plain letter.
test.each([
  [from('kesiswaan'), 'Panggilan', 'kesiswaan letter_summons: Rapat'],
  [from('attendance'), 'Peringatan', 'attendance attendance_warning: Rapat'],
  [from('attendance'), 'Panggilan', 'bpbk letter_bk_call: Rapat'],
  [from('kesiswaan'), 'Peringatan', 'attendance attendance_warning: Rapat'],
  ['Digenerasikan dari modul BP/BK - Pemanggilan Orang Tua. Alasan: Rapat', 'Lain', 'bpbk letter_bk_call: Rapat'],
  ['Rapat', 'Dinas', 'bpbk letter_plain: Rapat'],
  [from('hubin'), 'Dinas', 'bpbk letter_plain: Rapat'],
  [from('bpbk'), 'Panggilan', 'bpbk letter_bk_call: Rapat'],
])('the entry "%s" (%s) is drawn as %s', (isi_ringkas, kategori_surat, expected) => {
  const { module, printType, agenda } = readLetter({ isi_ringkas, kategori_surat })
  expect(`${module} ${printType}: ${agenda}`).toBe(expected)
})

test('a sent letter is printed again with its number and stamp; a new one appears in the book', async () => {
  const downloads = catchDownloads()
  withoutPictures()
  // `null` is what a browser returns for a blocked window. The letter is then expected among the
  // downloads.
  vi.spyOn(window, 'open').mockReturnValue(null)
  const user = userEvent.setup()
  await signIn()
  await tenantApi.updateTenant('cakrawala', { kepala_sekolah: 'Dra. Sri Mulyani' })
  // The school is changed under the first sign-in; from here on the session is that of the account
  // that works with the book.
  await useAuthStore.getState().loginAction('tu@sekolah.test', 'rahasia')
  visit('/correspondence/buku-agenda')
  await user.click(await screen.findByRole('tab', { name: 'Panggilan' }))
  // The first request is for all categories, the second for the chosen tab. Waiting for both keeps
  // the row below from being taken out of a list that is about to be replaced.
  await waitFor(() => expect(requests('get', '/correspondence/surat-keluar')).toHaveLength(2))
  const number = `800 / 120 / TU / ${getTenantToday().slice(0, 4)}`
  const row = (await screen.findByText(number)).closest('tr')!
  await user.click(row.querySelector('button')!)
  await waitFor(() => expect(downloads).toHaveLength(1))
  const { all } = await readPdf(downloads[0]!.file)
  expect(all).toContain(`Nomor : ${number}`)
  expect(all).toContain('Keterlambatan berulang')
  expect(all).toContain('TANDA TANGAN ELEKTRONIK')
  // The register knows no appointment of this summons.
  expect(all).toMatch(/Hari \/ Tanggal\W+?\.{20}/)
  // It keeps the day on which it was signed, and who signed it.
  expect(all).toContain(`Bandung, ${formatTenantDateTime(Date.now() - 18 * 86_400_000)}`)
  // The signer recorded with the letter must win over the principal entered above.
  expect(all).not.toContain('Sri Mulyani')

  // A letter that is no summons keeps its own recipient. `Orang Tua` in it would mean that it was
  // drawn with the wrong form.
  await user.click(screen.getByRole('tab', { name: 'Semua' }))
  const [invitation] = await screen.findAllByText('Permohonan Narasumber Pekan Literasi')
  await user.click(invitation!.closest('tr')!.querySelector('button')!)
  await waitFor(() => expect(downloads).toHaveLength(2))
  const plain = (await readPdf(downloads[1]!.file)).all
  expect(plain).toContain('Dinas Perpustakaan dan Arsip Kota Bandung')
  expect(plain).not.toContain('Orang Tua')
  await user.click(screen.getByRole('button', { name: 'Catat Surat' }))
  await user.type(await screen.findByLabelText('Nomor Surat'), '900')
  await user.type(screen.getByLabelText('Perihal'), 'Rapat Komite')
  // `{Enter}` in the last field submits the form.
  await user.type(screen.getByLabelText('Tujuan'), 'Komite{Enter}')
  // This is the check itself: `findByText` rejects if no such row appears, and it does not match
  // the value typed into the field.
  await screen.findByText('Rapat Komite')
})

test('where no signer is named, last year’s letter keeps the principal of that year', async () => {
  withoutPictures()
  await signIn()
  await tenantApi.updateTenant('cakrawala', { kepala_sekolah: 'Dra. Sri Mulyani' })
  // The record is handed over directly, so this letter need not be in the register. Its date,
  // `2026-03-02`, is what leads to the principal of that time.
  const { all } = await readPdf(
    await printRegisteredLetter({
      nomor_surat: '421 / 7',
      judul: 'Undangan',
      tujuan_surat: 'Komite',
      tanggal_surat: '2026-03-02',
      isi_ringkas: 'Rapat',
      kategori_surat: 'Dinas',
      status: 'DIKIRIM',
      Siswa: null,
    }),
  )
  expect(all).toContain('Bambang Sutrisno')
  expect(all).not.toContain('Sri Mulyani')
})
