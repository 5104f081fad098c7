/*
 * Drives the programme screens and the attendance API against a test server, and checks both what
 * is shown and which requests went out. Most tests sign in, prepare the answers or schedules, open
 * a screen and then wait for the request or text that proves the result. Preparation comes before
 * the visit, since a screen reads as soon as it opens. The two overnight and afternoon tests also
 * move a faked clock.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { choose, onPhone, press, pressLabel, user } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { dataChanged } from '@/core/cache'
import { ALL_DAY_CODES, formatTanggalIndonesia } from '@/core/dates'
import { addDays, weekdayIndex } from '@/core/days'
import { apiRequest } from '@/core/request'
import { getTenantToday } from '@/core/time'

import { getDhuhaGuardStatus } from './api'

/**
 * The requests of the tests are counted and matched under this common path.
 */
const path = '/attendance/unified-kegiatan'

test('the second spelling of Dhuha is asked only when the first is not active', async () => {
  await signIn('kesiswaan@sekolah.test')
  await getDhuhaGuardStatus()
  // One request proves that an active first answer stops the search.
  expect(requests('get', `${path}/guard-status`)).toHaveLength(1)
  // Only the next request gets this answer, so the second spelling reaches the server's ordinary
  // one.
  answerOnce('get', `${path}/guard-status`, { status: 200, body: { success: true, data: { is_active: false } } })
  // The value can only come from the second request, as the first said false.
  expect((await getDhuhaGuardStatus()).is_active).toBe(true)
})

// One report of each programme stands for the two kinds: the companions' for Dhuha and the
// classes' for the cadets.
test.each([
  ['dhuha', 'laporan_tim', 'laporan-tim'],
  ['ketarunaan', 'laporan_kelas', 'laporan-kelas'],
])('a report of %s that could not be read is neither empty nor printed', async (tab, subtab, report) => {
  await signIn('kesiswaan@sekolah.test')
  // The refusal is used up by the first read, so the retry below succeeds.
  answerOnce('get', `${path}/${report}`, { status: 403 })
  visit(`/dashboard?tab=${tab}&subtab=${subtab}`)
  await screen.findByText(/^coba lagi$/i)
  // A failed read must not pass for a day without data, nor may it be printed.
  expect(screen.queryByText('Tidak ada data untuk tanggal ini')).toBeNull()
  expect(screen.getByText<HTMLButtonElement>('Cetak').disabled).toBe(true)
  await press(/^coba lagi$/i)
  await screen.findAllByText(/XI? PPLG 1/)
  expect(screen.getByText<HTMLButtonElement>('Cetak').disabled).toBe(false)
  const yesterday = addDays(getTenantToday(), -1)
  await pressLabel('Tanggal laporan')
  await pressLabel(formatTanggalIndonesia(yesterday))
  // Looks at the latest request, because the report was already asked for today.
  const asked = () => requests('get', `${path}/${report}`).at(-1)!.query
  await waitFor(() => expect(asked().tanggal).toBe(yesterday))
  // The meeting's id belongs to today, so it must not travel with another date. The wait above
  // makes sure that the request for yesterday is the one examined.
  expect(asked().sesi_id).toBeUndefined()
})

test('a report that was opened before the roll call is printed with its taps', async () => {
  await signIn('kesiswaan@sekolah.test')
  // The first read finds nobody; what is printed must therefore come from a later read.
  answerOnce('get', `${path}/laporan-kelas`, { body: { success: true, data: [] } })
  visit('/dashboard?tab=ketarunaan&subtab=laporan_kelas')
  await screen.findByText('Tidak ada data untuk tanggal ini')
  // The rows are collected at the very moment print is called. Looking at the screen afterwards
  // would also pass if they arrived too late for the paper.
  const printed = vi.fn<(rows: HTMLElement[]) => void>()
  vi.spyOn(window, 'print').mockImplementation(() => printed(screen.queryAllByText(/XI? PPLG 1/)))
  await press('Cetak')
  await waitFor(() => expect(printed).toHaveBeenCalledTimes(1))
  expect(printed.mock.calls[0]![0].length).toBeGreaterThan(0)
})

test('a day is asked of its own semester, wherever the desk stands', async () => {
  await signIn('kesiswaan@sekolah.test')
  visit('/dashboard?tab=ketarunaan&subtab=laporan_tim')
  // Moves the desk to a past semester, while the report's day stays today.
  await choose('Periode akademik', /2025\/2026 • Genap/)
  const asked = (name: string) => requests('get', `${path}/${name}`).map(({ query }) => query.semester_id)
  // Waiting for the statistics proves that the choice has taken effect before the report's
  // requests are judged.
  await waitFor(() => expect(asked('stats')).toContain('tp-2025-genap'))
  await screen.findAllByText(/X PPLG 1/)
  // The set holds the semesters of all the team report's requests, so a single one for the chosen
  // semester would fail the test.
  expect(new Set(asked('laporan-tim'))).toEqual(new Set(['tp-2026-ganjil']))
})

test('each of two activities on one day has its own report', async () => {
  await signIn('kesiswaan@sekolah.test')
  const today = ALL_DAY_CODES[weekdayIndex(getTenantToday())]!
  // Both schedules move to today's weekday, so that the day has two agendas to choose between.
  for (const id of ['ketarunaan', 'apel-sore'])
    await apiRequest('put', `/kesiswaan/jadwal-kegiatan/${id}`, { data: { hari: [today] } })
  visit('/dashboard?tab=ketarunaan&subtab=laporan_kelas')
  await choose('Agenda', 'Apel Sore')
  const asked = () => requests('get', `${path}/laporan-kelas`).at(-1)!.query.jadwal_kegiatan_id
  await waitFor(() => expect(asked()).toBe('apel-sore'))
  await choose('Agenda', 'Latihan Ketarunaan')
  await screen.findAllByText(/X PPLG 1/)
  // Neither is on yesterday's weekday now, or still goes on, and either may have been held then.
  await apiRequest('put', '/kesiswaan/jadwal-kegiatan/apel-sore', { data: { aktif: false } })
  // The schedule was changed by a direct request and not through the screen, so the change is
  // announced here.
  await dataChanged('jadwal-kegiatan')
  await pressLabel('Tanggal laporan')
  await pressLabel(formatTanggalIndonesia(addDays(getTenantToday(), -1)))
  await choose('Agenda', 'Apel Sore')
  // The earlier choice was the other agenda, so this id shows that a stopped activity can still be
  // chosen for a past day.
  await waitFor(() => expect(asked()).toBe('apel-sore'))
})

test('of a prayer that is held twice on one day, each has its own report', async () => {
  await signIn('kesiswaan@sekolah.test')
  const hari = [ALL_DAY_CODES[weekdayIndex(getTenantToday())]!]
  // The name and kind equal those of the existing schedule, so only the times and the id tell the
  // two apart.
  const later = { nama: 'Pembiasaan Dhuha', jenis_kegiatan: 'DUHA', hari, waktu_mulai: '09:40', waktu_selesai: '10:10' }
  await apiRequest('put', '/kesiswaan/jadwal-kegiatan/dhuha', { data: { hari } })
  const { data } = await apiRequest<{ id: string }>('post', '/kesiswaan/jadwal-kegiatan', { data: later })
  visit('/kesiswaan/program-dhuha')
  await press('Laporan Per Rombel')
  // The option is found by its times, since the name alone would fit both.
  await choose('Agenda', '09:40 – 10:10 Pembiasaan Dhuha')
  const asked = () => requests('get', `${path}/laporan-kelas`).at(-1)!.query.jadwal_kegiatan_id
  // The id comes from the answer to the post, as the server gives it out.
  await waitFor(() => expect(asked()).toBe(data.id))
})

test('a companion who is marked by hand stands verified in the report', async () => {
  await openApp('/kesiswaan/program-dhuha', 'kesiswaan@sekolah.test')
  await press('Terminal Presensi & POS')
  // The first companion who can be marked will do; the test names none.
  await user.click((await screen.findAllByLabelText(/^Tandai hadir /))[0]!)
  await screen.findByText(/berhasil dicatat/)
  // A mark by hand carries the kind and the schedule, so that it is booked on this activity.
  expect(requests('post', `${path}/tap`)[0]!.body).toMatchObject({
    status: 'HADIR',
    jenis_kegiatan: 'DUHA',
    jadwal_kegiatan_id: 'dhuha',
  })
  // The selector keeps to buttons that can be pressed inside a labelled list item, as the same
  // word may stand elsewhere on the screen.
  await user.click((await screen.findAllByText('Izin', { selector: 'li[aria-label] button:enabled' }))[0]!)
  await waitFor(() => expect(requests('post', `${path}/tap`).at(-1)!.body).toMatchObject({ status: 'IZIN' }))
  await press('Laporan Pendamping')
  await screen.findByText('✓ Terverifikasi')
})

test('the terminal refuses an unknown card, drops a code during a tap, and never cuts the next one', async () => {
  await openApp('/dashboard?tab=ketarunaan&subtab=terminal_absensi', 'kesiswaan@sekolah.test')
  const field = await screen.findByLabelText<HTMLInputElement>('Kode kartu')
  await press('Terminal Ini')
  // The unknown code is sent and refused, while the line of blanks sends nothing: the list of
  // requests below has no entry for it.
  await user.keyboard('asing{Enter}   {Enter}')
  await screen.findAllByText('Kartu tidak dikenal.')

  const form = field.form!
  // Both submits run in one go, before the first can be answered, so the second code arrives
  // during a tap and is dropped.
  for (const code of ['198703152011011004', 'kedua']) {
    field.value = code
    form.requestSubmit()
  }
  // Stands for a card whose code is half typed when the answer comes; clearing the field then
  // would cut it.
  field.value += 'setengah'
  await screen.findByText(/(HADIR|KBM DIBUKA): Budi Santoso/)
  expect(field.value).toBe('setengah')
  // The array must match in length too, which shows that neither the blanks nor the dropped code
  // were sent.
  expect(requests('post', `${path}/tap-rfid`).map(({ body }) => body)).toMatchObject([
    { rfid_token: 'asing' },
    { rfid_token: '198703152011011004' },
  ])
  expect(await within(screen.getByText('Guru Hadir').parentElement!).findByText('1')).toBeTruthy()
})

test('a terminal left open overnight takes the next day’s taps for that day', async () => {
  // Only the date and the intervals are faked, and they also run on with real time. The clock must
  // be put back afterwards for the other tests.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  await openApp('/dashboard?tab=ketarunaan&subtab=terminal_absensi', 'kesiswaan@sekolah.test')
  const asked = () => requests('get', `${path}/terminal-feed`).at(-1)?.query.sesi_id
  await waitFor(() => expect(asked()).toBe(`ketarunaan@${getTenantToday()}`))
  // Jumps one day ahead without running the intervals; the next line lets them notice it.
  vi.setSystemTime(Date.now() + 86_400_000)
  vi.advanceTimersByTime(15_000)
  // The meeting was read yesterday, so its id is withheld until it has been read again.
  await waitFor(() => expect(asked()).toBeUndefined())
  // A meeting read on an earlier day is asked again after 60 seconds, which brings the new day's
  // id.
  vi.advanceTimersByTime(60_000)
  await waitFor(() => expect(asked()).toBe(`ketarunaan@${getTenantToday()}`))
})

test('a terminal left open since the ceremony takes the afternoon’s taps for the roll call', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], shouldAdvanceTime: true })
  // This is a Monday, within the ceremony's time of 06:30 to 07:00.
  vi.setSystemTime(new Date('2026-10-05T06:45:00+07:00'))
  onTestFinished(() => void vi.useRealTimers())
  await signIn('kesiswaan@sekolah.test')
  for (const [id, waktu_mulai, waktu_selesai] of [
    ['ketarunaan', '06:30', '07:00'],
    ['apel-sore', '15:20', '15:50'],
  ])
    await apiRequest('put', `/kesiswaan/jadwal-kegiatan/${id}`, {
      data: { hari: ['SENIN'], waktu_mulai, waktu_selesai },
    })
  visit('/dashboard?tab=ketarunaan&subtab=terminal_absensi')
  const isFor = (id: string) =>
    waitFor(() => expect(requests('get', `${path}/terminal-feed`).at(-1)?.query.sesi_id).toBe(`${id}@2026-10-05`))
  await isFor('ketarunaan')
  // Keeps the element itself, to see later whether it survived the change of meeting.
  const opened = await screen.findByText('Guru Pendamping Hari Ini')
  vi.setSystemTime(new Date('2026-10-05T15:20:00+07:00'))
  // Ten minutes cover the guard's interval of five, after which it names the afternoon's schedule.
  vi.advanceTimersByTime(600_000)
  await isFor('apel-sore')
  // Had the desk fallen back to its reading state in between, this element would have been removed
  // and drawn anew.
  expect(opened.isConnected).toBe(true)
})

test('on a phone the desk’s sections are reached from its bar', async () => {
  // The phone's width is set before the app opens, so the first drawing already has the bar.
  onPhone()
  await openApp('/dashboard?tab=ketarunaan', 'kesiswaan@sekolah.test')
  await pressLabel('Menu program')
  await press('Penilaian')
  expect(await screen.findByText('Pilih rombel yang akan dinilai')).toBeTruthy()
})
