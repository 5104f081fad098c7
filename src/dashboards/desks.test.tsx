/*
 * Runs the dashboards as a user would, against the answers of a test server: sign in, open a page,
 * press and read. Tests that need an unusual state either queue a single answer with `answerOnce`
 * or change the school's records before logging in. Checks look at the text on screen and, where
 * the outcome is a write, at the body of the request that was sent.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, requests, signIn, visit } from '@tests/app'
import { catchDownloads } from '@tests/files'
import { answer, choose, column, fillIn, press } from '@tests/screen'
import { afterEach, expect, onTestFinished, test, vi } from 'vitest'

import { cache } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { readSheet } from '@/core/sheets'
import { getTenantToday } from '@/core/time'
import { usePillarStore } from '@/navigation/state'

import { presentShare } from './rules'

// The pillar store outlives a test, so the chosen pillar is put back, or the next test would start
// on another one. Spies such as the one on `window.open` are undone too.
afterEach(() => {
  usePillarStore.getState().setPillar('ringkasan')
  vi.restoreAllMocks()
})

/**
 * Relies on the markup: a card's value is the element right after its title.
 */
const figure = async (title: string) => (await screen.findByText(title)).nextElementSibling!.textContent

// A refused read must show as '-', because a 0 would claim that there are no escalated cases. For
// the same reason the all-clear text must be absent.
test('the principal is told no figure that was not read, and no success of a refresh that failed', async () => {
  await signIn('kepsek@sekolah.test')
  answerOnce('get', '/dashboard/kepsek/escalations', { status: 403 })
  visit('/dashboard')
  await screen.findByText(/Sebagian angka/)
  expect(await figure('Eskalasi Kasus')).toBe('-')
  expect(screen.queryByText('Semua Terkendali')).toBeNull()

  // Queued a second time because the first refusal was used up by the page's opening read.
  answerOnce('get', '/dashboard/kepsek/escalations', { status: 403 })
  fireEvent.click(screen.getAllByLabelText('Segarkan Data')[0]!)
  await screen.findByText('Gagal memperbarui data')
  // The failed refresh must not fill in this tab's figure either.
  fireEvent.click(screen.getByRole('tab', { name: 'Tata Usaha' }))
  expect(await figure('Kelengkapan Dapodik')).toBe('-')
})

test('the principal’s teaching tab counts the coming supervisions, and leads to the exam rooms', async () => {
  await openApp('/dashboard', 'kepsek@sekolah.test')
  fireEvent.click(await screen.findByRole('tab', { name: 'KBM & Guru' }))
  // The pattern accepts any whole number but not '-', so it holds whatever the number of
  // supervisions in the test data, yet fails when nothing was read.
  await waitFor(async () => expect(await figure('Supervisi KBM')).toMatch(/^\d+ Agenda$/))
  await press('Pengawasan Sesi CBT Live')
  await screen.findByRole('heading', { name: 'Sesi Ujian' })
})

test('a figure of the principal’s opens what it counts', async () => {
  await openApp('/dashboard', 'kepsek@sekolah.test')
  fireEvent.click(await screen.findByRole('tab', { name: 'Sarpras & Aset' }))
  await press('Peminjaman Aktif')
  // The list must open already filtered to loans that are still out, the same things the pressed
  // figure counts.
  const status = await screen.findByLabelText<HTMLSelectElement>('Status')
  expect(status.selectedOptions[0]!.text).toBe('Belum kembali')
  // Goes back through the browser history, so the dashboard has to come up again before the next
  // tab is pressed.
  history.back()
  fireEvent.click(await screen.findByRole('tab', { name: 'Kesiswaan' }))
  await press('Pelanggaran Hari Ini')
  expect((await screen.findByRole('tab', { name: 'Hari Ini' })).ariaSelected).toBe('true')
})

test.each([
  ['kepsek', 'Kesiswaan', '/dashboard/kesiswaan/violations'],
  ['kaprog', 'Presensi PKL', '/dashboard/kaprog/stats'],
])('figures of today that stood open overnight are read for the new day: %s', async (who, shown, path) => {
  // Only the date and the intervals are faked. `setTimeout` stays real, and `shouldAdvanceTime`
  // lets the fake clock run along with real time.
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  await openApp(who === 'kaprog' ? '/dashboard?tab=kaprog' : '/dashboard', `${who}@sekolah.test`)
  if (who === 'kepsek') fireEvent.click(await screen.findByRole('tab', { name: shown }))
  else await screen.findByText(shown)
  const asked = () => requests('get', path).length
  await waitFor(() => expect(asked()).toBeGreaterThan(0))
  // Waits until nothing is being fetched, so a late opening request is not mistaken for the new
  // day's read.
  await waitFor(() => expect(cache.isFetching()).toBe(0))
  const before = asked()
  // Moves the date on by 86,400,000 ms, one day, which by itself fires no timer. The next line
  // then runs 60,000 ms of intervals, so the poll finds the new date. In the other order it would
  // still fire on the old day.
  vi.setSystemTime(Date.now() + 86_400_000)
  vi.advanceTimersByTime(60_000)
  await waitFor(() => expect(asked()).toBeGreaterThan(before))
})

// Zero students gives `undefined`, as a share of nobody has no value. Four teachers with 0 percent
// gives a real 0, since there was somebody who could have been present.
test('a school without students has no attendance, rather than none present', () => {
  const day = { total_siswa: 0, persentase_siswa: 0, siswa_hadir: 0, total_guru: 4, persentase_guru: 0 }
  expect([presentShare(day, 'siswa'), presentShare(day, 'guru')]).toEqual([undefined, 0])
})

test('the overview tells students and teachers apart', async () => {
  await signIn()
  // Forty students but no teachers: the students' card must read 90%, the teachers' card '-', and
  // the step for entering both must not be marked as done.
  const data = { total_siswa: 40, total_guru: 0, persentase_siswa: 90, persentase_guru: 0, total_sesi_aktif: 1 }
  // Today's figures and the last school day's, whichever is read first.
  for (let n = 0; n < 2; n++) answerOnce('get', '/dashboard/overview', { body: { success: true, data } })
  visit('/dashboard')
  const step = (await screen.findByText('Input Data Master Guru & Siswa')).closest('button')!
  expect(step.textContent).not.toContain('Selesai')
  const cards = ['Kehadiran Siswa', 'Kehadiran Guru'].map((title) => screen.getByText(title).closest('.card')!)
  expect(cards.map(({ textContent }) => textContent)).toEqual([
    expect.stringMatching(/^Kehadiran Siswa90%/),
    expect.stringMatching(/^Kehadiran Guru-/),
  ])
})

test('the briefing goes to a typed number before the saved group, which can be taken back', async () => {
  await openApp('/dashboard', 'kepsek@sekolah.test')
  await press('Ringkasan Harian WA')
  await screen.findByText('Presensi Siswa')
  await choose('Pilih Grup WhatsApp Tujuan', /^Grup: .*Guru/)
  await press('Set Grup Default')
  await screen.findByText(/Grup WA otomatis aktif/)
  // The spaces around the number are deliberate: the request below must carry it trimmed. It must
  // also go out as the override although a default group has just been saved.
  await fillIn('Nomor WhatsApp tujuan', ' 081234567890 ')
  await press('Kirim ke WhatsApp')
  await screen.findByText('Buka Link Terkirim')
  expect(requests('post', '/reports/daily-briefing/trigger-send')[0]!.body).toMatchObject({
    targetPhoneOverride: '081234567890',
  })

  // Choosing the default target again makes it possible to reset it, after which the notice about
  // the saved group has to go.
  await choose('Pilih Grup WhatsApp Tujuan', /Target Default/)
  await press('Reset Default')
  await waitFor(() => expect(screen.queryByText(/Grup WA otomatis aktif/)).toBeNull())
})

test('a head of programme names an examiner from outside, and takes him off again', async () => {
  await openApp('/dashboard?tab=kaprog&subtab=ploting_penguji', 'kaprog@sekolah.test')
  // Picks the first and then the second unassigned intern. The list is looked up anew each time,
  // and place 1 is right only because selecting an intern leaves his text unchanged.
  for (const place of [0, 1]) fireEvent.click((await screen.findAllByText('Belum Diploting'))[place]!)
  await press('Ploting Penguji')
  await fillIn('Atau nama penguji dari luar', 'Ir. Tamu')
  await press('Simpan Ploting')
  await waitFor(() => expect(screen.queryAllByText('Ir. Tamu')).toHaveLength(2))
  // Takes the second of the two rows, so that removing its examiner can be told apart from
  // removing both.
  const row = screen.getAllByText('Ir. Tamu')[1]!.closest('tr')!
  fireEvent.click(row.querySelector('[aria-label^="Hapus Ploting"]')!)
  await answer('Ya, Hapus Ploting')
  await waitFor(() => expect(row.textContent).toContain('Belum Diploting'))
  // `getByText` throws unless there is exactly one match, so this line is the check that the first
  // intern kept his examiner.
  screen.getByText('Ir. Tamu')
  // Removal is sent as a score entry with both examiner fields null, so an outside name is cleared
  // along with an id.
  expect(requests('post').at(-1)!.body).toMatchObject({ scores: [{ penguji_id: null, penguji_nama: null }] })
})

test('the examiner of an intern who has been examined is replaced only after a question', async () => {
  await signIn('kaprog@sekolah.test')
  // The `sidang_materi` score is what makes this intern count as examined; an examiner alone would
  // not show that.
  const nilai_json = { penguji_id: 'guru', penguji_nama: 'Bu Rina', sidang_materi: 80 }
  const placement = { id: 'pkl', siswa_id: 'eka', status: 'SELESAI', Siswa: { nama_siswa: 'Eka' }, nilai_json }
  // It is read again once the period is known.
  for (const _ of 'ab') answerOnce('get', '/hubin/penempatan/rekap', { body: { success: true, data: [placement] } })
  visit('/dashboard?tab=kaprog&subtab=ploting_penguji')
  fireEvent.click(await screen.findByText('Eka'))
  await press('Ploting Penguji')
  await fillIn('Atau nama penguji dari luar', 'Ir. Tamu')
  await press('Simpan Ploting')
  await screen.findByText(/Sudah diuji: Eka \(Bu Rina\)/)
  await answer('Batal')
  // Answering 'Batal' must leave the scores alone, so no batch request may have gone out.
  expect(requests('post', '/hubin/penempatan/nilai-batch')).toEqual([])
})

test('a head of programme reads the violations of his own classes', async () => {
  await openApp('/dashboard?tab=kaprog&subtab=pelanggaran', 'kaprog@sekolah.test')
  await screen.findByText(/^Total: /)
  // Strips the grade, so 'XI PPLG 1' and 'XII PPLG 1' both become 'PPLG 1'. Comparing sets also
  // fails on an empty table, which a check of each row would let through.
  expect(new Set(column('Kelas').map((name) => name.replace(/^X[VI]* /, '')))).toEqual(new Set(['PPLG 1']))
})

// The pupil has graduated and has no class any more, while the violation dates from before he
// left. He can appear only if the chosen period counts, rather than his present class.
test('a head of programme reads what last year’s pupils were noted for, also of those who have left', async () => {
  const records = openNewSchool().store.of('cakrawala')
  const pupil = records.find('academic/siswa', { kelas_id: 'xii-pplg-1', status: 'AKTIF' })[0]!
  const [noted] = records.find('kesiswaan/pelanggaran')
  // Copies an existing violation under a new id, so the original entry stays in place.
  records.put('kesiswaan/pelanggaran', { ...noted!, id: 'past', siswa_id: pupil.id, tanggal: '2026-03-02' })
  records.put('academic/siswa', { ...pupil, status: 'LULUS', kelas_id: null, tanggal_keluar: '2026-07-01' })
  await useAuthStore.getState().loginAction('kaprog@sekolah.test', 'rahasia')
  visit('/dashboard?tab=kaprog&subtab=pelanggaran')
  await choose('Periode akademik', /2025\/2026 • Genap/)
  await waitFor(() => expect(column('Siswa')).toContain(pupil.nama_siswa))
})

// The post is copied under a new id for a second major, and the same user is given the
// administrator's role. Both are stored before the login, so the session starts with them.
test('whoever heads two majors has a desk for each, also as an administrator', async () => {
  const records = openNewSchool().store.of('cakrawala')
  const post = records.get('academic/struktur-anggota', 'tugas-kaprog')!
  records.put('academic/struktur-anggota', { ...post, id: 'second', struktur_id: 'kaprog-tkro', unit_id: 'TKRO' })
  records.put('user', { ...records.get('user', 'kaprog')!, role_id: records.get('user', 'admin')!.role_id })
  await useAuthStore.getState().loginAction('kaprog@sekolah.test', 'rahasia')
  visit('/dashboard?tab=kaprog&subtab=kehadiran')
  await screen.findByText('XI PPLG 1', { selector: 'b' })
  await choose('Jurusan', /TKRO/)
  await screen.findByText('XI TKRO 1', { selector: 'b' })
  // The first major's class must be gone, or the desk would be showing both majors at once.
  expect(screen.queryByText('XI PPLG 1')).toBeNull()
})

test('the compliance report holds every student, and a reminder reaches the number as WhatsApp wants it', async () => {
  const downloads = catchDownloads()
  // Replaces `window.open`, so no window opens and the address can be read from the recorded call.
  const opened = vi.spyOn(window, 'open').mockReturnValue(null)
  await openApp('/management/platform-compliance')
  await press('Siswa')
  await screen.findAllByText('WA Ortu')
  await press('Ekspor')
  await screen.findByText('Laporan berhasil diekspor!')
  expect(downloads[0]!.name).toBe(`Laporan_Kepatuhan_Siswa_${getTenantToday()}.xlsx`)
  // Counts the rows of the saved workbook itself. More than 1250 are expected, so a file holding
  // just a short page of students would fail.
  expect((await readSheet(downloads[0]!.file)).rows.length).toBeGreaterThan(1250)

  await press('Status Kepatuhan')
  fireEvent.click((await screen.findAllByText('WA Ortu'))[0]!)
  await press('Buka di WhatsApp Saya')
  // The number must begin with 62 and an 8, the international form: a stored 0812… has to arrive
  // as 62812….
  expect(opened.mock.calls[0]![0]).toMatch(/^https:\/\/wa\.me\/628\d+\?text=Halo/)
})

// A platform administrator belongs to no single school here, so one is chosen first and the
// message is sent by the server instead of through a WhatsApp link.
test('the platform’s reminder leaves through the gateway of the chosen school', async () => {
  await openApp('/management/platform-compliance', 'superadmin@kelvora.test')
  await choose('Sekolah', 'SMK Negeri 7 Cakrawala Bandung')
  // The selector accepts 'Siswa' only inside the element labelled Laporan, so the same word
  // elsewhere on the page is not clicked.
  fireEvent.click(await screen.findByText('Siswa', { selector: '[aria-label=Laporan] *' }))
  await screen.findAllByText('WA Ortu')
  await press('Status Kepatuhan')
  fireEvent.click((await screen.findAllByText('WA Ortu'))[0]!)
  await press(/Pembaruan Nomor WA/)
  await press('Via Server Bot')
  expect(await screen.findByText(/^Pesan berhasil dikirim via WhatsApp Gateway/)).toBeTruthy()
  // Looks at the last request sent, whose text must come from the template picked just before.
  expect(requests('post').at(-1)!.body).toMatchObject({ customMessage: expect.stringContaining('nomor kontak') })
})
