/*
 * Runs the security desk in the whole app: taps, guest book, exit permits, violations, devices and
 * face templates. A test signs in or opens a page, works it as a user would, and then checks what
 * is on screen, which requests went out, or what a fresh read returns. Some tests also write
 * through the api directly, to play a colleague or to prepare records. The tests on devices and
 * faces share a helper that compares a list before and after some work.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, column, fillIn, gone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { getGerbangPendingSiswa } from '@/attendance/gate/api'
import { getTenantToday } from '@/core/time'
import { useGateExitStore } from '@/student-affairs/duty-desk/state'

import { createGateGuestLog, deviceApi, getFaceTemplates, getWholeGateLog, updateGateGuest } from './api'

const officer = 'gerbang@sekolah.test'
const log = '/attendance/gerbang/log'
const post = (section: string) => `/dashboard?tab=satpam&subtab=${section}`
/**
 * Spread into each visit that a test creates, with single fields replaced; also used bare where
 * the details do not matter.
 */
const visitor = { tipe_orang: 'TAMU', arah: 'MASUK', nama_tamu: 'Pak Darma', keperluan_tamu: 'Servis AC' } as const

test('the post takes taps while its figures cannot be read, and says so', async () => {
  // A code typed slower than a reader types would count as two.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  // Registered before anything can fail, so that the real clock returns even after a failed test.
  onTestFinished(() => void vi.useRealTimers())
  await signIn(officer)
  const [student] = await getGerbangPendingSiswa({})
  // Only the next read of the statistics is refused, and it must be set up before the visit that
  // causes that read.
  answerOnce('get', '/dashboard/gerbang/stats', { status: 403 })
  visit(post('scan'))
  await screen.findByText('Statistik gerbang gagal dimuat.')
  await user.type(await screen.findByPlaceholderText('Scan Kartu RFID / QR...'), `${student!.id}{Enter}`)
  // The student's row proves that the tap was listed although the figures were refused.
  await row(student!.nama_siswa)
  expect(requests('post', '/attendance/gerbang/tap')).toMatchObject([{ body: { device_id: 'POS_GERBANG_1' } }])
})

test('a card that lingers at the reader of the post is one tap', async () => {
  // Only Date is faked and nothing moves it on, so both scans bear the same moment however slowly
  // the test runs.
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() })
  onTestFinished(() => void vi.useRealTimers())
  await signIn(officer)
  const [student] = await getGerbangPendingSiswa({})
  visit(post('scan'))
  await user.type(await screen.findByPlaceholderText('Scan Kartu RFID / QR...'), `${student!.id}{Enter}`)
  // Waiting for the toast lets the first tap finish; otherwise the second might be dropped for
  // coming during it and not for being a repeat.
  const told = await screen.findByText(/^(Hadir|Terlambat): /)
  await user.keyboard(`${student!.id}{Enter}`)
  expect(requests('post', '/attendance/gerbang/tap')).toHaveLength(1)
  expect(told.textContent).toContain(student!.nama_siswa)
})

test('a visitor behind a hundred later records is listed, and stays checked out', async () => {
  await signIn(officer)
  await createGateGuestLog({ ...visitor, kategori_buku: 'KHUSUS' })
  // 101 later records put the visitor at place 102, beyond a page of a hundred.
  for (let n = 0; n < 101; n++) await createGateGuestLog({ ...visitor, nama_tamu: 'Rombongan' })
  visit(post('buku_tamu'))
  await user.click((await row('Pak Darma')).getByText('Checkout Keluar'))
  await screen.findByText(/^Tamu Pak Darma berhasil checkout/)
  const visits = (await getWholeGateLog(getTenantToday())).filter(({ nama_tamu }) => nama_tamu === 'Pak Darma')
  // Checking out adds a second record and leaves the arrival as it was. The log has the latest
  // first, so KELUAR comes before MASUK, and both keep the category.
  expect(visits.map(({ arah, kategori_buku }) => `${arah} ${kategori_buku}`)).toEqual(['KELUAR KHUSUS', 'MASUK KHUSUS'])
  // Opened afresh, the page has to show both times and offer no further checkout.
  visit(post('buku_tamu'))
  const guest = await row('Pak Darma')
  await guest.findByText(/^Keluar: \d/)
  guest.getByText(/^Masuk: \d/)
  expect(guest.queryByText('Checkout Keluar')).toBeNull()
})

test('the guest book that stood open overnight lists the visitors of the new day', async () => {
  // Timeouts stay real, and the faked clock moves along with real time, so waiting for the screen
  // still works.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  await openApp('/attendance/buku-tamu', officer)
  await screen.findByText('Catat Tamu')
  // 86,400,000 milliseconds are 24 hours, so the open page wakes up on the next date.
  vi.setSystemTime(Date.now() + 86_400_000)
  await createGateGuestLog(visitor)
  // Comes after the visitor is created: intervals due within these 16 seconds fire now and can
  // find the new record.
  vi.advanceTimersByTime(16_000)
  expect(await row('Pak Darma')).toBeTruthy()
})

test("a visitor's correction keeps what a colleague has corrected meanwhile", async () => {
  await signIn(officer)
  const { id } = await createGateGuestLog({ ...visitor, kontak_tamu: '0811' })
  visit('/attendance/buku-tamu')
  await rowAction('Pak Darma', 'Ubah')
  // The form must hold the old number before the colleague changes it, or there would be no
  // conflict to test.
  await screen.findByDisplayValue('0811')
  await updateGateGuest(id!, { ...visitor, kontak_tamu: '0899' })
  await fillIn(/^Keperluan/, 'Servis AC lantai 2')
  await press('Simpan Perubahan')
  await screen.findByText('Data tamu berhasil diperbarui')
  const log = await getWholeGateLog(getTenantToday())
  // The purpose comes from the form and the number from the colleague; had the form sent its stale
  // 0811, this would fail.
  expect(log.find((visit) => visit.id === id)).toMatchObject({
    keperluan_tamu: 'Servis AC lantai 2',
    kontak_tamu: '0899',
  })
})

test('a verified exit outlasts the next read, and a waiting permit lets nobody out', async () => {
  // The exit times live in a store outside the rendered app and would otherwise leak into later
  // tests.
  onTestFinished(() => useGateExitStore.setState({ exitTimes: {} }))
  await openApp(post('izin_keluar'), officer)
  const waiting = await row('Menuju Meja Piket')
  expect(waiting.queryByText(/^Keluar:|Verifikasi Keluar/)).toBeNull()
  // The tile, the menu and the list count the same permits.
  const outside = screen.getAllByText('Di Luar Sekolah', { selector: 'li *' }).length
  // The number was counted from the list itself, so the two texts have to agree with it whatever
  // the sample data holds.
  await screen.findByText(`${outside} Siswa di Luar / Izin`)
  await screen.findByText(`${outside} Izin`)

  // Takes the last permit that can be confirmed as returned and works within its list item, as
  // other rows have the same buttons.
  const li = screen.getAllByText('Konfirmasi Kembali').at(-1)!.closest('li')!
  await user.click(within(li).getByText('Verifikasi Keluar'))
  const toast = await screen.findByText(/terverifikasi keluar gerbang/)
  // The name is read from the toast, so the test does not depend on which student stood in that
  // row.
  const [, name = ''] = /^Siswa (.*) terverifikasi/.exec(toast.textContent)!
  visit(post('izin_keluar'))
  await row(name)
  // Among those outside he is listed no longer once he is back.
  await user.click(screen.getByText('Di Luar Sekolah', { selector: '[role=tab], [role=tab] *' }))
  answerOnce('get', '/dashboard/gerbang/stats', { delay: 200 })
  await user.click((await row(name)).getByText('Konfirmasi Kembali'))
  await screen.findByText(/telah kembali ke area sekolah/)
  await press('Semua')
  await waitFor(async () => expect((await row(name)).queryByText('Konfirmasi Kembali')).toBeNull())
  ;(await row(name)).getByText(/^Keluar: \d/)
  // Verifying the exit and confirming the return together send a single patch.
  expect(requests('patch')).toHaveLength(1)
})

test('a violation needs a student, and without a kind costs five points', async () => {
  await openApp(post('pelanggaran'), officer)
  // Pressed on the empty form first: the message must come, and the list of requests below shows
  // that nothing was sent for it.
  await press('Simpan Pelanggaran')
  await screen.findByText('Harap pilih siswa yang melakukan pelanggaran.')
  await user.type(screen.getByPlaceholderText('Ketik nama atau NIS siswa...'), 'siswa-0001{Enter}')
  // This button appears once the student is picked; submitting sooner would only repeat the
  // message about a missing one.
  await screen.findByLabelText(/^Ganti /, { selector: 'form button' })
  await fillIn('Tindakan', 'Teguran')
  await press('Simpan Pelanggaran')
  await row('+5 Poin')
  // Compares the whole body, so a field added to or lost from the request fails here.
  expect(requests('post', '/kesiswaan/pelanggaran').map(({ body }) => body)).toEqual([
    {
      siswa_id: 'siswa-0001',
      jenis_pelanggaran: 'Pelanggaran Pos Gerbang',
      poin: 5,
      keterangan: 'Teguran',
      tanggal: getTenantToday(),
      status: 'DITINDAK',
    },
  ])

  // The picker is back because a successful save cleared the first student.
  await user.type(screen.getByPlaceholderText('Ketik nama atau NIS siswa...'), 'siswa-0002{Enter}')
  await screen.findByLabelText(/^Ganti /, { selector: 'form button' })
  await choose('Jenis Pelanggaran', /^Merokok/)
  await press('Simpan Pelanggaran')
  await row('+50 Poin')
  // Index 1 is the second violation; its name and 50 points come from the chosen kind and not from
  // the fallbacks.
  expect(requests('post', '/kesiswaan/pelanggaran')[1]!.body).toMatchObject({
    siswa_id: 'siswa-0002',
    jenis_pelanggaran: 'Merokok di Lingkungan Sekolah',
    poin: 50,
  })

  visit(post('traffic'))
  await screen.findAllByRole('cell')
  await waitFor(() => expect(column('Kelas').at(-1)).not.toBe('-')) // until the classes are read, too
  // Takes a class that is surely in the table, whatever the sample data holds.
  const kelas = column('Kelas').at(-1)!
  await choose('Kelas', new RegExp(`^${kelas}`))
  // As a set, the column must come down to this one class. An empty table fails too, since its set
  // would be empty.
  await waitFor(() => expect(new Set(column('Kelas'))).toEqual(new Set([kelas])))
})

test('the office empties a field of a visit, and deletes the visit', async () => {
  await signIn('tu@sekolah.test')
  await createGateGuestLog({ ...visitor, instansi_tamu: 'CV Sejuk' })
  visit('/attendance/buku-tamu')
  await rowAction('Pak Darma', 'Ubah')
  await fillIn('Instansi / Asal', '')
  await choose('Arah', 'Keluar')
  await press('Simpan Perubahan')
  await gone('CV Sejuk')
  await gone('Simpan Perubahan')
  // The emptied field has to travel as an empty string; left out, it could not tell the server to
  // clear the old value.
  expect(requests('put')).toMatchObject([{ body: { nama_tamu: 'Pak Darma', instansi_tamu: '', arah: 'KELUAR' } }])
  await rowAction('Pak Darma', 'Hapus')
  await answer('Ya, Hapus')
  await gone('Pak Darma')
  // The one post is the visit made at the start, so changing the direction edited that record and
  // added none.
  expect(requests('post', log)).toHaveLength(1)
})

/** What some work has made of a list: the ids of those that it changed, took away and added. */
async function effectOn(read: () => Promise<{ id: string }[]>, work: () => Promise<void>) {
  // The awaits in the array run from left to right, which puts one read before the work and one
  // after it; the gap skips the work's empty result.
  const [before, , after] = [await read(), await work(), await read()]
  const find = (rows: typeof before, { id }: { id: string }) => rows.find((one) => one.id === id)
  // Compares the written-out JSON, so both reads must give their fields in the same order.
  const isSame = (a?: object, b?: object) => JSON.stringify(a) === JSON.stringify(b)
  const ids = (rows: typeof before) => rows.map(({ id }) => id)
  // If a and b become b with a new name and c, the result is changed [b], gone [a], added [c].
  return {
    changed: ids(after.filter((one) => find(before, one) && !isSame(one, find(before, one)))),
    gone: ids(before.filter((one) => !find(after, one))),
    added: ids(after.filter((one) => !find(before, one))),
  }
}

test('a terminal needs an id and a name; an edit and a deletion reach the one that was meant', async () => {
  await openApp('/attendance/devices')
  await pressLabel('Tambah Perangkat')
  await press('Daftarkan Alat')
  await screen.findByText('Device ID / MAC Hardware wajib diisi')
  await press('Batal')
  // Reduced to four fields, so a change in any other does not count as an effect of the edit.
  const devices = async () =>
    (await deviceApi.getDevices()).rows.map(({ id, device_id, name, kelas_id }) => ({ id, device_id, name, kelas_id }))
  // Looked up by name before the edit, since the name is what the edit changes.
  const idOf = async (name: string) => (await devices()).find((device) => device.name === name)!.id
  const camera = await idOf('Kamera Lobi')
  const edit = await effectOn(devices, async () => {
    await rowAction('Kamera Lobi', 'Ubah')
    await fillIn('Nama Terminal Perangkat', 'Kamera Aula')
    await choose(/^Hubungkan ke Kelas/, /^X AKL 1/)
    await press('Simpan Perubahan')
    await row('Kamera Aula')
  })
  // Exactly one id changed, with none gone or added, shows that the edit neither hit a neighbour
  // nor made a copy.
  expect(edit).toEqual({ changed: [camera], gone: [], added: [] })
  expect((await devices()).find(({ id }) => id === camera)).toEqual({
    id: camera,
    device_id: 'CAM-LOBI-01',
    name: 'Kamera Aula',
    kelas_id: 'x-akl-1',
  })
  const deletion = await effectOn(devices, async () => {
    await rowAction('Kamera Aula', 'Hapus')
    await answer('Ya, Hapus')
    await gone('Kamera Aula')
  })
  expect(deletion).toEqual({ changed: [], gone: [camera], added: [] })
})

test('face templates are listed by class, and one is deleted only after the question', async () => {
  await openApp('/attendance/face-templates', officer)
  // The second button is taken on purpose: a deletion that always hit the first row would be
  // noticed.
  const [, button] = await screen.findAllByLabelText(/^Hapus Template /)
  await user.click(button!)
  await answer('Batal')
  const faces = () => getFaceTemplates({})
  // Read after the cancelled attempt and relied on to have the same order as the page, so the
  // second template belongs to the second button.
  const [, second] = await faces()
  const deletion = await effectOn(faces, async () => {
    await user.click(button!)
    await answer('Ya, Hapus')
    await screen.findByText('Template berhasil dihapus')
  })
  // Had the cancelled question deleted the template, it would be missing from both reads and not
  // show up as gone.
  expect(deletion).toEqual({ changed: [], gone: [second!.id], added: [] })

  // The class in the first row has to differ from the one chosen next, as it must vanish and then
  // return once the choice is cleared.
  const [kelas] = column('Kelas')
  await choose('Kelas', /^X AKL 1/)
  await gone(kelas!)
  await pressLabel('Bersihkan pilihan')
  await screen.findAllByText(kelas!)
})
