import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { catchDownloads } from '@tests/files'
import { answer, fillIn, gone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { dayOf } from '@/core/records'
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
  await screen.findByText('Perangkat atau browser Anda tidak mendukung layanan lokasi GPS')
  await fillIn('Tautan Berkas MoU', 'javascript:alert(1)')
  await press('Simpan')
  await screen.findByText('Tautan harus diawali http:// atau https://')
  await fillIn('Tautan Berkas MoU', 'https://berkas.test/mou.pdf')
  await fillIn('Alamat', 'Jl. Baru 1')
  await press('Simpan')
  ;(await row('CV Baru')).getByText('Belum Ada MoU')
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
  await hubinApi.updateMitra('mitra-3', { bidang: 'Perbankan' }) // by a colleague
  await press('Ekspor (1)')
  await waitFor(() => expect(downloads).toHaveLength(1))
  expect((await readSheet(downloads[0]!.file as File)).rows.at(-1)!.slice(0, 3)).toEqual([1, BANK, 'Perbankan'])
})

test('an agreement is renewed for this partner, and the one before it deleted', async () => {
  await openApp('/hubin/mitra', 'hubin@sekolah.test')
  const numbers = async (id: string) => (await hubinApi.getMoUHistory(id)).map(({ mou_nomor }) => mou_nomor).sort()
  await rowAction(BANK, 'Riwayat & Perpanjangan Dokumen MoU')
  await press('Tambah / Perpanjang MoU')
  await fillIn(/^Nomor MoU/, '113/MOU/SMK-CKR')
  await fillIn('Tanggal Mulai', '2028-11-27')
  await fillIn(/^Tanggal Berakhir/, '2031-11-26')
  await press('Simpan')
  await row('113/MOU/SMK-CKR')
  expect(await numbers('mitra-3')).toEqual(['003/MOU/SMK-CKR', '113/MOU/SMK-CKR'])
  await rowAction('003/MOU/SMK-CKR', 'Hapus')
  await answer('Hapus')
  await waitFor(async () => expect(await numbers('mitra-3')).toEqual(['113/MOU/SMK-CKR']))
})

test.each([
  ['another number and the same days', '113/MOU/SMK-CKR', 0],
  ['the same number for the next term', '003/MOU/SMK-CKR', 3],
])(
  'an agreement of %s is the partner’s, and the one before it kept, also where the server does neither',
  async (_, mou_nomor, years) => {
    await openApp('/hubin/mitra', 'hubin@sekolah.test')
    const partner = async () => (await hubinApi.getMitra({ search: BANK })).rows[0]!
    const before = await partner()
    const later = (day: string) => `${Number(day.slice(0, 4)) + years}-06-15`
    const [first, last] = [before.mou_tanggal_mulai, before.mou_tanggal_berakhir].map((day) =>
      years ? later(day) : dayOf(day),
    )
    await hubinApi.deleteMoUHistory('mou-mitra-3') // as if it had only been typed into the profile
    await rowAction(BANK, 'Riwayat & Perpanjangan Dokumen MoU')
    await press('Tambah / Perpanjang MoU')
    await fillIn(/^Nomor MoU/, mou_nomor)
    await fillIn('Tanggal Mulai', first!)
    await fillIn(/^Tanggal Berakhir/, last!)
    answerOnce('post', '/hubin/mitra/mitra-3/mou', { body: { success: true, data: null } })
    await press('Simpan')
    await screen.findByText('MoU berhasil dicatat')
    expect(await partner()).toMatchObject({ mou_nomor, mou_tanggal_berakhir: `${last}T00:00:00.000Z` })
    expect(requests('post')).toMatchObject([
      { body: { mou_nomor } },
      { body: { mou_nomor: '003/MOU/SMK-CKR', mou_tanggal_berakhir: before.mou_tanggal_berakhir } },
    ])
  },
)

test.each([
  [
    'the next one, after the former is kept',
    '113/MOU/SMK-CKR',
    '2028-11-27',
    '2031-11-26',
    ['003/MOU/SMK-CKR', '113/MOU/SMK-CKR'],
  ],
  [
    'the one in force, after an old one is entered',
    '001/MOU/SMK-CKR',
    '2015-11-27',
    '2018-11-26',
    ['001/MOU/SMK-CKR', '003/MOU/SMK-CKR'],
  ],
])(
  'a partner has %s, also where the server takes whichever is entered last',
  async (_, mou_nomor, first, last, written) => {
    await openApp('/hubin/mitra', 'hubin@sekolah.test')
    const [before] = (await hubinApi.getMitra({ search: BANK })).rows
    await hubinApi.deleteMoUHistory('mou-mitra-3') // as if it had only been typed into the profile
    await rowAction(BANK, 'Riwayat & Perpanjangan Dokumen MoU')
    await press('Tambah / Perpanjang MoU')
    await fillIn(/^Nomor MoU/, mou_nomor)
    await fillIn('Tanggal Mulai', first)
    await fillIn(/^Tanggal Berakhir/, last)
    const taken = { ...before, mou_nomor, mou_tanggal_berakhir: `${last}T00:00:00.000Z` }
    answerOnce('post', '/hubin/mitra/mitra-3/mou', { body: { success: true, data: null } })
    answerOnce('get', '/hubin/mitra', {}) // as it was before
    answerOnce('get', '/hubin/mitra', { body: { success: true, data: [taken] } })
    await press('Simpan')
    await screen.findByText('MoU berhasil dicatat')
    const sent = requests().flatMap(({ method, body }) => (method === 'get' ? [] : (body as { mou_nomor: string })))
    expect(sent.slice(-2).map((one) => one.mou_nomor)).toEqual(written)
  },
)

test('an old agreement that is entered late does not bring back the one that a colleague has renewed', async () => {
  await openApp('/hubin/mitra', 'hubin@sekolah.test')
  await rowAction(BANK, 'Riwayat & Perpanjangan Dokumen MoU')
  const [before] = (await hubinApi.getMitra({ search: BANK })).rows
  const renewed = { mou_nomor: '113/MOU/SMK-CKR', mou_tanggal_berakhir: '2031-11-26T00:00:00.000Z' }
  await hubinApi.updateMitra('mitra-3', renewed)
  await press('Tambah / Perpanjang MoU')
  const [mou_nomor, last] = ['001/MOU/SMK-CKR', '2018-11-26']
  await fillIn(/^Nomor MoU/, mou_nomor)
  await fillIn(/^Tanggal Berakhir/, last)
  const taken = { ...before, mou_nomor, mou_tanggal_berakhir: `${last}T00:00:00.000Z` }
  answerOnce('get', '/hubin/mitra', {})
  answerOnce('get', '/hubin/mitra', { body: { success: true, data: [taken] } }) // whichever is entered last
  await press('Simpan')
  await screen.findByText('MoU berhasil dicatat')
  expect(requests('put').at(-1)).toMatchObject({ body: renewed })
})

test.each([
  ['/hubin/mitra', () => rowAction(BANK, 'Edit Profil & MoU Mitra')],
  ['/hubin/penempatan', async () => user.click((await screen.findAllByRole('button', { name: BANK }))[0]!)],
])('an agreement over which the next one is typed at %s stays in the history', async (page, edit) => {
  await openApp(page, 'hubin@sekolah.test')
  await hubinApi.deleteMoUHistory('mou-mitra-3') // as on a server that keeps none by itself
  await edit()
  await fillIn(/^Nomor MoU/, '113/MOU/SMK-CKR')
  await fillIn('Tanggal Mulai', '2028-11-27')
  await fillIn(/^Tanggal Berakhir/, '2031-11-26')
  await press('Simpan Perubahan')
  await screen.findByText(/^Data mitra berhasil/)
  const numbers = (await hubinApi.getMoUHistory('mitra-3')).map(({ mou_nomor }) => mou_nomor)
  expect(numbers).toEqual(['113/MOU/SMK-CKR', '003/MOU/SMK-CKR'])
})

test('the next partner stays open while the list is read again', async () => {
  await openApp('/hubin/mitra', 'hubin@sekolah.test')
  await rowAction(BANK, 'Edit Profil & MoU Mitra')
  await fillIn(/Nama Mitra/, 'Bank Baru')
  for (const delay of [0, 1000, 1000]) answerOnce('get', '/hubin/mitra', { delay })
  await press('Simpan Perubahan')
  await screen.findByText('Data mitra berhasil disimpan')
  await user.keyboard('{Escape}')
  await pressLabel('Tambah Mitra')
  await fillIn(/Nama Mitra/, 'CV Baru')
  await row('Bank Baru')
  expect(screen.getByLabelText(/Nama Mitra/)).toHaveProperty('value', 'CV Baru')
})

test('the unchanged template can be imported', async () => {
  const downloads = catchDownloads()
  await signIn('hubin@sekolah.test')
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
  expect(requests('put')).toMatchObject([{ body: { pic_nama: 'Rina', kuota_pkl: 24, mou_nomor: '003/MOU/SMK-CKR' } }])
})

test('fields that the form was never given are not emptied, and numbers that came as texts are numbers', async () => {
  await signIn('hubin@sekolah.test')
  const onSubmit = vi.fn<(record: object) => void>()
  const editingMitra = { nama: BANK, latitude: '-6.9400' as unknown as number }
  showDialog(<MitraFormModal isEditKontakOnly {...{ editingMitra, onSubmit }} onClose={() => {}} />)
  await fillIn('Nama PIC', 'Rina')
  await press('Simpan Perubahan')
  await waitFor(() => expect(onSubmit).toHaveBeenCalledWith({ nama: BANK, latitude: -6.94, pic_nama: 'Rina' }))
})

test('a partner is found again before it is saved, however many there are', async () => {
  await signIn('hubin@sekolah.test')
  for (let n = 0; n < 21; n++) await hubinApi.createMitra({ nama: `CV Zamrud ${n}` })
  const editingMitra = (await hubinApi.getMitra({ limit: 200 })).rows.find(({ nama }) => nama === 'CV Zamrud 9')!
  const onSubmit = vi.fn<(record: object) => void>()
  showDialog(<MitraFormModal editingMitra={editingMitra} onSubmit={onSubmit} onClose={() => {}} />)
  await fillIn('Nama PIC', 'Rina')
  await press('Simpan Perubahan')
  await waitFor(() => expect(onSubmit).toHaveBeenCalled())
})
