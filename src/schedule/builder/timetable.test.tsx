/*
 * Runs the timetable and delegation pages in the rendered app and checks both what appears on
 * screen and which requests were sent. A test opens the app as a certain user, works it through
 * labels and visible texts, and then reads the recorded requests. Cells are found by labels made
 * of day, hour or hour range, and content, such as "SELASA jam 1-2: Matematika" or "JUMAT jam 5:
 * kosong". Where a test needs a special answer, it queues it with answerOnce before the step that
 * causes the request, so the order of these lines matters.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, requests, visit } from '@tests/app'
import { answer, choose, fillIn, gone, press, pressLabel, row, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { cache, dataChanged } from '@/core/cache'
import { useAuthStore } from '@/core/session'

/**
 * Requests are matched by this exact path: the teacher's test expects none here while it finds one
 * under `/my`.
 */
const lessons = '/kurikulum/jadwal-kbm'
const open = (who = 'kurikulum') => openApp('/kurikulum/jadwal', `${who}@sekolah.test`)

/** A long list draws only its first entries, and may arrive after the grid: narrow it, then wait for the entry. */
async function lookUp(label: string, name: string) {
  await fillIn(label, name)
  // The selector keeps to the open list, since the same name may also stand in the grid behind it.
  await user.click((await screen.findAllByText(new RegExp(name), { selector: '[role=option], [role=option] *' }))[0]!)
}

// Only the first post is refused, so the second one, which restores the old lesson, goes through.
// The third comes from the next try.
test('a refused lesson puts the old one back; the next try replaces it', async () => {
  await open()
  await screen.findByLabelText(/^SELASA jam 1(-\d+)?: /)
  await press('Kuas')
  await lookUp('Pilih mata pelajaran', 'Sejarah')
  // The principal has no lessons.
  await lookUp('Pilih guru', 'Bambang Sutrisno')
  answerOnce('post', lessons, { body: { message: 'Ditolak server.' } })
  await pressLabel(/^SELASA jam 1(-\d+)?: /)
  await screen.findByText('Ditolak server.')
  // One delete made room, post 0 was refused and post 1 is the old lesson again. Its `asc_id`
  // shows that the fields of the deleted row are sent back, not those of the brush.
  expect(requests('delete')).toHaveLength(1)
  expect(requests('post', lessons)[1]?.body).toMatchObject({ slot_index: 1, asc_id: expect.any(String) })

  // A click on a cell that is still being saved is ignored, so the second try has to wait until no
  // cell is busy.
  await waitFor(() => expect(document.querySelector('td[aria-busy=true]')).toBeNull())
  await pressLabel(/^SELASA jam 1(-\d+)?: /)
  await screen.findByLabelText(/^SELASA jam 1: Sejarah/)
})

// Erasing one of two hours leaves one to be placed, hence "1 JP tersisa" on the card. Clicking the
// card takes up the brush again. Friday's first hour is empty for the class, but the teacher is
// taken then, so the click opens the dialog instead of saving.
test('the erased hour, and only that one, becomes a card, whose clash is solved by another teacher', async () => {
  await open()
  await press('Penghapus')
  // With a tool in hand the cells are labelled hour by hour; without one, later tests find the
  // same lesson as "jam 1-2".
  await pressLabel(/^SELASA jam 2: Matematika/)
  await screen.findByLabelText('SELASA jam 2: kosong')
  screen.getByLabelText(/^SELASA jam 1: Matematika/)
  await user.click(await screen.findByTitle('Klik untuk mengaktifkan kuas Matematika (1 JP tersisa)'))
  await pressLabel('JUMAT jam 1: kosong')
  await screen.findByText('Resolusi Bentrok Jadwal Guru')
  await user.click(screen.getAllByText('KOSONG')[0]!)
  await screen.findByText('Berhasil ganti guru pengganti!')
  // The array must match in length, too: the click that clashed sent nothing, and only the choice
  // of a free teacher did.
  expect(requests('post', lessons)).toMatchObject([{ body: { hari: 'JUMAT', slot_index: 1, mapel_id: 'MTK' } }])
})

// Two hours from the fifth on give slots 5 and 6, each with a post of its own. The grid then joins
// them into one cell, "jam 5-6", because the rows agree in class, teacher, subject, unit and kind.
test('the editor adds a lesson hour by hour', async () => {
  await open()
  await pressLabel('JUMAT jam 5: kosong')
  await lookUp('Mata Pelajaran', 'Sejarah')
  await lookUp('Guru Pengampu', 'Bambang Sutrisno')
  await choose('Durasi', '2 JP')
  await press('Simpan')
  await screen.findByLabelText('JUMAT jam 5-6: Sejarah')
  expect(requests('post', lessons)).toMatchObject(
    [5, 6].map((slot_index) => ({ body: { slot_index, unit_pengajaran_id: null } })),
  )
})

// The proposal has to follow the assignments when they arrive late, but must not overrule a
// teacher chosen by hand. Only a unit that has its own teacher replaces that choice.
test('who is assigned is proposed also where that is known only after the subject is chosen', async () => {
  const assignments = '/kurikulum/guru-mapel'
  await open()
  // The grid has asked; next does the editor.
  await waitFor(() => expect(requests('get', assignments)).toHaveLength(1))
  answerOnce('get', assignments, { body: { success: true, data: [] } })
  await pressLabel('JUMAT jam 5: kosong')
  await lookUp('Mata Pelajaran', 'Sejarah')
  // A function, so that the field is read anew at each check.
  const teacher = () => screen.getByLabelText<HTMLInputElement>('Guru Pengampu').value
  expect(teacher()).toBe('')
  await waitFor(() => expect(cache.isFetching()).toBe(0)) // a first read under way is not begun anew
  // The empty answer has been used up by now, so this second read brings the real assignments.
  await dataChanged('guru-mapel')
  await waitFor(() => expect(teacher()).not.toBe(''))
  await lookUp('Guru Pengampu', 'Bambang Sutrisno')
  const unit = { id: 'aljabar', nama_unit: 'Aljabar', guru_id: 'guru-guru' }
  answerOnce('get', `${assignments}/units`, { body: { success: true, data: [unit] } })
  await lookUp('Mata Pelajaran', 'Matematika')
  expect(teacher()).toContain('Bambang Sutrisno')
  // The unit belongs to `guru-guru`, who is Budi Santoso, so he takes the place of the teacher
  // chosen before.
  await choose('Unit Pengajaran', 'Aljabar')
  expect(teacher()).toContain('Budi Santoso')
})

test('an edited lesson has its new teacher in all its hours', async () => {
  await open()
  await pressLabel(/^SELASA jam 1-2: Matematika/)
  await lookUp('Guru Pengampu', 'Bambang Sutrisno')
  await press('Simpan')
  await screen.findByText('2 jam pelajaran berhasil diperbarui.')
  const [first, second] = requests('put')
  expect([first, second].map((one) => one!.body)).toMatchObject([
    { guru_id: 'guru-kepsek', mapel_id: 'MTK' },
    { guru_id: 'guru-kepsek', mapel_id: 'MTK' },
  ])
  // The id of the hour is in the path: two different paths prove that both hours were changed, not
  // one of them twice.
  expect(first!.path).not.toBe(second!.path)
  await pressLabel(/^SELASA jam 1-2: Matematika/)
  await press('Kosongkan 2 JP')
  // Empty hours are not joined, so each has its own label again.
  for (const hour of [1, 2]) await screen.findByLabelText(`SELASA jam ${hour}: kosong`)
})

test('the weekly grid asks once and deletes all hours of a lesson', async () => {
  await open()
  await press('Mingguan')
  // The pattern accepts only lessons of several hours, with one digit on each side of the dash.
  // The next lines rely on both.
  const [button] = await screen.findAllByLabelText(/^Hapus .* SENIN jam \d-\d$/, {
    selector: '[aria-label="Jadwal mingguan"] *',
  })
  // The last three characters are the range: "1-2" gives 1 and 2, so 2 - 1 + 1 = 2 deletions are
  // expected after a single confirmation.
  const [first, last] = button!.getAttribute('aria-label')!.slice(-3).split('-').map(Number)
  await user.click(button!)
  await answer('Hapus')
  await screen.findByText(`${last! - first! + 1} jam pelajaran berhasil dikosongkan.`)
  expect(requests('delete')).toHaveLength(last! - first! + 1)
})

test("one class's lessons are cleared, and nobody else's", async () => {
  await open()
  await press('Lainnya')
  await press('Kosongkan X AKL 1')
  await answer('Kosongkan')
  await waitFor(() =>
    expect(requests('post')).toMatchObject([{ path: `${lessons}/clear`, body: { kelas_id: 'x-akl-1' } }]),
  )
})

test('a teacher reads his own week and is offered no write', async () => {
  await open('guru')
  await screen.findAllByText('Matematika')
  expect(screen.queryByText(/Impor XML|Susun Jadwal/)).toBeNull()
  expect(screen.queryByLabelText(/^Hapus /)).toBeNull()
  expect(requests('get', lessons)).toEqual([])
  expect(requests('get', `${lessons}/my`)).toMatchObject([{ query: { weekly: 'true' } }])
})

// The class comes from the student's record for the running year, from the history for an earlier
// one, and from the record again for the coming semester. The session is stripped to the class's
// name, so an id in the query cannot stem from there.
test("a student sees his own class's week of each semester, also where the session does not name the class", async () => {
  const records = openNewSchool().store.of('cakrawala')
  const [running] = records.find('academic/semester', { is_active: true })
  records.put('academic/semester', { ...running!, id: 'next', nama_semester: 'Genap', is_active: false })
  // Signs in without opening a page, so that the session can be changed before the timetable first
  // reads it.
  await useAuthStore.getState().loginAction('siswa@sekolah.test', 'rahasia')
  const user = useAuthStore.getState().user!
  useAuthStore.setState({ user: { ...user, siswa_profile: { nama_kelas: 'XI PPLG 1' } } })
  const data = { id: 'siswa-0642', nama_siswa: 'Rizky', Kelas: { id: 'xi-pplg-1', nama_kelas: 'XI PPLG 1' } }
  answerOnce('get', '/academic/siswa/me', { body: { success: true, data } })
  visit('/kurikulum/jadwal')
  await screen.findAllByText('XI PPLG 1')
  expect(requests('get', lessons).map(({ query }) => query.kelas_id)).toEqual(['xi-pplg-1'])
  // Both attempts must fail before the page shows its error. "Coba lagi" then gets the ordinary
  // answer, with last year's class.
  for (const status of [500, 500]) answerOnce('get', '/academic/siswa/siswa-0642/history', { status }) // asked twice
  await choose('Periode akademik', /2025\/2026.*Genap/)
  await screen.findByText('Kelas Anda gagal dimuat')
  await press('Coba lagi')
  await waitFor(() => expect(requests('get', lessons).at(-1)!.query.kelas_id).toBe('x-pplg-1'))
  await choose('Periode akademik', /2026\/2027.*Genap/)
  await waitFor(() =>
    expect(requests('get', lessons).at(-1)!.query).toMatchObject({ semester_id: 'next', kelas_id: 'xi-pplg-1' }),
  )
})

test('a delegated lesson goes back to its teacher in one request', async () => {
  await openApp('/dashboard?tab=kurikulum&subtab=delegasi', 'kurikulum@sekolah.test')
  await choose('Kelas', /^X AKL 2/)
  // The class filter has taken effect once the headings of the listed entries name no other class.
  await waitFor(() =>
    expect(
      new Set(screen.getAllByText('Tugaskan Inval').map((one) => one.closest('li')!.querySelector('h3')!.textContent)),
    ).toEqual(new Set(['X AKL 2'])),
  )
  await pressLabel('Bersihkan pilihan')
  await choose('Status delegasi', 'Hanya inval')
  await user.click((await screen.findAllByText('Ganti Inval'))[0]!)
  await choose('Pilih Pengajar Pengganti', /Kosongkan/)
  await press('Simpan Delegasi')
  await gone('Tugaskan Pengajar Pelaksana')
  // Choosing "Kosongkan" sends null, which takes the substitute away.
  expect(requests('put')).toMatchObject([{ path: `${lessons}/delegasi`, body: { guru_pelaksana_id: null } }])

  await choose('Status delegasi', 'Semua status')
  await user.click((await screen.findAllByText('Tugaskan Inval'))[1]!)
  await lookUp('Pilih Pengajar Pengganti', 'Bambang Sutrisno')
  await press('Simpan Delegasi')
  await user.click((await row(/^Inval: .*Bambang Sutrisno/)).getByText('Reset'))
  await answer('Ya, Reset')
  await waitFor(() => expect(requests('put')).toHaveLength(3))
  // The first put is the removal above. Handing over and taking back must name the same hours,
  // each in a single request.
  const [, handed, back] = requests('put').map(({ body }) => body as { schedule_ids: string[] })
  expect(handed).toMatchObject({ guru_pelaksana_id: 'guru-kepsek' })
  expect(back).toEqual({ schedule_ids: handed!.schedule_ids, guru_pelaksana_id: null })
})
