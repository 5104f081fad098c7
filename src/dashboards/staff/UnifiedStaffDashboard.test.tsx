/*
 * Runs the staff dashboard as its users do: sign in, open a page, look for its texts and act on
 * them. Much of the groundwork, such as accounts, roles and lessons handed over, is laid through
 * the application's own API calls. For failures answerOnce replaces single replies, and requests
 * tells what has been sent. A reply must be queued before the request that is to receive it, and a
 * faked clock set before the page is opened.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { sesiApi } from '@/attendance/lesson/api'
import { normalizeKbmSession, type NewSesi } from '@/attendance/lesson/rules'
import { teacherLeaderboardQuery } from '@/attendance/queries'
import { cache } from '@/core/cache'
import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { SocketService } from '@/core/socket'
import { getTenantToday } from '@/core/time'

beforeEach(() => {
  // The session storage outlives a test within the file, so what one has kept there would turn up
  // in the next.
  sessionStorage.clear()
  vi.stubEnv('TZ', 'Asia/Jakarta') // reminders go by the device's clock
})
// Puts the real clock back even when a test that faked it fails halfway, so that the following
// ones do not run on its date.
afterEach(() => void vi.useRealTimers())

const sessions = '/attendance/sesi-absensi'
/**
 * Reads the address anew on each call, as the application changes it while a test runs.
 */
const tab = () => new URLSearchParams(location.search).get('tab')

/** Pictures of the phone's own camera: jsdom can neither read nor draw any. */
function provideCanvas() {
  // Any file given to the page counts as a decoded picture of 800 by 600.
  vi.stubGlobal('createImageBitmap', async () => ({ width: 800, height: 600, close: () => {} }))
  const pen = new Proxy({} as Record<string, unknown>, {
    // Whatever is read from the pen is a function. measureText reports a width of 1, and any other
    // call returns an object with addColorStop, which is enough for gradients. Values that are
    // set, such as a colour, are accepted but cannot be read back.
    get: (_, name) => (name === 'measureText' ? () => ({ width: 1 }) : () => ({ addColorStop: () => {} })),
  })
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(pen as never)
  // The same picture comes out whatever has been drawn, so the tests can follow the photo through
  // the page but say nothing about its content.
  vi.spyOn(HTMLCanvasElement.prototype, 'toDataURL').mockReturnValue('data:image/jpeg;base64,/9j/4AAQ')
}

test('a teacher is called to a lesson, opens it with a photo, scans a student and writes the journal', async () => {
  // By text: in a page of this size each look for a role takes jsdom a second.
  provideCanvas()
  // In the middle of a lesson: towards its end he would be called to the next one, too.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-27T09:20+07:00'), shouldAdvanceTime: true })
  // Only Date is faked above, so the timers behind user-event and the waiting queries run as
  // usual, and the faked time moves along with the real one.
  const user = userEvent.setup()
  await openApp('/dashboard', 'guru@sekolah.test')
  // Any of the three headings will do, as the test is about being called at all and not about
  // which reminder it is.
  const call = await screen.findByText(/Peringatan KBM|Jam KBM Masuk|Persiapan KBM/)
  expect(call.textContent).toContain('WIB')
  expect(tab()).toBe('ringkasan')
  await user.click(screen.getByRole('button', { name: 'Tutup' }))
  // The expected points are asked for with the application's own query and not written down, so
  // the test holds when the sample data change.
  const own = (await cache.fetchQuery(teacherLeaderboardQuery())).find(({ nama }) => nama.startsWith('Budi Santoso'))
  const rank = (await screen.findByText('Peringkat Saya:')).parentElement!
  // The parent is the block drawn by Mine. It reads 0 Pts for as long as the viewer's entry is not
  // found, hence the wait.
  await waitFor(() => expect(rank.textContent).toContain(`${own!.points.toLocaleString('id-ID')} Pts`))

  await user.click(await within(screen.getByRole('main')).findByText('Buka Sesi KBM'))
  await user.upload(
    await screen.findByLabelText('Foto dari kamera sistem'),
    new File(['foto'], 'kelas.jpg', { type: 'image/jpeg' }),
  )
  // The first attempt to open the lesson is refused, with a message that must reach the teacher
  // word for word.
  answerOnce('post', sessions, { body: { message: 'Jam mengajar belum dimulai.' } })
  await user.click(await screen.findByText('Buka Sesi'))
  await screen.findByText('Gagal menyimpan presensi: Jam mengajar belum dimulai.')
  // A check in itself, since getByAltText throws when nothing is found: the photo must survive the
  // refusal, for the next click sends it without a new one being taken.
  screen.getByAltText('Foto yang diambil')
  await user.click(screen.getByText('Buka Sesi'))

  // The desk of the opened lesson.
  const student = (await screen.findAllByLabelText(/^Status /))[0]!
  // The label is the word Status and the name, so cutting the prefix leaves the name that the
  // success message will repeat.
  const name = student.getAttribute('aria-label')!.replace('Status ', '')
  // The student's number is the run of nine digits in the same row; it is typed below as a card
  // reader would.
  const nis = student.closest('li')!.textContent.match(/\d{9}/)![0]
  await user.click(screen.getAllByText('Pindai Siswa').at(-1)!)
  await user.type(await screen.findByLabelText(/Tempelkan kartu/), `${nis}{Enter}`)
  await screen.findByText(`Presensi ${name} berhasil dicatat.`)
  // The number read goes out as rfid, along with the id of the student it was matched to.
  expect(requests('post').at(-1)!.body).toMatchObject({ rfid: nis, siswa_id: expect.stringMatching(/^siswa/) })
  // A card reader types on, after a refused card and after a click.
  await user.keyboard(`${nis}{Enter}`)
  await screen.findByText('Ditolak')
  // Collects the numbers of the remaining students. Returning an empty array drops a row, so those
  // without a number and the one already scanned are left out.
  const others = screen.getAllByLabelText(/^Status /).flatMap((one) => {
    const code = /\d{9}/.exec(one.closest('li')?.textContent ?? '')?.[0]
    return code && code !== nis ? code : []
  })
  // Typed without Enter, so the entry has to be confirmed with the button. The next number is
  // typed after a click elsewhere and does end with Enter.
  await user.keyboard(others[0]!)
  await user.click(screen.getByText('Catat'))
  // The first scan made one, the refused repeat added none, and this one makes two. The selector
  // takes direct children of list items, which keeps the same word elsewhere on the page out of
  // the count.
  await waitFor(() => expect(screen.getAllByText('Hadir', { selector: 'li > *' })).toHaveLength(2))
  await user.click(screen.getByText('Pindaian Terakhir'))
  await user.keyboard(`${others[1]}{Enter}`)
  await waitFor(() => expect(screen.getAllByText('Hadir', { selector: 'li > *' })).toHaveLength(3))
  await user.keyboard('{Escape}')

  await user.click(screen.getByText('Jurnal'))
  // Saved without a title first, to see that the form refuses it before anything is typed.
  await user.click(await screen.findByText('Simpan Jurnal'))
  await screen.findByText('Judul materi wajib diisi')
  await user.type(screen.getByLabelText(/Judul Materi/), 'Persamaan kuadrat')
  await user.click(screen.getByText('Simpan Jurnal'))
  await screen.findByText('Jurnal KBM berhasil disimpan! ✨')
})

test.each(['guru', 'toolman'])(
  'a journal that %s left half written in the evening is there in the morning',
  async (who) => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-12-27T09:20+07:00'), shouldAdvanceTime: true })
    const user = userEvent.setup()
    await signIn('piket@sekolah.test')
    const ofDay = { tanggal: '2026-12-27', guru_id: 'guru-guru' }
    const lessons = await sesiApi.getSesiAbsensiList({ ...ofDay, include_scheduled: true })
    // A lesson that is still virtual is needed, as the test creates its session itself further
    // down.
    const next = lessons.find((one) => one.is_virtual)!
    const { jadwal_kbm_id, kelas_id, mapel_id, waktu_mulai, waktu_selesai } = next as NewSesi
    const standIn = { status: 'SAKIT', guru_inval_id: 'guru-toolman' }
    if (who === 'toolman') await sesiApi.updateSesiKbmStatus(next.id, 'guru-guru', standIn)
    // From here on the one who gives the lesson is signed in, and creates the session under his
    // own account. The guru_id sent stays that of the lesson's own teacher in both cases.
    await useAuthStore.getState().loginAction(`${who}@sekolah.test`, 'rahasia')
    const lesson = { jadwal_kbm_id, kelas_id, mapel_id, waktu_mulai, waktu_selesai, jenis_kegiatan: 'KBM' }
    await sesiApi.createSesiAbsensi({ ...ofDay, ...lesson })
    visit('/dashboard')
    await user.click(await screen.findByLabelText('Buka presensi kelas ini'))
    await user.click(await screen.findByText('Jurnal'))
    await user.type(await screen.findByLabelText(/Judul Materi/), 'Persamaan kuadrat')
    vi.setSystemTime(new Date('2026-12-28T07:00+07:00'))
    // Moving the clock alone tells the page nothing. The event stands for coming back to the tab,
    // upon which the page looks at the date again.
    fireEvent(document, new Event('visibilitychange'))
    // Waits until the lessons of the new day have been asked for. Without it the next check could
    // pass on a page that still shows the evening before.
    await waitFor(() => expect(requests('get', sessions).at(-1)?.query.tanggal).toBe('2026-12-28'))
    expect(screen.getByDisplayValue('Persamaan kuadrat')).toBeTruthy()
  },
)

test('a stand-in is told when the lessons of the day cannot be read', async () => {
  await signIn('toolman@sekolah.test')
  // On a slow machine a part of the page comes later, and asks once more.
  for (let i = 0; i < 9; i++) answerOnce('get', sessions, { status: 500 })
  visit('/dashboard')
  expect(await screen.findByText('Agenda gagal dimuat')).toBeTruthy()
})

test('tasks that cannot be read are not done', async () => {
  const user = userEvent.setup()
  for (let i = 0; i < 2; i++) answerOnce('get', '/dashboard/my-action-hub', { status: 500 })
  await openApp('/dashboard?tab=action_hub', 'kaprog@sekolah.test')
  for (let i = 0; i < 2; i++) answerOnce('get', '/dashboard/my-action-hub', { status: 500 })
  await screen.findByText('Daftar tugas gagal dimuat')
  // A failed read leaves no tasks, and an empty list would congratulate the teacher on having
  // finished.
  expect(screen.queryByText(/Semua Tugas Tuntas/)).toBeNull()
  const task = { urgency: 'TODAY', sourceModule: { module: 'RAPOR' } }
  // The index counts from 0 and the titles from 1, so 'Tugas ke-2' is the one that leads to
  // /rapor/nilai. Neither task has a role group, so both fall into the group for other tasks.
  const actions = ['/kurikulum/kalender', '/rapor/nilai'].map((target, n) => ({
    ...task,
    id: target,
    title: `Tugas ke-${n + 1}`,
    action: { type: 'NAVIGATE', target },
  }))
  const summary = { total: 2, critical: 0, today: 2, upcoming: 0 }
  // Queued before the retry is clicked, so that the retry can be answered with the two tasks.
  answerOnce('get', '/dashboard/my-action-hub', { body: { success: true, data: { summary, actions } } })
  await user.click(screen.getByRole('button', { name: 'Coba lagi' }))
  await screen.findByText('Total Tugas')
  await user.click(screen.getByLabelText('Buka: Tugas ke-2'))
  expect(location.pathname).toBe('/rapor/nilai')
})

test('the list of all tasks leads to the journal and to the lesson that it asks for', async () => {
  await openApp('/dashboard?tab=action_hub', 'guru@sekolah.test')
  // 'Isi' marks the tasks that open the journal, 'Buka' all others. Several may match, and the
  // first will do.
  fireEvent.click((await screen.findAllByLabelText(/^Isi: /))[0]!)
  expect(await screen.findByLabelText(/Judul Materi/)).toBeTruthy()
  fireEvent.click(screen.getAllByLabelText('Buka: Buka sesi KBM')[0]!)
  expect(await screen.findByRole('button', { name: 'Buka Sesi KBM' })).toBeTruthy()
})

test('a tab that somebody may not open gives way to the home, without a step in the history', async () => {
  await openApp('/dashboard?tab=kurikulum&subtab=jadwal', 'guru@sekolah.test')
  const steps = history.length
  await screen.findByText('Agenda Mengajar Hari Ini')
  expect(location.search).toBe('?tab=ringkasan')
  // Replacing the entry keeps the length, whereas pushing the home on top would raise it by one
  // and make the back button return to the closed tab.
  expect(history.length).toBe(steps)
})

test('a right that comes only with the complete record still opens its tab', async () => {
  await openApp('/dashboard', 'kurikulum@sekolah.test')
  await screen.findByText('Agenda Mengajar Hari Ini')
  const { user } = useAuthStore.getState()
  // As an earlier version of the application kept it.
  useAuthStore.setState({ user: { ...user!, capabilities: [], position_codes: [], positions: [], guru_profile: null } })
  // The delay leaves half a second in which the tab is asked for while its right is still missing.
  // Judging too early would send the user to the home.
  answerOnce('get', '/auth/me', { delay: 500 })
  void useAuthStore.getState().loadUser()
  history.pushState(null, '', '/dashboard?tab=kurikulum')
  // pushState does not fire popstate by itself, so the router has to be told of the new address by
  // hand.
  dispatchEvent(new PopStateEvent('popstate'))
  await screen.findByRole('link', { name: 'Dashboard Kurikulum', current: 'page' })
  expect(tab()).toBe('kurikulum')
})

test('a burst of events reads the day once', async () => {
  await openApp('/dashboard', 'piket@sekolah.test')
  await screen.findByText('Agenda Mengajar Hari Ini')
  await waitFor(() => expect(SocketService.isConnected()).toBe(true))
  // The reads that belong to opening the page must be over before they are counted, or they would
  // be taken for the effect of the events.
  await waitFor(() => expect(cache.isFetching()).toBe(0))
  const socket = SocketService.getSocket()!
  // The listener for all events is called directly, which delivers a message without a server
  // having to send it.
  const [hear] = socket.listenersAny()
  const count = () => requests('get', sessions).length
  const before = count()
  for (let i = 0; i < 10; i++) hear!('sesi_status_update', {})
  // First wait for a read to begin, then for all reads to end, and only then compare: with 2 reads
  // before, ten events must leave exactly 3. Comparing at once would miss reads that come late.
  await waitFor(() => expect(count()).toBeGreaterThan(before))
  await waitFor(() => expect(cache.isFetching()).toBe(0))
  expect(count()).toBe(before + 1)
  // An approved leave hands lessons to others, with the tasks that come with them.
  const tasks = () => requests('get', '/dashboard/my-action-hub').length
  const told = tasks()
  hear!('guru_izin_update', {})
  await waitFor(() => expect(tasks()).toBeGreaterThan(told))
})

test('a role that the school has made gets a home of what its rights open, and is refused nothing', async () => {
  await signIn()
  // The id in the reply is needed for the path under which the role is given its one permission.
  const role = await apiRequest<{ id: string }>('post', '/users/roles', { data: { name: 'PUSTAKAWAN' } })
  const permissions = ['academic.students.view.list']
  await apiRequest('put', `/users/roles/${role.data.id}/permissions`, { data: { permissions } })
  const account = { email: 'rini@sekolah.test', full_name: 'Rini', role: 'PUSTAKAWAN', password: 'rahasia123' }
  await apiRequest('post', '/users', { data: account })
  useAuthStore.getState().logout()
  await useAuthStore.getState().loginAction(account.email, account.password)
  visit('/dashboard')
  await screen.findByText('Buku Induk')
  // Neither a failure nor a tile of attendance may show, as the role holds no right but the one to
  // list students.
  expect(screen.queryByText(/gagal dimuat|Operasional Presensi/)).toBeNull()
  // The tasks must not even be asked for; hiding a refused read would not be enough.
  expect(requests('get', '/dashboard/my-action-hub')).toEqual([])
})

test('an account without a teacher behind it is told so, and does not wait for lessons for ever', async () => {
  await signIn()
  // The role is that of a teacher, but the account is created with nothing that links it to a
  // teacher's record.
  const account = { email: 'baru@sekolah.test', full_name: 'Kartika Sari', password: 'rahasia123', role: 'GURU' }
  await apiRequest('post', '/users', { data: account })
  await useAuthStore.getState().loginAction(account.email, account.password)
  visit('/dashboard')
  expect(await screen.findByText('Akun belum terhubung dengan data guru')).toBeTruthy()
})

test('a lesson that a colleague gives stays on its own teacher’s home, and asks nothing of him', async () => {
  await signIn('piket@sekolah.test')
  // Asks for today's lessons of the teacher, with those only scheduled, so that there is one to
  // hand over even if none has been opened.
  const asked = { tanggal: getTenantToday(), guru_id: 'guru-guru', include_scheduled: true }
  const [lesson] = (await sesiApi.getSesiAbsensiList(asked)).map(normalizeKbmSession)
  // The lesson goes to a colleague before its own teacher signs in, so his home shows it handed
  // over from the start.
  await sesiApi.updateSesiKbmStatus(lesson!.id, 'guru-guru', { status: 'PENUGASAN', guru_inval_id: 'guru-kepsek' })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/dashboard')
  const card = (await screen.findByText('Diberikan Guru Pengganti')).closest('.card')!
  expect(card.textContent).toMatch(new RegExp(`${lesson!.kelas_nama} • .*Bambang Sutrisno`))
  // The card only informs: without a button the teacher cannot open a lesson that is now given by
  // somebody else.
  expect(card.querySelector('button')).toBeNull()
})
