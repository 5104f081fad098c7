/*
 * Tests the internship's printed papers through the screen: examination minutes, covering letters,
 * certificates and report cards. A test signs in, prepares placements through the API or with
 * prepared answers, opens a page or dialog, and makes its choices as a user would. What comes out
 * is checked in the rendered sheet, in the requests sent, or in the text read back from the
 * downloaded PDF. Where a file is downloaded, the test first waits for the button to be enabled,
 * because the data are loaded after a class is chosen.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, requests, signIn, visit } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { catchDownloads, withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { choose, press, pressLabel, user } from '@tests/screen'
import { beforeEach, expect, test } from 'vitest'

import { tahunPelajaranApi } from '@/academic/periods/api'
import { addDays } from '@/core/days'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'
import { printRegisteredLetter } from '@/documents/embeds'
import { hubinApi } from '@/internship/api'
import { toGradeRow } from '@/internship/grading/rules'
import { hubinQueries } from '@/internship/queries'
import { correspondenceApi } from '@/office/api'
import { siswaApi } from '@/students/api'

import CetakBerkasHubinPage from './CetakBerkasHubinPage'
import PklSidangCetakModal from './PklSidangCetakModal'

// `void` drops the return value, since Vitest would take a returned function for a cleanup to run
// after the test.
beforeEach(() => void withoutPictures())

// Three signatures are stored, and each of the two that must stay away has a different reason for
// it.
test("half an examination has no result, and another user's, signer's or paper's signature stays away", async () => {
  await signIn('kaprog@sekolah.test')
  // Role and the user who drew it. The principal's was drawn by `hubin`, not by `kaprog`, who is
  // signed in here.
  const drawn = { penguji: 'kaprog', kaprog: 'kaprog', kepsek: 'hubin' }
  for (const [role, user] of Object.entries(drawn)) {
    localStorage.setItem(`kelvora_sig_sidang_${role}`, 'data:image/png;base64,AA')
    localStorage.setItem(`kelvora_sig_sidang_${role}_user`, user)
  }
  // Drawn by the right user, but for a head of programme with another name.
  localStorage.setItem('kelvora_sig_sidang_kaprog_nama', 'Ketua Jurusan Lain')
  // Nobody is named as examiner: it was drawn for these minutes.
  localStorage.setItem('kelvora_sig_sidang_penguji_nama', '2026/2027 | PPLG | 2026-07-13')
  const ofMajor = (Jurusan: { id: string; nama: string }) => ({ tanggal_mulai: '2026-07-13', Siswa: { Jurusan } })
  const pplg = ofMajor({ id: 'PPLG', nama: 'Gim' })
  const siswa = (nama_siswa: string, status = 'AKTIF') => ({ ...pplg, Siswa: { ...pplg.Siswa, nama_siswa, status } })
  // One aspect of four is scored. The row must read `Belum` in spite of the stored `nilai_sidang`
  // of 90.
  const row = toGradeRow({ ...siswa('Eka'), nilai_json: { sidang_materi: 90, nilai_sidang: 90 } })
  // All four aspects are there and no `nilai_sidang`, so the `LULUS` expected below has to come
  // from the aspects.
  const nilai_json = { sidang_materi: 80, sidang_komunikasi: 80, sidang_portofolio: 80, sidang_sikap: 80 }
  // `LULUS` is here the status of a student who has left school, and he must still be listed.
  const graduate = toGradeRow({ id: 'b', ...siswa('Adi', 'LULUS'), nilai_json })
  // Gives the dialog a second programme to switch to.
  const other = toGradeRow({ id: 'c', ...ofMajor({ id: 'TKJ', nama: 'Jaringan' }) })
  showDialog(
    <PklSidangCetakModal
      rows={[row, graduate, other]}
      grades={hubinQueries.rekap({})}
      tahunPelajaran="2026/2027"
      onClose={() => {}}
    />,
  )
  within((await screen.findByText('Eka')).closest('tr')!).getByText('Belum')
  within(screen.getByText('Adi').closest('tr')!).getByText('LULUS')
  // The alternative texts tell whose picture is shown: of the three stored, just the examiner's is
  // left.
  expect(screen.getAllByAltText(/^TTD/).map((picture) => picture.getAttribute('alt'))).toEqual(['TTD Penguji'])
  // The examiner's signature was kept under year, programme and date. Another programme makes
  // another paper, so this picture has to go too.
  await choose('Jurusan', 'Jaringan')
  await waitFor(() => expect(screen.queryAllByAltText(/^TTD/)).toEqual([]))
})

// Interns are told apart by the period of their internship, within one school year.
test("the second batch's minutes leave out those who were examined with the first", async () => {
  await signIn('kaprog@sekolah.test')
  const intern = (nama_siswa: string, tanggal_mulai: string, tanggal_selesai: string) =>
    toGradeRow({ id: nama_siswa, Siswa: { nama_siswa }, tanggal_mulai, tanggal_selesai })
  // Rani begins with the first batch but ends in January, after the second has begun on the 4th,
  // so the periods overlap.
  const rows = [
    intern('Eka', '2026-07-13', '2026-12-18'),
    intern('Dewi', '2026-07-13', '2026-12-18'),
    intern('Rani', '2026-07-13', '2027-01-15'), // makes up for days of absence
    intern('Adi', '2027-01-04', '2027-05-28'),
  ]
  const grades = hubinQueries.rekap({})
  showDialog(<PklSidangCetakModal {...{ rows, grades }} tahunPelajaran="2026/2027" onClose={() => {}} />)
  await screen.findByText('Eka')
  // The option's text is made of the batch's first and last day, here those of Adi.
  await choose('Gelombang', '04 Jan 2027 s.d. 28 Mei 2027')
  await waitFor(() => expect(screen.queryByText('Eka')).toBeNull())
  // `getByText` throws if nothing is found, so the call is itself the check.
  screen.getByText('Adi')
})

// The page loads its list first, and the scores are saved after that.
test('examination minutes of a page that was open all day have the grades given since', async () => {
  await openApp('/hubin/nilai-pkl?tab=sidang', 'kaprog@sekolah.test')
  await screen.findByText('Daftar Sidang')
  const rows = (await hubinApi.getRekapPklSiswa({ status: 'ELIGIBLE' })).map((one) => toGradeRow(one))
  // Somebody of PPLG without a first score, so that a `LULUS` later on can come from nothing but
  // the scores saved here.
  const { siswa_pkl_id, nama_siswa } = rows.find((row) => row.jurusan_id === 'PPLG' && !row.sidang_materi)!
  const scores = { sidang_materi: 81, sidang_komunikasi: 81, sidang_portofolio: 81, sidang_sikap: 81 }
  // Saved straight through the API, so the open page is not involved in the change.
  await hubinApi.upsertNilaiPklBatch([{ siswa_pkl_id, ...scores }])
  await press('Berita Acara')
  // The name can also stand in the page's own list, so the search is limited to cells of the
  // printed sheet.
  const inMinutes = { selector: '.print-sheet td' }
  const row = (await screen.findByText(nama_siswa, inMinutes)).closest('tr')!
  // `findByText` waits, which allows for a sheet that first shows the older list and then the
  // fresh one.
  expect(await within(row).findByText('LULUS')).toBeDefined()
})

// Registering a letter sends a post request, so an empty list of them shows that no number was
// used up.
test('without the placements no letter is made or registered', async () => {
  await openApp('/hubin/cetak-berkas', 'hubin@sekolah.test')
  // Prepared before the class is chosen, so that the failure is in place when the placements are
  // asked for.
  answerOnce('get', '/hubin/penempatan', { body: { message: 'Basis data sibuk.' } })
  await choose(/Kelas/, /SELURUH SEKOLAH/)
  await screen.findByText(/Basis data sibuk/)
  expect(requests('post')).toEqual([])
})

// Follows the letters from the download to the register and back to a reprint.
test('each company is written to about its own interns and their months, under a number of its own', async () => {
  const downloads = catchDownloads()
  await openApp('/hubin/cetak-berkas', 'hubin@sekolah.test')
  await choose(/Kelas/, /TINGKAT 12/)
  const save = (await screen.findByText('Unduh PDF')).closest('button')!
  await waitFor(() => expect(save.disabled).toBe(false))
  await user.click(save)
  await screen.findByText(/^Tercatat di agenda/)
  // Works out independently whom the letters concern: grade 12, not cancelled and not yet over.
  // ISO dates compare correctly as text, and a missing end becomes `9`, which sorts after dates
  // beginning with 2.
  const placements = (await hubinApi.getPenempatan({ limit: 500 })).filter(
    ({ Siswa, status, tanggal_selesai }) =>
      Siswa?.Kelas?.tingkat === 12 && status !== 'BATAL' && (tanggal_selesai ?? '9') >= getTenantToday(),
  )
  const companies = new Set(placements.map(({ Mitra }) => Mitra!.nama!))
  const { all } = await readPdf(downloads[0]!.file)
  const numbers = all.match(/800 \/ \d+ \/ HUBIN \/ \d+/g)!
  // The first count says that there is one number per company, the second that no number occurs
  // twice.
  expect([numbers.length, new Set(numbers).size]).toEqual([companies.size, companies.size])
  expect(requests('post', '/correspondence/surat-keluar')).toHaveLength(companies.size)
  // The year after the first month is optional in the pattern, so a period within one year may
  // name it once, at the end.
  expect(all.match(/mulai bulan [A-Z][a-z]+ (\d+ )?s\.d [A-Z][a-z]+ \d+/g)).toHaveLength(companies.size)

  // The register opens each as it was printed.
  const { rows } = await correspondenceApi.getSuratKeluar({ search: 'Surat Pengantar' })
  // Printed again from the register's entry, not taken from the download above.
  const opened = (await readPdf(await printRegisteredLetter(rows[0]!))).all
  // The entry's title ends with the company's name, which tells whose letter was opened.
  const company = [...companies].find((name) => rows[0]!.judul.endsWith(name))!
  const own = placements.filter(({ Mitra }) => Mitra?.nama === company).map(({ Siswa }) => Siswa!.nis!)
  expect(opened).toContain(`Pimpinan / HRD ${company}`)
  // Runs of nine digits are read as the students' NIS.
  const named = opened.match(/\b\d{9}\b/g)!
  expect(named.filter((nis) => !own.includes(nis))).toEqual([])
  // Keeps the check before it from passing on a letter that names hardly anybody.
  expect(named.length).toBeGreaterThan(1)
})

// The placement belongs to a school year that was created ahead of its start.
test('companies are written to before the year of the internship begins', async () => {
  openNewSchool()
  const { loginAction } = useAuthStore.getState()
  // The year is created as `admin`, the placement as `hubin`, hence the two logins.
  await loginAction('admin@sekolah.test', 'rahasia')
  const year = await tahunPelajaranApi.create({ tahun: '2027/2028' })
  await loginAction('hubin@sekolah.test', 'rahasia')
  await hubinApi.createPenempatan({
    siswa_id: (await siswaApi.getAll({ kelas_id: 'xi-akl-1' }))[0]!.id,
    mitra_id: 'mitra-8',
    tanggal_mulai: '2027-07-19',
    tahun_pelajaran_id: year.data!.id,
  })
  visit('/hubin/cetak-berkas')
  await choose(/Kelas/, /^XI AKL 1/)
  // The enabled button is the proof: there is something to print for this class.
  await waitFor(() => expect(screen.getByText('Unduh PDF').closest('button')!.disabled).toBe(false))
})

test('a certificate of an internship that still runs says so', async () => {
  await openApp('/hubin/cetak-berkas', 'hubin@sekolah.test')
  await choose('Jenis Dokumen', /SERTIFIKAT/)
  await choose(/Kelas/, /^XI PPLG 1/)
  // The remark has to name the intern concerned, not just give a general warning.
  const remark = await screen.findByText(/^Sertifikat dibuat sebelum PKL selesai/)
  expect(remark.textContent).toContain('Salsabila Putri Anggraini')
})

// Two things are checked: what the certificate says, and whose are printed at all.
test("a class's certificates bear the year's number, and leave out who has yet to begin", async () => {
  const downloads = catchDownloads()
  await openApp('/hubin/cetak-berkas', 'hubin@sekolah.test')
  const kelas = { id: 'xi-pplg-1', nama_kelas: 'XI PPLG 1' }
  const born = { tempat_lahir: 'Garut', tanggal_lahir: '2009-01-02' }
  const Siswa = { nama_siswa: 'Eka', Kelas: kelas, ...born, Jurusan: { id: 'PPLG', nama_jurusan: 'Gim' } }
  const placement = { id: 'pkl', siswa_id: 'eka', status: 'SELESAI', Siswa }
  // The certificate's answer has no name, birth or programme, so those expected below must come
  // from the placement. Its 640 hours must replace the default of 792.
  const data = { referensi_sertifikat: { durasi_jp: 640 }, Siswa: { id: 'eka' }, Mitra: null }
  // Eka has a second placement that starts in five days. It is listed first, so taking a student's
  // first entry would pick the wrong one.
  const next = { ...placement, id: 'nanti', status: 'AKTIF', tanggal_mulai: addDays(getTenantToday(), 5) }
  // Fajar has nothing but a placement that is yet to begin, so no certificate may be made for him.
  const later = { ...next, siswa_id: 'fajar', Siswa: { ...Siswa, nama_siswa: 'Fajar' } }
  answerOnce('get', '/hubin/penempatan', { body: { success: true, data: [next, placement, later] } })
  answerOnce('get', '/hubin/sertifikat/pkl', { body: { success: true, data } })
  await choose('Jenis Dokumen', /SERTIFIKAT/)
  await choose(/Kelas/, /^XI PPLG 1/)
  const save = screen.getByText('Unduh PDF').closest('button')!
  await waitFor(() => expect(save.disabled).toBe(false))
  await user.click(save)
  await waitFor(() => expect(downloads).toHaveLength(1))
  const { all } = await readPdf(downloads[0]!.file)
  // In capitals, because the certificate prints names that way.
  expect(all).not.toContain('FAJAR')
  // `[^]*` also matches line breaks, so the pattern checks the order of the parts across the whole
  // text.
  expect(all).toMatch(/Nomor : 421\.5\/118\/SMK-CKR\/2026[^]*EKA[^]*Garut, 2 Januari 2009[^]*Gim[^]*640 Jam Pelajaran/)
})

// The year asked for is past, so class, teacher, principal and descriptions must all be those of
// that year.
test("last year's report cards are printed for a class closed since, and signed by the principal of then", async () => {
  const downloads = catchDownloads()
  const then = { id: 'tp-2025', kepsek_nama: 'Drs. Asep', kepsek_nip: '1960' }
  // The principal is stored with the settings of `tp-2025`.
  openNewSchool().store.of('cakrawala').put('rapor/pengaturan', then)
  await useAuthStore.getState().loginAction('hubin@sekolah.test', 'rahasia')
  const placement = {
    id: 'pkl',
    siswa_id: 'eka',
    tahun_pelajaran_id: 'tp-2025',
    status: 'SELESAI',
    tanggal_mulai: '2026-01-05',
    tanggal_selesai: '2026-04-30',
    Siswa: { id: 'eka', nama_siswa: 'Eka', jurusan_id: 'MPLB', Kelas: { id: 'xii-mplb-2', nama_kelas: 'XII MPLB 2' } },
    Mitra: { id: 'mitra', nama: 'PT Sentosa' },
    hard_kompetensi_teknis: 80,
    referensi_sertifikat: { tanggal_terbit: '2026-04-30' },
  }
  answerOnce('get', '/hubin/penempatan', { body: { success: true, data: [placement] } })
  // One entry has the wrong year and one the wrong programme; the third matches on both counts and
  // is the one expected in the paper.
  const written = [
    ['MPLB', 'tp-2026', 'Tahun ini'],
    ['AKL', 'tp-2025', 'Jurusan lain'],
    ['MPLB', 'tp-2025', 'Mengarsipkan surat'],
  ].map(([jurusan_id, tahun_pelajaran_id, deskripsi_tp]) => {
    return { mitra_id: 'mitra', jurusan_id, tahun_pelajaran_id, deskripsi_tp }
  })
  answerOnce('get', '/hubin/deskripsi-tp', { body: { success: true, data: written } })
  // Neither the class of then nor its teacher comes with the placement.
  const history = [{ kelas: { nama_kelas: 'XI MPLB 2' }, tahunPelajaran: { tahun: '2025/2026' } }]
  // The placement says XII MPLB 2, the history says XI MPLB 2 for 2025/2026. The report card must
  // show the latter.
  answerOnce('get', '/academic/siswa/eka/history', { body: { success: true, data: history } })
  const leader = { Kelas: { nama_kelas: 'XI MPLB 2' }, Guru: { nama_guru: 'Bu Lama' } }
  answerOnce('get', '/kurikulum/wali-kelas/struktur', { body: { success: true, data: [leader] } })
  showDialog(<CetakBerkasHubinPage hideLayout defaultPrintType="pkl_rapor" yearId="tp-2025" />)
  // Opens the list of classes; the typed text then narrows it before the class is pressed.
  await pressLabel('Kelas')
  await user.keyboard('XII MPLB')
  await press(/^XII MPLB 2/)
  const save = screen.getByText('Unduh PDF').closest('button')!
  await waitFor(() => expect(save.disabled).toBe(false))
  await user.click(save)
  await waitFor(() => expect(downloads).toHaveLength(1))
  const { all } = await readPdf(downloads[0]!.file)
  expect(all).toMatch(/TAHUN AJARAN 2025\/2026[^]*EKA[^]*XI MPLB 2[^]*Genap[^]*30 April 2026[^]*Drs\. Asep/)
  expect(all).toContain('Bu Lama')
  expect(all).toContain('Mengarsipkan surat')
  // The list must be asked for by that year, not by the current one.
  expect(requests('get', '/hubin/penempatan')[0]?.query.tahun_pelajaran_id).toBe('tp-2025')
})

test.each([
  ['XII', 'nobody stayed longer', /2025\/2026[^]*EKA[^]*FAJAR/],
  ['XI', 'nobody stayed longer', /2025\/2026[^]*EKA[^]*FAJAR/],
  ['XII', 'one stayed over the summer', /2025\/2026[^]*EKA[^]*FAJAR/],
  ['XI', 'all have graduated', /2025\/2026[^]*EKA[^]*FAJAR/],
  ['XI', 'one repeats it', /2025\/2026[^]*EKA[^]*2026\/2027[^]*GITA/],
])('a class that was away the year before gets its papers (%s MPLB 1, %s)', async (grade, stay, papers) => {
  // The rows vary the grade that the placement names and what became of the interns, while the
  // class chosen is XII MPLB 1 throughout.
  const downloads = catchDownloads()
  await signIn('hubin@sekolah.test')
  // Students who are really in the class, so that looking up today's classes finds them.
  const [student, other] = await siswaApi.getAll({ kelas_id: 'xii-mplb-1' })
  if (stay.endsWith('graduated')) {
    // The student is changed as `admin`; the papers are then printed as `hubin` again.
    await useAuthStore.getState().loginAction('admin@sekolah.test', 'rahasia')
    await siswaApi.update(student!.id, { status: 'LULUS', kelas_id: null })
    await useAuthStore.getState().loginAction('hubin@sekolah.test', 'rahasia')
  }
  const Kelas = { id: `${grade.toLowerCase()}-mplb-1`, nama_kelas: `${grade} MPLB 1` }
  const Siswa = { id: student!.id, nama_siswa: 'Eka', Kelas }
  const placement = { id: 'pkl', siswa_id: Siswa.id, tahun_pelajaran_id: 'tp-2025', status: 'SELESAI', Siswa }
  // This class has a name but no id, so Fajar can be placed by the class name alone.
  const leaver = { id: 'fajar', nama_siswa: 'Fajar', Kelas: { nama_kelas: 'XII MPLB 1' } }
  const graduate = { ...placement, id: 'lulus', siswa_id: leaver.id, Siswa: leaver }
  // A placement of the current year for another student, which has to appear beside Eka's older
  // one.
  const again = {
    ...placement,
    id: 'ulang',
    siswa_id: other!.id,
    tahun_pelajaran_id: 'tp-2026',
    Siswa: { id: other!.id, nama_siswa: 'Gita', Kelas: { id: 'xii-mplb-1', nama_kelas: 'XII MPLB 1' } },
  }
  // In the first case this year's list holds Eka's placement, though it still belongs to
  // `tp-2025`. Cases without an entry get an empty list.
  const thisYear = { 'one stayed over the summer': [placement], 'one repeats it': [again] }[stay] ?? []
  // The order matters: `internsByClass` asks for the year's own list first and for that of the
  // year before second.
  for (const data of [thisYear, [placement, graduate]]) {
    answerOnce('get', '/hubin/penempatan', { body: { success: true, data } })
  }
  const yearId = stay.startsWith('one') ? 'tp-2026' : undefined // as the grades' page asks
  showDialog(<CetakBerkasHubinPage hideLayout defaultPrintType="pkl_rapor" yearId={yearId} />)
  await pressLabel('Kelas')
  await user.keyboard('XII MPLB')
  await press(/^XII MPLB 1/)
  const save = screen.getByText('Unduh PDF').closest('button')!
  await waitFor(() => expect(save.disabled).toBe(false))
  await user.click(save)
  await waitFor(() => expect(downloads).toHaveLength(1))
  expect((await readPdf(downloads[0]!.file)).all).toMatch(papers)
})

// The internship was in `tp-2024` and the graduation in `tp-2025`, so the asked year has no
// placement of this student's.
test("last year's graduates who were away in grade XI are found under their last class", async () => {
  const downloads = catchDownloads()
  await signIn('hubin@sekolah.test')
  // Taken from the stored students, so the test depends on there being a graduate of that year
  // with a class.
  const [graduate] = await siswaApi.getAll({ status: 'LULUS', tahun_pelajaran_id: 'tp-2025' })
  const { rows: partners } = await hubinApi.getMitra()
  await hubinApi.createPenempatan({
    siswa_id: graduate!.id,
    mitra_id: partners[0]!.id,
    tanggal_mulai: '2025-01-06',
    tanggal_selesai: '2025-05-30',
    tahun_pelajaran_id: 'tp-2024',
    status: 'SELESAI',
  })
  showDialog(<CetakBerkasHubinPage hideLayout defaultPrintType="pkl_rapor" yearId="tp-2025" />)
  const { nama_kelas } = graduate!.Kelas!
  await pressLabel('Kelas')
  await user.keyboard(nama_kelas!)
  await press(new RegExp(`^${nama_kelas}`))
  const save = screen.getByText('Unduh PDF').closest('button')!
  await waitFor(() => expect(save.disabled).toBe(false))
  await user.click(save)
  await waitFor(() => expect(downloads).toHaveLength(1))
  const { all } = await readPdf(downloads[0]!.file)
  // The flag `i` lets the name match in capitals too. 2024/2025 is the year of the internship, not
  // the one asked for.
  expect(all).toMatch(new RegExp(`2024/2025[^]*${graduate!.nama_siswa}`, 'i'))
})

// The papers can still be made from last year's list, but students may be missing, which the user
// has to be told.
test("where today's classes may not be read, last year's papers say that they are incomplete", async () => {
  await signIn('hubin@sekolah.test')
  const graduate = { id: 'pkl', siswa_id: 'fajar', status: 'SELESAI', Siswa: { Kelas: { nama_kelas: 'XII MPLB 1' } } }
  // This year's list is empty and last year's has one intern, which makes today's classes
  // necessary.
  for (const data of [[], [graduate]]) answerOnce('get', '/hubin/penempatan', { body: { success: true, data } })
  // Refused three times, so that a repeated request does not get through.
  for (let n = 0; n < 3; n++) answerOnce('get', '/academic/siswa', { status: 403 })
  showDialog(<CetakBerkasHubinPage hideLayout defaultPrintType="pkl_rapor" />)
  await pressLabel('Kelas')
  await user.keyboard('XII MPLB')
  await press(/^XII MPLB 1/)
  // The words after the colon are those that `classesNow` hands to `onMissing`.
  expect(await screen.findByText(/Gagal dimuat:.* kelas siswa saat ini/)).toBeTruthy()
})
