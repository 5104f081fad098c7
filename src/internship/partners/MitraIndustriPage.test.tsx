/*
 * Checks the partner pages through the app as a user sees them, and a few functions directly. Most
 * tests sign in, act by labels and visible text, then compare the recorded requests or what the
 * API returns afterwards. Single answers can be delayed or made to fail, which is how retries and
 * slow reloads are tested. The records named in the tests, such as mitra-3, must exist in the test
 * data with the values expected here.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { catchDownloads } from '@tests/files'
import { answer, fillIn, gone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { readSheet } from '@/core/sheets'
import { hubinApi } from '@/internship/api'

import MitraFormModal from './MitraFormModal'
import { downloadMitraImportTemplate } from './sheets'

const BANK = 'Bank Artha Cibiru'

test('a partner is saved without a position, but not with a script for a link', async () => {
  await openApp('/hubin/mitra', 'hubin@sekolah.test')
  await pressLabel('Tambah Mitra')
  await fillIn(/Nama Mitra/, 'CV Baru')
  await press('Pin Lokasi Saya Saat Ini')
  // The test environment offers no geolocation, so the pin attempt ends in this message and the
  // form must remain usable without a position.
  await screen.findByText('Perangkat atau browser Anda tidak mendukung layanan lokasi GPS')
  await fillIn('Tautan Berkas MoU', 'javascript:alert(1)')
  await press('Simpan')
  await screen.findByText('Tautan harus diawali http:// atau https://')
  await fillIn('Tautan Berkas MoU', 'https://berkas.test/mou.pdf')
  await fillIn('Alamat', 'Jl. Baru 1')
  await press('Simpan')
  ;(await row('CV Baru')).getByText('Belum Ada MoU')
  // toMatchObject compares the length of arrays as well, so this also proves that the refused
  // first save sent nothing. The untouched fields show the conversions: quota to 0, text to null,
  // radius to its default.
  expect(requests('post', '/hubin/mitra')).toMatchObject([
    { body: { kuota_pkl: 0, radius: 100, latitude: null, bidang: null, alamat: 'Jl. Baru 1' } },
  ])
})

test('the quota is changed in its row, and ticked partners are exported as they are by then', async () => {
  const downloads = catchDownloads()
  await openApp('/hubin/mitra', 'hubin@sekolah.test')
  await pressLabel(`Quick Edit Kuota ${BANK}`)
  await pressLabel('Tambah 1')
  await pressLabel('Simpan Kuota (Enter)')
  await (await row(BANK)).findByText(/\/ 25 Siswa/)
  await user.click((await row(BANK)).getByRole('checkbox'))
  // The change comes after the row was ticked, so the export passes only if it reads the partner
  // again and does not use the row on screen.
  await hubinApi.updateMitra('mitra-3', { bidang: 'Perbankan' }) // by a colleague
  await press('Ekspor (1)')
  await waitFor(() => expect(downloads).toHaveLength(1))
  expect((await readSheet(downloads[0]!.file as File)).rows.at(-1)!.slice(0, 3)).toEqual([1, BANK, 'Perbankan'])
})

test('an agreement is renewed, once although the first try fails halfway, and the one before it deleted', async () => {
  await openApp('/hubin/mitra', 'hubin@sekolah.test')
  const numbers = async (id: string) => (await hubinApi.getMoUHistory(id)).map(({ mou_nomor }) => mou_nomor).sort()
  // With its history entry gone, number 003 is known only from the partner's profile. Finding it
  // in the history later shows that the renewal carried it over.
  await hubinApi.deleteMoUHistory('mou-mitra-3') // its own agreement stands in the profile alone
  await rowAction(BANK, 'Riwayat & Perpanjangan Dokumen MoU')
  await press('Tambah / Perpanjang MoU')
  await fillIn(/^Nomor MoU/, '113/MOU/SMK-CKR')
  await fillIn('Tanggal Mulai', '2028-11-27')
  await fillIn(/^Tanggal Berakhir/, '2031-11-26')
  // Only the next PUT fails; the second press of the button reaches the usual answer.
  answerOnce('put', '/hubin/mitra/mitra-3', { status: 500, body: { message: 'Basis data sibuk.' } })
  await press('Simpan')
  await screen.findByText('Basis data sibuk.')
  await press('Simpan')
  await row('113/MOU/SMK-CKR')
  // Exactly two numbers are expected: an entry added again by the second try would make a third.
  // The helper sorts them, so their order in the history does not matter.
  expect(await numbers('mitra-3')).toEqual(['003/MOU/SMK-CKR', '113/MOU/SMK-CKR'])
  await waitFor(async () =>
    expect((await hubinApi.getMitra({ search: BANK })).rows).toMatchObject([{ mou_nomor: '113/MOU/SMK-CKR' }]),
  )
  await rowAction('003/MOU/SMK-CKR', 'Hapus')
  await answer('Hapus')
  await waitFor(async () => expect(await numbers('mitra-3')).toEqual(['113/MOU/SMK-CKR']))
})

test('the next partner stays open while the list is read again', async () => {
  await openApp('/hubin/mitra', 'hubin@sekolah.test')
  await rowAction(BANK, 'Edit Profil & MoU Mitra')
  await fillIn(/Nama Mitra/, 'Bank Baru')
  // The next three reads of the list are answered in turn, the first without delay and the others
  // after a second each. That leaves time to open the next dialog before the reload is through.
  for (const delay of [0, 1000, 1000]) answerOnce('get', '/hubin/mitra', { delay })
  await press('Simpan Perubahan')
  await screen.findByText('Data mitra berhasil disimpan')
  await user.keyboard('{Escape}')
  await pressLabel('Tambah Mitra')
  await fillIn(/Nama Mitra/, 'CV Baru')
  // The new name in the table shows that the reload has arrived; only then does it mean something
  // that the typed text is still in the form.
  await row('Bank Baru')
  expect(screen.getByLabelText(/Nama Mitra/)).toHaveProperty('value', 'CV Baru')
})

test('the unchanged template can be imported', async () => {
  const downloads = catchDownloads()
  await signIn('hubin@sekolah.test')
  // No majors are passed, so the template must be valid without them. The one partner created is
  // the sample that the template itself contains.
  await downloadMitraImportTemplate([])
  const { data } = await hubinApi.importMitraFromExcel(new File([downloads[0]!.file], 'mitra.xlsx'))
  expect(data).toMatchObject({ created: 1, failed: 0 })
})

test('a supervisor changes the contact, and the rest goes as it is stored', async () => {
  await openApp('/hubin/mitra', 'pembimbing@sekolah.test')
  await rowAction(BANK, 'Update Kontak')
  expect(screen.queryByLabelText('Tambah Mitra')).toBeNull()
  await fillIn('Nama PIC', 'Rina')
  await press('Simpan Perubahan')
  await gone('Simpan Perubahan')
  // The quota and the agreement number were never on screen in this form, yet they must be in the
  // request with their stored values.
  expect(requests('put')).toMatchObject([{ body: { pic_nama: 'Rina', kuota_pkl: 24, mou_nomor: '003/MOU/SMK-CKR' } }])
})

test('a partner is found again before it is saved, however many there are', async () => {
  await signIn('hubin@sekolah.test')
  // Lengthens the list by 21 partners, so the one being edited need not stand on its first page.
  for (let n = 0; n < 21; n++) await hubinApi.createMitra({ nama: `CV Zamrud ${n}` })
  const editingMitra = (await hubinApi.getMitra({ limit: 200 })).rows.find(({ nama }) => nama === 'CV Zamrud 9')!
  const onSubmit = vi.fn<(record: object) => void>()
  showDialog(<MitraFormModal editingMitra={editingMitra} onSubmit={onSubmit} onClose={() => {}} />)
  await fillIn('Nama PIC', 'Rina')
  await press('Simpan Perubahan')
  // Saving first looks the partner up again, so this call happens only if that search found it.
  await waitFor(() => expect(onSubmit).toHaveBeenCalled())
})
