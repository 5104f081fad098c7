/*
 * Drives the report settings and the P5 rating screen through the whole app, and checks both what
 * is shown and what is sent. Each test signs in first, then opens an address and works with labels
 * and texts as a user would. One-off answers from `answerOnce` have to be queued before the step
 * that sends the request. The tests wait for a visible result before they look into `requests`,
 * since a save is still under way right after the press.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { kurikulumApi } from '@/curriculum/api'
import { siswaApi } from '@/students/api'

test('a failed read offers nothing to save over; after it a year is set up', async () => {
  await signIn('kurikulum@sekolah.test')
  answerOnce('get', '/rapor/pengaturan/ringkasan', { status: 403 })
  visit('/rapor/pengaturan')
  await screen.findByText('Pengaturan rapor gagal dimuat')
  // Without rows there must be no edit button, because a save would then replace settings that
  // nobody has seen.
  expect(screen.queryByText('Atur Slot')).toBeNull()
  await press('Coba lagi')
  await screen.findByText('2 / 3 Slot Siap')
  // That year has no settings yet, at the opening as before the save.
  for (const status of [404, 404]) answerOnce('get', '/rapor/pengaturan', { status })
  // The third year is the one not yet set up, which is why the count goes from 2 to 3 after the
  // save.
  await user.click(screen.getAllByText('Atur Slot')[2]!)
  const dates = {
    'Tanggal Rapor Ganjil': '2024-12-20',
    'Tanggal PTS Ganjil': '2024-10-04',
    'Tanggal Rapor Genap': '2025-06-20',
    'Tanggal Pleno Genap': '2025-06-13',
  }
  // The dialog is loaded on demand, so the fields are awaited rather than fetched at once.
  for (const [label, date] of Object.entries(dates))
    fireEvent.change(await screen.findByLabelText(label), { target: { value: date } })
  // Enter in the field submits the form; no button is pressed.
  await fillIn('Tempat Terbit', 'Garut{Enter}')
  await screen.findByText('3 / 3 Slot Siap')
  // The new place occurs in one row only and so leads to the row that was saved.
  const saved = within(screen.getByText('Garut').closest('tr')!)
  // `getByText` throws when a text is missing, so it needs no `expect`.
  for (const text of ['20 Des 2024', 'PTS: 4 Okt 2024', '20 Jun 2025', 'Pleno: 13 Jun 2025']) saved.getByText(text)
})

test('only a subject that was moved to another group gets a new group text', async () => {
  await signIn('kurikulum@sekolah.test')
  // Read before the change, to look up the grade of each row that is sent later.
  const data = await kurikulumApi.getStruktur({})
  visit('/rapor/pengaturan?tab=urutan_mapel')
  await choose('Kelompok Matematika', 'Pindah ke Kelompok C')
  await pressLabel('Geser ke atas: Pendidikan Pancasila')
  await pressLabel('Tampil di Rapor (Klik untuk sembunyikan): Sejarah')
  await press('Simpan Urutan')
  await screen.findByText('Urutan dan kelompok mapel rapor disimpan.')
  const { items } = requests('put', '/kurikulum/struktur/order')[0]!.body as {
    items: { id: string; kelompok?: string; is_active: boolean }[]
  }
  // Of all rows sent, just the hidden subject may be inactive.
  expect(items.filter(({ is_active }) => !is_active).map(({ id }) => id)).toEqual([expect.stringMatching(/SEJ$/)])
  // Moved up, this subject leads its group and the whole list.
  expect(items[0]).toMatchObject({ id: expect.stringMatching(/PPKN$/), urutan: 1 })
  // The order belongs to one grade, so rows of other grades must not be sent along.
  expect(new Set(items.map(({ id }) => data.find((one) => one.id === id)?.tingkat))).toEqual(new Set([10]))
  // `kelompok` is sent for the moved subject alone; the other rows keep the group text they have.
  // Its `urutan` is 1 as well, so counting starts anew in each group.
  expect(items.filter(({ kelompok }) => kelompok)).toMatchObject([{ kelompok: 'Mata Pelajaran Pilihan', urutan: 1 }])
})

test('what one major hides, perhaps at the second try, stays on the report cards of the others', async () => {
  await openApp('/rapor/pengaturan?tab=urutan_mapel', 'kurikulum@sekolah.test')
  await choose('Jurusan', /Akuntansi/)
  await pressLabel('Geser ke atas: Pendidikan Pancasila')
  await pressLabel('Tampil di Rapor (Klik untuk sembunyikan): Sejarah')
  // The first save fails. The draft has to survive that, so that the second press sends the same
  // arrangement again.
  answerOnce('put', '/kurikulum/struktur/order', { status: 500, body: { message: 'Server sibuk.' } })
  await press('Simpan Urutan')
  await screen.findByText(/Server sibuk/)
  await press('Simpan Urutan')
  await screen.findByText('Urutan dan kelompok mapel rapor disimpan.')
  const rows = await kurikulumApi.getStruktur({ tingkat: 10 })
  // One hidden row, and it belongs to AKL: the change did not land on a row that other majors use.
  const history = rows.filter(({ mapel_id, is_active }) => mapel_id === 'SEJ' && is_active === false)
  expect(history).toMatchObject([{ jurusan_id: 'AKL' }])
  await screen.findByLabelText('Disembunyikan dari Rapor (Klik untuk aktifkan): Sejarah')
  // The select is locked while there is a draft, so this step also shows that the save has cleared
  // it.
  await choose('Jurusan', 'Semua jurusan')
  await screen.findByLabelText('Tampil di Rapor (Klik untuk sembunyikan): Sejarah')
})

test('where each major has been plotted by itself, its subjects are arranged once it is chosen', async () => {
  await signIn('kurikulum@sekolah.test')
  // With every row tied to one major, nothing is left for the choice of all majors, and the panel
  // has to ask for one.
  const data = (await kurikulumApi.getStruktur({})).map((row) => ({ ...row, jurusan_id: 'AKL' }))
  answerOnce('get', '/kurikulum/struktur', { body: { success: true, data } })
  visit('/rapor/pengaturan?tab=urutan_mapel')
  await screen.findByText('Pilih jurusan')
  await choose('Jurusan', /Akuntansi/)
  await screen.findByLabelText('Kelompok Matematika')
  expect(screen.queryByText('Pilih jurusan')).toBeNull()
})

test('of two people who arrange the subjects, the second is asked and keeps what the first has hidden', async () => {
  await openApp('/rapor/pengaturan?tab=urutan_mapel', 'kurikulum@sekolah.test')
  await pressLabel('Geser ke atas: Pendidikan Pancasila')
  // The second person is played by direct calls to the API while the draft on screen is still
  // open.
  const history = (await kurikulumApi.getStruktur({ tingkat: 10 })).filter(({ mapel_id }) => mapel_id === 'SEJ')
  await kurikulumApi.updateStrukturOrdering(history.map(({ id }) => ({ id, urutan: 1, is_active: false })))
  await press('Simpan Urutan')
  // The question names the order alone. Visibility was not touched in this draft, so the other
  // person's hidden subject is taken over without asking.
  await screen.findByText(/diubah orang lain: urutan mapel\./)
  await answer('Ganti dan simpan')
  await screen.findByText('Urutan dan kelompok mapel rapor disimpan.')
  // The last order sent is the one that followed the answer.
  const { items } = requests('put', '/kurikulum/struktur/order').at(-1)!.body as {
    items: { id: string; is_active: boolean }[]
  }
  // The draft wins on the order, while the line below shows that the hidden subject stays hidden.
  expect(items[0]!.id).toMatch(/PPKN$/)
  expect(items.filter(({ is_active }) => !is_active).map(({ id }) => id)).toEqual([expect.stringMatching(/SEJ$/)])
})

test('a project is made, and one of two facilitators leaves its team', async () => {
  await openApp('/rapor/pengaturan?tab=p5', 'kurikulum@sekolah.test')
  // A function, so that each call reads the screen as it is at that moment.
  const members = () => screen.queryAllByLabelText(/^Hapus Fasilitator /).map((one) => one.getAttribute('aria-label'))
  await screen.findByLabelText(/^Hapus Fasilitator Budi/)
  const [budi, other] = members()
  await pressLabel(other!)
  await answer('Hapus')
  // The member disappears only after the request has been answered, hence the wait.
  await waitFor(() => expect(members()).toEqual([budi]))
  await pressLabel(/^Edit Rombel Binaan Budi/)
  await pressLabel('X AKL 2')
  await press('Simpan Perubahan')
  await screen.findByText('3 Rombel')
  // The save sends the full list of classes, the two old ones and the new one, and it is the only
  // PUT of the test.
  expect(requests('put').map(({ path, body }) => [path, body])).toEqual([
    ['/rapor/p5/projek/p5-kini/fasilitator/guru-guru', { kelas_ids: ['x-akl-1', 'xi-pplg-1', 'x-akl-2'] }],
  ])
  // Projects are listed by their period, also for the look before a save.
  expect(requests('get', '/rapor/p5/projek').filter(({ query }) => !query.semester_id)).toEqual([])
  await pressLabel('Tambah Projek')
  await fillIn('Judul Projek', 'Pemilu OSIS')
  await choose('Tema', 'Suara Demokrasi')
  await press('Simpan')
  await screen.findByText('Suara Demokrasi · Fase F · Bernalar Kritis, Berkebinekaan Global, Gotong Royong')
  // Checked at the very end, so that it also covers the making of the project: nothing but the one
  // member was deleted.
  expect(requests('delete').map(({ path }) => path)).toEqual(['/rapor/p5/projek/p5-kini/fasilitator/guru-003'])
})

test("a facilitator's ratings go out for every student and dimension", async () => {
  await openApp('/rapor/p5', 'guru@sekolah.test')
  // Changes a single rating, the first student's; the others are left as they were.
  await user.click((await screen.findAllByTitle('Kreatif: Sangat Berkembang'))[0]!)
  await choose('Sub-elemen Kreatif', 'Memiliki keluwesan berpikir dalam mencari alternatif solusi')
  await press('Simpan Nilai P5')
  await answer('Simpan')
  await screen.findByText('Nilai P5 berhasil disimpan.')
  const { grades } = requests('post', '/rapor/p5/nilai')[0]!.body as {
    grades: { kualifikasi: string; dimensi: string; sub_elemen: string }[]
  }
  // Each rated pair of student and dimension has one SB button on screen, so their number is the
  // number of grades expected.
  expect(grades).toHaveLength(screen.getAllByText('SB', { selector: 'button' }).length)
  // Ratings that nobody touched are sent too, as BSH. The third is the one that was clicked.
  expect(grades.slice(0, 3).map(({ kualifikasi }) => kualifikasi)).toEqual(['BSH', 'BSH', 'SB'])
  // The sub-element was chosen once for the dimension and must reach every student's grade in it.
  const judged = grades.filter(({ dimensi }) => dimensi === 'Kreatif').map(({ sub_elemen }) => sub_elemen)
  expect(new Set(judged)).toEqual(new Set(['Memiliki keluwesan berpikir dalam mencari alternatif solusi']))

  // The class is changed only after the notice of unsaved changes has gone, which means that the
  // first save is complete.
  await gone('Ada perubahan belum disimpan')
  await choose('Kelas', /^XI PPLG 1/)
  await user.click((await screen.findAllByTitle('Mandiri: Mulai Berkembang'))[1]!)
  await press('Simpan Nilai P5')
  await waitFor(() => expect(requests('post', '/rapor/p5/nilai')).toHaveLength(2))
  const other = requests('post', '/rapor/p5/nilai')[1]!.body as { grades: { siswa_id: string }[] }
  const students = await siswaApi.getAll({ kelas_id: 'xi-pplg-1', status: 'AKTIF', limit: 100 })
  // Sets, because a student comes back once for each dimension. They must be exactly the active
  // students of the second class, with none left over from the first.
  expect(new Set(other.grades.map(({ siswa_id }) => siswa_id))).toEqual(new Set(students.map(({ id }) => id)))
})
