/*
 * Drives the attendance screens as a user would: sign in, open a page, press what is labelled, and
 * read the text that appears. Failures are staged with `answerOnce`, which has to come before the
 * step that sends the request, and `requests` shows what was really sent. Screens without a route
 * of their own here are rendered by `show`.
 */
import { QueryClientProvider } from '@tanstack/react-query'
import { fireEvent, render, screen } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { catchDownloads, withoutPictures } from '@tests/files'
import { answer, choose, column, fillIn, press, user } from '@tests/screen'
import { Suspense, type ReactNode } from 'react'
import { Toaster } from 'react-hot-toast'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { addDays } from '@/core/days'
import { readSheet } from '@/core/sheets'
import { getCurrentMonth, getTenantToday } from '@/core/time'
import { ConfirmProvider } from '@/ui/dialog/Confirm'

import { AttendanceStagingManualBackfillModal, AttendanceStagingView } from './embeds'

const recap = '/attendance/rekap/kelas/xi-pplg-1/bulanan'
/**
 * Sets the whole value in one change event, which suits date fields better than typing key by key.
 */
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } })
/**
 * Stands in for the app's shell: the embedded screens need the query cache, the confirm dialog, a
 * Suspense boundary and a place for toasts.
 */
const show = (screens: ReactNode) =>
  render(
    <QueryClientProvider client={cache}>
      <ConfirmProvider>
        <Suspense>{screens}</Suspense>
        <Toaster />
      </ConfirmProvider>
    </QueryClientProvider>,
  )

test('a homeroom teacher retries a failed recap, exports it, and may send its own template back', async () => {
  const downloads = catchDownloads()
  await signIn('walikelas@sekolah.test')
  answerOnce('get', recap, { status: 403 })
  visit('/attendance/rekap')
  await press('Coba lagi')
  await screen.findByText('Total: 35 Data')
  // Ten of the 35 rows stand on the first page. Two requests mean the refused one and the one from
  // the button, with no silent repeat between them.
  expect([column('NIS').length, requests('get', recap).length]).toEqual([10, 2])
  await press('Export Excel')
  await screen.findByText(`Berhasil mengunduh Leger_Presensi_XI_PPLG_1___Tingkat_11___${getCurrentMonth()}.xlsx`)
  expect(JSON.stringify(await readSheet(new File([downloads[0]!.file], 'leger.xlsx')))).toContain('Terlambat (T)')

  await press('Backfill Ganjil')
  await press('Unduh Template')
  await screen.findByText('Template Excel berhasil diunduh!')
  // The template goes back unchanged, under a name with an upper-case ending, which the upload
  // must accept. Hence 0 of 35 students differ below.
  await user.upload(
    screen.getByLabelText('Berkas backfill'),
    new File([await downloads[1]!.file.arrayBuffer()], 'rekap.XLSX'),
  )
  await screen.findByText(/0 dari 35 siswa berubah/)
})

test('a semester ledger with a month missing is not printed', async () => {
  withoutPictures()
  await openApp('/attendance/cetak-berkas', 'kesiswaan@sekolah.test')
  await choose('Jenis Dokumen', /LEGER ABSENSI/)
  // Set before the class is chosen, since that choice starts the loading. Only one request is
  // refused, and that is enough to fail the whole semester.
  answerOnce('get', recap, { status: 403 })
  await choose('Kelas', /^XI PPLG 1/)
  expect(await screen.findByText(/Rekap semester kelas XI PPLG 1 gagal dimuat/)).toBeTruthy()
})

test('a leave that ends before it starts is refused in the form, and the mended one is sent', async () => {
  await openApp('/my-attendance', 'siswa@sekolah.test')
  await press('Ajukan Izin / Sakit')
  await fillIn('Alasan atau keterangan lengkap izin', 'Demam')
  // The start date is left as the form gives it, and an end in 2020 lies before it. The reason is
  // already filled in, so that only the dates can be at fault.
  type('Tanggal selesai izin', '2020-01-01')
  await press('Kirim Pengajuan')
  await screen.findByText('Tanggal selesai tidak boleh sebelum tanggal mulai.')
  type('Tanggal selesai izin', getTenantToday())
  await press('Kirim Pengajuan')
  expect(await screen.findByText('Pengajuan izin/sakit berhasil dikirim ke Wali Kelas!')).toBeTruthy()
})

test('a backfill reaches its matrix only after a check that succeeded', async () => {
  await signIn('kesiswaan@sekolah.test')
  show(<AttendanceStagingManualBackfillModal onClose={() => {}} defaultAgendaMode="DUHA" />)
  await screen.findByText('X AKL 1')
  // Counted from today, so that the date lies in the past whenever the test runs.
  type('Satu tanggal', addDays(getTenantToday(), -3))
  await press('Tambah Tanggal')
  answerOnce('post', '/attendance/staging/existing-matrix', { status: 500 })
  await press('3. Matriks')
  await screen.findByText('Data tercatat gagal dimuat')
  await press('Kirim Backfill')
  // The button was pressed while the recorded days were unknown; sending then could overwrite
  // them, so no request may have left.
  expect(requests('post', '/attendance/staging/manual-backfill')).toEqual([])
  await press('Coba lagi')
  const [cell] = await screen.findAllByTitle(/Status: HADIR/)
  // Typed as a real key press, because the cell turns the letter into a status: `d` makes HADIR
  // into DISPENSASI.
  await user.type(cell!, 'd')
  expect(cell!.title).toContain('Status: DISPENSASI')
  await press('Kirim Backfill')
  await screen.findByText(/catatan presensi dari \d+ rombel disinkronkan/)
})

test('a staged sheet is synced, and another deleted after a question', async () => {
  await signIn('kesiswaan@sekolah.test')
  show(<AttendanceStagingView />)
  await user.click((await screen.findAllByText('Sinkron'))[0]!)
  await press('Ya, Sinkronkan')
  // Polled, as the list changes only after the sync has been answered.
  await expect.poll(() => screen.queryAllByText('TERSINKRON').length).toBe(2)
  await user.click(screen.getByLabelText('Hapus lembar Salinan 3'))
  await answer('Hapus')
  // The deleted sheet is the one that showed ERROR, so the word must vanish with it.
  await expect.poll(() => screen.queryByText('ERROR')).toBeNull()
})

test('the staging desk is reached from the cadet programme', async () => {
  await openApp('/dashboard?tab=ketarunaan&subtab=backfill_presensi', 'kesiswaan@sekolah.test')
  // This status word comes from the staging list, so finding it proves that the address opened the
  // right subtab.
  expect(await screen.findByText('TERSINKRON')).toBeTruthy()
})

test('a month that was not read gives no level, and can be read again', async () => {
  await signIn('siswa@sekolah.test')
  answerOnce('get', '/attendance/me/stats', { status: 403 })
  visit('/my-attendance')
  await screen.findByText('Presensi gagal dimuat')
  // Looked for only after the failure is on screen; earlier, the text would also be absent because
  // the page was still loading.
  expect(screen.queryByText(/hari beruntun/)).toBeNull()
  await press('Coba lagi')
  await screen.findByText('Kalender Visual Presensi')
})

test('a student looks up only himself, and a day without a status is no absence', async () => {
  await signIn('siswa@sekolah.test')
  // The day has an arrival time but no status, so the screen has to show a dash rather than infer
  // an absence.
  const data = { detail: [{ tanggal: getTenantToday(), jam_masuk: '06:41' }] }
  answerOnce('get', '/attendance/rekap/siswa/siswa-0642/bulanan', { status: 200, body: { success: true, data } })
  visit('/attendance/rekap/siswa-bulanan')
  await screen.findByText('06:41')
  // The empty list shows that no student directory was requested for a student, who is taken
  // straight to his own recap.
  expect([column('Status'), requests('get', '/academic/siswa')]).toEqual([['-'], []])
})
