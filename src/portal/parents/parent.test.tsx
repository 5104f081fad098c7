/*
 * Drives the portal through the whole app, mostly by pressing and reading what a parent would, and
 * checks the screen, the requests sent and the stored session. Most tests start with enter, which
 * opens an access link and waits for the dashboard. Single answers are replaced with answerOnce to
 * bring about delays and failures, and staff actions go through the API beside the parent's
 * session. Store, cache and log outlive a test, so tests end with a logout and clear the log
 * before waiting for a line in it.
 */
import { act, fireEvent, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openNewSchool, requests, signIn, visit, withLiveEvents } from '@tests/app'
import { admitParent } from '@tests/parent'
import { choose, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { Socket } from 'socket.io-client'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'

import { addDays, addMonths } from '@/core/days'
import { logger } from '@/core/logger'
import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'
import { raporApi } from '@/grades/api'
import type { NilaiSaveRow } from '@/grades/rules'

import { dateAt } from './clock'
import { parentCache, useParentAuthStore } from './state'

// The store is module state, so without this the next test would begin with the session of the one
// before.
afterEach(() => useParentAuthStore.getState().logout())

/**
 * Takes a school when a test has to change its records first. The children are read from the store
 * only after the dashboard shows, as the session data is set by then; the tests count on at least
 * two.
 */
async function enter(school = openNewSchool()) {
  const token = admitParent(school)
  visit(`/parent-app?token=${token}`)
  await press('Buka Dashboard')
  await screen.findByText('Aktivitas Hari Ini')
  const [first, second] = useParentAuthStore.getState().data!.siswa
  return { token, first: first!, second: second! }
}

/**
 * The same label can be mounted more than once, so this takes the first one that does not lie in a
 * hidden part.
 */
const inSight = (label: string) => screen.getAllByLabelText(label).find((one) => !one.closest('[hidden]'))!

test('a letter waits for approval, and the decision arrives by itself', async () => {
  withLiveEvents()
  // Cleared before entering, because a Connected line left by an earlier test would end the wait
  // below too soon.
  logger.clearLogs()
  const { first } = await enter()
  await user.click(screen.getByTitle('Kirim Surat Izin'))
  await user.type(inSight('Alasan / Keterangan'), 'Demam')
  await user.click(screen.getAllByText('Kirim Surat')[0]!)
  await screen.findByText('Terdaftar, menunggu persetujuan')
  // Compares the whole list of posts, so a letter sent twice or with additional fields fails here.
  expect(requests('post').map(({ body }) => body)).toEqual([{ status: 'SAKIT', keterangan: 'Demam' }])

  // An event sent before the parent is connected would be lost, so the decision has to wait for
  // this.
  await waitFor(() => expect(logger.exportLogs()).toContain('[ParentSocket] Connected'))
  // The staff session opens beside the parent's. From here on nothing is pressed on the parent's
  // page, so the last text has to appear without any action there.
  await useAuthStore.getState().loginAction('walikelas@sekolah.test', 'rahasia')
  const path = '/kurikulum/wali-kelas/permohonan-izin'
  const { data } = await apiRequest<{ id: string }[]>('get', path, { params: { siswa_id: first.siswa_id } })
  await apiRequest('patch', `${path}/${data[0]!.id}/status`, { data: { status: 'DISETUJUI' } })
  await screen.findByText(/^Surat izin untuk .* disetujui/)
})

test('a tap at the gate is on the open page at once: for each child, today as well as in the history', async () => {
  withLiveEvents()
  logger.clearLogs()
  const school = openNewSchool()
  const records = school.store.of('cakrawala')
  // Today's arrivals are removed so that both children start without one; otherwise a tap would
  // change nothing that can be seen.
  for (const { id } of records.find('attendance/gerbang', { tanggal: getTenantToday() })) {
    records.remove('attendance/gerbang', id)
  }
  const { first, second } = await enter(school)
  await waitFor(() => expect(logger.exportLogs()).toContain('[ParentSocket] Connected'))
  await useAuthStore.getState().loginAction('gerbang@sekolah.test', 'rahasia')
  const tap = ({ siswa_id }: typeof first) => apiRequest('post', '/attendance/gerbang/tap', { data: { siswa_id } })
  const pick = ({ nama_siswa }: typeof first) =>
    user.click(within(screen.getByLabelText('Pilih anak')).getByText(nama_siswa))
  await screen.findByText('Belum Ada Presensi')
  // The second child is tapped while the first is on the screen, which covers an event about a
  // child who is not being shown.
  await tap(second)
  await pick(second)
  // While loading, the text is missing anyway. Only after that does its absence say something
  // about the tap.
  await gone('Memuat...')
  expect(screen.queryByText('Belum Ada Presensi')).toBeNull()

  await pick(first)
  await screen.findByText('Belum Ada Presensi')
  await user.click(screen.getByTitle('Riwayat Kehadiran'))
  // Waits for rows of the history, so that the missing date of today is not just a list that has
  // yet to load.
  await screen.findAllByText(/\(GERBANG\)/)
  const today = dateAt(first, getTenantToday(), { weekday: 'long' })
  expect(screen.queryByText(today)).toBeNull()
  await tap(first)
  await screen.findByText(today)
  await user.click(screen.getByTitle('Ringkasan Hari Ini'))
  await gone('Belum Ada Presensi')
})

test("a late answer about one child never stands under the other's name", async () => {
  const { first, second } = await enter()
  const pick = (name: string) => user.click(within(screen.getByLabelText('Pilih anak')).getByText(name))
  // The delay of 200 ms lets both picks happen first, so the second child's answer arrives while
  // the first is chosen again.
  answerOnce('get', `/parent-app/siswa/${second.siswa_id}/notifikasi`, { delay: 200 })
  await pick(second.nama_siswa)
  await pick(first.nama_siswa)
  // No fetch is left running, so the late answer has arrived before its absence from the screen is
  // checked.
  await waitFor(() => expect(parentCache.isFetching()).toBe(0))
  expect(screen.queryByText('DIKIRIM')).toBeNull()
  // Shows that the second child does have this notification. Without it, the check above would
  // pass on empty data as well.
  await pick(second.nama_siswa)
  await screen.findByText('DIKIRIM')
})

test('the absence of the chosen child is reported, and earlier days and months are his', async () => {
  const { second } = await enter()
  await user.click(within(screen.getByLabelText('Pilih anak')).getByText(second.nama_siswa))
  await press('Laporkan Tidak Masuk')
  await press('IZIN')
  await fillIn(/^Keterangan/, 'Acara keluarga')
  await press('Kirim Laporan')
  await screen.findByText('Laporan terkirim kepada Wali Kelas.')
  const own = `/parent-app/siswa/${second.siswa_id}`
  // The id in the path ties the report to the chosen child; the body itself names nobody.
  expect(requests('post', `${own}/lapor-absen`)).toMatchObject([
    { body: { status: 'IZIN', keterangan: 'Acara keluarga' } },
  ])

  const today = getTenantToday()
  await press('Hari lain')
  await pressLabel('Hari sebelumnya')
  // Looks at the last request, since the one for today stands before it in the list.
  await waitFor(() => expect(requests('get', `${own}/tracking-harian`).at(-1)!.query.tanggal).toBe(addDays(today, -1)))
  visit('/parent-app/rekap-bulanan')
  await pressLabel('Bulan sebelumnya')
  // The first seven characters are the month: 2026-01-15 gives 2026-01, and one month back is
  // 2025-12.
  const lastMonth = addMonths(today.slice(0, 7), -1)
  await waitFor(() => expect(requests('get', `${own}/rekap-bulanan`).at(-1)!.query.bulan).toBe(lastMonth))
})

test('each semester shows its own marks, and a 0 is one', async () => {
  const { first } = await enter()
  // Relies on the present semester being listed first and an earlier one after it.
  const [now, earlier] = first.periode!
  await useAuthStore.getState().loginAction('kurikulum@sekolah.test', 'rahasia')
  const { siswa } = await raporApi.getRaporDetail({ ...now!, siswa_id: first.siswa_id })
  const score = { siswa_id: first.siswa_id, sumatif_1: null, sumatif_2: null, sumatif_3: null, sumatif_4: null }
  const sheet = { ...now!, kelas_id: siswa.kelas_id, mapel_id: 'SEJ' }
  // Saves a final mark of 0 while the other marks stay null, to tell a real zero from a missing
  // mark.
  await raporApi.saveSumatifMassal({ ...sheet, scores: [{ ...score, sumatif_akhir: 0 } as NilaiSaveRow] })
  await user.click(screen.getByTitle(/Rapor/))
  // Term and value run together in the text of a line, so a mark of 0 in Sejarah reads Sejarah0.
  const shown = () => [...document.querySelectorAll('dl > div')].map((line) => line.textContent)
  await screen.findByText('Sejarah')
  expect(shown()).toContain('Sejarah0')
  await choose('Semester', earlier!.label)
  const { nilai_akademik: lines } = await raporApi.getRaporDetail({ ...earlier!, siswa_id: first.siswa_id })
  // The double question mark keeps a 0 and replaces only a missing mark. With a plain or, a 0
  // would be expected as Belum dinilai.
  const earned = lines.map(({ mapel_name, nilai_akhir }) => `${mapel_name}${nilai_akhir ?? 'Belum dinilai'}`)
  await waitFor(() => expect(shown()).toEqual(earned))
})

test('a report card whose semester could not be read is not asked for without one', async () => {
  const { first } = await enter()
  // A profile answer still on its way could put the semesters back after they are removed below.
  await waitFor(() => expect(parentCache.isFetching()).toBe(0))
  useParentAuthStore.getState().setData({ siswa: [{ ...first, periode: undefined }] })
  // Two failures are queued, so the lookup also fails if it is repeated once.
  for (const _try of [1, 2]) answerOnce('get', '/academic/semester/active', { status: 500 })
  visit('/parent-app/rapor')
  await screen.findByText('Coba lagi')
  // The list has to be empty: a request without a period would bring marks whose semester is
  // unknown.
  expect(requests('get', `/parent-app/siswa/${first.siswa_id}/rapor`)).toEqual([])
})

test('a child without told semesters has the present report card, also where parents may not ask which it is', async () => {
  const { first } = await enter()
  await waitFor(() => expect(parentCache.isFetching()).toBe(0))
  useParentAuthStore.getState().setData({ siswa: [{ ...first, periode: undefined }] })
  visit('/parent-app/rapor')
  expect(await screen.findByText('Sejarah')).toBeTruthy()
  // A refused lookup of the semester must not count as a refused session.
  expect(useParentAuthStore.getState().error).toBeNull()

  const { semester_id, tahun_pelajaran_id } = first.periode![0]!
  const data = { id: semester_id, tahun_pelajaran_id }
  answerOnce('get', '/academic/semester/active', { body: { success: true, data } })
  // Drops what was cached and has the open page read again, now with a semester that can be told.
  await parentCache.resetQueries()
  const asked = requests('get', `/parent-app/siswa/${first.siswa_id}/rapor`).map(({ query }) => query)
  // The first request carries no period because the lookup was refused; the second carries both
  // ids from the replaced answer.
  expect(asked).toEqual([{}, { semester_id, tahun_pelajaran_id }])
})

test('a refused link leaves the working session alone', async () => {
  const { token } = await enter()
  visit('/parent-app/access?token=salah')
  await screen.findByText('Akses Ditolak')
  // The validation writes the working token back after a refusal, so the storage still has to hold
  // the one from enter.
  expect(localStorage.getItem('parent_access_token')).toBe(token)
  expect(useParentAuthStore.getState().error).toBeNull()
})

test('a link that a weak network has lost can be tried again', async () => {
  const token = admitParent(openNewSchool())
  // A 503 is not a refusal, so the retry button appears. The replaced answer is used up by then,
  // and the second try gets the regular one.
  answerOnce('get', '/parent-app/me', { status: 503 })
  visit(`/parent-app?token=${token}`)
  await press('Coba lagi')
  expect(await screen.findByText('Buka Dashboard')).toBeTruthy()
})

test('a chat is sent with Enter, and is gone after the logout', async () => {
  await enter()
  await press('Chat')
  await press(/^Makan siang/)
  await user.type(await screen.findByLabelText('Pesan'), ' Baik, Bu {Enter}')
  // Searches inside the log, so the same words elsewhere on the page do not count.
  await within(screen.getByRole('log')).findByText('Baik, Bu')
  await pressLabel('Kembali ke daftar obrolan')
  await screen.findByText('Anda: Baik, Bu')
  await press('Profil')
  await press('Keluar dari Portal')
  await screen.findByText('Sesi Anda Telah Berakhir')
  // Queries may remain in the cache after the logout, but none of them may still hold data.
  expect(parentCache.getQueriesData({}).filter(([, data]) => data)).toEqual([])
})

test('a message that fails after its writer has gone back is told, and still written there', async () => {
  await enter()
  await press('Chat')
  await press(/^Makan siang/)
  // The delay lets the parent return to the list before the failure arrives.
  answerOnce('post', '/parent-app/chat/message', { delay: 200, status: 503 })
  await user.type(await screen.findByLabelText('Pesan'), 'Dijemput pukul 10{Enter}')
  await pressLabel('Kembali ke daftar obrolan')
  await screen.findByText(/^Gagal mengirim pesan|^Server/)
  await press(/^Makan siang/)
  // The unsent words have to be back in the field once the chat is opened again.
  expect(await screen.findByLabelText('Pesan')).toHaveProperty('value', 'Dijemput pukul 10')
})

test("a new link clears the earlier session's chats", async () => {
  await enter()
  await press('Chat')
  await screen.findByText(/^Makan siang/)
  // Enters a new school without a logout in between, so the change of token alone has to clear the
  // cache.
  const { token } = await enter()
  expect(useParentAuthStore.getState().token).toBe(token)
  expect(parentCache.getQueryData(['parent-chat-sessions'])).toBeUndefined()
})

test('a logout in another tab ends the session in this one', async () => {
  const { first } = await enter()
  // Imitates what another tab leaves behind: the token is gone and the persisted state is empty.
  localStorage.removeItem('parent_access_token')
  const state = { token: null, data: null, selectedStudentId: null }
  localStorage.setItem('parent-auth-storage', JSON.stringify({ state, version: 0 }))
  // Browsers send storage events only to the other tabs, so a change made in this one has to be
  // announced by hand.
  dispatchEvent(new StorageEvent('storage', { key: 'parent-auth-storage' }))
  await screen.findByText('Portal Orang Tua gagal dimuat')
  // Had this tab written its old state back, the child's name would be in the storage again.
  expect(localStorage.getItem('parent-auth-storage')).not.toContain(first.nama_siswa)
})

test("a parent's account is told of the link, and is offered no teacher's dock", async () => {
  await signIn()
  const account = { email: 'ortu@sekolah.test', full_name: 'Ibu Rizky', password: 'sandi-ortu' }
  await apiRequest('post', '/users', { data: { ...account, role_id: 'role-orang_tua' } })
  await useAuthStore.getState().loginAction(account.email, account.password)
  visit('/dashboard')
  await screen.findByText(/^Buka tautan akses/)
  // The role's name may stand elsewhere too; the selector accepts only the paragraph right after
  // the heading.
  screen.getByText('Orang Tua', { selector: 'h1 + p' })
  expect(screen.queryByLabelText('Navigasi Bawah Seluler')).toBeNull()
})

test("without a link it says so, and never asks in the staff's name", async () => {
  await signIn()
  visit('/parent-app/dashboard')
  await screen.findByText('Portal Orang Tua gagal dimuat')
  // Although a staff member is signed in, the request may carry neither an authorization header
  // nor one that starts with x-.
  const { headers } = requests('get', '/parent-app/me')[0]!
  expect([...headers.keys()].filter((name) => /^(authorization|x-)/.test(name))).toEqual([])
  // The failed parent portal must not sign the staff member out.
  expect(useAuthStore.getState().isAuthenticated).toBe(true)
})

test('a parent whose phone slept is not told of yesterday’s arrival', async () => {
  const { first } = await enter()
  await waitFor(() => expect(parentCache.isFetching()).toBe(0))
  const arrived = { ...first, status_kehadiran_hari_ini: { status: 'HADIR' } }
  // The store is changed from outside React, so act makes sure the screen has followed before it
  // is read.
  act(() => useParentAuthStore.getState().setData({ siswa: [arrived] }))
  screen.getByText('Hadir')
  // Slows the next read down so that the loading text can be seen before the answer replaces it.
  answerOnce('get', '/parent-app/me', { delay: 200 })
  const reads = () => requests('get', '/parent-app/me').length
  const before = reads()
  // Only the date is faked. Timers stay real, so the delayed answer and the waits of the test
  // still run.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  // Registered at once, so the real clock also returns when a later expectation fails.
  onTestFinished(() => void vi.useRealTimers())
  // 86,400,000 ms are 24 hours, which moves the phone to the next day.
  vi.setSystemTime(Date.now() + 86_400_000)
  fireEvent(document, new Event('visibilitychange'))
  await screen.findByText('Memuat...')
  expect(screen.queryByText('Hadir')).toBeNull()
  await gone('Memuat...')
  // Waking up on a new day has to cause exactly one more read.
  expect(reads()).toBe(before + 1)
})

test('the letter of yesterday does not pass for one of today', async () => {
  await enter()
  await user.click(screen.getByTitle('Kirim Surat Izin'))
  await user.type(inSight('Alasan / Keterangan'), 'Demam')
  await user.click(screen.getAllByText('Kirim Surat')[0]!)
  // The letter has to be seen as sent first, or its absence on the next day would prove nothing.
  await screen.findByText('Surat Terkirim')
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  vi.setSystemTime(Date.now() + 86_400_000)
  fireEvent(document, new Event('visibilitychange'))
  await waitFor(() => expect(screen.queryByText('Surat Terkirim')).toBeNull())
})

test('a phone that slept while the child arrived tells of it when it wakes', async () => {
  const { first } = await enter()
  // With no read under way, the replaced answer is kept for the one that waking up starts.
  await waitFor(() => expect(parentCache.isFetching()).toBe(0))
  const arrived = { ...first, status_kehadiran_hari_ini: { status: 'PULANG_CEPAT' } }
  answerOnce('get', '/parent-app/me', { body: { success: true, data: { siswa: [arrived] } } })
  // The event has to bubble, because TanStack Query listens for it on the window while it is
  // dispatched on the document.
  fireEvent(document, new Event('visibilitychange', { bubbles: true }))
  await screen.findByText('Pulang Lebih Awal')
})

test('what happened while the connection was lost is read once it is back', async () => {
  withLiveEvents()
  // Set before entering so that the calls of the parent's socket are recorded. The spy still runs
  // the real method.
  const listening = vi.spyOn(Socket.prototype, 'on')
  logger.clearLogs()
  const { first } = await enter()
  await waitFor(() => expect(logger.exportLogs()).toContain('[ParentSocket] Connected'))
  await waitFor(() => expect(parentCache.isFetching()).toBe(0))
  const arrived = { ...first, status_kehadiran_hari_ini: { status: 'PULANG_CEPAT' } }
  answerOnce('get', '/parent-app/me', { body: { success: true, data: { siswa: [arrived] } } })
  // The contexts hold the object on which each call was made, which gives access to a socket that
  // the app does not hand out.
  const socket = listening.mock.contexts.at(-1) as Socket
  // Closing the engine looks like a lost line, so the client reconnects by itself. Calling
  // disconnect on the socket would be deliberate and end the attempts.
  socket.io.engine.close()
  await screen.findByText('Pulang Lebih Awal')
})

test('a refresh reads what the open tab shows, too, and says whether that failed', async () => {
  const { first } = await enter()
  await user.click(screen.getByTitle('Riwayat Kehadiran'))
  await screen.findByText('Hari Terakhir')
  await waitFor(() => expect(parentCache.isFetching()).toBe(0))
  // Counts history reads by the end of the path, whichever child they belong to.
  const reads = () => requests('get').filter(({ path }) => path.endsWith('/riwayat-kehadiran')).length
  const before = reads()
  await pressLabel('Perbarui data')
  await screen.findByText('Data kehadiran anak berhasil diperbarui!')
  // The success message alone could come from the profile; the count shows that the open history
  // was read once more as well.
  expect(reads()).toBe(before + 1)
  // Only the history fails here, and that has to be enough for the refresh to report a failure.
  answerOnce('get', `/parent-app/siswa/${first.siswa_id}/riwayat-kehadiran`, { status: 500 })
  await pressLabel('Perbarui data')
  await screen.findByText('Gagal memperbarui data.')
})
