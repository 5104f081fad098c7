/*
 * Runs recaps through the whole app: a test signs in under a role, opens a page, works it as a
 * user would, and checks the screen, the requests sent and the files made. `answerOnce` replaces a
 * single answer of the server, so it has to be set before the action that asks for it. Where only
 * a paper's content matters, the generator is called directly and the text of its PDF is read.
 * Changes made through the APIs prepare the data that a page then finds.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { choose, column, press, pressLabel, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { strukturApi } from '@/academic/organisation/api'
import { semesterApi } from '@/academic/periods/api'
import { apiRequest } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { readSheet } from '@/core/sheets'
import { getCurrentMonth } from '@/core/time'
import type { GenerationOptions, GenerationRequest } from '@/documents/rules'
import { jadwalApi } from '@/schedule/api'
import { siswaApi } from '@/students/api'
import { guruApi } from '@/teachers/api'
import { guruMapelApi } from '@/teachers/assignments/api'

import { getRekapBulananKelas } from './api'
import { generateAttendanceDocument } from './documents'

/**
 * The path of one class's monthly recap, used both to replace its answer and to count how often it
 * was asked.
 */
const recap = '/attendance/rekap/kelas/xi-pplg-1/bulanan'

test('a homeroom teacher retries a failed recap, exports it, and may send its own template back', async () => {
  const downloads = catchDownloads()
  await signIn('walikelas@sekolah.test')
  // Set before the visit, because the page's first reading is the one to be refused.
  answerOnce('get', recap, { status: 403 })
  visit('/attendance/rekap')
  await press('Coba lagi')
  await screen.findByText('Total: 35 Data')
  // The first page shows ten of the 35 students, and two requests went out: the refused one and
  // its retry.
  expect([column('NIS').length, requests('get', recap).length]).toEqual([10, 2])
  expect(requests('get', recap)[1]!.query).toMatchObject({ bulan: getCurrentMonth() })
  await press('Export Excel')
  await screen.findByText(`Berhasil mengunduh Leger_Presensi_XI_PPLG_1___Tingkat_11_${getCurrentMonth()}.xlsx`)
  expect(requests('get', recap)).toHaveLength(3) // lessons may have ended since the page was opened
  const { rows } = await readSheet(new File([downloads[0]!.file], 'leger.xlsx'))
  expect(JSON.stringify(rows)).toContain('Terlambat (T)')
  // The expected figure is read through the API itself; in the sheet the total of points must
  // stand in the last column.
  const [student] = (await getRekapBulananKelas('xi-pplg-1', { bulan: getCurrentMonth() })).rows
  expect(rows.find((cells) => cells.includes(student!.nama_siswa))?.at(-1)).toBe(student!.total_poin)

  await press('Backfill Ganjil')
  await press('Unduh Template')
  await screen.findByText('Template Excel berhasil diunduh!')
  // The template goes back unchanged, under a name whose ending is in capitals, which must be
  // accepted too.
  await user.upload(
    screen.getByLabelText('Berkas backfill'),
    new File([await downloads[1]!.file.arrayBuffer()], 'rekap.XLSX'),
  )
  // Nothing was filled in, so none of the 35 students may count as changed.
  await screen.findByText(/0 dari 35 siswa berubah/)
})

test('a recap that was open while the register was corrected is printed as it is now', async () => {
  withoutPictures()
  await openApp('/attendance/rekap', 'walikelas@sekolah.test')
  await screen.findByText('Total: 35 Data')
  const [student] = await siswaApi.getAll({ kelas_id: 'xi-pplg-1' })
  // The correction bypasses the open page, whose list still has the old name; only a new reading
  // can bring the new one.
  await siswaApi.update(student!.id, { nama_siswa: 'Aaliyah Terkoreksi' })
  await press('Cetak PDF')
  const button = await screen.findByRole<HTMLButtonElement>('button', { name: 'Cetak Dokumen' })
  // The button can be there before it is enabled, so the name is looked for only after the wait.
  await waitFor(() => expect(button.disabled).toBe(false))
  expect(screen.getAllByText(/Aaliyah Terkoreksi/i).length).toBeGreaterThan(0)
})

test('whoever comes back from a student finds the same class and month', async () => {
  await openApp('/attendance/rekap', 'kesiswaan@sekolah.test')
  await choose('Pilih Kelas Laporan', /^XI PPLG 1 /)
  await screen.findByText('Total: 35 Data')
  await choose('Pilih Tahun Pelajaran', /^2025/)
  // Choosing a year takes the month along into it, here to December 2025.
  await waitFor(() => expect(screen.getByLabelText('Pilih Bulan Laporan')).toHaveProperty('value', '2025-12'))
  // This month lies in another school year than the one just chosen, so the year has to follow it.
  fireEvent.change(screen.getByLabelText('Pilih Bulan Laporan'), { target: { value: '2026-11' } })
  await user.click((await screen.findAllByText('Lacak', { selector: 'button' }))[0]!)
  await press('Kembali ke Rekap')
  // Both choices must survive the way to the student and back, and not fall back to the starting
  // class and month.
  await waitFor(() => expect(screen.getByLabelText('Pilih Bulan Laporan')).toHaveProperty('value', '2026-11'))
  expect(screen.getByLabelText('Pilih Kelas Laporan')).toHaveProperty('value', 'XI PPLG 1 - Tingkat 11')
})

test('who leads the Dhuha prayer is offered the backfill of every class, another homeroom teacher only his own', async () => {
  // The same steps run twice, first without the post and then with it, so that the post alone
  // explains the difference.
  for (const isCoordinator of [false, true]) {
    await signIn()
    const post = '/academic/struktur-organisasi/koordinator_dhuha/guru'
    if (isCoordinator) await apiRequest('post', post, { data: { guru_id: 'guru-walikelas' } })
    // The account is changed by logging in within the running test, after the post has been given.
    await useAuthStore.getState().loginAction('walikelas@sekolah.test', 'rahasia')
    visit('/attendance/rekap')
    // On his own class the homeroom teacher has the backfill in both rounds; only the other class
    // tells them apart.
    await screen.findByText('Backfill Ganjil')
    await choose('Pilih Kelas Laporan', /^XI AKL 1 /)
    // `queryAllByText` gives an empty list where `getAllByText` would throw, and none is what the
    // first round expects.
    await waitFor(() => expect(screen.queryAllByText('Backfill Ganjil')).toHaveLength(isCoordinator ? 1 : 0))
  }
})

test('a subject that only the timetable has is offered for the class, and to its teacher as his own', async () => {
  await signIn('kurikulum@sekolah.test')
  // One of the homeroom teacher's lessons is taken and moved to a new subject for which no
  // assignment is made.
  const [lesson] = await jadwalApi.getJadwalKBM({ kelas_id: 'xi-pplg-1', guru_id: 'guru-walikelas' })
  const { data } = await apiRequest<{ id: string }>('post', '/academic/mapel', {
    data: { kode_mapel: 'BKR', nama_mapel: 'Bimbingan Karier' },
  })
  await jadwalApi.updateJadwalKBM(lesson!.id, { mapel_id: data.id })
  const { id: guru_id, nama_guru, nip } = await guruApi.detail('guru-001')
  // This timetable gives the same lesson to another teacher, so that the subject appears under a
  // second name as well.
  const lessons = [{ ...lesson, mapel_id: data.id, Mapel: data, guru_id, Guru: { id: guru_id, nama_guru } }]
  await useAuthStore.getState().loginAction('walikelas@sekolah.test', 'rahasia')
  visit('/attendance/rekap')
  // Placed between the visit and the press, so that the answer is kept for the timetable that the
  // subject tab asks for.
  answerOnce('get', '/kurikulum/jadwal-kbm', { body: { success: true, data: lessons } })
  await press('Rekap Per Mapel')
  const [own] = await screen.findAllByRole('button', { name: /^Bimbingan Karier/ })
  // One chip comes from each source, and the second may arrive later than the first.
  await waitFor(() => expect(screen.getAllByRole('button', { name: /^Bimbingan Karier/ })).toHaveLength(2))
  await user.click(own!)
  await screen.findByText('Total: 35 Data')

  await press('Unduh PDF')
  // The paper carries the number of the teacher in the replaced timetable, not that of the one who
  // is signed in.
  await screen.findByText(`NIP. ${nip}`)
})

test('in January a teacher still finds the sums of the semester that has ended', async () => {
  await signIn()
  const { tahun_pelajaran_id, id: semester_id } = (await semesterApi.getActiveSemester())!
  // A new active semester makes the former one a past period, as it would be in January.
  await semesterApi.create({ nama_semester: 'Genap', tahun_pelajaran_id, is_active: true })
  await useAuthStore.getState().loginAction('guru@sekolah.test', 'rahasia')
  visit('/dashboard?tab=rekap_mapel')
  await choose('Periode akademik', /2026\/2027 • Ganjil/)
  await screen.findAllByText('Lacak')
  // Picks out the subject recaps from among all the requests the dashboard has sent.
  const recaps = requests('get').filter(({ path }) => /rekap.kelas.+mapel/.test(path))
  // `toEqual` allows no further parameter: the whole semester is asked for, without a month.
  expect(recaps.at(-1)!.query).toEqual({ semester_id })
})

test("a subject's recap names who gives it in that month's semester", async () => {
  await signIn()
  const [taught] = await guruMapelApi.getGuruMapelList({ kelas_id: 'xi-pplg-1' })
  const { mapel_id, kelas_id, Mapel, Guru } = taught!
  // The second semester has to be active before the successor is assigned, so that the assignment
  // falls into it and the first semester keeps its teacher.
  await semesterApi.create({ nama_semester: 'Genap', tahun_pelajaran_id: 'tp-2026', is_active: true })
  await guruMapelApi.createGuruMapel({ mapel_id, kelas_id, guru_id: 'guru-001' })
  const successor = await guruApi.detail('guru-001')
  await useAuthStore.getState().loginAction('kesiswaan@sekolah.test', 'rahasia')
  visit('/attendance/rekap?tab=mapel')
  await choose('Pilih Kelas Laporan', /^XI PPLG 1 /)
  await screen.findByText('Mata Pelajaran')
  // Each month is paired with the teacher expected for it: December with the former one, January
  // with the successor.
  for (const [value, { nama_guru }] of [['2026-12', Guru!] as const, ['2027-01', successor] as const]) {
    fireEvent.change(screen.getByLabelText('Pilih Bulan Laporan'), { target: { value } })
    // The chip shows the name only up to the first comma, so the same part is cut out here.
    const chip = await screen.findByText(`(${nama_guru.split(',')[0]})`, {
      selector: '[aria-label="Mata Pelajaran"] span',
    })
    expect(chip.closest('button')!.textContent).toContain(Mapel!.nama_mapel)
    // After the last round January and the successor's chip are chosen, which is what makes the
    // backfill below a real test.
    await user.click(chip)
  }

  // A backfill is of the odd semester, and its lessons were the former teacher's.
  const preview = { dateList: ['2026-11-02'], students: [], mapelId: mapel_id }
  // The preview is answered by hand, so the uploaded file may hold anything.
  answerOnce('post', '/attendance/backfill/preview', { body: { success: true, data: preview } })
  await press('Backfill Ganjil')
  await user.upload(await screen.findByLabelText('Berkas backfill'), new File(['x'], 'a.xlsx'))
  await screen.findByText('Berkas Excel berhasil divalidasi!')
  await press('Eksekusi Backfill')
  // Although January is on screen, the request must carry the former teacher's id.
  await waitFor(() => expect(requests('post').at(-1)!.body).toMatchObject({ mapelId: mapel_id, guruId: Guru!.id }))
})

test("a student's recap moves to the chosen school year, and shows that of the chosen month", async () => {
  await openApp('/attendance/rekap/siswa-bulanan', 'siswa@sekolah.test')
  await choose('Tahun Pelajaran', /^2025/)
  const month = screen.getByLabelText('Bulan')
  // As on the class recap, the year pulls the month along.
  await waitFor(() => expect(month).toHaveProperty('value', '2025-12'))
  fireEvent.change(month, { target: { value: '2026-11' } })
  // The other way round, a month of 2026/2027 brings that year back.
  expect(screen.getByLabelText('Tahun Pelajaran')).toHaveProperty('value', expect.stringContaining('2026/2027'))

  visit('/attendance/rekap/siswa-harian')
  await choose('Tahun Pelajaran', /^2025/)
  // The daily page holds a full date, of which only the year and the month are checked.
  await waitFor(() =>
    expect(screen.getByLabelText('Tanggal')).toHaveProperty('value', expect.stringMatching('^2025-12')),
  )
})

test('a semester ledger with a month missing is not printed', async () => {
  withoutPictures()
  await openApp('/attendance/cetak-berkas', 'kesiswaan@sekolah.test')
  await choose('Jenis Dokumen', /LEGER ABSENSI/)
  // Refuses one of the several months that a semester is summed from, and is set before the class
  // is chosen, since that starts the reading.
  answerOnce('get', recap, { status: 403 })
  await choose('Kelas', /^XI PPLG 1/)
  // The message names the class, so the user knows which reading ended the document.
  expect(await screen.findByText(/Rekap semester kelas XI PPLG 1 gagal dimuat/)).toBeTruthy()
})

test('a class that has been closed since has recaps of its earlier months', async () => {
  withoutPictures()
  await openApp('/attendance/cetak-berkas', 'kesiswaan@sekolah.test')
  // In May the class was still open, so it has to be offered for that month.
  await choose('Bulan', 'Mei 2026')
  // The list of classes depends on the month and is read again; typing before it is there would
  // search the old one.
  await waitFor(() => expect(screen.queryByText('Memuat kelas...')).toBeNull())
  await pressLabel('Kelas')
  await user.keyboard('XII MPLB')
  await press(/^XII MPLB 2/)
  await choose('Bulan', 'Desember 2026')
  // By December the class is closed, and the choice made for May no longer holds.
  expect(await screen.findByText('Pilih kelas untuk melihat pratinjau.')).toBeTruthy()
  await choose('Jenis Dokumen', /LEGER ABSENSI/) // from July on
  // A semester ledger covers earlier months as well, so the class is offered and chosen once more.
  await waitFor(() => expect(screen.getByLabelText('Kelas')).toHaveProperty('value', 'XII MPLB 2 (Tingkat 12)'))
})

test('blank lists are printed before their month begins', async () => {
  withoutPictures()
  await openApp('/attendance/cetak-berkas', 'kesiswaan@sekolah.test')
  const month = screen.getByLabelText<HTMLSelectElement>('Bulan')
  // The first month on offer before the type of document changes.
  const before = month.options[0]!.value
  await choose('Jenis Dokumen', /BLANKO/)
  // Blank forms put one later month in front, which moves the former first to the second place.
  expect([...screen.getByLabelText<HTMLSelectElement>('Bulan').options].map(({ value }) => value)[1]).toBe(before)
})

test('a warning letter counts the days of a month in which the student sat in another class', async () => {
  await signIn('kesiswaan@sekolah.test')
  const [student] = await siswaApi.getAll({ kelas_id: 'xi-pplg-1' })
  // Holds only the fields that a warning letter reads, hence the cast.
  const request = {
    selectedPrintType: 'attendance_warning',
    selectedClassId: 'xi-pplg-1',
    selectedStudentId: student!.id,
    eventDetails: { bulanRekap: '2026-05' },
    classes: [{ id: 'xi-pplg-1', nama_kelas: 'XI PPLG 1' }],
    students: [student],
  } as GenerationRequest
  const print = async () => (await readPdf(await generateAttendanceDocument(request, {} as GenerationOptions))).all
  // `[^]*` also runs over line breaks, so the month and the count may stand lines apart in the
  // PDF's text.
  expect(await print()).toMatch(/Mei 2026[^]*Sakit\n:\n\d+ Hari/)

  // Now the student's own recap is missing, and the letter has to turn to the recap of the class.
  answerOnce('get', `/attendance/rekap/siswa/${student!.id}/bulanan`, { status: 404, body: { success: false } })
  // The row uses the other field names, `id`, `nama` and lower case `sakit`, so this also covers
  // their cleaning: 31 must reach the paper.
  const students = [{ id: student!.id, nama: student!.nama_siswa, sakit: 31 }]
  answerOnce('get', recap, { body: { success: true, data: { students } } })
  expect(await print()).toMatch(/Sakit\n:\n31 Hari/)
})

test('who has left stands on no attendance form, though his record still names the class', async () => {
  await signIn('kesiswaan@sekolah.test')
  // Both students share the class and differ in status, so only the status can decide who is
  // listed.
  const student = { kelas_id: 'xi-pplg-1', status: 'AKTIF' }
  const data = [
    { ...student, id: 'a', nama_siswa: 'Ayu Lestari' },
    { ...student, id: 'b', nama_siswa: 'Bayu Pratama', status: 'LULUS' },
  ]
  answerOnce('get', '/academic/siswa', { body: { success: true, data } })
  const request = {
    selectedPrintType: 'blank_attendance',
    selectedClassId: 'xi-pplg-1',
    eventDetails: {},
    classes: [{ id: 'xi-pplg-1', nama_kelas: 'XI PPLG 1' }],
    students: [],
  } as unknown as GenerationRequest
  const { all } = await readPdf(await generateAttendanceDocument(request, {} as GenerationOptions))
  // The form prints names in capitals, so both checks use them; a name in its usual spelling would
  // be missed even if it were there.
  expect(all).toContain('AYU LESTARI')
  expect(all).not.toContain('BAYU PRATAMA')
})

test("last year's semester recap is signed by the principal of that year", async () => {
  await signIn('admin@sekolah.test')
  const [post] = (await strukturApi.getStrukturOrganisasiTree()).KEPALA_SEKOLAH!
  // The start date lies in the school year 2025/2026, so the principal is put in for that year.
  const year = { start_date: '2025-07-14', tahun_pelajaran_id: 'tp-2025' }
  await strukturApi.assignGuruToUnit(post!.id, { ...year, guru_id: 'guru-001' })
  const { nama_guru } = await guruApi.detail('guru-001')
  const print = async (bulanRekap: string) => {
    const request = {
      selectedPrintType: 'semester_recap',
      selectedClassId: 'xi-pplg-1',
      eventDetails: { bulanRekap },
      classes: [{ id: 'xi-pplg-1', nama_kelas: 'XI PPLG 1' }],
      students: [],
    } as unknown as GenerationRequest
    // A real signal is needed here, because a semester recap calls `throwIfAborted` on it before
    // each class.
    const options = { signal: new AbortController().signal } as GenerationOptions
    return (await readPdf(await generateAttendanceDocument(request, options))).all
  }
  const past = await print('2026-05')
  expect(past).toContain(nama_guru)
  // A recap of May is dated to the end of its semester.
  expect(past).toContain('30 Juni 2026')
  // The half year that holds May runs on to June, so June is the last month asked for, under the
  // id of the past year.
  expect(requests('get', recap).at(-1)?.query).toEqual({ bulan: '2026-06', tahun_pelajaran_id: 'tp-2025' })
  // The counterpart: a recap of the current semester must not name the principal of the year
  // before.
  expect(await print(getCurrentMonth())).not.toContain(nama_guru)
})
