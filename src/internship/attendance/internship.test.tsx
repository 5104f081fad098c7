/*
 * Plays the internship screens through the rendered app as intern, supervisor, office and other
 * staff, against the test server. A test signs in, opens a page, acts by visible texts and labels,
 * then checks the request sent or reads the records back through `hubinApi`. Calls to `hubinApi`
 * or the store in mid-test stand for another device: the open screen is not told, so they show
 * whether it reads again before it acts or prints. The order of such steps is therefore part of
 * what is tested.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, moveSchoolTo, openApp, openNewSchool, requests, signIn, visit } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { answer, choose, fillIn, gone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { writeXlsx } from 'hucre/xlsx'
import { afterEach, expect, test, vi } from 'vitest'

import { addDays } from '@/core/days'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'
import { assignWaliKelasStruktur } from '@/dashboards/homeroom/api'
import { hubinApi } from '@/internship/api'
import type { Penempatan } from '@/internship/placements/rules'

import { readJournal } from './journal'

// One test fakes the date; without this the clock would leak into those after it.
afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
})

/**
 * `section` goes into the address as it is, so a caller can add further parameters, as in
 * `presensi&status=NEEDS_VERIFICATION`.
 */
const desk = (section: string) => openApp(`/dashboard?tab=pembimbing_pkl&subtab=${section}`, 'pembimbing@sekolah.test')
/**
 * Gives the body of the latest matching request. It returns at once if an earlier one already
 * matches, so it suits the first request to a path.
 */
const sent = async (method: string, path: string) => {
  await waitFor(() => expect(requests(method, path)).not.toEqual([]))
  return requests(method, path).at(-1)!.body
}

test('an intern without position or camera checks in with a reason, and keeps a note that could not be saved', async () => {
  withoutPictures()
  await openApp('/hubin/absensi', 'petugas@sekolah.test')
  await screen.findByText(/tidak mendukung layanan lokasi/)
  await press('Check-In Masuk')
  await press('Lanjut ke Foto')
  await screen.findByText('Browser Anda tidak mendukung akses kamera.')
  await press('Lanjutkan Tanpa Foto')
  // `toEqual` refuses further fields with a value, so neither a position nor a photo may be sent
  // along.
  expect(await sent('post', '/hubin/absensi/check-in')).toEqual({
    siswaPklId: 'pkl-1',
    is_dinas_luar: true,
    kegiatan: expect.stringContaining('[Alasan Presensi: Sinyal GPS Lemah di Gedung]'),
  })

  // The reason given at check-in is already an entry of the day, so the note makes two.
  await screen.findByText('1 Entri Hari Ini')
  await press('Catat Baru')
  await fillIn('Deskripsi Pekerjaan / Aktivitas', 'Menguji kasir')
  // Saving reads the journal first, and this makes that read fail once.
  answerOnce('get', '/hubin/absensi/pkl-1', { status: 500 })
  await press('Simpan Aktivitas')
  await screen.findByText(/Jurnal terbaru gagal dibaca/)
  expect(requests('put')).toEqual([])
  // Pressed again without filling in the text: the form must have kept it.
  await press('Simpan Aktivitas')
  await screen.findByText('2 Entri Hari Ini')

  const [day] = await hubinApi.getAbsensi('pkl-1')
  // Replaces the day's journal as another device would. The print has to read it anew to show this
  // text.
  await hubinApi.updateLogbook('pkl-1', JSON.stringify([{ time: '08:00', text: 'Ditulis di ponsel' }]), day!.id)
  await press('Cetak Jurnal')
  await screen.findByText(/^Bandung, \d\d /)
  await screen.findByText(/Ditulis di ponsel/, { selector: '.print-sheet *' })
})

test('a head of programme who also leads a class sees the interns of the programme', async () => {
  openNewSchool()
  const { loginAction } = useAuthStore.getState()
  await loginAction('kurikulum@sekolah.test', 'rahasia')
  // Done before the programme head signs in, so that session begins with both duties. Leading the
  // class must not narrow the list to its pupils.
  await assignWaliKelasStruktur({ guru_id: 'guru-kaprog', kelas_id: 'x-akl-1' })
  await loginAction('kaprog@sekolah.test', 'rahasia')
  visit('/hubin/absensi')
  expect(await screen.findAllByRole('button', { name: /^Riwayat / })).toHaveLength(25)
})

test('a supervisor approves a journal, and the desk asks for nothing per intern', async () => {
  await desk('jurnal')
  const [first, ...others] = await screen.findAllByRole('article')
  // Matches requests for attendance days and for the plain placement list, but not paths below a
  // placement. One for the whole desk proves that the number does not grow with the interns.
  expect(requests('get').filter(({ path }) => /^.hubin.(absensi|penempatan$)/.test(path))).toHaveLength(1)
  await user.click(within(first!).getByText('Setujui Jurnal'))
  await screen.findByText(/berhasil diverifikasi!/)
  // The approved card has to leave the page.
  expect(first!.isConnected).toBe(false)
  await user.click(within(others[1]!).getByText('Minta Revisi'))
  // Sent empty at first, to see that a revision needs a note.
  await press('Kirim Revisi')
  await screen.findByText('Wajib mengisi catatan perbaikan/revisi.')
  await fillIn('Catatan revisi', 'Tambahkan foto')
  await press('Kirim Revisi')
  // Only the card that was sent back is gone; its neighbours are still the same elements.
  await waitFor(() => expect(others.map(({ isConnected }) => isConnected).slice(0, 3)).toEqual([true, false, true]))
  // The card's label begins with the intern's name, followed by a comma.
  const [name] = others[0]!.getAttribute('aria-label')!.split(', ')
  await user.click(within(others[0]!).getByLabelText('Histori Lengkap'))
  await screen.findByText(name!, { selector: '[role=dialog] h2' })
})

test.each([
  ['/dashboard?tab=pembimbing_pkl&subtab=jurnal', 'article', 12],
  ['/hubin/monitoring', 'row', 0], // they are through: the teacher counts as a supervisor no more
])("%s has a supervisor's own interns where the list names none", async (path, role, active) => {
  await signIn('pembimbing@sekolah.test')
  // Only the session's profile is changed, before the page opens. With 0 the teacher is no longer
  // flagged as a supervisor either.
  const guru_profile = {
    ...useAuthStore.getState().user!.guru_profile!,
    active_pkl_count: active,
    is_pembimbing_pkl: !!active,
  }
  useAuthStore.setState(({ user }) => ({ user: { ...user!, guru_profile } }))
  // The list names nobody, so rows on the page must come from the request for the teacher's own
  // interns.
  answerOnce('get', '/hubin/penempatan', { body: { success: true, data: [] } })
  visit(path)
  expect(await screen.findAllByRole(role)).not.toEqual([])
})

test.each(['penempatan', 'absensi'])('a counsellor with that right sees the interns at /hubin/%s', async (page) => {
  const records = openNewSchool().store.of('cakrawala')
  const counsellor = records.find('user', { email: 'bpbk@sekolah.test' })[0]!
  // Stored before signing in, so that the new session can carry the right. It replaces whatever
  // capabilities the account had.
  records.put('user', { ...counsellor, capabilities: ['hubin.pkl.view.list'] })
  await useAuthStore.getState().loginAction('bpbk@sekolah.test', 'rahasia')
  visit(`/hubin/${page}`)
  expect(await screen.findAllByRole('row')).not.toEqual([])
})

test("an intern's days at the partner before are opened from the desk", async () => {
  await desk('bimbingan')
  const [placement] = await hubinApi.getMyPenempatan()
  const { nama_siswa } = placement!.Siswa!
  // Waits until the desk has its list; otherwise the desk's own request could use up the answer
  // scripted below.
  await row(nama_siswa!)
  // The same intern under another supervisor and partner, with an id of its own so that it counts
  // as a separate placement.
  const earlier = { ...placement, id: 'pkl-lama', pembimbing_id: 'lain', Mitra: { nama: 'PT Mitra Lama' } }
  answerOnce('get', '/hubin/penempatan', { body: { success: true, data: [earlier] } })
  await rowAction(nama_siswa!, 'Riwayat Penempatan')
  await row('PT Mitra Lama')
  await rowAction(nama_siswa!, 'Detail & Jurnal Harian')
  // The dialog opened from the current row must show the earlier partner too.
  expect(await screen.findByText(/PT Mitra Lama/, { selector: '[role=dialog] *' })).toBeTruthy()
})

test('a supervisor sends a final journal back, and verifies one of several days', async () => {
  await desk('bimbingan')
  await rowAction('Kartika Jaya Permata', 'Review Jurnal Akhir')
  await press('Perlu Revisi')
  await fillIn(/^Catatan Masukan Revisi/, 'Lengkapi bab 2')
  await press('Simpan Review')
  expect(await sent('put', '/hubin/penempatan/pkl-11/jurnal-akhir/review')).toEqual({
    status: 'REVISI',
    catatan: 'Lengkapi bab 2',
  })

  // The ids of days not yet verified: a verified day maps to an empty array, which `flatMap`
  // drops.
  const waiting = async () => (await hubinApi.getAbsensi('pkl-6')).flatMap((day) => (day.is_verified ? [] : day.id))
  const before = await waiting()
  await rowAction('Anisa Bintang Yulianti', 'Detail & Jurnal Harian')
  await user.click((await screen.findAllByText('Verifikasi'))[1]!)
  // The second button was pressed, so the second id alone may be missing: of [a, b, c], [a, c]
  // remains.
  await waitFor(async () => expect(await waiting()).toEqual(before.toSpliced(1, 1)))
})

test('what the desk says is to be verified is found there, day after day', async () => {
  await desk('presensi&status=NEEDS_VERIFICATION')
  const daysOf = async (id: string) => (await hubinApi.getAbsensi(id)).filter((day) => !day.is_verified)
  // Exactly two open days are needed, since the loop expects one left after the first round and
  // none after the second.
  const { id, Siswa } = (await hubinApi.getPenempatan()).find(
    ({ AbsensiPkl }) => AbsensiPkl.filter((day) => !day.is_verified).length === 2,
  )!
  for (const left of [1, 0]) {
    // Looked up anew in each round, as the row may have been drawn again. It is pressed only once
    // enabled, because a click on a disabled button does nothing.
    const button = await screen.findByLabelText<HTMLButtonElement>(`Verifikasi ${Siswa!.nama_siswa}`)
    await waitFor(() => expect(button.disabled).toBe(false))
    await user.click(button)
    await waitFor(async () => expect(await daysOf(id)).toHaveLength(left))
  }
})

test('a journal that grew since the desk read it is shown before it is approved', async () => {
  const records = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction('pembimbing@sekolah.test', 'rahasia')
  visit('/dashboard?tab=pembimbing_pkl&subtab=jurnal')
  await screen.findAllByRole('article')
  // Changes each unverified day after the cards are drawn, so whichever journal comes first has
  // grown unseen.
  for (const day of records.find('hubin/absensi', { is_verified: false }))
    records.put('hubin/absensi', { ...day, kegiatan: JSON.stringify([{ time: '15:00', text: 'Baru ditulis' }]) })
  await user.click(screen.getAllByText('Setujui Jurnal')[0]!)
  await screen.findByText(/baru saja mengubah jurnal ini/)
  // The first press must only warn; nothing may be approved yet.
  expect(requests('put')).toEqual([])
  await screen.findAllByText('[15:00] Baru ditulis')
  // By now the new text is on the screen, so the same press goes through.
  await user.click(screen.getAllByText('Setujui Jurnal')[0]!)
  await screen.findByText(/berhasil diverifikasi!/)
})

test('a final journal that was replaced while it was read is not approved unseen', async () => {
  const placements = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction('pembimbing@sekolah.test', 'rahasia')
  visit('/dashboard?tab=pembimbing_pkl&subtab=bimbingan')
  await rowAction('Kartika Jaya Permata', 'Review Jurnal Akhir')
  await press('Disetujui')
  const jurnal_json = { file_url: '/kelvora-storage/baru.pdf', status: 'MENUNGGU_REVIEW' }
  // The file changes while the dialog is open and the approval already chosen.
  placements.put('hubin/penempatan', { ...placements.get('hubin/penempatan', 'pkl-11')!, jurnal_json })
  await press('Simpan Review')
  await screen.findByText(/mengganti berkas ini/, { selector: '[role=dialog] *' })
  expect(requests('put')).toEqual([])
  // Opening the new file is what lets the same approval be saved.
  await press('Buka Berkas')
  await press('Simpan Review')
  expect(await sent('put', '/hubin/penempatan/pkl-11/jurnal-akhir/review')).toMatchObject({ status: 'DISETUJUI' })
})

test("a supervisor deletes one of an intern's visits, and changes the contact of this partner", async () => {
  await desk('bimbingan')
  const placements = () => hubinApi.getPenempatan({ limit: 500 })
  // With more than two visits, the deleted second one has a neighbour on either side, which shows
  // that the right one went.
  const visited = (await placements()).find(({ kunjungan_json }) => kunjungan_json.length > 2)!
  const intern = visited.Siswa!.nama_siswa!
  await rowAction(intern, 'Catat Kunjungan')
  await user.click((await screen.findAllByTitle('Hapus kunjungan ini'))[1]!)
  await answer('Hapus')
  // Computed from the list read before the deletion: everything but index 1, in the same order.
  const kept = visited.kunjungan_json.toSpliced(1, 1)
  await waitFor(async () =>
    expect((await placements()).find(({ id }) => id === visited.id)!.kunjungan_json).toEqual(kept),
  )

  await user.keyboard('{Escape}')
  // The contact belongs to the partner, so the request must go to the partner's id and not to the
  // placement's.
  await user.click((await row(intern)).getByTitle(/perbarui kontak/))
  await fillIn('Nama PIC', 'Rina')
  await press('Simpan Perubahan')
  expect(await sent('put', `/hubin/mitra/${visited.mitra_id}`)).toMatchObject({ pic_nama: 'Rina' })
})

test("the desk's papers are made of its placements, as they are by now", async () => {
  withoutPictures()
  await desk('rekap')
  await press('Cetak Daftar Siswa')
  const name = await screen.findByText('Salsabila Putri Anggraini', { selector: '.print-sheet td' })
  // One row for each of the supervisor's twelve interns.
  expect(name.closest('tbody')?.rows).toHaveLength(12)
  await user.keyboard('{Escape}')
  // Added after the desk has loaded, so the log can show it only by reading the placements again.
  await hubinApi.addKunjungan('pkl-1', { tahap: 'INSIDENTAL', catatan: 'Dicatat di tempat PKL' })
  await press('Cetak Log Monitoring')
  await screen.findByText('Dicatat di tempat PKL', { selector: '.print-sheet td' })
})

test("a supervisor's monitoring sheet has the visit that a phone has sent since", async () => {
  withoutPictures()
  await desk('bimbingan')
  // The desk must have its list before the visit is added; else the visit could already be in that
  // list and the test would prove nothing.
  await row('Salsabila Putri Anggraini')
  await hubinApi.addKunjungan('pkl-1', { tahap: 'INSIDENTAL', catatan: 'Dicatat di tempat PKL' })
  await rowAction('Salsabila Putri Anggraini', 'Cetak Lembar Monitoring')
  await user.click(await screen.findByRole('button', { name: 'Cetak Lembar Monitoring' }))
  expect(await screen.findByText('Dicatat di tempat PKL', { selector: '.print-sheet *' })).toBeDefined()
})

test('who changed partners hands in one report, and who leaves later none yet', async () => {
  withoutPictures()
  await signIn('pembimbing@sekolah.test')
  // Both of Ani's placements share this `siswa_id`, which is what ties them to one report.
  const intern = { siswa_id: 'ani', Siswa: { nama_siswa: 'Ani' } }
  const first = { ...intern, id: 'first', status: 'SELESAI', tanggal_mulai: '2026-11-02' }
  const next = { ...intern, id: 'next', status: 'AKTIF', tanggal_mulai: '2026-12-01' }
  // Starts in seven days, so there is no report to hand in yet.
  const later = { id: 'later', siswa_id: 'budi', status: 'AKTIF', tanggal_mulai: addDays(getTenantToday(), 7) }
  const listed = { body: { success: true, data: [first, next, later] } }
  for (let n = 0; n < 2; n++) answerOnce('get', '/hubin/penempatan', listed) // the paper reads them again
  visit('/dashboard?tab=pembimbing_pkl&subtab=rekap')
  await press('Cetak Pengesahan')
  const name = await screen.findByText('Ani', { selector: '.print-sheet td' })
  // Three placements give one row: Ani's two count once, and the one that begins later is left
  // out.
  expect(name.closest('tbody')?.rows).toHaveLength(1)
})

test('visits are narrowed to one partner', async () => {
  await desk('monitoring')
  // Reads the partner headings afresh on each call, so it can be polled.
  const partners = () => Array.from(document.querySelectorAll('main h3'), ({ textContent }) => textContent)
  // More than one partner must be listed first, or the filter would have nothing to remove.
  await waitFor(() => expect(partners().length).toBeGreaterThan(1))
  await pressLabel('Saringan')
  await choose('Mitra', /^Percetakan/)
  await waitFor(() => expect(partners()).toEqual([expect.stringMatching(/Percetakan/)]))
})

test("a corrected visit changes that visit, and its sheet tells the school's time and what a phone has sent", async () => {
  withoutPictures()
  await desk('monitoring')
  await user.click(within(await screen.findByLabelText('Salsabila Putri Anggraini')).getByText('Riwayat'))
  await user.click((await screen.findAllByLabelText('Edit Catatan Supervisi'))[0]!)
  await press('Insidental')
  await press('Lanjut')
  await fillIn('Catatan Observasi Guru', 'Diperbaiki')
  await press('Lanjut')
  await press('Simpan Kunjungan')
  // The address carries the visit's own id, so it is changed and not added anew. The latitude was
  // not entered in this test, yet must be kept in what is sent.
  expect(await sent('put', '/hubin/penempatan/pkl-1/kunjungan/kunjungan-1-monitoring')).toMatchObject({
    tahap: 'INSIDENTAL',
    catatan: 'Diperbaiki',
    latitude: -6.95,
  })
  // Makassar is at UTC+8, so the sheet has to show WITA: 10:30 there is 09:30 in Jakarta.
  moveSchoolTo('Asia/Makassar')
  const print = await screen.findByTitle('Cetak Lembar Monitoring Kunjungan (PDF)')
  // Added while the list is already on the screen, so the sheet has to fetch it.
  await hubinApi.addKunjungan('pkl-1', { tahap: 'INSIDENTAL', catatan: 'Dicatat di tempat PKL' })
  await user.click(print)
  await screen.findByText(/10:30 WITA/)
  await screen.findByText('Dicatat di tempat PKL', { selector: '.print-sheet *' })
})

test('a visit whose answer was lost is the same one when it is sent again, and not the next of its cycle', async () => {
  await desk('monitoring')
  // An active placement without visits: whatever is stored later in this test is its first.
  const isNew = ({ kunjungan_json: visits, status }: Penempatan) => status === 'AKTIF' && !visits.length
  const { id, Siswa } = (await hubinApi.getPenempatan()).find(isNew)!
  await user.click(within(await screen.findByLabelText(Siswa!.nama_siswa!)).getByText(/^Catat/))
  await press('Lanjut')
  await press('Lanjut')
  answerOnce('post', '/hubin/upload', { body: { success: true, data: { url: '/file/d/baru/view' } } })
  await user.upload(await screen.findByLabelText(/^Foto Dokumentasi/), new File(['x'], 'a.png', { type: 'image/png' }))
  await screen.findByText('Tersimpan')
  const path = `/hubin/penempatan/${id}/kunjungan`
  // The server stores the visit, as the log read below shows, but the form learns nothing of it
  // and stays open.
  answerOnce('post', path, { isLost: true })
  await press('Simpan Kunjungan')
  await screen.findByText('Log #1') // its list has been read again
  // The list now holds the first visit. The form must still send the one it began with and not
  // move on to the next stage.
  await press('Simpan Kunjungan')
  await screen.findByText('Laporan kunjungan berhasil disimpan.')
  const stages = (await hubinApi.getPenempatan()).find((one) => one.id === id)!.kunjungan_json.map(({ tahap }) => tahap)
  // A repeat taken for a new visit would leave two stages here.
  expect(stages).toEqual(['PENGANTARAN'])
})

test("the office corrects a line of one intern's latest day and verifies it; nobody waits for who is still to come", async () => {
  await signIn('hubin@sekolah.test')
  // Begins in a week, so no attendance can be expected from this intern yet.
  const tanggal_mulai = addDays(getTenantToday(), 7)
  await hubinApi.createPenempatan({ siswa_id: 'siswa-0001', mitra_id: 'mitra-3', tanggal_mulai })
  visit('/hubin/absensi')
  expect(await screen.findByText('Total: 31 Data')).toBeTruthy()

  // `Verifikasi ` with its space is 11 characters long; the rest of the label is the name.
  const name = (await screen.findAllByLabelText(/^Verifikasi /))[1]!.getAttribute('aria-label')!.slice(11)
  const { id } = (await hubinApi.getPenempatan({ limit: 500 })).find(({ Siswa }) => Siswa?.nama_siswa === name)!
  const before = await hubinApi.getAbsensi(id)
  // The API gives the latest day first, so index 0 is the one the office corrects.
  const entries = readJournal(before[0]!.kegiatan)!
  await pressLabel(`Rincian ${name}`)
  await user.click((await row(name)).getByText('Perbaiki Jurnal'))
  // Counted from 1 on the screen: this is `entries[1]`.
  await press(/^Ubah catatan 2/)
  await fillIn('Deskripsi Pekerjaan / Aktivitas', 'Mengganti oli')
  await press('Simpan Aktivitas')
  // The form must be closed before verifying, so that the verification follows the saved
  // correction.
  await gone('Simpan Aktivitas')
  await pressLabel(`Verifikasi ${name}`)
  await waitFor(() => expect(screen.queryByLabelText(`Verifikasi ${name}`)).toBeNull())
  const [latest, ...earlier] = await hubinApi.getAbsensi(id)
  expect(latest).toMatchObject({ id: before[0]!.id, is_verified: true })
  // The first entry is untouched, and the second keeps its time and changes only its text.
  // Matching an array also fixes its length, so no entry may be added.
  expect(readJournal(latest!.kegiatan)).toMatchObject([entries[0], { time: entries[1]!.time, text: 'Mengganti oli' }])
  // Earlier days must be neither verified nor rewritten.
  expect(earlier).toEqual(before.slice(1))
})

test("a transfer begins on the school's today", async () => {
  const today = getTenantToday()
  // Six in the morning at UTC+7 is 23:00 UTC of the day before, so a date taken from UTC would be
  // yesterday. Only `Date` is faked, which leaves the timers behind the waiting helpers running.
  vi.useFakeTimers({ now: new Date(`${today}T06:00+07:00`), toFake: ['Date'], shouldAdvanceTime: true })
  await openApp('/hubin/penempatan', 'hubin@sekolah.test')
  await fillIn('Pencarian', 'Salsabila Putri Anggraini')
  await rowAction('Salsabila Putri Anggraini', 'Mutasi Tempat PKL')
  await choose('Pilih Perusahaan Mitra Baru', /Garmen/)
  // On the days between, both partners would miss the intern.
  await fillIn(/^Hari Terakhir di Mitra Lama/, addDays(today, 7))
  await press('Simpan Mutasi PKL')
  await screen.findByText(/Siswa masih di mitra lama/)
  // The old placement may end on the very day the new one begins.
  await fillIn(/^Hari Terakhir di Mitra Lama/, today)
  await press('Simpan Mutasi PKL')
  expect(await sent('post', '/hubin/penempatan/pkl-1/mutasi')).toMatchObject({
    tanggal_selesai_lama: today,
    tanggal_mulai_baru: today,
  })
  await screen.findByTitle(/Mutasi: dari/)
})

test('a workbook is imported without the row that names no pupil; another file is refused', async () => {
  await openApp('/hubin/penempatan', 'hubin@sekolah.test')
  await pressLabel('Impor dari Excel')
  const input = await screen.findByLabelText('Berkas plotting')
  // Plain text under an Excel name: the reader has to fail on the content, and the wizard must
  // stay usable for the next upload.
  await user.upload(input, new File(['bukan tabel'], 'rusak.xlsx'))
  await screen.findByText(/^Gagal membaca berkas Excel: ./)
  // The first heading ends in a space and the last row is shorter than the others; both must still
  // be read.
  const rows = [
    ['NAMA SISWA ', 'TEMPAT PKL', 'NIP', 'NIK'],
    ['Muhammad Rizky Ramadhan', 'Bengkel Maju', 1.98e17, 3.2e15], // numbers that Excel has rounded
    ['Bayu Arum Utami', 'Bengkel Maju'], // has graduated
  ]
  // The data is on the second sheet, so the wizard has to find it instead of taking the first.
  const book = await writeXlsx({
    sheets: [
      { name: 'Petunjuk', rows: [['Isi']] },
      { name: 'Data IDUKA', rows },
    ],
  })
  await user.upload(input, new File([new Uint8Array(book)], 'plotting.xlsx'))
  await screen.findByText(/2 baris data pada sheet "Data IDUKA"/)
  await waitFor(() => expect(screen.getByText('Cocokkan Data')).toHaveProperty('disabled', false))
  await press('Cocokkan Data')
  await press('Lanjut')
  await screen.findByText('Tidak cocok (1)')
  // Assigns a pupil by hand to the row that found no match.
  await choose('Siswa baris 2', /^Adi Arum Siregar/)
  const wizard = within(screen.getByRole('dialog'))
  // Goes two steps back and matches again. The count of zero afterwards shows that the choice made
  // by hand survives.
  for (const step of ['Kembali', 'Kembali', 'Cocokkan Data', 'Lanjut']) await user.click(wizard.getByText(step))
  await screen.findByText('Tidak cocok (0)')
  await press('Lanjut')
  await screen.findByText(/^2 penempatan akan tercatat sudah berakhir/) // July to October, and it is December
  await press('Impor 2 Penempatan')
  // Both rows name the same new partner, which must be created once and not per row.
  await screen.findByText(/1 mitra baru dibuat/)
  await press('Selesai')
  await gone('Impor Plotting PKL')
})
