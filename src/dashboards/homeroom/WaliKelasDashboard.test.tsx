/*
 * Drives the homeroom teacher's desk through the whole app: each test signs in, visits a tab, acts
 * on the screen and checks what is shown or which requests were sent. `answerOnce` replaces one
 * reply for a method and path, so it has to be set before the step that causes the request. Steps
 * within a test build on each other, as a decision or a saved entry changes what later steps find.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, hearColleagues, openApp, requests, signIn, visit } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { answer, choose, column, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { apiRequest } from '@/core/request'
import { bpbkApi } from '@/student-affairs/counselling/api'

const teacher = 'walikelas@sekolah.test'
/**
 * The tests append the name of a section to this prefix.
 */
const desk = '/dashboard?tab=binaan&subtab='
const leaves = '/kurikulum/wali-kelas/permohonan-izin'

// Follows two waiting requests to their end: one is approved, the other is rejected after a blank
// reason and a server failure. The action hub must mention them at first and no longer do so
// afterwards.
test('leave is approved at once and rejected with a reason, which a refusal does not lose', async () => {
  await signIn(teacher)
  visit('/dashboard?tab=action_hub')
  await screen.findByText('2 surat izin menunggu keputusan')
  // Only the first read of the list is refused, so the retry button gets the regular answer.
  answerOnce('get', leaves, { status: 403 })
  visit(`${desk}izin`)
  await screen.findByText('Daftar permohonan izin gagal dimuat')
  await press('Coba lagi')
  await screen.findByText('2 Perlu Ditindaklanjuti')

  // Climbs from the reason to its list item, because both cards carry buttons with the same
  // labels.
  const card = async (reason: RegExp) => within((await screen.findByText(reason)).closest('li')!)
  await user.click((await card(/Demam/)).getByText('Setujui & Sinkronkan Absen'))
  await press('Ya, Setujui Permohonan')
  await screen.findByText('1 Perlu Ditindaklanjuti')
  await gone(/Demam/)

  // Only one waiting request is left by now, so the label is unambiguous without going through its
  // card.
  await press('Tolak Izin')
  // Two spaces look like input but are blank once trimmed, so the toast must appear and nothing
  // may be sent.
  await fillIn(/Berikan alasan penolakan/, '  ')
  await press('Konfirmasi Tolak')
  await screen.findByText('Catatan alasan penolakan wajib diisi')
  await fillIn(/Berikan alasan penolakan/, 'Ada ujian ')
  answerOnce('patch', `${leaves}/permohonan-izin-2/status`, { status: 500, body: {} })
  await press('Konfirmasi Tolak')
  await screen.findByText(/Gagal memproses permohonan izin|server/i)
  // Pressed again without filling in the reason: this works only if the dialog stayed open and
  // kept its text after the failure.
  await press('Konfirmasi Tolak')
  await screen.findByText('Tidak Ada Permohonan Izin')
  await press('Ditolak')
  expect((await card(/pernikahan/)).getByText('Ada ujian')).toBeTruthy()
  // Waiting for the hub's own content first makes sure that the missing reminder is not just a
  // page still loading.
  visit('/dashboard?tab=action_hub')
  await screen.findByText(/siswa alpa hari ini|Pantau kehadiran kelas/)
  await gone(/surat izin menunggu keputusan/)
})

test('a past period shows waiting requests without their buttons', async () => {
  await signIn(teacher)
  // Two requests are still counted as waiting, so it is the historical flag alone that has to
  // remove the buttons.
  const data = { kelasInfo: { id: 'xi-pplg-1' }, izinPendingCount: 2, academicContext: { isHistoricalPeriod: true } }
  answerOnce('get', '/dashboard/walas/stats', { body: { success: true, data } })
  visit(`${desk}izin`)
  await screen.findByText('2 Perlu Ditindaklanjuti')
  // The list must have arrived before the absence of buttons means anything.
  await screen.findByText(/Demam/)
  expect(screen.queryByText('Tolak Izin')).toBeNull()
})

test('a past period cannot be changed while its summary is missing either', async () => {
  await openApp(`${desk}izin`, teacher)
  // Establishes that both requests can be decided in the current period, so that the later
  // disappearance is a real change.
  expect(await screen.findAllByText('Tolak Izin')).toHaveLength(2)
  // The refused summary cannot tell that the period is past, so the buttons have to go because of
  // the chosen period itself.
  answerOnce('get', '/dashboard/walas/stats', { status: 403 })
  await choose('Periode akademik', /2025\/2026.*Genap/)
  await gone('Tolak Izin')
  await screen.findByText(/Demam/)
})

test('nothing is said to be done that the school does not count', async () => {
  await signIn(teacher)
  // The summary gives the number of students and no waiting leave, but leaves other counts out.
  // Missing counts must not be presented as everything being done.
  const data = { kelasInfo: { id: 'xi-pplg-1', totalSiswa: 33 }, izinPendingCount: 0 }
  answerOnce('get', '/dashboard/walas/stats', { body: { success: true, data } })
  visit(`${desk}ringkasan`)
  // Seeing 33 proves that the summary has been rendered before the claim is checked for absence.
  await screen.findAllByText('33')
  expect(screen.queryByText('Tidak ada yang menunggu')).toBeNull()
})

test('leave is also decided while the next semester has not been activated yet', async () => {
  await signIn(teacher)
  const semesters = await apiRequest<{ is_active: boolean }[]>('get', '/academic/semester')
  // Keeps the real semesters and only turns each one inactive, so no running semester can be
  // found.
  const body = { ...semesters, data: semesters.data.map((one) => ({ ...one, is_active: false })) }
  answerOnce('get', '/academic/semester', { body })
  // This summary says nothing about the period, and the two waiting requests must still offer
  // their buttons.
  answerOnce('get', '/dashboard/walas/stats', { body: { success: true, data: { kelasInfo: { id: 'xi-pplg-1' } } } })
  visit(`${desk}izin`)
  expect(await screen.findAllByText('Tolak Izin')).toHaveLength(2)
})

test('a leader who could not be removed is reported, and the roster is printed for the active year', async () => {
  withoutPictures()
  await signIn(teacher)
  // The organisation section has to work without the dashboard summary.
  answerOnce('get', '/dashboard/walas/stats', { status: 403 })
  visit(`${desk}organisasi`)
  await pressLabel('Ubah Ketua Murid (KM)')
  await user.click(screen.getByRole('combobox', { name: 'Siswa' }))
  // Takes an option that is not selected, so saving really changes the leader and the former one
  // has to be removed.
  await user.click((await screen.findAllByRole('option', { selected: false })).at(-1)!)
  // Lets the new leader be recorded while the removal of the former one is refused. The screen
  // must then warn instead of reporting success, with exactly one officer posted.
  answerOnce('delete', '/attendance/petugas/tugas-petugas_kelas-xi-pplg-1', { status: 403 })
  await press('Simpan Jabatan')
  await screen.findByText(/masih tercatat sebagai petugas kelas/)
  expect(screen.queryByText(/berhasil disimpan/)).toBeNull()
  expect(requests('post', '/attendance/petugas')).toHaveLength(1)

  await pressLabel('Ubah Sekretaris')
  // Each field takes the last option not yet selected. The second no longer offers the first one's
  // student, so two different people are named.
  for (const place of ['Siswa Pertama', 'Siswa Kedua']) {
    await user.click(screen.getByRole('combobox', { name: place }))
    await user.click((await screen.findAllByRole('option', { selected: false })).at(-1)!)
  }
  await press('Simpan Jabatan')
  await screen.findByText(/^Sekretaris berhasil disimpan/)
  // Skips the leader's request from before. The two secretaries must be posted in the order of
  // their fields, as the numbered titles show.
  expect(requests('post', '/attendance/petugas').slice(1)).toMatchObject([
    { body: { custom_title: 'Sekretaris 1' } },
    { body: { custom_title: 'Sekretaris 2' } },
  ])

  await press('Jadwal Piket')
  const monday = within(await screen.findByRole('region', { name: 'Senin' }))
  // Both rounds press the first student in the dialog: the first adds them to the Monday group,
  // the second must be told that they are already in it.
  for (const told of [/berhasil ditambahkan ke regu piket/, /sudah terdaftar di regu ini/]) {
    await user.click(monday.getByText('Tambah Siswa'))
    await user.click(within((await screen.findByRole('dialog')).querySelector('ul')!).getAllByRole('button')[0]!)
    await screen.findByText(told)
  }
  await user.keyboard('{Escape}')
  await press('Cetak Jadwal')
  await screen.findByText('Koordinator Regu:')
  // The summary was refused, yet the printed roster must still carry a school year of the form
  // 20xx/20xx.
  screen.getByText(/^Tahun Pelajaran 20\d\d\/20\d\d$/)
})

// Covers adding, searching and deleting in one run, and finally checks the body that was sent.
test('a journal entry is written, and an older one deleted', async () => {
  await openApp(`${desk}jurnal`, teacher)
  await user.click(await screen.findByRole('button', { name: 'Tambah Catatan' }))
  await choose('Kategori', 'Rapat Orang Tua')
  await fillIn(/^Judul/, 'Persiapan PKL')
  await fillIn(/^Catatan/, 'Dihadiri 30 orang tua.')
  await fillIn('Tindak Lanjut', 'Notulen dibagikan.')
  await press('Simpan Catatan')
  await screen.findByText('Persiapan PKL')
  // The word occurs only in the new entry's follow-up, and there with a capital letter, so the
  // search must cover that field and ignore case.
  await user.type(screen.getByPlaceholderText('Cari catatan...'), 'notulen')
  await gone('Koordinasi siswa yang sering alpa')
  screen.getByText('Persiapan PKL')
  // Clearing the search brings the older entry back, which is needed to delete it.
  await user.clear(screen.getByPlaceholderText('Cari catatan...'))
  await pressLabel('Hapus Koordinasi siswa yang sering alpa')
  await answer('Hapus Catatan')
  await gone('Koordinasi siswa yang sering alpa')
  screen.getByText('Persiapan PKL')
  // The label "Rapat Orang Tua" must be sent as its key `RAPAT_ORTU`, together with the class id
  // that the form adds.
  expect(requests('post', '/kurikulum/wali-kelas/jurnal')).toMatchObject([
    {
      body: {
        kelas_id: 'xi-pplg-1',
        kategori: 'RAPAT_ORTU',
        catatan: 'Dihadiri 30 orang tua.',
        tindak_lanjut: 'Notulen dibagikan.',
      },
    },
  ])
})

// The number on the attendance link, the one in the card's heading and the number of listed
// students must agree. Pressing the last student must then open that student's tracking.
test('the counter of today’s absences opens their names', async () => {
  await openApp('/dashboard?tab=binaan', teacher)
  await press('Siswa tidak hadir hari ini')
  const entry = await screen.findByRole('link', { name: /^Presensi Kelas\s*\d+$/ })
  const [count] = /\d+$/.exec(entry.textContent)!
  const card = (await screen.findByText(`Tidak Hadir Hari Ini (${count})`)).closest('section')!
  const absent = within(card).getAllByRole('listitem')
  expect(absent).toHaveLength(Number(count))
  // Strips the leading status letter from the item's text so that only the name remains for the
  // comparison.
  const last = absent.at(-1)!.textContent.replace(/^[SIA]\s*/, '')
  await user.click(within(absent.at(-1)!).getByRole('button'))
  // Picks the student id out of the first tracking request; paths that do not match contribute
  // nothing. It stays undefined until the request is sent, hence the wait.
  const trackedId = () => requests('get').flatMap(({ path }) => /siswa\/([^/]+)\/tracking$/.exec(path)?.[1] ?? [])[0]
  await waitFor(() => expect(trackedId()).toBeDefined())
  // Reading the student back by that id shows that the name pressed and the record tracked belong
  // together.
  expect((await apiRequest('get', `/academic/siswa/${trackedId()}`)).data).toMatchObject({ nama_siswa: last })
})

test('who is excused while the page is open joins those who are absent today', async () => {
  await openApp(`${desk}presensi`, teacher)
  const listed = async () => Number(/\d+/.exec((await screen.findByText(/^Tidak Hadir Hari Ini/)).textContent)![0])
  // Read before the change, so the expectation is relative and does not depend on how many are
  // absent in the test data.
  const count = await listed()
  await hearColleagues()
  // The approval is sent past the page, as if by someone else. The open page must count one more
  // without being reloaded.
  await apiRequest('patch', `${leaves}/permohonan-izin-1/status`, { data: { status: 'DISETUJUI' } })
  expect(await screen.findByText(`Tidak Hadir Hari Ini (${count + 1})`)).toBeTruthy()
})

// October 2026 lies outside the second semester of 2025/2026, so changing the period must move the
// month to June 2026 instead of keeping the old choice.
test('the recap of a semester that is over begins at its last month', async () => {
  await openApp(`${desk}presensi`, teacher)
  const month = () => screen.findByLabelText<HTMLInputElement>('Pilih Bulan Laporan')
  fireEvent.change(await month(), { target: { value: '2026-10' } })
  await waitFor(async () => expect((await month()).value).toBe('2026-10'))
  await choose('Periode akademik', /2025\/2026.*Genap/)
  await waitFor(async () => expect((await month()).value).toBe('2026-06'))
})

// Uses the last button, so a dialog that simply took the first student would show the wrong name.
// The expected name is read from the same row, by the title that carries the id.
test('of several students at risk, the chosen one is referred to the counsellors', async () => {
  await openApp(`${desk}deteksi`, teacher)
  const buttons = await screen.findAllByText('Rujuk BP/BK')
  const name = buttons.at(-1)!.closest('tr')!.querySelector('[title^=ID]')!.textContent
  await user.click(buttons.at(-1)!)
  expect(await within(await screen.findByRole('dialog')).findByText(name)).toBeTruthy()
})

test('the class’s own cases stand in their semester, and open ones in the running one, too', async () => {
  await signIn(teacher)
  const { rows } = await bpbkApi.getKasusBK({ limit: 50 })
  const [own] = rows.filter(({ Siswa }) => Siswa!.Kelas!.nama_kelas === 'XI PPLG 1')
  const other = rows.find(({ Siswa }) => Siswa!.Kelas!.nama_kelas !== 'XI PPLG 1')!
  // Crosses date, status and class. In the running semester "Baru" counts by its date and
  // "Terbuka" because it is still in process, while "Lama" is finished and stays out. In the
  // semester before, "Terbuka" and "Lama" both count by date. "Lain" belongs to another class and
  // must never appear.
  const cases = [
    { ...own, kategori: 'Baru', tanggal_kasus: '2026-11-12', status: 'SELESAI' },
    { ...own, kategori: 'Terbuka', tanggal_kasus: '2026-03-12', status: 'PROSES' },
    { ...own, kategori: 'Lama', tanggal_kasus: '2026-03-12', status: 'SELESAI' },
    { ...other, kategori: 'Lain', tanggal_kasus: '2026-03-12' },
    { ...other, kategori: 'Lain', tanggal_kasus: '2026-11-12' },
  ]
  // The copies share the ids of the cases they were spread from, so each gets its own.
  const data = { cases: cases.map((one, n) => ({ ...one, id: `kasus-${n}` })) }
  answerOnce('get', '/bpbk/cases', { body: { success: true, data } })
  visit(`${desk}disiplin`)
  // The table also has rows from other sources; the source column at the same position tells which
  // ones are counselling cases.
  const listed = () => column('Pelanggaran / Kasus').filter((_, n) => column('Sumber')[n] === 'BK')
  const names = (...all: string[]) => all.map((name) => expect.stringMatching(`^${name}`))
  await waitFor(() => expect(listed()).toEqual(names('Baru', 'Terbuka')))
  await choose('Periode akademik', /2025\/2026.*Genap/)
  await waitFor(() => expect(listed()).toEqual(names('Terbuka', 'Lama')))
})

test('an achievement stands in the semester of its day', async () => {
  await signIn(teacher)
  // Each day doubles as id and title, so the column itself shows which one was kept. Only the
  // November day falls in the running semester.
  const data = ['2026-03-12', '2026-11-12'].map((tanggal) => ({ id: tanggal, tanggal, nama_prestasi: tanggal }))
  answerOnce('get', '/kesiswaan/prestasi', { body: { success: true, data } })
  visit(`${desk}prestasi`)
  await waitFor(() => expect(column('Prestasi')).toEqual(['2026-11-12']))
})
