import { act, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { answer, choose, fillIn, press, pressLabel, user } from '@tests/screen'
import { beforeEach, expect, test, vi } from 'vitest'

import { semesterApi } from '@/academic/periods/api'
import { cache, dataChanged } from '@/core/cache'
import { useAuthStore } from '@/core/session'
import { readSheet } from '@/core/sheets'
import { assignWaliKelasStruktur, getWaliKelasStrukturList, nonaktifWaliKelasStruktur } from '@/dashboards/homeroom/api'
import { raporApi } from '@/grades/api'

import { decisionOf } from './rules'
import { saveRaporCetakContext, useRenderProgressStore } from './state'

let file: Blob

beforeEach(() => {
  vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-10-05T09:00:00+07:00') })
  vi.spyOn(window, 'open').mockReturnValue(null)
  vi.spyOn(console, 'error').mockImplementation(() => {})
  withoutPictures()
  sessionStorage.removeItem('kelvora_rapor_cetak_context')
  localStorage.removeItem('kelvora_cached_sem') // a semester that an earlier test has begun
  URL.createObjectURL = (made) => ((file = made as Blob), 'blob:paper')
  URL.revokeObjectURL = () => {}
})

const pressFirst = async (title: string | RegExp) => user.click((await screen.findAllByTitle(title))[0]!)

async function signInAs(email: string) {
  act(useAuthStore.getState().logout)
  await act(() => useAuthStore.getState().loginAction(email, 'rahasia'))
}

const entry = (siswa_id: string, more = {}) => ({ siswa_id, nama_siswa: `Siswa ${siswa_id}`, ...more })

async function openWith(students: object[], nama_semester = 'Ganjil', kelas = {}) {
  await signIn('walikelas@sekolah.test')
  answerOnce('get', '/rapor/leger', { body: { success: true, data: { students, semester: { nama_semester }, kelas } } })
  visit('/rapor/cetak')
  await screen.findAllByTitle('Cetak Rapor P5')
}

test.each([{ status: 422 }, { body: { success: true, data: null } }])(
  'a class that has no ledger yet is listed by its register, and keeps the notes that it has: %j',
  async (answer) => {
    await signIn('walikelas@sekolah.test')
    answerOnce('get', '/rapor/leger', answer)
    visit('/rapor/cetak')
    expect((await screen.findAllByTitle('Cetak Cover & Biodata Siswa')).length).toBeGreaterThan(20)
    const data = { catatan_wali: 'Rajin', absensi: { sakit: 2 } }
    answerOnce('get', '/rapor/detail', { body: { success: true, data } })
    await user.click(screen.getAllByText('Catatan', { selector: 'button, button *' })[0]!)
    await screen.findByDisplayValue('Rajin')
    screen.getByDisplayValue('2')
  },
)

test('absences since the homeroom notes are told, and others are not', async () => {
  const referensi_absensi_harian = { sakit: 3, izin: 0, alpa: 0 }
  await openWith([
    entry('1', { sakit: 1, referensi_absensi_harian }),
    entry('2', { sakit: 1, izin: 2, referensi_absensi_harian }),
  ])
  expect(screen.getAllByText(/^Absensi \+/).map(({ textContent }) => textContent)).toEqual(['Absensi +2 hari'])
})

test('a semester with grades is ready to print, however its status is worded', async () => {
  const graded = {
    semesterNama: 'Semester Ganjil',
    hasNilaiRapor: true,
    totalMapelDinilai: 12,
    statusLabel: 'Tersedia',
  }
  await openWith([entry('eka', { riwayat_semester: [graded] })])
  await pressFirst(/^Rapor Semester \(CK1-CK2\) untuk/)
  await screen.findByText('Siap Cetak')
  expect(screen.getByText('✓ 12 Mata Pelajaran Terisi')).toBeTruthy()
})

test('a class run prints the students who are listed, and names the one that it had to leave out', async () => {
  await openApp('/rapor/cetak', 'walikelas@sekolah.test')
  await screen.findAllByTitle('Cetak Rapor P5')
  const all = screen.getAllByRole('row').length - 1
  await fillIn('Cari Siswa:', ' AN ')
  const names = screen
    .getAllByLabelText(/^Pratinjau dokumen/)
    .map((button) => button.title.replace('Pratinjau dokumen ', ''))
  expect(names.length).toBeLessThan(all)
  answerOnce('get', '/rapor/detail', { status: 500 })
  await press('Cetak Sekelas')
  await press('Rapor Semester')
  await screen.findByText('Buka PDF')
  expect(within(screen.getByRole('dialog')).getByText(`1 siswa tidak ikut tercetak: ${names[0]}.`)).toBeTruthy()
  expect((await readPdf(file)).pages).toBe(2 * (names.length - 1))
  expect(window.open).toHaveBeenCalledWith('blob:paper', '_blank')
})

test("the office prints an earlier semester under that semester's names, and saves the ledger", async () => {
  await openApp('/rapor/cetak', 'kurikulum@sekolah.test')
  await screen.findByText('Tidak Ada Data Siswa Ditemukan')
  await choose('Pilih Kelas:', /^XI AKL 1/)
  await pressFirst(/^Rapor Semester \(CK1-CK2\) untuk/)
  await press('Semester Genap')
  await screen.findByText('Buka PDF')
  expect((await readPdf(file)).all).toContain('Genap\nTahun Pelajaran\n:\n2025/2026')
  await press('Tutup')

  const downloads = catchDownloads()
  await press('Leger')
  await press('Leger Excel')
  await screen.findByText('File Excel Leger Kelas berhasil diunduh')
  expect(downloads[0]!.name).toBe('Leger_XI AKL 1_TP_2026-2027_Sem_Ganjil.xlsx')
  expect((await readSheet(downloads[0]!.file)).rows.length).toBeGreaterThan(30)
})

test('a graduate finds the own papers of the last year, and reads why a later one has none', async () => {
  await openApp('/rapor/cetak', 'alumni@sekolah.test')
  expect(await screen.findAllByTitle('Cetak Rapor P5')).toHaveLength(1)
  await choose('Tahun pelajaran', /^2026/)
  await screen.findByText(/^Anda tidak terdaftar di kelas mana pun pada semester ini/)
})

test("last year's ledger is signed by its homeroom teacher, whose post has ended with the year", async () => {
  await signIn('kurikulum@sekolah.test')
  const post = { kelas_id: 'xi-akl-1', tahun_pelajaran_id: 'tp-2025' }
  await assignWaliKelasStruktur({ ...post, guru_id: 'guru-002' })
  const [assigned] = (await getWaliKelasStrukturList(1, 10, '', post)).rows
  await nonaktifWaliKelasStruktur(assigned!.id)
  for (const _read of ['desk', 'paper'])
    answerOnce('get', '/rapor/leger', { body: { success: true, data: { students: [entry('eka')] } } })
  const period = { tahunPelajaranId: 'tp-2025', semesterId: 'tp-2025-genap' }
  const userId = useAuthStore.getState().user?.id
  saveRaporCetakContext({ userId, ...period, selectedKelas: 'xi-akl-1', activeRoleTab: 'kurikulum', searchQuery: '' })
  visit('/rapor/cetak')
  await screen.findByText('Siswa eka')
  await waitFor(() => expect(cache.isFetching()).toBe(0))
  await press('Leger')
  await press('Buku Leger (PDF)')
  await screen.findByText('Buka PDF')
  expect((await readPdf(file)).all).toContain(assigned!.Guru!.nama_guru)
})

test("last year's pupils of a homeroom teacher's class are not today's", async () => {
  await openApp('/rapor/cetak', 'walikelas@sekolah.test')
  await screen.findAllByTitle('Cetak Rapor P5')
  await choose('Tahun pelajaran', /^2025/)
  await screen.findByText(/^Kelas ini berisi siswa lain pada tahun itu/)
  expect(screen.queryAllByTitle('Cetak Rapor P5')).toEqual([])
})

test('a class is chosen from the open list, also when the period becomes known meanwhile', async () => {
  await signIn('kurikulum@sekolah.test')
  answerOnce('get', '/academic/semester', { delay: 1000 })
  visit('/rapor/cetak')
  await user.click(await screen.findByLabelText('Pilih Kelas:'))
  const choice = await screen.findByText(/^XI AKL 1/)
  await waitFor(() => expect(requests('get', '/rapor/pengaturan')).toHaveLength(1))
  await user.click(choice)
  await screen.findAllByTitle('Cetak Rapor P5')
})

test('a tab that has been open since the last semester prints the new one', async () => {
  await openApp('/rapor/cetak', 'kurikulum@sekolah.test')
  await choose('Pilih Kelas:', /^XI AKL 1/)
  await screen.findAllByTitle('Cetak Rapor P5')
  visit('/academic/kelas')
  await waitFor(() => expect(screen.queryAllByTitle('Cetak Rapor P5')).toEqual([]))
  const next = { nama_semester: 'Genap', tahun_pelajaran_id: 'tp-2026', is_active: true }
  const { id } = (await semesterApi.create(next)).data
  void dataChanged('semester')
  visit('/rapor/cetak')
  await waitFor(() => expect(requests('get', '/rapor/leger').at(-1)?.query.semester_id).toBe(id))
  await screen.findAllByTitle('Cetak Rapor P5')
})

test('notes that are being typed when the next semester begins are still for the last one', async () => {
  await openApp('/rapor/cetak', 'kurikulum@sekolah.test')
  await choose('Pilih Kelas:', /^XI AKL 1/)
  await user.click((await screen.findAllByText('Catatan', { selector: 'button, button *' }))[0]!)
  await screen.findByText('Semester Ganjil 2026/2027')
  await fillIn('Catatan Wali Kelas', 'Rajin')
  const { semester_id } = requests('get', '/rapor/leger').at(-1)!.query
  await semesterApi.create({ nama_semester: 'Genap', tahun_pelajaran_id: 'tp-2026', is_active: true })
  void dataChanged('semester')
  await waitFor(() => expect(requests('get', '/rapor/leger').at(-1)!.query.semester_id).not.toBe(semester_id))
  await press('Simpan')
  await waitFor(() => expect(requests('put')[0]?.body).toMatchObject({ semester_id, catatan_wali: 'Rajin' }))
})

test('notes are checked before they are sent, and keep a decision that the form does not offer', async () => {
  await openWith([entry('eka', { sakit: 2, keputusan_transisi: 'Pindah sekolah' })], 'Genap')
  await press('Catatan')
  await fillIn('Izin', '366')
  await press('Simpan')
  await screen.findByText('Izin melebih batas 365 hari')
  expect(requests('put')).toEqual([])

  await fillIn('Izin', '3')
  await fillIn('Catatan Wali Kelas', 'Rajin')
  answerOnce('put', '/rapor/ringkasan', { body: { message: 'Rapor sudah dikunci.' } })
  await press('Simpan')
  await screen.findByText('Gagal menyimpan catatan: Rapor sudah dikunci.')
  expect(requests('put')[0]!.body).toMatchObject({
    siswa_id: 'eka',
    sakit: 2,
    izin: 3,
    catatan_wali: 'Rajin',
    keputusan_transisi: 'Pindah sekolah',
  })
  expect(screen.getByDisplayValue('Rajin')).toBeTruthy()
  expect(['', 'naik kelas', 'LULUS', 'Tinggal kelas', 'TIDAK NAIK'].map(decisionOf)).toEqual([
    'NAIK',
    'NAIK',
    'NAIK',
    'MENETAP',
    'TIDAK NAIK',
  ])
})

test('the notes of a final grade say who graduates', async () => {
  await openWith([entry('eka')], 'Genap', { tingkat: 12 })
  await press('Catatan')
  await choose('Keputusan Kelulusan', 'Lulus')
  await press('Simpan')
  await waitFor(() => expect(requests('put')[0]?.body).toMatchObject({ keputusan_transisi: 'NAIK' }))
})

test("a competency certificate is its major's, also where the ledger does not describe the class", async () => {
  await openWith([entry('eka')])
  await pressFirst('Cetak Sertifikat UKK')
  await waitFor(() => expect(requests('get', '/rapor/ukk/pengaturan')[0]?.query.jurusan_id).toBe('PPLG'))
})

test('a certificate previews what its own data leaves to the placement', async () => {
  const Siswa = { nama_siswa: 'Eka', tempat_lahir: 'Garut', tanggal_lahir: '2009-01-02', Jurusan: { nama: 'Gim' } }
  const placement = { id: 'pkl', siswa_id: 'eka', Siswa, mitra_nama: 'PT Maju', status: 'SELESAI' }
  await openWith([entry('eka')])
  answerOnce('get', '/hubin/penempatan', { body: { success: true, data: [placement] } })
  answerOnce('get', '/hubin/sertifikat/pkl', { body: { success: true, data: { Siswa: { id: 'eka' } } } })
  await pressLabel('Pratinjau dokumen Siswa eka')
  await press('Sertifikat PKL')
  for (const fact of ['Garut, 2 Januari 2009', 'Gim', 'PT MAJU']) expect(await screen.findByText(fact)).toBeDefined()
  expect(screen.queryByText(/masih menjalaninya/)).toBeNull()
})

test('the notes of two people are put together, and a field that both have changed is asked for', async () => {
  await openApp('/rapor/cetak', 'walikelas@sekolah.test')
  const [button] = await screen.findAllByText('Catatan', { selector: 'button, button *' })
  await user.click(button!)
  const name = (await screen.findByText(/^Catatan Rapor /)).textContent.replace('Catatan Rapor ', '')
  const { kelas_id, tahun_pelajaran_id, semester_id } = requests('get', '/rapor/leger').at(-1)!.query
  const leger = { kelas_id: kelas_id!, tahun_pelajaran_id: tahun_pelajaran_id!, semester_id: semester_id! }
  const stored = async () => (await raporApi.getLeger(leger)).students.find(({ nama_siswa }) => nama_siswa === name)!
  const { siswa_id } = await stored()
  const theirs = { catatan_wali: 'Dari kurikulum', catatan_kokurikuler: 'Kokurikuler', keputusan_transisi: '' }
  await raporApi.upsertRaporSummary({ ...leger, siswa_id, sakit: 7, izin: 0, alpa: 0, ...theirs })

  await fillIn('Alpa', '9')
  await fillIn('Catatan Wali Kelas', 'Rajin')
  await press('Simpan')
  await screen.findByText(/diubah orang lain: Catatan Wali Kelas: Dari kurikulum\./)
  await answer('Ganti dan simpan')
  await screen.findByText('Rekap absensi & catatan wali kelas berhasil disimpan')
  expect(await stored()).toMatchObject({ ...theirs, sakit: 7, alpa: 9, catatan_wali: 'Rajin' })
})

test('a class that is printed for somebody who has left opens for nobody', async () => {
  await openApp('/rapor/cetak', 'walikelas@sekolah.test')
  await screen.findAllByTitle('Cetak Rapor P5')
  answerOnce('get', '/rapor/detail', { delay: 100 })
  await press('Cetak Sekelas')
  await press('Rapor Semester')
  await press('Sembunyikan')
  await signInAs('siswa@sekolah.test')
  await new Promise((resolve) => setTimeout(resolve, 500))
  expect(window.open).not.toHaveBeenCalled()
  expect(screen.queryByText(/Rapor Semester.*(siap|dibuka|berhasil)|gagal/i)).toBeNull()
})

test('internship papers say why they cannot be made, and the preview invents no score', async () => {
  await openWith([
    entry('eka'),
    entry('adi', { dokumen_eligibility: { rapor_pkl: { eligible: false }, skl: { eligible: false } } }),
  ])
  expect(screen.getAllByText('SKL')).toHaveLength(1)
  await pressFirst('Belum Memenuhi Syarat')
  await screen.findByText('Rapor PKL: Belum memenuhi syarat')
  await pressFirst('Cetak Rapor PKL')
  await within(await screen.findByRole('dialog')).findByText(
    'Siswa Siswa eka belum memiliki data penempatan PKL di modul Hubin.',
  )
  await press('Tutup')

  answerOnce('get', '/hubin/penempatan', {
    body: { success: true, data: [{ id: 'p', siswa_id: 'eka', mitra_nama: 'PT Maju', hard_sop_k3lh: 77 }] },
  })
  await pressLabel('Pratinjau dokumen Siswa eka')
  await press('Rapor PKL')
  await screen.findByText('PT MAJU')
  expect(screen.getByRole('dialog').textContent).toContain('77')
  expect(screen.getByRole('dialog').textContent).not.toMatch(/8[3-9]Peserta|Rajin/)
})

test('a failed ledger is no empty class', async () => {
  await signIn('walikelas@sekolah.test')
  answerOnce('get', '/rapor/leger', { status: 403 })
  visit('/rapor/cetak')
  await screen.findByText('Daftar siswa gagal dimuat')
  expect(screen.queryByText('Tidak Ada Data Siswa Ditemukan')).toBeNull()
  await press('Coba lagi')
  await screen.findAllByTitle('Cetak Rapor P5')
})

test('a student finds their own documents and nothing of the class', async () => {
  await signIn('siswa@sekolah.test')
  const students = [entry('eka'), entry(useAuthStore.getState().user!.siswa_id!)]
  answerOnce('get', '/rapor/leger', { body: { success: true, data: { students } } })
  visit('/rapor/cetak')
  await waitFor(() => expect(screen.getAllByTitle('Cetak Rapor P5')).toHaveLength(1))
  expect(screen.queryByText('Siswa eka')).toBeNull()
  expect(screen.queryByText(/^(Catatan|Cetak Sekelas|Rincian Mapel)$/)).toBeNull()
  await press('P5')
  await screen.findByText('Buka PDF')
})

test('an older job never ends a newer one, and its file is saved where no tab can be opened', async () => {
  const downloads = catchDownloads()
  const { startRender, reset } = useRenderProgressStore.getState()
  const [first, second] = ['Pertama', 'Kedua'].map((title) => startRender(title, 1, ''))
  startRender('Ketiga', 1, '')
  first!.failRender('Gagal')
  second!.finishRender('data:application/pdf,rapor', 'Sekelas.pdf', 'Siap')
  expect(useRenderProgressStore.getState().job).toMatchObject({ title: 'Ketiga', stage: 'fetching' })
  expect(useRenderProgressStore.getState().job).not.toHaveProperty('error')
  await waitFor(() => expect(downloads.map(({ name }) => name)).toEqual(['Sekelas.pdf']))
  reset()
})
