/*
 * Drives the flag ceremony page through the whole app and checks both what the screen shows and
 * which requests went out. The tests cover the rotation, substitutes and deletion, a change of
 * semester during an edit, closed classes, reminders, printing, and entries that lack ids. Several
 * wait for the line of the replaced entry first, as a sign that the roster has loaded.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { answer, choose, column, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { semesterApi } from '@/academic/periods/api'
import { dataChanged } from '@/core/cache'

import { pembinaUpacaraApi } from './api'

const path = '/kesiswaan/pembina-upacara'
const open = () => openApp(path, 'kesiswaan@sekolah.test')

test('a rotation takes the ticked groups and fills the free Mondays', async () => {
  // In the middle of the semester.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-09-21T10:00+07:00') })
  // The date is faked before the app opens, so the page starts on that day. Timers stay real,
  // which the waiting queries rely on.
  await open()
  await screen.findByText(/^Digantikan: /)
  // Counted only once the roster is there; an earlier count would make the later growth prove
  // nothing.
  const before = column('Tanggal').length
  await press('Buat Rotasi')
  await press('Batal Semua')
  // Escape with changed ticks asks before closing; the answer goes on with the same dialog.
  await user.keyboard('{Escape}')
  await answer('Lanjut mengisi')
  await pressLabel('Sertakan Pimpinan & Struktural')
  await press('Simulasi & Selesai')
  await press('Buat Jadwal')
  await gone('Buat Jadwal')
  const { guru_ids } = requests('post', `${path}/auto-generate`)[0]!.body as { guru_ids: string[] }
  expect(guru_ids).toContain('guru-walikelas')
  expect(guru_ids).not.toContain('guru-kepsek')
  // The dialog may be gone before the new rows have been read, hence the wait.
  await waitFor(() => expect(column('Tanggal').length).toBeGreaterThan(before))
  expect(column('Tanggal').every((day) => day.endsWith('Senin'))).toBe(true)
})

test('a substitute changes the entry; ticked entries go in one request', async () => {
  await open()
  // The last entry is upacara-12, as the address of the request below confirms.
  await user.click((await screen.findAllByLabelText(/^Edit jadwal/)).at(-1)!)
  await user.click(await screen.findByLabelText('Guru Pengganti'))
  await user.click((await screen.findAllByRole('option', { name: /,/ }))[0]!)
  await choose('Rombel Petugas', /^X AKL 2/)
  await press('Simpan Jadwal')
  await gone('Simpan Jadwal')
  // The status was never picked in the form; it follows from choosing a substitute.
  expect(requests('put', `${path}/upacara-12`)[0]?.body).toMatchObject({
    status: 'DIGANTIKAN',
    kelas_petugas_id: 'x-akl-2',
  })
  // One replaced entry was there from the start, and this one makes two.
  expect(screen.getAllByText(/^Digantikan: /)).toHaveLength(2)

  await user.click(screen.getAllByLabelText(/^Hapus jadwal/).at(-1)!)
  await answer('Ya, Hapus')
  await waitFor(() => expect(requests('delete')).toMatchObject([{ path: `${path}/upacara-12` }]))
  for (const box of screen.getAllByLabelText(/^Pilih jadwal/).slice(0, 2)) await user.click(box)
  await press('Hapus Terpilih')
  await answer('Ya, Hapus')
  await screen.findByText('0 jadwal upacara dihapus. 2 yang sudah dilaksanakan tetap tersimpan.')
  // Comparing the full list of posts shows that both ids went in a single request. The message
  // above reports 0 deleted because both ceremonies were already held.
  expect(requests('post').map(({ body }) => body)).toEqual([{ ids: ['upacara-1', 'upacara-2'] }])
})

test('an entry that is being changed when the next semester begins stays in its own', async () => {
  await openApp(path, 'admin@sekolah.test')
  await user.click((await screen.findAllByLabelText(/^Edit jadwal/)).at(-1)!)
  await fillIn('Tema Amanat', 'Disiplin')
  // Reads the semester of the latest roster request, so it tells which one the page is on now.
  const shown = () => requests('get', path).at(-1)!.query.semester_id
  const semester_id = shown()
  await semesterApi.create({ nama_semester: 'Genap', tahun_pelajaran_id: 'tp-2026', is_active: true })
  // The semester was created by a direct call, so the open page has to be told that its data is
  // out of date.
  void dataChanged('semester')
  // Saving before the page has moved on would send the old semester in any case and prove nothing.
  await waitFor(() => expect(shown()).not.toBe(semester_id))
  await press('Simpan Jadwal')
  await waitFor(() => expect(requests('put')[0]?.body).toMatchObject({ semester_id, tema_amanat: 'Disiplin' }))
})

test('a class that has been closed since stays named', async () => {
  await signIn('kesiswaan@sekolah.test')
  // Done after signing in but before the page is visited, so that the first read already has the
  // closed class.
  await pembinaUpacaraApi.update('upacara-12', { kelas_petugas_id: 'xii-mplb-2' })
  visit(path)
  await screen.findByText(/^Digantikan: /)
  await user.click(screen.getAllByLabelText(/^Edit jadwal/).at(-1)!)
  await waitFor(() => expect(screen.getByLabelText('Rombel Petugas')).toHaveProperty('value', 'XII MPLB 2 (MPLB)'))
})

test('reminders need a group, and are saved with its name', async () => {
  await open()
  await press('Pengingat WA')
  await press('Kirim Uji Coba')
  await screen.findByText('Pilih Group WhatsApp tujuan terlebih dahulu untuk uji coba.')
  await choose('Group WhatsApp Tujuan', 'Dewan Guru dan Staf')
  await press('Simpan Pengaturan')
  await gone('Simpan Pengaturan')
  // Matching an array also compares its length: a single post means that the refused trial sent
  // nothing.
  expect(requests('post').map(({ body }) => body)).toMatchObject([{ targetGroupName: 'Dewan Guru dan Staf' }])
})

test('a teacher changes nothing, and prints the roster also without the chart', async () => {
  withoutPictures()
  const downloads = catchDownloads()
  await openApp(path, 'guru@sekolah.test')
  await screen.findByText(/^Digantikan: /)
  expect(screen.queryByLabelText(/^(Edit|Hapus|Pilih|Tambah) jadwal/i)).toBeNull()
  // The organisation chart is refused once, and the PDF must still be produced.
  answerOnce('get', '/academic/struktur-organisasi', { status: 403 })
  await pressLabel('Cetak Jadwal')
  await screen.findByText('Dokumen siap')
  await press('Unduh PDF')
  expect(downloads[0]?.name).toMatch(/^Jadwal_Pembina_Upacara_\d{4}_\d{4}_(Ganjil|Genap)\.pdf$/)
  const printed = JSON.stringify(await readPdf(downloads[0]!.file))
  expect(printed).toContain('Digantikan:')
  expect(printed).not.toContain('CONTOH')
})

test('coach and class that come by name only keep their duty', async () => {
  await signIn('kesiswaan@sekolah.test')
  // Neither nested record has an id, so cleaning leaves both ids empty. The list and the single
  // entry are both answered this way, since the form may read either.
  const entry = { id: 'upacara-12', tanggal: '2027-03-29', GuruUtama: { nama_guru: 'Bambang' } }
  const data = { ...entry, KelasPetugas: { nama_kelas: 'X AKL 1' } }
  answerOnce('get', path, { body: { success: true, data: [data] } })
  answerOnce('get', `${path}/upacara-12`, { body: { success: true, data } })
  visit(path)
  await pressLabel(/^Edit jadwal/)
  // The name appears as a placeholder because there is no id to select.
  expect(await screen.findByLabelText('Rombel Petugas')).toHaveProperty('placeholder', 'X AKL 1')
  await fillIn('Tema Amanat', 'Disiplin')
  await press('Simpan Jadwal')
  await gone('Simpan Jadwal')
  // Empty ids are left out of the body instead of being sent as blanks, which would overwrite the
  // stored coach and class.
  expect(requests('put')[0]!.body).not.toHaveProperty('kelas_petugas_id')
  expect(requests('put')[0]!.body).not.toHaveProperty('guru_utama_id')
})
