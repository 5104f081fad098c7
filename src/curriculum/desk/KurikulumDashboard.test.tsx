/*
 * Drives the curriculum desk and its neighbouring pages through the app as a user would, then
 * checks what the screen shows or which requests were sent. Tests that must read records or queue
 * a reply before the page asks for it call signIn first and visit later; others start with
 * openApp. A reply queued with answerOnce stands in for one request, so its place in a test
 * matters. The list from requests is in order of sending, and several checks rely on positions in
 * it.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, column, fillIn, gone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { dataChanged } from '@/core/cache'
import { kurikulumApi } from '@/curriculum/api'

const office = 'kurikulum@sekolah.test'
/**
 * The id is a key of the dashboard's sections.
 */
const section = (id: string) => `/dashboard?tab=kurikulum&subtab=${id}`

test('changed hours replace the row, and may hold for one major alone', async () => {
  await signIn(office)
  // These values are stored before the page opens, so that the new record for one major can be
  // shown to carry them over from the shared row.
  const place = { urutan: 7, is_active: false }
  await kurikulumApi.updateStrukturOrdering([{ id: 'tp-2026-10-MTK', ...place }])
  visit(section('struktur'))
  await rowAction('Matematika', 'Ubah')
  await fillIn('Jam Pelajaran Per Minggu (JP)', '6')
  await screen.findByText('Otonomi Sekolah (+2 JP/Minggu)')
  await pressLabel('Hanya untuk jurusan ini')
  await press('SIMPAN PEMETAAN')
  await gone('Edit Alokasi JP')
  // The major now has its own row with 6 JP, while the shared one must still read 4 JP. The choice
  // of Jurusan decides which of the two is listed.
  await (await row('Matematika')).findByText('6 JP')
  await choose('Jurusan', 'Berlaku untuk semua jurusan')
  await (await row('Matematika')).findByText('4 JP')
  await rowAction('Matematika', 'Ubah')
  await fillIn('Jam Pelajaran Per Minggu (JP)', '5')
  await press('SIMPAN PEMETAAN')
  await (await row('Matematika')).findByText('5 JP')
  // The first post creates a record and so may carry no id; a null or undefined id would pass as
  // well, since expect.anything() matches neither. The second changes the shared row and has to
  // name it, with jurusan_id null for all majors.
  const [own, shared] = requests('post', '/kurikulum/struktur').map(({ body }) => body)
  expect(own).toEqual(expect.not.objectContaining({ id: expect.anything() }))
  expect(own).toMatchObject({ mapel_id: 'MTK', tingkat: 10, jp_per_minggu: 6, jurusan_id: 'AKL', ...place })
  expect(shared).toMatchObject({ id: 'tp-2026-10-MTK', jp_per_minggu: 5, jurusan_id: null })
})

test('the structure is copied from one year to the other', async () => {
  await openApp(section('struktur'), office)
  await press('Salin Struktur')
  await choose(/^Tahun Pelajaran Asal/, '2025/2026')
  await choose(/^Tahun Pelajaran Tujuan/, /^2026\/2027/)
  await pressLabel('Timpa pemetaan yang sudah ada')
  await press('Salin')
  await gone('Salin Struktur Kurikulum')
  // Comparing the whole list also proves that a single post was sent.
  expect(requests('post').map(({ body }) => body)).toEqual([
    { from_tahun_pelajaran_id: 'tp-2025', to_tahun_pelajaran_id: 'tp-2026', overwrite: true },
  ])
})

test('the calendar shows the year of the desk, and has no second choice of it', async () => {
  await openApp(section('kalender'), office)
  await screen.findByText('Hari Raya Natal')
  expect(screen.queryByLabelText('Tahun pelajaran')).toBeNull()
  // The holiday is listed for the year that is open at first. That it goes away after this choice
  // shows that the calendar follows the desk's toolbar.
  await choose('Periode akademik', /^2025\/2026.*Genap/)
  await gone('Hari Raya Natal')
})

test('after a partly refused bulk plotting only the refused subject is sent again', async () => {
  await signIn(office)
  // The first read of the structure is answered with an empty list, so the plotting starts from
  // nothing.
  answerOnce('get', '/kurikulum/struktur', { status: 200, body: { success: true, data: [] } })
  visit('/kurikulum/struktur')
  await press('Tambah Pemetaan Sekarang')
  await press('Bulk Plotting')
  await press(/Auto-Plot Umum/)
  await pressLabel('Ringkasan')
  // Only the next post is refused; those after it get the usual reply.
  answerOnce('post', '/kurikulum/struktur', { status: 422, body: { message: 'Ditolak.' } })
  await press('Simpan Pemetaan')
  await screen.findByText(/^1 dari \d+ mata pelajaran belum tersimpan: Ditolak/)
  // The refused post is the first one, and stored holds the rest of that round. With 10 subjects
  // stored has 9 entries, so slice(10) below leaves just what the second press sent: one post with
  // the refused body.
  const [refused, ...stored] = requests('post', '/kurikulum/struktur')
  await press('Simpan Pemetaan')
  await gone(/^Bulk Plotting —/)
  expect(
    requests('post', '/kurikulum/struktur')
      .slice(stored.length + 1)
      .map(({ body }) => body),
  ).toEqual([refused!.body])
})

test('a visit is scored from 0 to 100 with the chosen status, and without a photo none is sent', async () => {
  await openApp(section('supervisi'), office)
  await user.click((await screen.findAllByTitle('Isi Penilaian & Catatan Observasi'))[0]!)
  // 101 lies just above the range and must be stopped by the form. 0 is the lower bound and is
  // falsy, so it would be lost if the form took it for an empty field.
  await fillIn('Nilai Observasi (0-100)', '101')
  await press('Simpan Penilaian')
  await screen.findByText('Nilai observasi harus berupa angka antara 0 hingga 100.')
  await fillIn('Nilai Observasi (0-100)', '0')
  await fillIn('Catatan & Umpan Balik', '')
  // The status offered is COMPLETED, so sending SCHEDULED proves that the choice is what counts.
  expect(screen.getByLabelText('Status Supervisi')).toHaveProperty('value', 'COMPLETED')
  await choose('Status Supervisi', /Terjadwal/)
  await press('Simpan Penilaian')
  // One entry in the list means that the attempt with 101 sent nothing. toEqual compares the whole
  // body, though it passes over keys whose value is undefined.
  await waitFor(() =>
    expect(requests('put').map(({ body }) => body)).toEqual([{ nilai: 0, catatan: '', status: 'SCHEDULED' }]),
  )
})

test("a period's visits are told from those of other years by their day", async () => {
  await signIn(office)
  const [one] = await kurikulumApi.getSupervisi()
  // Three copies of one visit differ in id and day only. They are given oldest first while the
  // table is expected newest first, so the order is checked too.
  const data = ['2026-03-12', '2026-11-12', '2027-01-12'].map((tanggal) => ({ ...one, id: tanggal, tanggal }))
  answerOnce('get', '/kurikulum/supervisi', { body: { success: true, data } })
  visit(section('supervisi'))
  // The school has no semester yet for January.
  const newest = ['12 Jan 2027', '12 Nov 2026'].map((day) => expect.stringContaining(day))
  // Waiting is needed because the table fills after the visit to the page; the March visit belongs
  // to the earlier year and must be absent.
  await waitFor(() => expect(column('Waktu')).toEqual(newest))
  await choose('Periode akademik', '2025/2026 • Genap')
  await waitFor(() => expect(column('Waktu')).toEqual([expect.stringContaining('12 Mar 2026')]))
})

test('the people of a visit are named where no more than their ids is told', async () => {
  await signIn(office)
  // Taking Guru and Supervisor out leaves a record with ids alone, so the page has to find the
  // names elsewhere. The default only serves the types: with an empty list the assertions below
  // would fail on null.
  const [{ Guru, Supervisor, ...record } = { Guru: null, Supervisor: null }] = await kurikulumApi.getSupervisi()
  answerOnce('get', '/kurikulum/supervisi', { body: { success: true, data: [record] } })
  visit('/kurikulum/supervisi')
  await waitFor(() => expect(column('Supervisor')).toEqual([Supervisor!.nama_guru]))
  await row(Guru!.nama_guru)
})

test("a teacher does not read his colleagues' scores", async () => {
  await signIn('guru@sekolah.test')
  const [own] = await kurikulumApi.getSupervisi()
  // Both visits are to guru-001 and differ in their supervisor. Only the 81, from the visit
  // supervised by the teacher of the first record, may be listed; the 64 given by guru-002 must
  // not be.
  const made = { ...own, id: 'dibuat', guru_id: 'guru-001', supervisor_id: own!.guru_id, nilai: 81 }
  const other = { ...made, id: 'lain', supervisor_id: 'guru-002', nilai: 64 }
  answerOnce('get', '/kurikulum/supervisi', { body: { success: true, data: [made, other] } })
  visit('/dashboard?tab=ringkasan&subtab=supervisi')
  await waitFor(() => expect(column('Nilai')).toEqual(['81']))
})

test("a teacher's full report keeps what the list has told of him", async () => {
  await openApp('/kurikulum/evaluasi-kinerja', office)
  const [first] = await screen.findAllByText('Rapor Evaluasi Lengkap')
  // The first button on the page is taken to belong to the first record of this list.
  const [one] = await kurikulumApi.getEvaluasiKinerja()
  // The full report is answered with the recommendation alone, so whatever else it needs has to
  // come from the list's row.
  answerOnce('get', `/kurikulum/evaluasi-kinerja/${one!.id}`, {
    body: { success: true, data: { rekomendasi: 'Pertahankan.' } },
  })
  await user.click(first!)
  expect(await screen.findByText('Pertahankan.')).toBeDefined()
})

test('a teacher prepares for a visit, and finds his own words again', async () => {
  await openApp('/dashboard?tab=ringkasan&subtab=supervisi', 'guru@sekolah.test')
  // The first planned visit is the one whose id the request must name.
  const planned = (await kurikulumApi.getSupervisi()).find(({ status }) => status === 'SCHEDULED')
  await press('Evaluasi Diri')
  await fillIn(/^Target Pembelajaran/, 'Siswa memahami matriks')
  await choose('Tingkat Kesiapan', /Siap Prima/)
  await press('Simpan Evaluasi Diri')
  await gone('Simpan Evaluasi Diri')
  // The readiness is chosen as a word and sent as a number: Siap Prima becomes 95.
  expect(requests('put')).toMatchObject([
    {
      path: `/kurikulum/supervisi/${planned!.id}/self-assessment`,
      body: { target_pembelajaran: 'Siswa memahami matriks', nilai_self: 95 },
    },
  ])
  // Opened a second time, the form has to start from the words that were saved.
  await press('Evaluasi Diri')
  await screen.findByDisplayValue('Siswa memahami matriks')
  await user.keyboard('{Escape}')
  await choose('Status', 'Selesai')
  // As a set, the column must hold this one value, however many rows there are. An empty table
  // fails, because its set is empty.
  await waitFor(() => expect(new Set(column('Status'))).toEqual(new Set(['Selesai'])))
})

test('the document and the grade sheet that were pressed are those that open', async () => {
  await openApp(section('perangkat'), office)
  // One teacher's second document.
  const review = (await screen.findAllByLabelText(/^Periksa /))[1]!
  await user.click(review)
  const title = review.getAttribute('aria-label')!.replace('Periksa ', '')
  // A function, so that each call searches the screen afresh, once before and once after the
  // teachers are read again.
  const isOpen = () => screen.findByText((text) => text.startsWith(`${title} •`))
  await isOpen()
  // Also when the teachers behind it cannot be read again.
  for (const _ of ['first', 'second try']) answerOnce('get', '/academic/guru', { status: 502 })
  // Makes the app read the teachers again, which meets the two 502 replies. The tab still has its
  // earlier list and therefore keeps the review open in place of showing the error.
  await dataChanged('guru')
  expect(await isOpen()).toBeTruthy()
  await user.keyboard('{Escape}')

  visit(section('rapor'))
  await pressLabel(/^Rincian Budi Santoso/)
  await user.click(await screen.findByTitle('Buka Lembar Input Nilai: X DPB 1 - Matematika'))
  // Earlier reads may be in the list, so only the latest is compared.
  await waitFor(() => expect(requests('get', '/rapor/nilai').at(-1)?.query).toMatchObject({ kelas_id: 'x-dpb-1' }))

  await screen.findByText('SUM AKHIR')
  // Looked up anew on each call, as the cell is gone once the dialog has closed.
  const first = () => document.getElementById('input-grid-0-0')
  await user.click(first()!)
  // Escape with an unsaved value has to ask first. Going on keeps the 41 in its cell; the second
  // attempt to close discards it.
  await user.keyboard('41{Enter}{Escape}')
  await answer('Lanjut mengisi')
  expect(first()?.textContent).toBe('41')
  await pressLabel('Tutup dialog')
  await answer('Buang isian')
  await waitFor(() => expect(first()).toBeNull())
})

test("a day's lessons and the teachers' evaluations are narrowed to what was chosen", async () => {
  await signIn(office)
  // The refused read of the teachers leaves the picker without names until it is retried from
  // inside the picker.
  answerOnce('get', '/academic/guru', { status: 403 })
  visit('/attendance/guru-monitoring')
  // With a single teacher in the column, narrowing to one would prove nothing.
  await waitFor(() => expect(new Set(column('Guru')).size).toBeGreaterThan(1))
  // Any name other than the first row's will do, so that the choice has to change the list.
  const teacher = column('Guru').find((name) => name !== column('Guru')[0])!
  // A long list draws only what is near the view.
  await user.type(screen.getByLabelText('Guru'), teacher)
  await press('Coba lagi')
  await choose('Guru', teacher)
  await waitFor(() => expect(new Set(column('Guru'))).toEqual(new Set([teacher])))
  visit('/kurikulum/evaluasi-kinerja')
  // The filter's own options bear the same words, so they are left out of the search.
  await screen.findAllByText('Predikat A', { selector: ':not(option)' })
  await choose('Predikat', 'Predikat B')
  await waitFor(() => expect(screen.queryAllByText('Predikat A', { selector: ':not(option)' })).toEqual([]))
  await screen.findAllByText('Predikat B', { selector: ':not(option)' })
})

test('a failed read of the grade progress shows no zeros', async () => {
  await signIn(office)
  answerOnce('get', '/rapor/progres/sekolah', { status: 403 })
  visit(section('rapor'))
  await screen.findByText('Kemajuan input nilai gagal dimuat')
  // The figures fall back to 0 when there is no data, and would read 0 Tugas if they were drawn
  // after a failure.
  expect(screen.queryByText('0 Tugas')).toBeNull()
  await press('Coba lagi')
  await screen.findByText('Perlu Pengingat')
})

test("a section works in the desk's period, and offers no second one", async () => {
  await openApp(section('delegasi'), office)
  // The section must be on screen before the period changes, or the request could not show that an
  // open section follows it.
  await screen.findByLabelText('Hari')
  await choose('Periode akademik', '2025/2026 • Genap')
  // Requests for the first period stay in the list, so it is enough that one names the new
  // semester.
  await waitFor(() =>
    expect(requests('get', '/kurikulum/jadwal-kbm').map(({ query }) => query['semester_id'])).toContain(
      'tp-2025-genap',
    ),
  )
})

test('a period without lessons has no progress of grades', async () => {
  await signIn(office)
  // The reply has no list of teachers either, and the tab has to treat that as an empty one.
  answerOnce('get', '/rapor/progres/sekolah', { body: { success: true, data: { meta: { total_tasks: 0 } } } })
  visit(section('rapor'))
  expect(await screen.findByText(/^Tidak Ditemukan Jadwal KBM/)).toBeDefined()
})
