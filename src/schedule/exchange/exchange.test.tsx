/*
 * Drives the timetable pages through the screen, from sign-in to the visible result, for
 * contracts, printed timetables, bell times and the XML import. Data that a test needs beyond the
 * usual is first posted with `apiRequest`, before the page is visited. Where a request must or
 * must not have been sent, the recorded requests are checked as well.
 */
import { readFileSync } from 'node:fs'

import { screen, waitFor } from '@testing-library/react'
import { answerOnce, requests, signIn, visit } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { answer, choose, fillIn, gone, press, pressLabel, row, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { apiRequest } from '@/core/request'
import { DEFAULT_LESSON_HOUR_CONFIG } from '@/schedule/rules'

test('contracts that fail to load say so; one is deleted after a question', async () => {
  await signIn('kurikulum@sekolah.test')
  // Just the first read is refused, so the retry further down gets the real list.
  answerOnce('get', '/academic/jadwal-kontrak-kbm', { status: 403 })
  visit('/kurikulum/jadwal-kontrak')
  await screen.findByText('Kontrak KBM gagal dimuat')
  // Typed while the list is in its failed state: the search has to survive the retry.
  await fillIn('Input kontrak KBM', 'x akl 1')
  await press('Coba lagi')
  await pressLabel('Hapus kontrak Matematika X AKL 1')
  await answer('Ya, Hapus')
  await gone('Matematika')
  expect(requests('delete')).toHaveLength(1)
  await fillIn('Input kontrak KBM', 'x akl')
  await choose('Pilih Kelas', 'X AKL 2')
  // The text "x akl" fits more than one class, so a single heading with a count shows that the
  // class filter works too.
  await waitFor(() => expect(screen.getAllByText(/ kontrak$/, { selector: 'h2 *' })).toHaveLength(1))
  screen.getByText('X AKL 2', { selector: 'h2' })
})

test('the roster has a row for a lesson after the tenth hour, and is printed for staff who give it, too', async () => {
  withoutPictures()
  await signIn('kurikulum@sekolah.test')
  // Twelve hours a day.
  await apiRequest('put', '/tenants/cakrawala', { data: { shift_jam_pelajaran: DEFAULT_LESSON_HOUR_CONFIG } })
  const { data } = await apiRequest<object[]>('get', '/kurikulum/jadwal-kbm', { params: { kelas_id: 'x-akl-1' } })
  // Overrides fields of a copied lesson. Hour 12 lies beyond the ten rows printed at least, the
  // room name makes the row easy to find, and the lesson is given by someone the test expects
  // among the extra names of the teacher list.
  const late = { slot_index: 12, nama_ruangan: 'Aula', guru_pelaksana_id: 'guru-tu' }
  await apiRequest('post', '/kurikulum/jadwal-kbm', { data: { ...data[0], ...late } })
  visit('/kurikulum/jadwal')
  await press('Cetak Roster')
  expect((await row('R: Aula')).getByText('12')).toBeTruthy()
  // The last match is taken, as the same words may stand elsewhere on the page.
  await user.click(screen.getAllByText('Per Guru').at(-1)!)
  await choose('Guru yang dicetak', /Sri Hartati/)
  expect((await row('R: Aula')).getByText('12')).toBeTruthy()
  screen.getByText('SRI HARTATI, S.E.')
})

// The first value is the period chosen at the desk, the second the semester in the heading. The
// year in the heading is 2026/2027 in both cases, even when the desk stands in 2025/2026.
test.each([
  ['2026/2027 • Genap', 'GENAP'],
  ['2025/2026 • Genap', 'GANJIL'], // the bells are not those of then
])('at a desk that stands in %s, the bell times are printed for %s', async (period, semester) => {
  withoutPictures()
  await signIn()
  // Has to exist before the visit, so that the period can be chosen.
  await apiRequest('post', '/academic/semester', { data: { tahun_pelajaran_id: 'tp-2026', nama_semester: 'Genap' } })
  visit('/dashboard?tab=kurikulum&subtab=jam_kbm')
  await choose('Periode akademik', period)
  await press('Cetak Distribusi Jam')
  expect(await screen.findByText(`TAHUN PELAJARAN 2026/2027 – SEMESTER ${semester}`)).toBeTruthy()
})

test('nothing is uploaded for a year without semesters', async () => {
  await signIn()
  await apiRequest('post', '/academic/tahun-pelajaran', { data: { tahun: '2040/2041' } })
  visit('/kurikulum/jadwal')
  await press('Impor XML')
  await choose('Tahun Pelajaran', /2040/)
  await user.upload(screen.getByLabelText('Berkas XML'), new File(['<a/>'], 'jadwal.XML', { type: 'text/xml' }))
  // Waiting for the message first gives a wrongly sent upload time to show up in the check below.
  await screen.findByText('Silakan tentukan Tahun Pelajaran dan Semester sasaran terlebih dahulu.')
  expect(requests('post', '/academic/asc-importer/analyze')).toEqual([])
})

test('a mapping is thrown away only after a question', async () => {
  await signIn('kurikulum@sekolah.test')
  visit('/kurikulum/jadwal')
  await press('Impor XML')
  // Waits until a semester is set, because an upload without one is turned down.
  await screen.findByText(/Langkah 1 .* Ganjil$/)
  const xml = readFileSync('tests/samples/jadwal.xml', 'utf8')
  await user.upload(screen.getByLabelText('Berkas XML'), new File([xml], 'jadwal.xml', { type: 'text/xml' }))
  await screen.findByText(/^Langkah 2/)
  // Escape must bring up the question, and choosing to go on must leave the second step open.
  await user.keyboard('{Escape}')
  await answer('Lanjut mengisi')
  expect(screen.getByText(/^Langkah 2/)).toBeTruthy()
})
