/*
 * Drives the homeroom page through the whole app as a user would: finding rows, pressing labelled
 * buttons and reading messages. answerOnce replaces a single server reply to provoke failures or
 * special data, and requests tells what was sent. Since such a reply is used up by the next
 * matching call, where it is queued in a test matters.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import { answer, choose, gone, press, pressLabel, row, user } from '@tests/screen'
import { strFromU8, unzipSync } from 'fflate'
import { expect, test, vi } from 'vitest'

const path = '/kurikulum/wali-kelas'
const office = 'kurikulum@sekolah.test'

test('an assignment is switched off and on again; a failed read is no empty list', async () => {
  await openApp(path, office)
  await user.click((await row('XI PPLG 1')).getByLabelText('Nonaktifkan Wali Kelas'))
  await answer('Ya, Nonaktifkan')
  await gone('XI PPLG 1')
  // Queued just before the switch is pressed, so it hits the read that includes inactive rows.
  // "Coba lagi" then gets the ordinary reply.
  answerOnce('get', `${path}/struktur`, { status: 403 })
  await pressLabel('Tampilkan yang nonaktif')
  await screen.findByText('Penugasan wali kelas gagal dimuat')
  await press('Coba lagi')
  await user.click((await row('XI PPLG 1')).getByLabelText('Aktifkan Wali Kelas'))
  await answer('Ya, Aktifkan')
  await (await row('XI PPLG 1')).findByText('Aktif')
  // Switching off and on again together makes exactly one post to this address.
  expect(requests('post', `${path}/struktur/assign`)).toHaveLength(1)
})

test('an edit gives that class another teacher, and a deletion takes that assignment', async () => {
  await openApp(path, office)
  await user.click((await row('X AKL 2')).getByLabelText('Ubah penugasan wali kelas'))
  await choose(/^Pilih Guru/, /^Adi Saputra/)
  await press('Simpan Penugasan')
  // The row is looked up again on each attempt, because the list may be redrawn after the save.
  await waitFor(async () => expect((await row('X AKL 2')).queryByText('Adi Saputra, S.T.')).toBeTruthy())
  await user.click((await row('X AKL 2')).getByLabelText('Hapus Penugasan'))
  await answer('Ya, Hapus')
  await gone('X AKL 2')
})

test('an assignment that is moved to another class ends in the one before', async () => {
  await openApp(path, office)
  await user.click((await row('X AKL 2')).getByLabelText('Ubah penugasan wali kelas'))
  await choose(/^Pilih Kelas/, /^X DKV 2/)
  await press('Simpan Penugasan')
  await row('X DKV 2')
  await gone('X AKL 2')
  // One PUT has to do both: fill the new class and end the assignment in the old one.
  expect(requests('put')).toHaveLength(1)
})

// The absence of any button in the row covers editing, printing, switching and deleting at once.
test('a homeroom teacher only reads', async () => {
  await openApp(path, 'walikelas@sekolah.test')
  expect((await row('XI PPLG 1')).queryByRole('button')).toBeNull()
  expect(screen.queryByText('SK Massal')).toBeNull()
})

test('the template cannot be saved over one that was not read', async () => {
  await openApp(path, office)
  await row('XI PPLG 1')
  // The list is already on screen, so the refusal meets the read that the template dialog makes on
  // opening. Without a successful read the editor, and with it the save button, must not appear.
  answerOnce('get', '/sekolah/me', { status: 403 })
  await press('Template SK')
  await screen.findByText('Template SK gagal dimuat')
  expect(screen.queryByText(/SIMPAN TEMPLATE MASTER/)).toBeNull()
})

test('the package holds the decrees of all pages, signed in their year, and tells how many were not archived', async () => {
  withoutPictures()
  const downloads = catchDownloads()
  await signIn(office)
  visit(path)
  await row('XI PPLG 1')
  await choose('Tahun pelajaran', /2025\/2026/)
  // Waits until the old year's row has left before any reply is queued; otherwise the page's own
  // reading of the new year could use up one meant for the dialog.
  await gone('XI PPLG 1')
  // Two pages of one row each: total 2 with limit 1 makes the dialog read twice. The button's "(2"
  // shows that both arrived. Neither row has a class, so the fallback word "Kelas" turns up in the
  // file name and the text.
  for (const id of ['1', '2']) {
    const data = [{ id, is_active: true, guru_id: id, Guru: { nama_guru: 'Ani' } }]
    answerOnce('get', `${path}/struktur`, { body: { success: true, data, pagination: { total: 2, limit: 1 } } })
  }
  // Refuses one of the two archive posts. The package must still hold both decrees, and the
  // warning must say 1 of 2.
  answerOnce('post', `${path}/sk-arsip`, { status: 403 })
  const chart = { KEPALA_SEKOLAH: [{ id: '1', nama: '', members: [{ id: '1', name: 'Drs. Asep' }] }] }
  answerOnce('get', '/academic/struktur-organisasi/tree', { body: { success: true, data: chart } })
  await press('SK Massal')
  const download = await screen.findByRole<HTMLButtonElement>('button', { name: /Unduh ZIP Paket Dokumen \(2/ })
  await waitFor(() => expect(download.disabled).toBe(false))
  await user.click(download)
  await screen.findByText('1 dari 2 SK gagal diarsipkan.')

  const files = unzipSync(new Uint8Array(await downloads[0]!.file.arrayBuffer()))
  const decree = strFromU8(files['SK_Wali_Kelas/SK_Wali_Kelas_Ani_Kelas_2.html']!)
  // [^]* also matches line breaks, so this checks the order on the page: letterhead, unfilled
  // number, class, and the head from the chart given above.
  expect(decree).toMatch(/kop-surat-shared[^]*Nomor : \[BELUM DIISI\][^]*WALI KELAS Kelas[^]*Drs. Asep/)
  expect(requests('post', `${path}/sk-arsip`)).toHaveLength(2)
})

test('a printed decree is archived; those of another year are of its own teachers', async () => {
  withoutPictures()
  // Stands in for the print window and records the HTML written to it, so the test can read the
  // printed decree without a real window.
  const paper = { document: { write: vi.fn<(html: string) => void>(), close: vi.fn<() => void>() } }
  vi.spyOn(window, 'open').mockReturnValue(paper as unknown as Window)
  await openApp(path, office)
  await user.click((await row('XI PPLG 1')).getByLabelText('Cetak SK Wali Kelas'))
  await screen.findByText(/Nomor dan tanggal SK diketik sekali pada template/)
  const print = await screen.findByRole<HTMLButtonElement>('button', { name: /Cetak SK Wali Kelas \(PDF\)/ })
  await waitFor(() => expect(print.disabled).toBe(false))
  await user.click(print)
  expect(paper.document.write.mock.calls[0]![0]).toContain('WALI KELAS XI PPLG 1')
  // Printing once must leave exactly one archive entry, and it must name the printed class.
  expect(requests('post', `${path}/sk-arsip`)).toMatchObject([{ body: { nama_kelas: 'XI PPLG 1' } }])
  await user.keyboard('{Escape}')

  await press('Lainnya')
  await press('Arsip SK')
  await user.click((await row('Kelas: X AKL 1')).getByText('Preview / Cetak'))
  await screen.findByText(/^Arsip SK Wali Kelas - .*\(X AKL 1\)$/)
  // The first Escape closes the archived decree, the second the archive list beneath it.
  await user.keyboard('{Escape}')
  await user.keyboard('{Escape}')

  await choose('Tahun pelajaran', /2025\/2026/)
  await press('SK Massal')
  await screen.findByText('Tidak ada penugasan wali kelas aktif pada 2025/2026.')
  await user.keyboard('{Escape}')

  await press('Lainnya')
  await press('Salin dari Tahun Lain')
  // The page is on 2025/2026, which has no active assignments, so the row found at the end can
  // only have come from the copy.
  await choose(/^Dari Tahun Pelajaran/, /2026\/2027/)
  await press('Salin Penugasan')
  await (await row('XI PPLG 1')).findByText('Siti Nurhaliza Rahmawati, S.Pd.')
})
