/*
 * Walks the paper archive and the staff dashboard through rendered screens, reading the recorded
 * requests to see what was asked, and checks the pure functions of `./rules` on small tables.
 * Signing in comes first, and an answer for `answerOnce` is queued before the step whose request
 * should take it. The long test keeps one state from start to end: the paper deleted, the one
 * uploaded and the switch to teachers build on each other, so its steps cannot be reordered.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { MemoryRouter } from 'react-router'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { Toasts } from '@/ui/feedback/Toasts'

import KepegawaianDashboard from './KepegawaianDashboard'
import { adviceFor, isListed, proposedTitle, validationStatus } from './rules'

const archive = '/academic/siswa/documents'

test('the office finds papers, adds one to a student and deletes another', async () => {
  const user = userEvent.setup()
  await openApp('/documents/member-docs', 'tu@sekolah.test')
  const search = await screen.findByLabelText('Pencarian')
  // 101 characters is refused in the form. The count of two requests below, the first list and the
  // search by name, proves that this text was not sent.
  fireEvent.change(search, { target: { value: 'x'.repeat(101) } })
  await screen.findByText('Pencarian terlalu panjang')
  fireEvent.change(search, { target: { value: 'candra bintang saputra' } })
  await waitFor(() => expect(requests('get', archive)).toHaveLength(2))
  expect(requests('get', archive)[1]?.query).toEqual({ page: '1', limit: '20', search: 'candra bintang saputra' })
  const title = 'Akta Kelahiran - Candra Bintang Saputra'
  // A single delete button shows that the narrowed list has replaced the first one, so the label
  // below can mean only this student's paper.
  await waitFor(() => expect(screen.getAllByRole('button', { name: /^Hapus berkas/ })).toHaveLength(1))

  await user.click(screen.getByLabelText(`Hapus berkas ${title}`))
  await user.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Hapus' }))
  await screen.findByText('Tidak ada berkas yang cocok')

  await user.click(screen.getByRole('button', { name: 'Upload Berkas' }))
  const dialog = within(await screen.findByRole('dialog'))
  // The field is sought within the dialog but the listbox in the whole screen. Both the list and
  // the option are awaited, since options may arrive after typing.
  const choose = async (label: string, text: string, option: RegExp) => {
    await user.type(dialog.getByLabelText(label), text)
    await user.click(await within(await screen.findByRole('listbox')).findByRole('option', { name: option }))
  }
  // Asking for page 2 shows that the owner picker reads on past the first page of students.
  await waitFor(() => expect(requests('get', '/academic/siswa').map(({ query }) => query.page)).toContain('2'))
  await choose('Kategori Berkas', 'KK', /^KK/)
  const submit = dialog.getByRole('button', { name: 'Upload Berkas' })
  // With a category but no file the button is disabled. Once a file is there it can be pressed,
  // and a missing owner is then reported as a message instead.
  expect(submit).toHaveProperty('disabled', true)
  const png = (name: string, type = 'image/png') => new File([Uint8Array.of(0x89, 0x50, 0x4e, 0x47)], name, { type })
  const zone = dialog.getByText(/^Seret & lepas/)
  // A drop does not pass through the `accept` filter of the file input, so the form itself has to
  // refuse the GIF.
  fireEvent.drop(zone, { dataTransfer: { files: [png('kk.gif', 'image/gif')] } })
  dialog.getByText('Format tidak didukung. Gunakan PDF, JPG, PNG, atau WEBP.')
  fireEvent.drop(zone, { dataTransfer: { files: [png('kk.png')] } })
  await user.click(submit)
  await screen.findByText('Pemilik berkas wajib dipilih')
  await choose('Nama Siswa', 'Candra Bintang Saputra', /^Candra Bintang Saputra/)
  // Nobody typed this title: it is put together from category, student number and name once the
  // owner is chosen.
  expect(dialog.getByLabelText<HTMLInputElement>('Judul Berkas').value).toMatch(/^KK - \d+ - Candra Bintang Saputra$/)
  await user.click(submit)
  await screen.findByText('Berkas berhasil diupload')
  await screen.findByLabelText(/^Hapus berkas KK - \d+ - Candra/)

  await user.click(screen.getByText('Berkas Guru'))
  await waitFor(() => expect(requests('get', '/academic/guru/documents')).not.toEqual([]))
  fireEvent.change(search, { target: { value: '' } })
  // The student's row has to be gone before the first delete button is taken, or the click could
  // hit a paper of the previous list.
  await waitFor(() => expect(screen.queryByLabelText(/^Hapus berkas KK - \d+ - Candra/)).toBeNull())
  const [remove] = await screen.findAllByRole('button', { name: /^Hapus berkas/ })
  await user.click(remove!)
  await user.click(within(await screen.findByRole('alertdialog')).getByRole('button', { name: 'Hapus' }))
  await waitFor(() => expect(requests('delete').at(-1)?.path).toMatch(/^\/academic\/guru\/guru-/))
  // `remove` still holds the element after it has left the page, so its label can be read on every
  // retry.
  await waitFor(() => expect(screen.queryByLabelText(remove!.getAttribute('aria-label')!)).toBeNull())
})

test('who keeps no records opens no archive', async () => {
  await openApp('/documents/member-docs', 'guru@sekolah.test')
  await screen.findByText('Akses Ditolak')
  // Being turned away on screen is not enough: the list must not have been requested either.
  expect(requests('get', archive)).toEqual([])
})

/**
 * Queues the answers in the order in which they are to be used, then renders the dashboard without
 * the app's routes. Queuing comes first because the figures are requested as soon as the component
 * mounts. `Toasts` stands beside it so that messages can be found.
 */
async function showDashboard(answers: object[]) {
  await signIn('tu@sekolah.test')
  for (const answer of answers) answerOnce('get', '/dashboard/kepegawaian/stats', answer)
  render(
    <QueryClientProvider client={cache}>
      <MemoryRouter>
        <KepegawaianDashboard />
      </MemoryRouter>
      <Toasts />
    </QueryClientProvider>,
  )
}

test('figures that could not be read are no good news', async () => {
  const user = userEvent.setup()
  // The answer succeeds but carries only an empty `ptkList`; every other group of figures is
  // absent.
  const partial = { body: { success: true, data: { ptkList: [] } } }
  await showDashboard([{ status: 500 }, { status: 500 }, partial])
  await user.click(await screen.findByRole('button', { name: 'Coba lagi' }))
  await user.click(await screen.findByRole('tab', { name: /Dapodik/ }))
  await screen.findByText(/^Belum ada guru/)
  // Absent figures must not be read as zeros that would praise the school or call it ready.
  expect(screen.queryByText(/^Luar biasa!|^Siap Audit|^Hari ini$/)).toBeNull()

  // This answer has a message and no figures, so the refresh must report a failure. The second
  // click finds nothing queued and gets the usual figures.
  answerOnce('get', '/dashboard/kepegawaian/stats', { body: { message: 'Tidak boleh' } })
  await user.click(screen.getByText('Sinkron Data'))
  await screen.findByText('Gagal memperbarui data statistik')
  await user.click(screen.getByText('Sinkron Data'))
  await screen.findByText('Data Kepegawaian & Dapodik berhasil diperbarui!')
  await screen.findByText(/^Daftar Guru dengan Beban Ajar < 24 Jam \(\d+ Guru Terdeteksi\)/)
})

/**
 * The status is matched inside the upper-cased text, so "PEGAWAI TETAP YAYASAN" counts as `TETAP`.
 * The search "98" is found within the NIP 1985, while "ani" occurs nowhere.
 */
const ptk = { nama: 'Budi', nip: '1985', nuptk: null, statusKepegawaian: 'Pegawai Tetap Yayasan', jenisPtk: 'PENDIDIK' }

test.each([
  [{}, true],
  [{ search: '98' }, true],
  [{ search: 'ani' }, false],
  [{ status: 'TETAP' }, true],
  [{ status: 'PNS' }, false],
  [{ jenis: 'TENAGA_KEPENDIDIKAN' }, false],
])('staff narrowed by %j include a permanent teacher: %s', (filter, expected) => {
  // Each case changes one filter and leaves the others open. The cast is needed because `ptk` has
  // only the fields that `isListed` reads.
  expect(isListed({ search: '', status: 'ALL', jenis: 'ALL', ...filter })(ptk as never)).toBe(expected)
})

// `nis` goes before `nisn`, and an empty part is left out together with its dash.
test.each([
  [{ nama_siswa: 'Andika', nis: '1234', nisn: '0099' }, 'KK - 1234 - Andika'],
  [{ nama_siswa: 'Andika', nis: '', nisn: '0099' }, 'KK - 0099 - Andika'],
  [{ nama_siswa: 'Andika', nis: '', nisn: '' }, 'KK - Andika'],
  [{ nama_guru: 'Budi' }, 'KK - Budi'],
])('a family card of %j is called "%s"', (owner, title) => {
  expect(proposedTitle('KK', owner)).toBe(title)
})

// The limit lies at two hours: 2 still gets the small duties, 3 gets parallel lessons.
test('two missing hours are a small duty, three are more lessons', () => {
  expect([adviceFor(2), adviceFor(3)]).toEqual([
    expect.stringContaining('Wali Kelas'),
    expect.stringContaining('jam paralel'),
  ])
})

// A shortage is reported first, whatever the other count. Two zeros mean that no hours are known,
// which gives a dash and not readiness.
test.each([
  [0, 0, '-'],
  [80, 3, '3 Guru Kurang JP'],
  [83, 0, 'Siap Audit'],
])('with %i teachers at their hours and %i short of them, the validation reads "%s"', (full, short, status) => {
  expect(validationStatus({ memenuhiJamCount: full, kurangJamCount: short, kurangJamList: [] })).toBe(status)
})

test('without a list of everybody’s papers, the office sees those of whom it chooses', async () => {
  const user = userEvent.setup()
  await signIn('tu@sekolah.test')
  // Must be queued between signing in and the visit, since the page asks for the list when it
  // opens. The 404 makes it offer a choice of owner instead.
  answerOnce('get', archive, { status: 404, body: { message: 'Siswa tidak ditemukan.' } })
  visit('/documents/member-docs')
  await user.type(await screen.findByLabelText('Pemilik Berkas'), 'Candra Bintang Saputra')
  await user.click(await screen.findByRole('option', { name: /^Candra Bintang Saputra/ }))
  expect(await screen.findByTitle('Akta Kelahiran - Candra Bintang Saputra')).toBeTruthy()
})
