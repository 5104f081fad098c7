/*
 * Covers the student office's desk mostly through the running app: a test signs in, opens an
 * address, acts on the screen and then checks the text shown or the requests sent. Single answers
 * are replaced where a failure or special data is needed. The last tests call the PDF generator
 * and the desk's rules directly, without a screen.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import { readPdf } from '@tests/pdf'
import { choose, column, press, user } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { getTenantToday } from '@/core/time'
import { generateCetakBerkasPdf } from '@/print/pdf/cetakBerkas'
import type { ViolationRecord } from '@/student-affairs/rules'

import { barHeight, classesOfConcern } from './rules'

test('a failed read is no sign of good discipline', async () => {
  await signIn('kesiswaan@sekolah.test')
  // Only the leaderboard fails here; one failed read is enough to bring up the message for the
  // whole block.
  answerOnce('get', '/kesiswaan/prestasi/leaderboard', { status: 400 })
  visit('/kesiswaan/monitoring')
  await screen.findByText('Data kedisiplinan gagal dimuat')
  expect(screen.queryByText('Kondisi Disiplin Terjaga Baik')).toBeNull()
})

test.each(['Pelanggaran', 'Prestasi'])('the counter beside %s is that of the list which it opens', async (name) => {
  await openApp('/dashboard?tab=kesiswaan', 'kesiswaan@sekolah.test')
  // The pattern demands digits at the end of the name, so the search goes on until the counter has
  // been loaded into the link.
  const entry = await screen.findByRole('link', { name: new RegExp(`^${name}\\s*\\d+$`) })
  const [count] = /\d+$/.exec(entry.textContent)!
  await user.click(entry)
  expect(await screen.findByText(/^Total: /)).toHaveProperty('textContent', `Total: ${count} Data`)
})

test('the counter of today leaves out other days', async () => {
  await signIn('kesiswaan@sekolah.test')
  // The answer carries both days whatever was asked for, so the desk itself has to leave out the
  // other one.
  const data = [getTenantToday(), '2026-07-20'].map((tanggal, id) => ({ id: `${id}`, tanggal: `${tanggal}T00:00:00Z` }))
  answerOnce('get', '/kesiswaan/pelanggaran', { body: { success: true, data } })
  visit('/dashboard?tab=kesiswaan&subtab=jenis_pelanggaran')
  const entry = await screen.findByRole('link', { name: /^Pelanggaran\s*\d+$/ })
  // The non-digit before the 1 rules out counts such as 11 or 21.
  expect(entry.textContent).toMatch(/\D1$/)
})

test('the student office decides the leave of classes without a homeroom teacher', async () => {
  await openApp('/dashboard?tab=kesiswaan&subtab=surat_izin', 'kesiswaan@sekolah.test')
  await screen.findAllByText(/^XI PPLG 1 • NIS/)
  await user.click(screen.getAllByText('Setujui & Sinkronkan Absen')[0]!)
  await press('Ya, Setujui Permohonan')
  await screen.findByText('Permohonan izin berhasil disetujui')
  // Confirming must send the decision exactly once.
  expect(requests('patch')).toHaveLength(1)
})

test("whoever needs guidance is followed up in his own record, in the desk's period", async () => {
  await openApp('/dashboard?tab=kesiswaan', 'kesiswaan@sekolah.test')
  await choose('Periode akademik', /2025\/2026 • Genap/)
  // Without this wait the button below could still come from the list of the earlier period.
  await waitFor(() =>
    expect(requests('get', '/kesiswaan/pelanggaran').at(-1)?.query).toMatchObject({ semester_id: 'tp-2025-genap' }),
  )
  const [follow] = await screen.findAllByLabelText(/^Tindak Lanjut /)
  await user.click(follow!)
  await screen.findByText(/^Total: /)
  expect(requests('get', '/kesiswaan/pelanggaran').at(-1)?.query).toMatchObject({ semester_id: 'tp-2025-genap' })
  // The label begins with the split text, so the first part is empty and the second is the
  // student's name.
  const [, name] = follow!.getAttribute('aria-label')!.split('Tindak Lanjut ')
  // The set folds all rows into one value. It equals {true} only if every row names the student
  // and there is at least one row; an empty table gives an empty set and fails.
  expect(new Set(column('Siswa').map((text) => text.includes(name!)))).toEqual(new Set([true]))
  // Whose list it is, stands above it, and leads back to everybody's.
  await user.click(screen.getByTitle('Tampilkan semua siswa'))
  // More than one distinct entry in the column shows that the list is no longer held to one
  // student.
  await waitFor(() => expect(new Set(column('Siswa')).size).toBeGreaterThan(1))
})

test('a class’s recap reads that class', async () => {
  withoutPictures()
  await openApp('/kesiswaan/cetak-berkas', 'kesiswaan@sekolah.test')
  await choose('Jenis Dokumen', /REKAPITULASI PELANGGARAN/)
  await choose('Kelas', /^XI TKRO 1/)
  await waitFor(() =>
    expect(requests('get', '/kesiswaan/pelanggaran').at(-1)?.query).toMatchObject({ kelas_id: 'xi-tkro-1' }),
  )
})

test.each([
  ['recap', /REKAPITULASI PELANGGARAN/, '/kesiswaan/pelanggaran'],
  ['roster of ceremonies', /PEMBINA & PETUGAS UPACARA/, '/kesiswaan/pembina-upacara'],
])('a %s that has been open for minutes is read again before it is saved', async (_, name, path) => {
  catchDownloads()
  withoutPictures()
  await openApp('/kesiswaan/cetak-berkas', 'kesiswaan@sekolah.test')
  await choose('Kelas', /^XI TKRO 1/)
  await choose('Jenis Dokumen', name)
  const save = screen.getByRole<HTMLButtonElement>('button', { name: 'Unduh PDF' })
  // Both conditions are compared as a pair, so the first read has been sent and the button is
  // usable at the same moment.
  await waitFor(() => expect([requests('get', path).length > 0, save.disabled]).toEqual([true, false]))
  const before = requests('get', path).length
  // Only `Date` is faked. Real timers keep running, so the waiting helpers still work, and the
  // faked clock moves on with real time.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  // Registered before the clock is moved, so the real one comes back even if a later step fails.
  onTestFinished(() => void vi.useRealTimers())
  // Two minutes forward make the data already read look old without any waiting.
  vi.setSystemTime(Date.now() + 120_000)
  await user.click(save)
  await waitFor(() => expect(requests('get', path).length).toBeGreaterThan(before))
})

test('a desk that stands in another semester prints its ceremonies', async () => {
  withoutPictures()
  await openApp('/dashboard?tab=kesiswaan&subtab=cetak', 'kesiswaan@sekolah.test')
  await choose('Periode akademik', /2025\/2026 • Genap/)
  await choose('Jenis Dokumen', /PEMBINA & PETUGAS UPACARA/)
  await waitFor(() =>
    expect(requests('get', '/kesiswaan/pembina-upacara').at(-1)?.query).toMatchObject({ semester_id: 'tp-2025-genap' }),
  )
})

test('a desk that stands in another year appoints the people of that year', async () => {
  await openApp('/dashboard?tab=kesiswaan&subtab=struktur_organisasi', 'kesiswaan@sekolah.test')
  await choose('Periode akademik', /2025\/2026 • Genap/)
  await waitFor(() =>
    expect(requests('get', '/academic/struktur-organisasi/tree').at(-1)?.query).toMatchObject({
      tahun_pelajaran_id: 'tp-2025',
    }),
  )
})

test('a violation prints its own points, whatever the catalogue counts now or has lost', async () => {
  // The first record has no catalogue entry, and the second has one that says 10 while the record
  // says 30. The print must show the records' own 15 and 30.
  const a = [
    { jenis_pelanggaran: 'Jenis lama', poin: 15 },
    { jenis_pelanggaran: 'Bolos', poin: 30, JenisPelanggaran: { nama_pelanggaran: 'Bolos', poin: 10 } },
  ]
  const pdf = await generateCetakBerkasPdf({
    module: 'kesiswaan',
    printType: 'recap_violations',
    selectedClassId: 'a',
    filterData: { classes: [{ id: 'a' }], violationsMap: { a } },
  })
  // `[^]*` also matches line breaks, which a plain dot would not.
  expect((await readPdf(pdf)).all).toMatch(/Jenis lama\n15 Poin[^]*Bolos\n30 Poin/)
})

test('a recap lists the school year that heads it, and no other', async () => {
  // The four days lie on either side of both ends of the school year 2026/2027, which runs from 1
  // July to 30 June. Cases 0 and 3 fall just outside it.
  const a = ['2026-06-30', '2026-07-01', '2027-06-30', '2027-07-01'].map((tanggal, n) => ({
    tanggal,
    jenis_pelanggaran: `Kasus ${n}`,
  }))
  const pdf = await generateCetakBerkasPdf({
    module: 'kesiswaan',
    printType: 'recap_violations',
    selectedClassId: 'a',
    checklistData: { current_year: { tahun: '2026/2027' } },
    filterData: { classes: [{ id: 'a' }], violationsMap: { a } },
  })
  expect((await readPdf(pdf)).all.match(/Kasus \d/g)).toEqual(['Kasus 1', 'Kasus 2'])
})

test('classes of concern are ranked by their sums, and empty months keep a stub', () => {
  // K1 leads with 30, K0 and K2 tie at 12 and keep their order, and K3 drops out with 0. That
  // leaves the fourth place to K4 with 7.
  const records = [12, 30, 12, 0, 7].map(
    (poin, n) => ({ poin, Siswa: { Kelas: { nama_kelas: `K${n}` } } }) as ViolationRecord,
  )
  expect(classesOfConcern(records).map(({ name }) => name)).toEqual(['K1', 'K0', 'K2', 'K4'])
  // The last pair has no highest count to divide by and still has to give the stub.
  expect([barHeight(2, 10), barHeight(0, 10), barHeight(0, 0)]).toEqual([20, 5, 5])
})
