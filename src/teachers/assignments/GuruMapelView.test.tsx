/*
 * Drives the assignments page through the running app as a user would, with searches, clicks and
 * typed text, then checks both what the screen shows and which requests went out. Each test opens
 * the page narrowed to a few rows, acts, and waits for a text that proves the step is done before
 * it looks at requests. Some tests also call the API directly, to learn ids, to compare the stored
 * list before and after, or to change data behind the page's back. Refusals by the server are
 * staged for a single request, so that a second try gets the ordinary answer.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests } from '@tests/app'
import { press, pressLabel, user } from '@tests/screen'
import { beforeEach, expect, test, vi } from 'vitest'

import { semesterApi } from '@/academic/periods/api'

import { guruMapelApi } from './api'

/**
 * Serves both as the page's address and as the start of the request paths that are staged and
 * counted below.
 */
const path = '/kurikulum/guru-mapel'
/**
 * Waits until a dialog is there and takes the first one. It is looked up at each call, so no test
 * holds on to an element that was replaced meanwhile.
 */
const inDialog = async () => within((await screen.findAllByRole('dialog'))[0]!)

// Only Date is faked. Real timers keep running, which the waiting and typing helpers depend on,
// and a test can still move the clock by hand.
beforeEach(() => void vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T01:00:00+07:00') }))

/** The list, narrowed to a few rows: hundreds of them would slow down every look at the page. */
async function open(search: string, email?: string) {
  await openApp(path, email)
  await user.click(await screen.findByPlaceholderText('Cari guru atau mapel...'))
  await user.paste(search)
  // The row count is the sign that the search has taken effect. Without this wait a test could
  // pick its fields from the list as it was before.
  await waitFor(() => expect(screen.getAllByRole('row').length).toBeLessThan(12))
}

test('a maximum is saved when its field is left, if it is one', async () => {
  await open('Adi Saputra')
  const [first, second] = await screen.findAllByLabelText('Beban maksimal Adi Saputra, S.T.')
  // The first three are refused as maximums. 24 is a valid number but sends nothing either, so
  // after the loop there is no request and the field reads 24.
  for (const hours of ['0', '-5', '500', '24']) {
    await user.clear(first!)
    await user.type(first!, `${hours}`)
    await user.tab()
  }
  expect(requests('patch')).toEqual([])
  expect(first).toHaveProperty('value', '24')

  await user.clear(first!)
  // Enter saves as leaving the field does, and moves the focus on to the next field. That one
  // belongs to another row of the same teacher, so it has to show 20 as well: the maximum is the
  // teacher's, not the assignment's.
  await user.type(first!, '20{Enter}')
  await screen.findAllByText('20/20 JP (Sesuai)')
  expect(requests('patch')).toMatchObject([{ body: { max_jp: 20 } }])
  await waitFor(() => expect(document.activeElement).toBe(second))
  await waitFor(() => expect(second).toHaveProperty('value', '20'))
})

test('a changed scope is a new assignment, and neither is lost nor doubled when the old one has to stay', async () => {
  await open('Adi Bintang')
  const count = screen.getAllByRole('row').length
  // Looked up anew each time, because the changed assignment is a new one and its row may be drawn
  // afresh.
  const scope = () => screen.getAllByLabelText<HTMLSelectElement>(/^Cakupan Dasar-Dasar Akuntansi/)[0]!
  const widen = async () => {
    await user.click(scope())
    await user.selectOptions(scope(), 'GLOBAL')
  }
  const before = await guruMapelApi.getGuruMapelList()
  const old = before.find(
    ({ Guru, mapel_id }) => Guru?.nama_guru.startsWith('Adi Bintang') && mapel_id.startsWith('D-'),
  )!
  const { fetch } = globalThis
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    const answer = await fetch(input, init)
    // The POST does reach the server, but its answer is replaced by one without the new record.
    // Whatever has to be undone afterwards must therefore be found without an id from that answer.
    return init?.method?.toUpperCase() === 'POST' ? Response.json({ success: true }) : answer
  })
  // The old assignment may not be deleted on the first try, after the new one has been asked for.
  answerOnce('delete', `${path}/${old.id}`, { status: 409, body: { message: 'Masih dipakai jadwal.' } })
  await widen()
  await screen.findByText('Masih dipakai jadwal.')
  // One row more would mean that the new assignment stayed beside the old one, one row fewer that
  // the old one was lost.
  await waitFor(async () => expect(await guruMapelApi.getGuruMapelList()).toHaveLength(before.length))

  // The select is disabled while the first attempt is still being settled, and a choice made then
  // would be lost.
  await waitFor(() => expect(scope()).toHaveProperty('disabled', false))
  await widen()
  await screen.findByText('Cakupan mengajar berhasil diubah')
  await waitFor(() => expect(scope().value).toBe('GLOBAL'))
  const { guru_id, mapel_id, teaching_mode } = old
  const everywhere = { kelas_id: null, jurusan_id: null }
  // Takes the latest POST, since the first attempt may have sent one too. The whole school is
  // written as null for both class and major.
  expect(requests('post', path).at(-1)?.body).toEqual({ guru_id, mapel_id, teaching_mode, ...everywhere })
  await waitFor(() => expect(screen.getAllByRole('row')).toHaveLength(count))
})

test('a page that was open when the next semester began changes nothing of the former one, and goes on to the next', async () => {
  await open('Adi Bintang')
  const { id: former, tahun_pelajaran_id } = (await semesterApi.getActiveSemester())!
  const before = await guruMapelApi.getGuruMapelList()
  const { data: next } = await semesterApi.create({ nama_semester: 'Genap', tahun_pelajaran_id })
  // The semester changes on the server only; the open page still believes in the former one.
  await semesterApi.activate(next.id)
  const [scope] = screen.getAllByLabelText(/^Cakupan Dasar-Dasar Akuntansi/)
  await user.click(scope!)
  await user.selectOptions(scope!, 'GLOBAL')
  await screen.findByText(/^Semester lain sudah dimulai/)
  // Asks for the former semester by its id, since another one is active by now.
  expect(await guruMapelApi.getGuruMapelList({ semester_id: former })).toHaveLength(before.length)
  await screen.findByText('2026/2027 Genap')

  await semesterApi.activate(former)
  // Moves the clock on by 360,000 ms, six minutes, so that what the page read before counts as old
  // when it comes back into view.
  vi.setSystemTime(Date.now() + 360_000)
  // The event has to bubble to reach listeners on window as well as those on document.
  fireEvent(document, new Event('visibilitychange', { bubbles: true }))
  await screen.findByText('2026/2027 Ganjil')
})

test('what has been taught in units is kept, and the server says so', async () => {
  await open('Basis Data')
  await pressLabel(/^Aksi lain Konsentrasi/)
  await press('Hapus')
  await press('Ya, Hapus')
  await screen.findByText(/memiliki riwayat sesi atau jadwal/)

  // Clearing the whole semester meets the same rule as deleting one assignment: the one with a
  // history stays and is counted in the message.
  await press('Alat')
  await press('Kosongkan Semester')
  await press('Ya, Kosongkan Ploting')
  await screen.findByText(/1 penugasan dipertahankan karena memiliki riwayat/)
  expect(requests('post', `${path}/clear`)).toMatchObject([
    { body: { tahun_pelajaran_id: 'tp-2026', semester_id: 'tp-2026-ganjil' } },
  ])
})

test('a subject is divided in the middle of a semester once that is confirmed', async () => {
  await open('Adi Bintang')
  await user.click(screen.getAllByLabelText(/^Atur unit/)[0]!)
  // The sharing switch is labelled with the current mode, so pressing SINGLE turns collaboration
  // on.
  await press('SINGLE')
  const names = screen.getAllByPlaceholderText('cth. CNC / Teknik Gambar')
  await user.clear(names[1]!)
  await press('Simpan Konfigurasi')
  await screen.findByText('Setiap Unit Pengajaran kolaborasi wajib memiliki Nama Sub-Materi dan Guru Pengampu.')
  await user.type(names[1]!, 'Pajak')
  await press('Simpan Konfigurasi')
  await screen.findByText(/^Semester sedang berjalan/)
  await press('Ya, Terapkan Split Forward')
  await screen.findByText('Kolaborasi (2 Unit)')
  await screen.findByText('Pajak: Adi Bintang Wijaya (2 JP)')
  // Two requests for three presses of the save and confirm buttons: the press with an empty unit
  // name is stopped in the form, the next sends false, and the confirmation repeats it with true.
  expect(requests('put').map(({ body }) => (body as Record<string, unknown>).confirmMidSemesterSplit)).toEqual([
    false,
    true,
  ])
})

test('an assignment to a major needs one', async () => {
  await open('Adi Saputra', 'kurikulum@sekolah.test')
  await user.click(await screen.findByLabelText('Tambah Penugasan'))
  await press('Satu Penugasan')
  // Looks for the field inside the dialog but for the options on the whole screen, and takes the
  // first option whose name contains the text.
  const choose = async (label: string, name: string) => {
    await user.type((await inDialog()).getByLabelText(label, { exact: false }), name)
    await user.click((await screen.findAllByRole('option', { name: new RegExp(name) }))[0]!)
  }
  await press('Simpan Penugasan')
  await screen.findByText('Guru wajib dipilih')
  await choose('Pilih Guru', 'Adi Saputra')
  await choose('Mata Pelajaran', 'Matematika')
  await press('Khusus Jurusan')
  await press('Simpan Penugasan')
  await screen.findByText('Pilih jurusan yang diajar')
  // Both refusals came from the form itself, so nothing may have been sent up to here.
  expect(requests('post')).toEqual([])

  await choose('Target Jurusan', 'Akuntansi')
  await press('Simpan Penugasan')
  await screen.findByText('Penugasan berhasil disimpan')
  expect(requests('post')).toMatchObject([{ body: { jurusan_id: 'AKL', kelas_id: null, teaching_mode: 'SINGLE' } }])
})

test('nobody is added to a subject while somebody who should have gone is still there', async () => {
  await open('Adi Saputra')
  await user.click(await screen.findByLabelText('Tambah Penugasan'))
  await press('Per Mata Pelajaran')
  await user.click(await screen.findByRole('button', { name: /^Bahasa Sunda/ }))
  const tick = async (name: RegExp) => user.click(await (await inDialog()).findByRole('checkbox', { name }))
  await tick(/^Adi Saputra/)
  await press('Simpan Perubahan')
  await screen.findByText('Pembaruan penugasan mengajar berhasil disimpan')

  // Takes the first assignment without a class, which has to be the one just saved for the whole
  // school.
  const held = (await guruMapelApi.getGuruMapelList()).find(({ kelas_id }) => !kelas_id)!
  // Waits until the saved ticks are cleared. Only then does the next click on the same teacher
  // mean a removal.
  await waitFor(() => expect(screen.queryByText('1 guru ditambah, 0 dihapus')).toBeNull())
  await tick(/^Adi Saputra/)
  await tick(/^Adi Bintang/)
  answerOnce('delete', `${path}/${held.id}`, { status: 409, body: { message: 'Masih mengajar.' } })
  await press('Simpan Perubahan')
  await screen.findByText('Masih mengajar.')
  // Still the one POST of the first save: removals go first, and a failed one holds back the
  // additions. The ticks survive, so pressing save again is enough to finish.
  expect(requests('post')).toHaveLength(1)
  await press('Simpan Perubahan')
  await waitFor(() => expect(requests('post')).toHaveLength(2))
})

test('a teacher reads the list and the decree of the chosen period, and changes nothing', async () => {
  await open('Adi Saputra', 'guru@sekolah.test')
  expect(screen.queryByLabelText(/^(Aksi lain|Beban maksimal|Cakupan|Tambah)/)).toBeNull()
  await press('Cetak SK')
  await screen.findByText('TAHUN PELAJARAN 2026/2027 — SEMESTER GANJIL')
  await screen.findByText('Total Alokasi Beban Mengajar Keseluruhan:')
  // Collects the semester of every list request. A single one without it, or with another, would
  // add a second member to the set.
  const periods = requests('get', path).map(({ query }) => query.semester_id)
  expect(new Set(periods)).toEqual(new Set(['tp-2026-ganjil']))
})

test('a decree that is printed again after a class was closed names it no more', async () => {
  await open('Adi Saputra')
  const [one] = await guruMapelApi.getGuruMapelList()
  await guruMapelApi.createGuruMapel({ guru_id: one!.guru_id, mapel_id: one!.mapel_id, kelas_id: 'xii-mplb-2' })
  await press('Cetak SK')
  const total = await screen.findByText('Total Alokasi Beban Mengajar Keseluruhan:')
  // The class that is still open proves that the table is filled, so the missing one below means
  // something. The \s also matches a no-break space.
  expect(total.closest('table')!.textContent).toMatch(/XII\sMPLB\s1/)
  expect(total.closest('table')!.textContent).not.toMatch(/XII\sMPLB\s2/)
})
