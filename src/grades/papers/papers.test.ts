/*
 * Builds the papers against the test server and reads the finished PDFs back, so that requests,
 * rules and drawing are tested together. Before each test the setup signs in, fixes the date,
 * takes three students from a class's ledger and catches the blob that a builder turns into an
 * address. A test then usually replaces the next answer of a path, runs a builder and looks at the
 * words, pages and positions in `file`. That variable holds only the latest document, so it has to
 * be read before another is built.
 */
import type { RequestListener } from 'node:http'

import { answerOnce, requests, signIn } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'

import { raporApi } from '@/grades/api'
import { text } from '@/print/pdf/writer'

import { buildBiodataCoverClassPdf, buildBiodataSiswaPdf } from './biodata'
import { printClass } from './classRun'
import { buildLegerPdf } from './ledger'
import { buildRaporP5Pdf } from './p5Report'
import type { ListedStudent } from './rules'
import { periodIds } from './school'
import { buildRaporBundleClassPdf, buildRaporSemesterClassPdf, buildRaporSemesterPdf } from './semesterPdf'
import { buildRaporSumatifClassPdf, buildRaporSumatifPdf } from './sumatifReport'
import { buildTranskripPdf } from './transcript'

const period = { tahunPelajaranId: 'tp-2025', semesterId: 'tp-2025-genap' }
const kelas_id = 'xi-akl-1'
let students: ListedStudent[]
let job: typeof period & { siswaId: string }
let file: Blob

/**
 * Only font requests are answered here. Others are left to the server's other listeners.
 */
const noFonts: RequestListener = ({ url = '' }, response) => {
  if (url.startsWith('/fonts/')) response.writeHead(404).end()
}
// Without this, listeners would pile up from test to test, and a second one would answer a font
// request that has already ended.
afterEach(() => void schoolHttp.off('request', noFonts))

beforeEach(async () => {
  schoolHttp.on('request', noFonts)
  // Only `Date` is replaced, so the timers that requests may wait on keep running. The day differs
  // from the dates expected below, which shows up a paper that falls back to today.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T09:00:00+07:00') })
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  vi.spyOn(console, 'error').mockImplementation(() => {})
  withoutPictures()
  // The comma keeps the blob in `file` and still returns an address, as the real function would.
  URL.createObjectURL = (made) => ((file = made as Blob), 'blob:paper')
  await signIn('kurikulum@sekolah.test')
  // The names come from the 2026 ledger, while `period` asks for reports of the even semester of
  // 2025.
  const leger = await raporApi.getLeger({ kelas_id, tahun_pelajaran_id: 'tp-2026', semester_id: 'tp-2026-ganjil' })
  students = leger.students.slice(0, 3).map(({ siswa_id, nama_siswa }) => ({ id: siswa_id, nama_siswa }))
  job = { ...period, siswaId: students[0]!.id }
})

const answerWith = (path: string, data: object) => answerOnce('get', path, { body: { success: true, data } })
/**
 * The default 403 stands for a refusal. Tests pass other codes where a failure must be told from a
 * refusal.
 */
const refuse = (path: string, status = 403) => answerOnce('get', path, { status, body: { message: 'Tidak boleh.' } })
/**
 * The sentence has 34 characters, so thirty of them reach 1020. A longer length would silently
 * come out shorter.
 */
const words = (length: number) => 'Ananda tekun dan santun di kelas. '.repeat(30).slice(0, length)

// The refusal meets the first student, so two reports of two pages remain and the third student
// stands on pages 3 and 4. The two spaces in the class name become one underscore, and the missing
// semester name becomes `Semester`.
test('a class run reads the school once, and leaves out a student whose report is refused', async () => {
  refuse('/rapor/detail')
  const { skipped, filename } = await buildRaporSemesterClassPdf({ ...period, students, kelasNama: 'XI  AKL 1' })
  const { pages, texts } = await readPdf(file)
  expect([pages, skipped, filename]).toEqual([4, [students[0]!.nama_siswa], 'Rapor_Sekelas_XI_AKL_1_Semester.pdf'])
  expect(texts.filter((one) => one.text === students[2]!.nama_siswa).map(({ page }) => page)).toEqual([3, 4])
  for (const path of ['/sekolah/me', '/rapor/pengaturan']) expect(requests('get', path)).toHaveLength(1)
})

test("a busy server does not put today's date on a class's reports", async () => {
  const dates = async () => {
    await buildRaporSumatifClassPdf({ ...period, students: students.slice(0, 1) })
    return (await readPdf(file)).all.match(/Bandung, .*/g)
  }
  // One failure must not cost the settings' date: today would have printed 5 Oktober 2026.
  refuse('/rapor/pengaturan', 502)
  expect(await dates()).toEqual(['Bandung, 20 Juni 2026'])
  // Two failures in a row are queued for the second run. The report card brings settings of its
  // own, which can still date the paper.
  for (const status of [502, 502]) refuse('/rapor/pengaturan', status)
  expect(await dates()).toEqual(['Bandung, 20 Juni 2026'])
})

test("report cards of a year whose settings name nobody are signed by its chart's principal", async () => {
  // These settings give a place but no head, so the place is theirs while the name and NIP fall to
  // the school's principal. In the pattern below `[^]*` also crosses line breaks, which a dot
  // would not.
  answerWith('/rapor/pengaturan', { tempat_terbit: 'Garut' })
  const members = [{ name: 'Drs. Asep', details: 'NIP. 1960' }]
  answerWith('/academic/struktur-organisasi/tree', { KEPALA_SEKOLAH: [{ members }] })
  await buildRaporSemesterPdf(job)
  expect((await readPdf(file)).all).toMatch(/Garut, [^]*Drs\. Asep\s+NIP\. 1960/)
})

test('a student who fails half-way leaves no page behind', async () => {
  await printClass(
    { students },
    {
      filename: 'Kelas.pdf',
      complaint: '',
      failed: '',
      // The second student writes on one page, opens another and then fails. Both must go, and the
      // third must start on a clean page: two pages remain, each with one id.
      prepare: async (doc) => async (student) => {
        text(doc, student.id, 20, 20)
        if (student !== students[1]) return
        doc.addPage()
        throw new Error('Rusak')
      },
    },
  )
  expect(await readPdf(file)).toMatchObject({ pages: 2, all: `${students[0]!.id}\n${students[2]!.id}` })
})

// An error status and an empty answer both mean that there is no report yet. Three students with
// cover and biodata make 6 pages, and two reports of two pages make 4 more, hence 10. The second
// student's unreadable record costs no page.
test.each([{ status: 400 }, { body: { success: true, data: null } }])(
  'in the bundle a student without a report keeps cover and biodata: %j',
  async (answer) => {
    answerOnce('get', '/rapor/detail', answer)
    refuse(`/academic/siswa/${students[1]!.id}`) // not everybody may read the records
    await buildRaporBundleClassPdf({ ...period, students })
    expect((await readPdf(file)).pages).toBe(10)
  },
)

// The status decides: a 500 on the record leaves the student out and names them, whereas the 400
// and 422 further down leave nobody out.
test('a student whose record could not be read is named, and gets no empty biodata', async () => {
  refuse(`/academic/siswa/${students[0]!.id}`, 500)
  const { skipped } = await buildBiodataCoverClassPdf({ ...period, students })
  expect(skipped).toEqual([students[0]!.nama_siswa])
  // Who is new has no report card, and needs none. Nor need everybody read the record.
  refuse('/rapor/detail', 400)
  refuse(`/academic/siswa/${students[1]!.id}`, 422)
  expect(await buildBiodataCoverClassPdf({ ...period, students })).toMatchObject({ skipped: [] })
})

// A single report has no list of skipped students, so the server's own message must reach the
// caller. The P5 report is tried with each of its two student requests failing.
test.each([
  [buildRaporSemesterPdf, '/rapor/detail'],
  [buildRaporP5Pdf, '/rapor/detail'],
  [buildRaporP5Pdf, '/rapor/p5/nilai'],
])('%o fails when %s does', async (build, path) => {
  refuse(path)
  await expect(build(job)).rejects.toThrow('Tidak boleh.')
})

// The record gives no religion or sex, so neither may be filled in with a likely value.
test('three long addresses end above the signature, and nothing unknown is guessed', async () => {
  const place = { alamat: words(110), kecamatan: 'Cileunyi', kabupaten: 'Bandung' }
  answerWith(`/academic/siswa/${job.siswaId}`, {
    id: job.siswaId,
    nama_wali: 'Hasan',
    kecamatan_wali: 'Cibiru',
    ...place,
  })
  await buildBiodataSiswaPdf(job)
  const { pages, texts, all } = await readPdf(file)
  const yOf = (wanted: string) => texts.find((one) => one.text === wanted)!.y
  expect(pages).toBe(2)
  // Positions grow downwards: the last guardian line must stand more than 12 above the signature's
  // heading.
  expect(yOf('Pekerjaan Wali Peserta Didik')).toBeLessThan(yOf('Kepala Sekolah') - 12)
  expect(all).toContain('Bandung, 19 Desember 2025')
  expect(all).not.toMatch(/Islam|Laki-laki/)
})

// Nearly every field has a value of its own, so two facts that were swapped would show.
test('each fact of the identity page stands beside its own label', async () => {
  // The student's own fields bear no suffix, so their values get `_siswa` to tell them from the
  // parents' and the guardian's.
  const address = (of: string) =>
    Object.fromEntries(['alamat', 'kelurahan', 'kecamatan'].map((part) => [part + of, `${part}${of || '_siswa'}`]))
  answerWith(`/academic/siswa/${job.siswaId}`, {
    id: job.siswaId,
    nama_siswa: 'Eka',
    nis: '11',
    nisn: '22',
    anak_ke: 3,
    sekolah_asal: 'SMP Asal',
    status_dalam_keluarga: 'Anak Angkat',
    no_telepon: '0811',
    no_telepon_ortu: '0822',
    no_telepon_wali: '0833',
    nama_ayah: 'Ayah Eka',
    nama_ibu: 'Ibu Eka',
    nama_wali: 'Wali Eka',
    pekerjaan_ayah: 'Petani',
    pekerjaan_ibu: 'Bidan',
    pekerjaan_wali: 'Sopir',
    ...address(''),
    ...address('_ortu'),
    ...address('_wali'),
  })
  answerWith('/rapor/detail', { siswa: { kelas_awal: 'X AKL 2', kelas: 'XI AKL 1' } })
  await buildBiodataSiswaPdf(job)
  const { texts } = await readPdf(file)
  // Finds the nth label on page 2, then the first text within 1 of its height and right of 95,
  // which passes over the label itself. Labels that occur more than once are told apart by `nth`:
  // for the telephone 0 is the student, 1 the parents and 2 the guardian.
  const value = (label: string, nth = 0) => {
    const found = texts.filter(({ page, text: one }) => page === 2 && one === label)[nth]!
    return texts.find(({ page, x, y }) => page === 2 && Math.abs(y - found.y) < 1 && x > 95)!.text
  }
  // The class is the one the student entered, `X AKL 2`, though the report also names the present
  // one.
  expect(
    [
      'Nama Peserta Didik Lengkap',
      'Nomor Induk Siswa / NISN',
      'Status dalam Keluarga',
      'Anak ke',
      'Sekolah Asal',
      'Di kelas',
    ].map((label) => value(label)),
  ).toEqual(['EKA', '11 / 22', 'Anak Angkat', '3 (Tiga)', 'SMP Asal', 'X AKL 2'])
  expect([0, 1, 2].map((nth) => value('Nomor Telepon Rumah', nth))).toEqual(['0811', '0822', '0833'])
  // The same two labels occur first for the parents' names and then for their occupations.
  expect([0, 1].flatMap((nth) => [value('a. Ayah', nth), value('b. Ibu', nth)])).toEqual([
    'Ayah Eka',
    'Ibu Eka',
    'Petani',
    'Bidan',
  ])
  expect(['Nama Wali Peserta Didik', 'Pekerjaan Wali Peserta Didik'].map((label) => value(label))).toEqual([
    'Wali Eka',
    'Sopir',
  ])
  expect(
    ['Alamat Peserta Didik', 'Alamat Orang Tua', 'Alamat Wali Peserta Didik'].map((label) => value(label)),
  ).toEqual([
    expect.stringContaining('alamat_siswa'),
    expect.stringContaining('alamat_ortu'),
    expect.stringContaining('alamat_wali'),
  ])
})

// The parents' address borrows the student's district only where the street is the same, apart
// from capitals and outer spaces. `jl. kenanga 3 ` therefore prints Cibiru twice, the address in
// Pangandaran only once.
test('parents who live elsewhere are not moved to the village where the student lodges', async () => {
  const lodging = { alamat: 'Jl. Kenanga 3', kelurahan: 'Sukasari', kecamatan: 'Cibiru' }
  const printed = async (alamat_ortu: string) => {
    answerWith(`/academic/siswa/${job.siswaId}`, { id: job.siswaId, nama_siswa: 'Eka', ...lodging, alamat_ortu })
    await buildBiodataSiswaPdf(job)
    return (await readPdf(file)).all
  }
  expect((await printed('Jl. Pantai 9, Pangandaran')).match(/Cibiru|Pangandaran/g)).toEqual(['Cibiru', 'Pangandaran'])
  expect((await printed('jl. kenanga 3 ')).match(/Cibiru/g)).toHaveLength(2)
})

test('both pages of a report card name the student, also where its table reaches into the second', async () => {
  const detail = await raporApi.getRaporDetail({ siswa_id: job.siswaId, ...periodIds(period) })
  // 600 characters in each row force the table on to the second page, where its column heading
  // must be repeated without a third page being opened.
  const nilai_akademik = detail.nilai_akademik.map((row) => ({ ...row, capaian_kompetensi: words(600) }))
  answerWith('/rapor/detail', { ...detail, nilai_akademik })
  await buildRaporSemesterPdf(job)
  const { pages, texts } = await readPdf(file)
  const pagesWith = (wanted: string) => texts.filter((one) => one.text === wanted).map(({ page }) => page)
  expect([pages, pagesWith('Capaian Kompetensi'), pagesWith(detail.siswa.nama_siswa)]).toEqual([2, [1, 2], [1, 2]])
})

test('the longest notes stay on the paper', async () => {
  const notes = { catatan_wali: words(500), catatan_kokurikuler: words(1000), keputusan_transisi: 'NAIK' }
  await raporApi.upsertRaporSummary({
    ...periodIds(period),
    kelas_id,
    siswa_id: job.siswaId,
    sakit: 0,
    izin: 1,
    alpa: 2,
    ...notes,
  })
  const detail = await raporApi.getRaporDetail({ siswa_id: job.siswaId, ...periodIds(period) })
  // Undefined fields do not survive JSON, so the report arrives without its decision. What is
  // printed must come from the summary saved above.
  answerWith('/rapor/detail', { ...detail, catatan_kokurikuler: undefined, keputusan_transisi: undefined })
  expect((await buildRaporSemesterPdf(job)).filename).toMatch(/_Genap\.pdf$/)
  expect(await readPdf(file)).toMatchObject({ pages: 2, all: expect.stringContaining('Naik ke kelas berikutnya') })
  await buildRaporSumatifPdf(job)
  const { texts, all } = await readPdf(file)
  // More than three lines with the word show that the long note was wrapped and printed, not
  // dropped. The next check keeps the lowest line above 290.
  expect(texts.filter((one) => one.text.includes('Ananda')).length).toBeGreaterThan(3)
  expect(Math.max(...texts.map(({ y }) => y))).toBeLessThan(290)
  // A recorded 0 is printed as a number, not as the dash of an unknown count.
  expect(all).toContain('0 hari')
})

test("the P5 report holds only its semester's ratings, and its signatures move to a page with room", async () => {
  const rating = (id: string, dimensi: string, sub_elemen: string) => ({
    Projek: { id },
    dimensi,
    sub_elemen,
    kualifikasi: 'SB',
  })
  // Five dimensions of three elements fill the first page far enough to push the signatures to the
  // second.
  const five = [1, 2, 3, 4, 5].flatMap((n) => [1, 2, 3].map((m) => rating('kini', `Dimensi ${n}`, `Unsur ${m}`)))
  answerWith('/rapor/p5/projek', [{ id: 'kini', judul: 'Bank Sampah', deskripsi: '[Tema: Kearifan Lokal]\nMemilah' }])
  // This rating has no project id and belongs to the semester by its project's title alone. The
  // one marked `lama` matches no project and must be left out.
  const byTitle = { ...rating('', 'Dimensi 6', 'Unsur'), Projek: undefined, projek_judul: 'Bank Sampah' }
  answerWith('/rapor/p5/nilai', [rating('lama', 'Dimensi Lama', 'Unsur'), ...five, byTitle])
  await buildRaporP5Pdf(job)
  const { all, texts } = await readPdf(file)
  for (const fact of ['Kearifan Lokal', 'Bank Sampah', 'Genap', 'c.   Unsur 3', 'Dimensi 6'])
    expect(all).toContain(fact)
  expect(all).not.toMatch(/Dimensi Lama|Ganjil|\[Tema/)
  // The principal's NIP is drawn last, so its page is where the signature block ended up.
  expect(texts.at(-1)).toMatchObject({ page: 2, text: expect.stringContaining('NIP.') })

  // Without projects a page is still printed, with dashes for theme and title.
  answerWith('/rapor/p5/projek', [])
  await buildRaporP5Pdf(job)
  expect((await readPdf(file)).all).toContain('Tema Projek\n:\n-\nJudul Projek\n:\n-')
})

test('the transcript prints what the screen shows, and no result that nobody has given', async () => {
  // An empty exam result must not be printed as a verdict.
  answerWith('/rapor/transkrip', {
    transkrip: [{ nama_mapel: 'Fisika', scores: [null, { nilai: 87 }] }],
    ringkasan: { nilai_ukk: {} },
  })
  // The dash is the mark for a missing number, so the file name says `NIS` instead. This builder
  // returns its blob directly, which is why `file` is not read.
  const { blob, fileName } = await buildTranskripPdf(
    { id: '1', nama_siswa: 'Eka Y', nis: '—' },
    await raporApi.getTranskrip('1'),
  )
  const { all } = await readPdf(blob)
  expect(fileName).toBe('TRANSKRIP_NILAI_Eka_Y_NIS.pdf')
  expect(all).toContain('Fisika\n87\n-')
  expect(all).not.toMatch(/BAIK|TUNTAS|MEMENUHI/)
})

test('the ledger tells subjects apart that are cut to the same words, and is signed also where it names nobody', async () => {
  // Both names shorten to `ILMU PENGETA`, and only the number after it keeps the columns apart.
  const mapel = ['Alam', 'Sosial'].map((of) => ({ mapel_id: of, mapel_name: `Ilmu Pengetahuan ${of}` }))
  answerWith('/rapor/leger', {
    mapel,
    students: [{ siswa_id: '1', nama_siswa: 'Eka', nilai: { Alam: 80, Sosial: 90 } }],
  })
  await buildLegerPdf({ ...period, kelasId: kelas_id, waliKelas: { nama: 'Wulan Sari', nip: '' } })
  const { all } = await readPdf(file)
  expect(all).toContain('ILMU PENGETA 1\nILMU PENGETA 2')
  expect(all).toContain('Wulan Sari')
})
