/*
 * Drives the calendar screen through the whole app and checks both what it shows and what it
 * sends. Each test opens the route as a user, by default one of the curriculum staff, and works it
 * by its Indonesian labels. Where a colleague or the server's own check is meant, a test posts
 * directly with apiRequest and so goes around the form. The clock is set before each test, because
 * the year and month on which the calendar opens follow from today.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, hearColleagues, openApp, requests } from '@tests/app'
import { catchDownloads } from '@tests/files'
import { press, user } from '@tests/screen'
import { beforeEach, expect, test, vi } from 'vitest'

import { apiRequest } from '@/core/request'

// Fakes Date alone, so the real timers by which findBy and waitFor poll keep running. The moment
// lies in October 2026, inside the school year 2026/2027 that the tests work on.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T03:00:00Z') }))

const path = '/kurikulum/kalender'
const open = (email = 'kurikulum@sekolah.test') => openApp(path, email)

test('an event is added on its day from a preset, refused once, and keeps what was typed', async () => {
  await open()
  await user.dblClick(await screen.findByLabelText('Rabu, 14 Oktober 2026'))
  const form = within(await screen.findByRole('dialog'))
  await user.click(form.getByText('Simpan'))
  await form.findByText('Judul minimal 3 karakter')
  await user.click(await form.findByLabelText('Pilih dari Preset Event (Autofill Cepat)'))
  await user.click(await screen.findByRole('option', { name: 'Hari Guru Nasional (Kegiatan Sekolah)' }))
  await user.type(form.getByLabelText('Keterangan (opsional)'), 'Di lapangan')
  // Refuses a single save. The second press sends the same open form again, so the body checked
  // below shows that the refusal cleared nothing that was typed.
  answerOnce('post', '/kurikulum/kalender', { body: { message: 'Kalender sedang dikunci.' } })
  await user.click(form.getByText('Simpan'))
  await form.findByText('Kalender sedang dikunci.')
  await user.click(form.getByText('Simpan'))
  await screen.findByText('Event berhasil ditambahkan')
  expect(requests('post', '/kurikulum/kalender').at(-1)?.body).toMatchObject({
    judul: 'Hari Guru Nasional',
    jenis: 'KEGIATAN',
    tanggal_mulai: '2026-10-14',
    tanggal_selesai: '2026-10-14',
    keterangan: 'Di lapangan',
  })
  await screen.findByText('14 Okt — 14 Okt 2026')

  // A colleague's event appears by itself.
  const event = { judul: 'Rapat Komite', jenis: 'LAINNYA', tahun_pelajaran_id: 'tp-2026' }
  // Posted past the form and its write hook, so the new row has to reach the screen by the live
  // query.
  const data = { ...event, tanggal_mulai: '2026-10-20', tanggal_selesai: '2026-10-21' }
  await hearColleagues()
  await apiRequest('post', '/kurikulum/kalender', { data })
  await screen.findByText('Rapat Komite')
})

test('an end before the start is told, also while the end is missing', async () => {
  await open()
  await user.click(await screen.findByLabelText('Tambah Event'))
  await press('Simpan')
  await screen.findByText('Tanggal mulai wajib diisi')
  screen.getByText('Tanggal selesai wajib diisi')
  await user.click(screen.getByLabelText('Tanggal Mulai'))
  await user.click(await screen.findByLabelText('15 Oktober 2026'))
  await press('Simpan')
  await screen.findByText('Tanggal selesai tidak boleh sebelum tanggal mulai')
  // Neither attempt may have left the form: not the one without dates, nor the one with a start
  // and no end.
  expect(requests('post')).toEqual([])

  // The request itself is checked here, without the form. From 2026-12-14, an end on 2027-12-16 is
  // more than 365 days on and is refused, while 2027-01-16 merely crosses the new year and is
  // accepted.
  const data = { judul: 'Classmeeting', tahun_pelajaran_id: 'tp-2026', tanggal_mulai: '2026-12-14' }
  const save = (tanggal_selesai: string) => apiRequest('post', path, { data: { ...data, tanggal_selesai } })
  await expect(save('2027-12-16')).rejects.toThrow('Periksa tahunnya')
  await save('2027-01-16')
})

test('selected events are deleted together, and a year is filled again from the presets', async () => {
  await open()
  // Christmas lies outside October, so the list is widened to the year before its row can be
  // ticked.
  await press('Setahun')
  await user.click(await screen.findByLabelText('Pilih event Hari Raya Natal'))
  await user.click(screen.getByLabelText('Pilih event Hari Guru Nasional'))
  await press('Hapus')
  await press('Hapus Event')
  await screen.findByText('2 agenda dihapus.')
  // The old row has to be gone first, or the last search for it would succeed before the presets
  // had brought it back.
  await waitFor(() => expect(screen.queryByText('Hari Raya Natal')).toBeNull())
  // As many are added as were deleted: agenda that is still in the calendar does not come a second
  // time.
  await user.click(screen.getByLabelText('Isi dari Preset'))
  await press('Isi Kalender')
  await screen.findByText('2 agenda ditambahkan.')
  await screen.findByText('Hari Raya Natal')
})

test('whoever does not keep the calendar reads it, and takes it along', async () => {
  const downloads = catchDownloads()
  await open('siswa@sekolah.test')
  const day = await screen.findByLabelText('Rabu, 28 Oktober 2026')
  await user.click(day)
  await screen.findByText('Peringatan Hari Sumpah Pemuda', { selector: 'li span' })
  // The same double click opens the form for the curriculum staff in the first test. The day's
  // list was awaited above, so the absence of a dialog is not just a page that is still loading.
  await user.dblClick(day)
  expect(screen.queryByRole('dialog')).toBeNull()
  expect(screen.queryByLabelText(/^Ubah/)).toBeNull()
  await user.click(screen.getByLabelText('Ekspor iCal'))
  await waitFor(() => expect(downloads).toHaveLength(1))
  expect(downloads[0]!.name).toBe('Kalender_Akademik_2026-2027.ics')
  expect(await downloads[0]!.file.text()).toContain('SUMMARY:Peringatan Hari Sumpah Pemuda')
})

test('in the holidays the calendar opens on this July, with what is left of them', async () => {
  // Replaces the hook's clock for this test. July 2027 belongs to 2027/2028, which is not on
  // record yet, so the screen stays with 2026/2027 and its last month, June, until the year is
  // posted below.
  vi.setSystemTime('2027-07-02T03:00:00Z')
  await open()
  await screen.findAllByText('Juni 2027') // as far as the calendar goes by now
  await hearColleagues()
  await apiRequest('post', '/academic/tahun-pelajaran', { data: { tahun: '2027/2028' } })
  await screen.findAllByText('Juli 2027')
  expect(await screen.findByText('Libur Akhir Tahun Pelajaran', { selector: 'li span' })).toBeTruthy()
})
