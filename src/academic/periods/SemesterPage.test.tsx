/*
 * Drives the semester page through the whole app as a user would: the form, the list, deletion,
 * the transition wizard and the closed page of an account without the right. Each test starts from
 * the page freshly opened on a fixed date. Some tests write through `apiRequest` to act as a
 * colleague, and others replace `fetch` or a single answer to make a step fail. What must not
 * happen is checked by the requests that were recorded.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, hearColleagues, openApp, requests } from '@tests/app'
import { press, user } from '@tests/screen'
import { beforeEach, expect, test, vi } from 'vitest'

import { apiRequest } from '@/core/request'

/**
 * Opens the row's menu before it picks the action, since the entries are looked up as menu items.
 * Several labels may match, and the first is taken.
 */
const act = async (semester: RegExp, action: string) => {
  const [menu] = await screen.findAllByLabelText(semester)
  await user.click(menu!)
  await user.click(await screen.findByRole('menuitem', { name: action }))
}
/** Waits until this semester is the one marked as running. */
const runs = (name: string) =>
  waitFor(() => within(screen.getByText('Aktif', { selector: 'td span' }).closest('tr')!).getByText(name))

beforeEach(async () => {
  // Only `Date` is faked. Real timers keep running, which the polling in `waitFor` and the `find`
  // queries depends on.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T03:00:00Z') }) // the first half of a year
  await openApp('/academic/semester', 'kurikulum@sekolah.test')
})

test('a semester runs only in the active year, also when another year is chosen later', async () => {
  await user.click(await screen.findByLabelText('Tambah Semester'))
  const isOn = await screen.findByLabelText('Aktifkan Semester')
  // No year is chosen yet, so the switch is refused with the request to choose one.
  await user.click(isOn)
  await screen.findByText('Pilih Tahun Pelajaran terlebih dahulu')

  // A pattern can match several years; the first option is enough.
  const choose = async (year: RegExp) => {
    await user.click(screen.getByLabelText('Tahun Pelajaran'))
    await user.click((await screen.findAllByRole('option', { name: year }))[0]!)
  }
  await choose(/Aktif/)
  await user.click(isOn)
  await press('Ya, Aktifkan')
  await waitFor(() => expect(isOn).toHaveProperty('ariaChecked', 'true'))
  // The pattern is anchored at both ends, so it takes a label like "2025/2026" and passes over
  // "2026/2027 (Aktif)". That makes the chosen year an inactive one.
  await choose(/^\d{4}\/\d{4}$/)
  await screen.findByText('Semester tidak dapat diaktifkan karena Tahun Pelajaran terpilih tidak aktif')
  // Needs no waiting of its own: `chooseYear` shows the message and turns the switch off in the
  // same call.
  expect(isOn).toHaveProperty('ariaChecked', 'false')

  await choose(/Aktif/)
  await user.click(isOn)
  await press('Ya, Aktifkan')
  await user.click(screen.getByLabelText('Nama Semester'))
  await user.click(await screen.findByRole('option', { name: 'Semester Genap' }))
  await press('Buat Semester Baru')
  await runs('Semester Genap')
})

test('a semester that a colleague adds is counted and listed by itself', async () => {
  await runs('Semester Ganjil')
  // The count before the write, so that the 6 below proves a change.
  await screen.findByText('5')
  const data = { nama_semester: 'Genap', tahun_pelajaran_id: 'tp-2026', is_active: false }
  await hearColleagues()
  // Sent past the form, so no save of the page itself can be what refreshes the list.
  await apiRequest('post', '/academic/semester', { data })
  expect(await screen.findByText('6')).toBeTruthy()
  await screen.findByLabelText(/^Aksi lain Semester Genap 2026/)
})

test('a semester that the school has numbered keeps its half in the form', async () => {
  await hearColleagues() // the list may have been read by now
  // "Semester 2" is not the value the form offers for this half. The form has to recognise it as
  // the second half and show "Semester Genap", or the field would look different from the choices.
  const data = { nama_semester: 'Semester 2', tahun_pelajaran_id: 'tp-2026', is_active: false }
  await apiRequest('post', '/academic/semester', { data })
  await user.click((await screen.findAllByLabelText(/^Ubah Semester 2 2026/))[0]!)
  await waitFor(() => expect(screen.getByLabelText('Nama Semester')).toHaveProperty('value', 'Semester Genap'))
})

test('a semester with data stays; the question says why and sends nothing', async () => {
  await act(/^Aksi lain Semester Ganjil/, 'Hapus')
  const question = within(await screen.findByRole('alertdialog'))
  await question.findByText(/tidak dapat dihapus karena masih memiliki keterkaitan/)
  await user.click(question.getByText('Konfirmasi'))
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull())
  // Closing the question is not proof enough; the empty list shows that confirming it sent no
  // deletion.
  expect(requests('delete')).toEqual([])
})

test('the next semester begins once, also when the first attempt stops half-way', async () => {
  await runs('Semester Ganjil')
  await press('Buka Wizard')
  await press('Periksa Perubahan')
  await screen.findByText(/Penugasan guru dan jadwal pelajaran tidak ikut pindah/)
  // Taken before the spy is set, because the mock calls it. Reading `globalThis.fetch` inside the
  // mock would make it call itself without end.
  const { fetch } = globalThis
  const network = vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    // Thrown before anything is sent, so the activation never reaches the server, while the
    // creation before it goes through.
    if ((input as URL).pathname.endsWith('/activate')) throw new TypeError('Failed to fetch')
    return fetch(input, init)
  })
  await press(/^Mulai Semester/)
  await screen.findByText(/^Jawaban server tidak diterima/)
  // From here on the second attempt reaches the server.
  network.mockRestore()
  await press(/^Mulai Semester/)
  await screen.findByText('Transisi semester berhasil')
  // Two attempts but one creation: the second has to go on with the semester that the first one
  // made.
  expect(requests('post', '/academic/semester')).toHaveLength(1)
  await runs('Semester Genap')
})

test('a semester whose answer was lost has begun, and the one after it is not begun in its place', async () => {
  await runs('Semester Ganjil')
  await press('Buka Wizard')
  await press('Periksa Perubahan')
  const { fetch } = globalThis
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (input, init) => {
    // The request is sent first and its answer thrown away afterwards. The server has therefore
    // activated the semester while the page sees a failed request, the opposite of the test above.
    const answer = await fetch(input, init)
    if ((input as URL).pathname.endsWith('/activate')) throw new TypeError('Failed to fetch')
    return answer
  })
  await press(/^Mulai Semester/)
  await screen.findByText('Semester Genap 2026/2027 sudah berjalan.')
  // The button must be gone, as another press could begin the semester after this one.
  expect(screen.queryByText(/^Mulai Semester/)).toBeNull()
})

/**
 * Takes the wizard as far as its check and starts nothing. The next year is created first, because
 * the wizard can only offer a year that exists.
 */
async function checkNextYear() {
  await runs('Semester Ganjil')
  await hearColleagues()
  await apiRequest('post', '/academic/tahun-pelajaran', { data: { tahun: '2027/2028' } })
  await press('Buka Wizard')
  await user.click(await screen.findByLabelText('Tahun Pelajaran Berikutnya'))
  await user.click(await screen.findByRole('option', { name: '2027/2028' }))
  await press('Periksa Perubahan')
}

test('before another year begins, the wizard tells who has not been promoted and what begins empty', async () => {
  await checkNextYear()
  // The dot separates thousands in Indonesian, so this is 1289 students. It is escaped because a
  // bare dot would match any character.
  expect(await screen.findByText(/^1\.289 siswa belum dinaikkan/)).toBeTruthy()
  expect(screen.getByText(/^Jadwal piket guru mulai kosong/)).toBeTruthy()
  expect(screen.getByText(/^Pejabat meneruskan jabatannya/)).toBeTruthy()
})

// Of three students, c is promoted by the student's own status and a by the registration, although
// a's own status is still AKTIF. Only b remains, so the wizard must say 1. Looking at one source
// alone would give 2.
test('who was promoted is not counted again, whether the registration or the student tells it', async () => {
  const students = [
    { id: 'a', status: 'AKTIF' },
    { id: 'b', status: 'AKTIF' },
    { id: 'c', status: 'NAIK' },
  ]
  answerOnce('get', '/academic/siswa', { body: { success: true, data: students } })
  const registrations = [{ siswa_id: 'a', status: 'NAIK' }]
  answerOnce('get', '/academic/siswa-akademik', { body: { success: true, data: registrations } })
  await checkNextYear()
  expect(await screen.findByText(/^1 siswa belum dinaikkan/)).toBeTruthy()
})

test('a running semester cannot be switched off, an empty one can be deleted', async () => {
  await user.click(await screen.findByLabelText('Tambah Semester'))
  // Refuses the first creation only. The second press succeeds without filling in the form again,
  // which shows that the values survive a refusal.
  answerOnce('post', '/academic/semester', { body: { message: 'Periode sedang dikunci.' } })
  await user.click(await screen.findByLabelText('Tahun Pelajaran'))
  await user.click(await screen.findByRole('option', { name: /Aktif/ }))
  await user.click(screen.getByLabelText('Nama Semester'))
  await user.click(await screen.findByRole('option', { name: 'Semester Genap' }))
  await press('Buat Semester Baru')
  await screen.findByText('Periode sedang dikunci.')
  await press('Buat Semester Baru')
  await screen.findByText('Semester berhasil dibuat')

  await user.click((await screen.findAllByLabelText(/^Aksi lain Semester Ganjil/))[0]!)
  // Waits for an entry that is there, so the missing "Aktifkan" below is judged with the menu
  // open.
  await screen.findByRole('menuitem', { name: 'Hapus' })
  expect(screen.queryByRole('menuitem', { name: 'Aktifkan' })).toBeNull()
  // Closes this menu before `act` opens that of another row.
  await user.keyboard('{Escape}')
  await act(/^Aksi lain Semester Genap 2026/, 'Hapus')
  await press('Hapus Semester')
  await screen.findByText('Semester berhasil dihapus')
  await waitFor(() => expect(screen.queryByLabelText(/^Aksi lain Semester Genap 2026/)).toBeNull())
})

test('the page stays closed to those without the right, and asks nothing for them', async () => {
  // Opens the page again with a student's account, after `beforeEach` has opened it for another
  // one.
  await openApp('/academic/semester', 'siswa@sekolah.test')
  await screen.findByText('Anda tidak memiliki izin untuk mengakses halaman data semester.')
  expect([...requests('get', '/academic/stats'), ...requests('get', '/academic/semester')]).toEqual([])
})
