/*
 * Exercises the gate's screens, hooks and requests, and checks what the user sees and what was
 * posted. The page tests sign in, open a page and act as a person or a card reader; the others
 * call the api or a hook directly. The clock is faked and moves to a new date before each test,
 * since lateness, direction and repeated taps depend on it. An answer queued with `answerOnce`
 * replaces a single reply, so it has to be queued before the action that uses it.
 */
import { act, createEvent, fireEvent, render, renderHook, screen, waitFor } from '@testing-library/react'
import { answerOnce, hearColleagues, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { getList } from '@/core/lists'
import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { tenantApi } from '@/core/tenant'

import { findGateCandidates, getGerbangPendingSiswa, postGateTap } from './api'
import AttendanceSettingsForm from './AttendanceSettingsForm'
import { defaultGateConfig } from './rules'
import { useGateLogic } from './state'

const tap = '/attendance/gerbang/tap'
const manual = '/attendance/gerbang/status-manual'
const sent = (path: string) => requests('post', path).map(({ body }) => body)
const field = () => screen.findByPlaceholderText('Scan Kartu RFID / QR...')
const logged = (text: RegExp) => screen.findByText(text, { selector: 'li *' })

// Each test has a day of its own, since a day's taps are seeded once.
let day = 0
/**
 * The offset fixes the instant, whatever zone the machine runs in. The first test gets 11 March,
 * the next 12 March; starting from 10 keeps the day at two digits, and there is room for 21 tests
 * before the month ends.
 */
const setClock = (time: string) => vi.setSystemTime(new Date(`2027-03-${10 + day}T${time}:00+07:00`))
beforeEach(() => {
  // Only `Date` is faked: real timeouts still let the screens settle, while `shouldAdvanceTime`
  // lets the clock run on from the time that was set.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  day += 1
  setClock('07:30')
})
afterEach(() => vi.useRealTimers())

/** As a card reader types: faster than any hand. */
function readCard(field: HTMLInputElement, code: string) {
  for (const [place, key] of [...code.split(''), 'Enter'].entries()) {
    const event = createEvent.keyDown(field, { key })
    // An event's time stamp is read-only, hence the own property. A code of three characters is
    // stamped at 0, 10 and 20 ms and its Enter at 30 ms, without any waiting.
    Object.defineProperty(event, 'timeStamp', { value: 1e13 + place * 10 })
    fireEvent(field, event)
    if (key.length === 1) fireEvent.change(field, { target: { value: field.value + key } })
  }
}

async function signInAt(settings: object, email: string) {
  await signIn()
  await tenantApi.updateTenant('cakrawala', settings)
  useAuthStore.getState().logout()
  await useAuthStore.getState().loginAction(email, 'rahasia')
}

test("a reader's code is one tap wherever the focus is, and a late one is noted under the school's date", async () => {
  setClock('06:10') // still yesterday in UTC
  await signInAt({ jam_masuk_default: '06:00', toleransi_keterlambatan_menit: 0 }, 'gerbang@sekolah.test')
  const [student] = await getGerbangPendingSiswa({})
  visit('/dashboard?tab=ringkasan')
  // Entry at 06:00 without tolerance makes 06:10 ten minutes late. Waiting for this text ensures
  // that the school's settings have arrived before the card is read.
  await screen.findByText('TERLAMBAT +10m')
  await pressLabel('Refresh Config')
  // The focus is on the button just pressed, not in the card field, and the same code is read
  // twice in a row. Only one request may result.
  await user.keyboard(`${student!.nis}{Enter}${student!.nis}{Enter}`)
  await logged(new RegExp(`PRESENSI BERHASIL: ${student!.nama_siswa} - X`))
  expect(sent(tap)).toEqual([{ siswa_id: student!.nis, rfid: student!.nis, arah: 'GERBANG_DATANG', device_id: '' }])
  // At 06:10 in +07:00 it is 23:10 of the previous day in UTC, so a date cut from the UTC text
  // would be one day short.
  const { data } = await apiRequest('get', '/kesiswaan/pelanggaran', { params: { siswa_id: student!.id } })
  expect(JSON.stringify(data)).toContain(`"tanggal":"2027-03-${10 + day}"`)

  // A half-read card does not spoil the next one, and who types by hand may look up in between.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  await user.keyboard('99')
  // The clock now moves only by hand. Almost a minute passes after `99`, so the tap must hold
  // `000` and not `99000`. Below, a pause of 4 seconds before the `3` must still leave `12345` in
  // one piece.
  setClock('06:11')
  await user.keyboard('000{Enter}')
  await logged(/Kartu tidak dikenal/)
  expect(await field()).toHaveProperty('value', '')
  for (const [place, key] of ['1', '2', '3', '4', '5', '{Enter}'].entries()) {
    vi.setSystemTime(Date.now() + (place === 2 ? 4000 : 150))
    await user.keyboard(key)
  }
  await waitFor(() => expect(sent(tap).slice(1)).toMatchObject([{ rfid: '000' }, { rfid: '12345' }]))
})

test('after a lost answer a card is read once more, and half an hour later it is another passage', async () => {
  await signIn('gerbang@sekolah.test')
  const [student] = await getGerbangPendingSiswa({ kelas_id: 'x-akl-1' })
  const read = () => postGateTap({ siswa_id: student!.id, arah: 'GERBANG_DATANG', device_id: '' })
  answerOnce('post', tap, { isLost: true })
  await expect(read()).rejects.toThrow('Jawaban server tidak diterima')
  setClock('07:31')
  answerOnce('post', tap, { isLost: true })
  await expect(read()).rejects.toThrow('Jawaban server tidak diterima')
  setClock('08:01')
  await expect(read()).rejects.toThrow('sudah tercatat pada 07.30')
  // `attempt` tells the server which requests are one passage. The card read at 07:31 repeats the
  // mark of 07:30, whose tap was recorded although its answer was lost. At 08:01 the mark is new,
  // and the server refuses a second arrival.
  const [first, again, later] = requests('post', tap).map(({ query }) => query.attempt)
  expect([again === first, later === first]).toEqual([true, false])
})

test('Enter on a button presses it, and what is typed into the guest dialog stays there', async () => {
  await openApp('/dashboard?tab=ringkasan', 'gerbang@sekolah.test')
  await field()
  await press('Catat Tamu')
  await fillIn('Nama Lengkap', 'Pak Darma')
  await fillIn('Keperluan', 'Servis AC')
  // Card codes are heard wherever the focus is, yet Enter on a focused button must still press it.
  // The empty list of taps shows that nothing typed here was taken for a card.
  screen.getByText('Simpan Kunjungan').focus()
  await user.keyboard('{Enter}')
  await logged(/TAMU TERCATAT: Pak Darma \(MASUK\)/)
  expect(sent(tap)).toEqual([])
})

test('a bypass, by code or by name, is on time and sends no tap; a name alone sends one', async () => {
  await signIn('gerbang@sekolah.test')
  const [first, second, third] = await getGerbangPendingSiswa({})
  visit('/dashboard?tab=ringkasan')
  await pressLabel('Mode Bypass')
  await user.keyboard(`${first!.id}{Enter}`)
  await logged(/BYPASS BERHASIL/)
  // The mode stays on after a code was read, so this second press switches it off and the next
  // student goes through an ordinary tap.
  await pressLabel('Mode Bypass')
  await fillIn('Cari siswa atau guru', third!.nis!)
  await pressLabel(`Catat ${third!.nama_siswa}`)
  await logged(/PRESENSI BERHASIL/)
  visit('/dashboard?tab=manual_presensi')
  await fillIn('Cari siswa atau guru', second!.id)
  await pressLabel('Mode Bypass')
  await pressLabel(`Catat ${second!.nama_siswa}`)
  await logged(/BYPASS BERHASIL/)
  expect(sent('/attendance/gerbang/bypass')).toEqual([
    { siswa_id: first!.id, note: 'Bypass Mode' },
    { siswa_id: second!.id, note: 'Bypass Manual' },
  ])
  expect(sent(tap)).toEqual([{ siswa_id: third!.id, arah: 'GERBANG_DATANG', device_id: '' }])
  expect(sent('/kesiswaan/pelanggaran')).toMatchObject([{ siswa_id: third!.id }]) // who came too late
})

test('a card that is read while somebody is looked up by name is a tap, and leaves the name', async () => {
  await signIn('gerbang@sekolah.test')
  const [student] = await getGerbangPendingSiswa({})
  visit('/dashboard?tab=ringkasan')
  await fillIn('Cari siswa atau guru', 'Dewi')
  const search = screen.getByLabelText<HTMLInputElement>('Cari siswa atau guru')
  readCard(search, student!.nis)
  await waitFor(() => expect(sent(tap)).toMatchObject([{ rfid: student!.nis }]))
  await logged(new RegExp(student!.nama_siswa))
  expect(search.value).toBe('Dewi')
})

test('by name the gate finds new students before their first semester, and nobody who has left', async () => {
  await signIn('gerbang@sekolah.test')
  // The index becomes the id, so `LULUS` and `KELUAR` are `4` and `5` and must drop out. The
  // search text has to match no staff, whose ids would be appended to the result.
  const data = ['AKTIF', 'AKTIF_PPDB', '', undefined, 'LULUS', 'KELUAR'].map((status, id) => ({ id: `${id}`, status }))
  answerOnce('get', '/academic/siswa', { body: { success: true, data } })
  expect((await findGateCandidates('tidak bernama guru')).map(({ id }) => id)).toEqual(['0', '1', '2', '3'])
})

test('by hand one student arrives, another leaves, and a third is let in late as if on time', async () => {
  setClock('08:00')
  await signIn('gerbang@sekolah.test')
  const [arriving, leaving, excused, other] = await getGerbangPendingSiswa({})
  visit('/dashboard?tab=manual_presensi')
  const record = async (student = arriving!) => {
    await fillIn('Cari siswa atau guru', student.nis!)
    await pressLabel(`Catat ${student.nama_siswa}`)
    await logged(new RegExp(`BERHASIL: ${student.nama_siswa}`))
  }
  await press('MASUK')
  await record(arriving)
  await press('PULANG')
  await record(leaving)
  await press('MASUK')
  await pressLabel('Mode Bypass')
  await record(excused)

  const passages = await getList<{ Siswa?: { id: string }; arah: string; status: string }>('/attendance/gerbang')
  const of = (student = other) =>
    passages.filter(({ Siswa }) => Siswa?.id === student!.id).map(({ arah, status }) => `${arah} ${status}`)
  // Each list holds all passages of one student, so a duplicate would show. The third was recorded
  // after 08:00 like the first, yet counts as `HADIR` because of the bypass; `other` was never
  // touched.
  expect([arriving, leaving, excused, other].map(of)).toEqual([
    ['GERBANG_DATANG TERLAMBAT'],
    ['GERBANG_PULANG HADIR'],
    ['GERBANG_DATANG HADIR'],
    [],
  ])
})

test('in the simple mode a teacher sees all who have not come, and marks them', async () => {
  setClock('07:00') // many are still on their way
  await signInAt({ absensi_mode: 'SIMPLE' }, 'guru@sekolah.test')
  const pending = await getGerbangPendingSiswa({})
  expect(pending.length).toBeGreaterThan(200) // more than one page
  // The pages are queued in the order in which they are asked for. With 250 students they hold 200
  // and 50 rows; the second is shorter than the limit and ends the reading.
  for (const offset of [0, 200])
    answerOnce('get', '/attendance/gerbang/belum-hadir', {
      body: { success: true, data: pending.slice(offset, offset + 200) }, // without a total
    })
  expect(await getGerbangPendingSiswa({})).toHaveLength(pending.length)
  // Counts the others of the same name, hence the minus one. The steps below find rows by name and
  // expect one to vanish, which needs unique names among the 30 rows shown first.
  const namesakes = (name: string) => pending.filter(({ nama_siswa }) => nama_siswa === name).length - 1
  const [ill, refused] = pending.slice(0, 30).filter(({ nama_siswa }) => !namesakes(nama_siswa))
  answerOnce('get', '/attendance/gerbang/belum-hadir', { status: 403 })
  visit('/attendance/ops')
  await screen.findByText('Daftar siswa gagal dimuat')
  expect(screen.queryByText('Semua Telah Hadir!')).toBeNull()
  await press('Coba lagi')
  await press(`Tampilkan ${pending.length - 30} Siswa Lagi...`)

  await pressLabel(`Tandai ${ill!.nama_siswa} Sakit`)
  await press('Surat Dokter')
  await press('Simpan Status')
  await gone(ill!.nama_siswa) // from the dialog and from the list
  // The button has raised the rows on show from 30 to 80. With 250 students it offered 220 more;
  // now that one is gone, 169 are left.
  expect(screen.getByText(`Tampilkan ${pending.length - 1 - 80} Siswa Lagi...`)).toBeTruthy()
  expect(sent(manual)).toEqual([{ siswa_id: ill!.id, status: 'SAKIT', catatan: 'Surat Dokter' }])

  // Both the mark and the next read of the list fail, so the student must be on show without help
  // from the server.
  answerOnce('post', manual, { status: 403 })
  answerOnce('get', '/attendance/gerbang/belum-hadir', { status: 403 }) // the network is gone
  await pressLabel(`Tandai ${refused!.nama_siswa} Alpa`)
  await answer('Konfirmasi')
  await screen.findByText('Akses ditolak untuk kelas ini')
  await screen.findByText(refused!.nama_siswa)
})

test("another terminal's tap takes the student off the list", async () => {
  await signInAt({ absensi_mode: 'SIMPLE' }, 'admin@sekolah.test')
  const [student] = await getGerbangPendingSiswa({})
  visit('/attendance/ops')
  await screen.findByText(student!.nis)
  await hearColleagues()
  await postGateTap({ siswa_id: student!.id, arah: 'GERBANG_DATANG', device_id: '' })
  await waitFor(() => expect(screen.queryByText(student!.nis)).toBeNull())
})

test('a terminal that stands open turns with the hours of a day on which everybody goes home early', async () => {
  setClock('11:30')
  await signInAt({ absensi_mode: 'SIMPLE' }, 'admin@sekolah.test')
  visit('/attendance/ops')
  const leaving = (await screen.findByText('Absen Keluar')).closest('[role=tab]')!
  await field()
  await hearColleagues()
  // Waits until the old hours have been read. Otherwise the first read could already bring 11:00,
  // and the test would pass without the terminal noticing a change.
  await waitFor(() => expect(cache.getQueriesData({ queryKey: ['tenant-config-gate'] })[0]?.[1]).toBeTruthy())
  await tenantApi.updateTenant('cakrawala', { jam_pulang_default: '11:00' })
  await waitFor(() => expect(leaving.getAttribute('aria-selected')).toBe('true'))
})

test('a card that is read after a class was chosen is a tap, and leaves the class', async () => {
  await signInAt({ absensi_mode: 'SIMPLE' }, 'admin@sekolah.test')
  const [student] = await getGerbangPendingSiswa({})
  visit('/attendance/ops')
  await choose('Filter Kelas', /^X AKL 2/)
  const list = screen.getByLabelText<HTMLInputElement>('Filter Kelas')
  const chosen = list.value
  // The reader's keys land in the class list. Afterwards it must show the chosen class again, with
  // the focus back in the card field for the next card.
  readCard(list, student!.nis)
  await logged(new RegExp(student!.nama_siswa))
  expect([list.value, document.activeElement]).toEqual([chosen, await field()])
})

test('on a day without school a tap is logged, and is neither attendance nor late', async () => {
  await signInAt({ libur_hari_ini: 'Cuti bersama' }, 'gerbang@sekolah.test')
  const [student] = await getGerbangPendingSiswa({})
  visit('/attendance/ops')
  await screen.findByText(/Cuti bersama/)
  await press('Keluar')
  await user.type(await field(), `${student!.id}{Enter}`)
  await screen.findByText(student!.nama_siswa, { selector: 'td' })
  expect(sent(tap)).toMatchObject([{ device_id: 'WEB_AUDIT_OPS', arah: 'GERBANG_PULANG' }])
  expect(sent('/kesiswaan/pelanggaran')).toEqual([])
  expect(await getGerbangPendingSiswa({})).toContainEqual(student)
})

test('where a tolerance of 0 is stored, the one that the gate applies is shown', () => {
  // A `default_late_threshold` of 0 gives way to 15, whereas the school's own
  // `toleransi_keterlambatan_menit` keeps its 0.
  render(<AttendanceSettingsForm config={{ default_late_threshold: 0 }} onChange={() => {}} canEdit />)
  expect(screen.getByLabelText(/Keterlambatan/)).toHaveProperty('value', '15')
})

test('a tablet sent home early on Friday takes arrivals on Monday, also when its clock is twelve hours fast', async () => {
  const page = globalThis as { __SERVER_TIME_OFFSET__?: number }
  setClock('11:30')
  const { result } = renderHook(() => useGateLogic(defaultGateConfig))
  act(() => result.current.setInternalDirection('GERBANG_PULANG'))
  // 67 hours after 11:30 it is 06:30, three dates later. The direction set by hand must have
  // lapsed, and the hook has to notice by itself, since nothing here renders it again.
  vi.setSystemTime(Date.now() + 67 * 3_600_000)
  await waitFor(() => expect(result.current.internalDirection).toBe('GERBANG_DATANG'), { timeout: 3000 })
  page.__SERVER_TIME_OFFSET__ = 12 * 3_600_000
  // Twelve hours away from 18:30 it is 06:30, before the start at 07:00. Uncorrected, 18:30 lies
  // after the going-home time of 15:00 and would turn the direction.
  setClock('18:30')
  const fast = renderHook(() => useGateLogic(defaultGateConfig))
  // Removed before the assertion, so that a failure cannot leave the offset behind for later
  // tests.
  delete page.__SERVER_TIME_OFFSET__
  expect(fast.result.current).toMatchObject({
    internalDirection: 'GERBANG_DATANG',
    timeStatus: { status: 'TEPAT_WAKTU' },
  })
})

test('a bypass that was left on overnight excuses nobody the next morning', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], shouldAdvanceTime: true })
  await signIn('gerbang@sekolah.test')
  visit('/dashboard?tab=ringkasan')
  await pressLabel('Mode Bypass')
  await screen.findByText(/MODE BYPASS AKTIF/)
  vi.setSystemTime(Date.now() + 86_400_000)
  // Setting the clock fires no timer. Moving on by 16 seconds runs the faked intervals that are
  // due, and they see the new date.
  vi.advanceTimersByTime(16_000)
  await waitFor(() => expect(screen.queryByText(/MODE BYPASS AKTIF/)).toBeNull())
})
