/*
 * Drives the grade book, the remedial radar and the club grades through the running app, signed in
 * as different roles. The tests type and click as a user would, then check the screen, the
 * requests that were sent or what the API returns afterwards. `answerOnce` replaces a single
 * answer, so it has to be set before the step that sends the request. Several tests hold an answer
 * back or refuse it to reach states that last only a moment.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { answerOnce, hearColleagues, openApp, requests, signIn, visit } from '@tests/app'
import { catchDownloads } from '@tests/files'
import { answer, choose, column, fillIn, press, user } from '@tests/screen'
import { beforeEach, expect, test } from 'vitest'

import { cache, dataChanged } from '@/core/cache'
import { raporApi } from '@/grades/api'
import { remedialApi } from '@/grades/remedial/api'
import type { SheetKey } from '@/grades/rules'
import { siswaApi } from '@/students/api'

import { saveRaporNilaiContext } from './state'

// Keeps one test's stored session from deciding what the next one opens.
beforeEach(() => sessionStorage.clear())

/**
 * Waits for the column heading, because there are no cells to click before students and grades
 * have both been read.
 */
async function openSheet(kelas: string) {
  await openApp('/rapor/input-nilai', 'guru@sekolah.test')
  await user.click(await screen.findByTitle(`${kelas} — Matematika`))
  await screen.findByText('SUM AKHIR')
}
/**
 * Rows and columns count from 0: column 0 is Sumatif 1, 1 is Sumatif 2 and 5 the description. The
 * element is looked up at each call, so no test holds on to one that has been replaced.
 */
const cell = (row: number, column: number) => document.getElementById(`input-grid-${row}-${column}`)!
/** It is busy until what was saved has been read again. */
const idleButton = () => screen.findByText('Simpan Nilai', { selector: ':enabled' })

test('typing outlives a new read and a refusal, is not carried to another class, and is saved unless impossible', async () => {
  await openSheet('X DKV 1')
  await user.click(cell(0, 0))
  // Tab goes to the right and Enter down. The first student gets 80 and 90, and the 120 lands in
  // Sumatif 2 of the second, cell(1, 1).
  await user.keyboard('80{Tab}90{Enter}120{Enter}')
  await screen.findByText('Nilai harus berkisar antara 0 - 100.')
  // Has the grades read again while entries are unsaved; the 80 and 90 must survive it to be
  // stored below.
  await dataChanged('nilai')
  await press(/Ganti Rombel/)
  await user.click(screen.getByTitle('X AKL 1 — Matematika'))
  await answer('Tetap di sini')

  await user.click(cell(0, 5))
  await user.keyboard('Memahami matriks{Enter}')
  await press('Salin ke semua')
  // Refuses the first save only. The second press can succeed only if the refusal left the entries
  // in place.
  answerOnce('post', '/rapor/nilai/sumatif-massal', { body: { message: 'Server sibuk.' } })
  await press('Simpan Nilai')
  await screen.findByText('Server sibuk.')
  await press('Simpan Nilai')
  await screen.findByText('Penyimpanan Nilai Berhasil!')
  await screen.findByText('1 nilai tidak sah, tidak disimpan')
  // With one score left out, the message that all of them were saved must not appear.
  expect(screen.queryByText(/^Seluruh nilai/)).toBeNull()
  // Index 1 is the second, accepted save. Taking `scores` out leaves the key of the sheet, which
  // serves to read it back.
  const { scores: _, ...sheet } = requests('post', '/rapor/nilai/sumatif-massal')[1]!.body as SheetKey & {
    scores: object[]
  }
  // Shows that staying really kept the class, though another one had been clicked.
  expect(sheet.kelas_id).toBe('x-dkv-1')
  const stored = await raporApi.getNilai(sheet)
  // The second student's 120 was held back, so nothing is stored there.
  expect(stored.slice(0, 2)).toMatchObject([{ sumatif_1: 80, sumatif_2: 90 }, { sumatif_2: null }])
  // A set with one member means that every student got the copied text.
  expect(new Set(stored.map(({ deskripsi_cp }) => deskripsi_cp))).toEqual(new Set(['Memahami matriks']))
  expect(cell(1, 1).textContent).toBe('120')
  await user.click(cell(1, 1))
  // Escape drops the impossible entry, the last thing that kept the sheet unsaved.
  await user.keyboard('{Escape}')
  await screen.findByText('Semua nilai tersimpan')
  await screen.findByText('Sebagian Terisi')
})

test("what is typed on during a save is not taken for a colleague's, nor for unsaved once it is stored", async () => {
  await openSheet('X DKV 1')
  await user.click(cell(0, 0))
  await user.keyboard('80{Enter}')
  // Holds the next read back for 300 ms, so that the 9 is typed while the save is still under way.
  answerOnce('get', '/rapor/nilai', { delay: 300 })
  await press('Simpan Nilai')
  await user.click(cell(1, 0))
  await user.keyboard('9')
  await waitFor(() => expect(requests('post', '/rapor/nilai/sumatif-massal')).toHaveLength(1))
  // Completes 90 after the first save has been sent, so that save cannot have held the finished
  // score.
  await user.keyboard('0')
  // The answer to the second save is marked as lost, yet the sheet has to end up as saved.
  answerOnce('post', '/rapor/nilai/sumatif-massal', { isLost: true })
  await press('Simpan Nilai')
  await screen.findByText('Semua nilai tersimpan')
  await press(/Ganti Rombel/)
  await user.click(screen.getByTitle('X AKL 1 — Matematika'))
  // The other class is read without a question about unsaved entries, which would have held the
  // change up.
  await waitFor(() => expect(requests('get', '/rapor/nilai').at(-1)!.query.kelas_id).toBe('x-akl-1'))
})

test('scores count as saved as soon as they are, not only once the sheet has been read again', async () => {
  await openSheet('X DKV 1')
  await user.click(cell(0, 0))
  await user.keyboard('80{Enter}')
  // The second read takes a second, which leaves time to see the message before it ends.
  for (const delay of [0, 1000]) answerOnce('get', '/rapor/nilai', { delay }) // before and after the save
  await press('Simpan Nilai')
  await screen.findByText('Semua nilai tersimpan')
  // Proves that the read was still running. Without this line the test would also pass if the
  // message had waited for it.
  expect(cache.isFetching()).toBeGreaterThan(0)
})

test('a slip takes neither the texts written for each student nor what is typed', async () => {
  await openSheet('X DKV 1')
  await user.click(cell(1, 5))
  // Each Enter moves one student down, so the texts land in rows 1 and 2.
  await user.keyboard('Aljabar{Enter}Statistika{Enter}')
  await press('Kosongkan')
  await answer('Batal')
  await press('Buang perubahan')
  await answer('Lanjut mengisi')
  // Both questions were declined, so the two different texts must still be there.
  expect([1, 2].map((row) => cell(row, 5).textContent)).toEqual(['Aljabar', 'Statistika'])
})

test('a pasted list that is blank for who has a score already takes it away, and says so', async () => {
  await openSheet('X DKV 1')
  await user.click(cell(0, 1))
  await user.keyboard('80{Enter}')
  await user.click(cell(0, 0))
  // Tabs part the columns and line breaks the rows, starting at the focused cell. The first
  // student gets 75 and a blank over the 80; the second gets 76 and 70.
  fireEvent.paste(document.activeElement!, { clipboardData: { getData: () => '75\t\n76\t70' } })
  // `[^,]+` allows a single name: only the first student had a score to lose.
  await screen.findByText(/^Sel kosong menghapus isian yang sudah ada: [^,]+\. Periksa/)
  expect([0, 1].map((row) => cell(row, 1).textContent)).toEqual(['', '70'])
})

test('whoever moves to another class while grades are typed does not hold up the others', async () => {
  await openApp('/rapor/input-nilai', 'kurikulum@sekolah.test')
  await choose('Kelas', /^X DKV 1/)
  await choose('Mata pelajaran', 'Matematika')
  await screen.findByText('SUM AKHIR')
  // Lets the open page hear of the move made further down through siswaApi.
  await hearColleagues()
  await user.click(cell(0, 0))
  await user.keyboard('80{Enter}70{Enter}')
  // The labels read "Sumatif 1" and the student's name, which tells who sits in which row.
  const [first, second] = [0, 1].map((row) => cell(row, 0).getAttribute('aria-label'))
  const students = await siswaApi.getAll({ kelas_id: 'x-dkv-1', status: 'AKTIF', limit: 100 })
  const { id } = students.find(({ nama_siswa }) => first === `Sumatif 1 ${nama_siswa}`)!
  await siswaApi.update(id, { kelas_id: 'x-dkv-2' })
  // The first student has left the list and the second has moved up to row 0. The save that
  // follows must succeed although an 80 was typed for someone no longer there.
  await waitFor(() => expect(cell(0, 0).getAttribute('aria-label')).toBe(second))
  await press('Simpan Nilai')
  await screen.findByText('Semua nilai tersimpan')
})

test('a sheet that is first filled in after its year lists who sat in the class then', async () => {
  await openApp('/rapor/input-nilai', 'kurikulum@sekolah.test')
  await choose('Periode akademik', /2025\/2026 • Genap/)
  await choose('Kelas', /^X DKV 1/)
  // Without any stored grades, the names on the sheet have to come from the student list.
  answerOnce('get', '/rapor/nilai', { body: { success: true, data: [] } })
  await choose('Mata pelajaran', 'Matematika')
  await screen.findByText('SUM AKHIR')
  const { kelas_id, tahun_pelajaran_id, semester_id } = requests('get', '/rapor/nilai')[0]!.query
  const [then] = await siswaApi.getAll({ kelas_id, tahun_pelajaran_id, semester_id })
  // Checks the premise: this student sits in another class today, so a list of the present class
  // would not show the name.
  expect(then!.kelas_id).not.toBe(kelas_id)
  expect(screen.getByText(then!.nama_siswa)).toBeTruthy()
})

test("somebody else's remembered sheet stays closed, and a homeroom teacher only reads a colleague's", async () => {
  // Stands for the choice left behind by whoever was signed in before.
  saveRaporNilaiContext({ selectedKelas: 'x-akl-1', selectedMapel: 'MTK' })
  await openApp('/rapor/nilai', 'walikelas@sekolah.test')
  await screen.findByText('Pilih Rombel Mengajar')
  // Not even a request went out for the remembered class.
  expect(requests('get', '/rapor/nilai')).toEqual([])
  await choose('Kelas', /XI PPLG 1/)
  await choose('Mata pelajaran', 'Matematika')
  await screen.findByText(/^Mode Hanya Baca/)
  expect(screen.queryByText('Impor Excel')).toBeNull()
})

test('the curriculum office opens any sheet, also where it is refused tasks of its own', async () => {
  // Signing in and visiting are separate here, so that the refusal is in place before the page
  // asks for tasks.
  await signIn('kurikulum@sekolah.test')
  answerOnce('get', '/rapor/progres/guru', { status: 404, body: { message: 'Guru tidak ditemukan.' } })
  visit('/rapor/input-nilai')
  await choose('Kelas', /^X DKV 1/)
  await choose('Mata pelajaran', 'Matematika')
  expect(await screen.findByText('SUM AKHIR')).toBeTruthy()
})

test('a failed e-Rapor export says so, and names the empty template as one', async () => {
  const downloads = catchDownloads()
  await openSheet('X AKL 1')
  answerOnce('get', '/rapor/nilai/export-erapor', { status: 422, body: { message: 'Belum dibuka.' } })
  await press('Lainnya')
  await press('Ekspor e-Rapor')
  await screen.findByText(/Ekspor e-Rapor gagal: Belum dibuka/)
  // Exactly one file, named as a template, so that it cannot be taken for the export that failed.
  expect(downloads.map(({ name }) => name)).toEqual(['Template_Nilai_X AKL 1_Matematika.xlsx'])
})

test('a remedial entry changes that student alone, from the stored scores, and the radar’s row', async () => {
  await openApp('/dashboard?tab=ringkasan&subtab=remedial', 'guru@sekolah.test')
  // The second button belongs to the second row of the radar, the same one that is read as `row`
  // below.
  await user.click((await screen.findAllByText('Input Remedial'))[1]!)
  const row = (await remedialApi.getRemedialRadar({}))[1]!
  const { siswa_id, kelas_id, mapel_id, tahun_pelajaran_id, semester_id } = row
  const sheet = () => raporApi.getNilai({ kelas_id, mapel_id, tahun_pelajaran_id, semester_id })
  const before = await sheet()
  await fillIn('Sumatif 2', '99')
  await fillIn('Sumatif Akhir', '100')
  await fillIn('Catatan Remedial', 'Tugas pengganti')
  await press('Simpan Remedial')
  await screen.findByText('Nilai remedial berhasil disimpan.')
  // Both computed grades are taken out, as they may change with the new scores; the other stored
  // fields must stay as they were.
  const { nilai_rapor_final: _, nilai: __, ...stored } = before.find((grade) => grade.siswa_id === siswa_id)!
  const after = await sheet()
  expect(after.find((grade) => grade.siswa_id === siswa_id)).toMatchObject({
    ...stored,
    sumatif_2: 99,
    sumatif_akhir: 100,
  })
  const others = (grades: typeof before) => grades.filter((grade) => grade.siswa_id !== siswa_id)
  // The other students are compared in full, computed grades included.
  expect(others(after)).toEqual(others(before))
  await choose('Kelas', row.nama_kelas)
  // A set with one member means that the filter has left no row of another class.
  await waitFor(() => expect(new Set(column('Kelas'))).toEqual(new Set([row.nama_kelas])))
  await press('Tuntas')
  await waitFor(() => expect(new Set(column('Status'))).toEqual(new Set(['Tuntas Remedial'])))
})

test('whoever has no grade yet is not counted among those who need a remedial', async () => {
  await signIn('guru@sekolah.test')
  // One student of each status. Counting the unassessed as well would show 2, counting all would
  // show 3.
  const data = ['needs_remedial', 'unassessed', 'completed'].map((status) => ({ id: status, status }))
  answerOnce('get', '/rapor/remedial', { body: { success: true, data } })
  visit('/dashboard?tab=ringkasan')
  const section = await screen.findByText('Remedial')
  await waitFor(() => expect(section.closest('a, button')!.textContent).toBe('Remedial1'))
})

test('the grade book opens the sheet of its row', async () => {
  await openApp('/dashboard?tab=ringkasan&subtab=nilai', 'guru@sekolah.test')
  await user.click(await screen.findByLabelText('Input Nilai Matematika X DPB 1'))
  await screen.findByText('SUM AKHIR')
  expect(requests('get', '/rapor/nilai').at(-1)!.query).toMatchObject({ kelas_id: 'x-dpb-1', mapel_id: 'MTK' })
})

test("a club's members are graded one by one or all at once, each with a predicate", async () => {
  await openApp('/rapor/eskul', 'kesiswaan@sekolah.test')
  await screen.findByText('Isi kosong: Baik')
  // Nobody has a predicate yet, so this save is refused and sends nothing; the next one is the
  // first request.
  await press('Simpan Nilai')
  await screen.findByText('Predikat setiap anggota wajib dipilih.')
  const [first, second] = screen.getAllByLabelText(/^Predikat /).map((field) => field.getAttribute('aria-label')!)
  await choose(second!, 'Kurang')
  await fillIn(second!.replace('Predikat', 'Keterangan'), 'Sering absen')
  await press('Simpan Nilai')
  await screen.findByText('Nilai ekstrakurikuler berhasil disimpan.')
  const [own] = requests('post', '/rapor/eskul')
  // toMatchObject compares arrays by length too, so only the one graded member was sent.
  expect(own!.body).toMatchObject({ grades: [{ predikat: 'Kurang', keterangan: 'Sering absen' }] })
  // Fills only those without a predicate: the Kurang chosen before is still found once in the
  // second request.
  await press('Isi kosong: Baik')
  await press('Simpan Nilai')
  await waitFor(() => expect(requests('post', '/rapor/eskul')).toHaveLength(2))
  expect(first).not.toBe(second)

  // A colleague grades the same club, while one note is typed here.
  await idleButton()
  type Sheet = Parameters<typeof raporApi.saveNilaiEskul>[0]
  const { grades, ...sheet } = requests('post', '/rapor/eskul')[1]!.body as Sheet
  expect(grades.filter(({ predikat }) => predikat === 'Kurang')).toHaveLength(1)
  await fillIn(first!.replace('Predikat', 'Keterangan'), 'Kapten')
  // The colleague's save goes through the same API and is counted as the third request, which
  // makes the page's own save the fourth.
  await raporApi.saveNilaiEskul({ ...sheet, grades: grades.map((row) => ({ ...row, predikat: 'Cukup' })) })
  await press('Simpan Nilai')
  await waitFor(() => expect(requests('post', '/rapor/eskul')).toHaveLength(4))
  await idleButton()
  const stored = await raporApi.getNilaiEskul(sheet)
  // The page still showed the older predicates when the note was typed; saving the note must not
  // bring them back.
  expect(new Set(stored.map(({ predikat }) => predikat))).toEqual(new Set(['Cukup']))
  expect(stored.filter(({ keterangan }) => keterangan === 'Kapten')).toHaveLength(1)
  // For one changed note the whole club is sent, not just that member.
  expect((requests('post', '/rapor/eskul')[3]!.body as Sheet).grades).toHaveLength(stored.length)
})
