/*
 * Drives the attendance pages through the whole app as a student, a teacher and a homeroom
 * teacher. Most tests sign in, replace the next answer of one address with answerOnce, open the
 * page and wait for text to appear. The replacement has to be in place before the visit, because
 * the page reads as it opens; later reads of that address get the usual answer, which is how the
 * retries succeed.
 */
import { fireEvent, screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { column, fillIn, press, pressLabel, user } from '@tests/screen'
import { expect, test } from 'vitest'

import type { PermohonanIzin } from '@/attendance/rules'
import { dayHeading } from '@/attendance/tracking/rules'
import { addDays } from '@/core/days'
import { getList } from '@/core/lists'
import { downloadFileBlob } from '@/core/request'
import { useAuthStore } from '@/core/session'
import { getCurrentMonth, getTenantToday } from '@/core/time'

/**
 * Its text is compared again after the download, which shows that the homeroom teacher receives
 * this very file.
 */
const letter = new File(['%PDF-1.4 surat dokter'], 'surat.pdf', { type: 'application/pdf' })
/**
 * Sets the whole value in one change event, so a date field never passes through half-typed dates.
 */
const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } })

test('a leave that ends before it starts is refused in the form, and the mended one is sent', async () => {
  await openApp('/my-attendance', 'siswa@sekolah.test')
  await press('Ajukan Izin / Sakit')
  await fillIn('Alasan atau keterangan lengkap izin', 'Demam')
  // The start date is left as the form proposes it, today, so this end date lies before it and
  // must be refused.
  type('Tanggal selesai izin', '2020-01-01')
  await press('Kirim Pengajuan')
  await screen.findByText('Tanggal selesai tidak boleh sebelum tanggal mulai.')
  const tomorrow = addDays(getTenantToday(), 1)
  type('Tanggal selesai izin', tomorrow)
  await user.upload(screen.getByLabelText('Unggah berkas surat bukti'), letter)
  await press('Kirim Pengajuan')
  await screen.findByText('Pengajuan izin/sakit berhasil dikirim ke Wali Kelas!')

  // The homeroom teacher opens the same letter.
  useAuthStore.getState().logout()
  // From here on the requests are the homeroom teacher's, so the list below is what that account
  // sees.
  await useAuthStore.getState().loginAction('walikelas@sekolah.test', 'rahasia')
  const leaves = await getList<PermohonanIzin>('/kurikulum/wali-kelas/permohonan-izin')
  const { attachment_url, ...leave } = leaves.find(({ alasan }) => alasan === 'Demam')!
  // The test never picked a kind of leave or a start date, so this also pins the form's initial
  // values: SAKIT and today.
  expect(leave).toMatchObject({
    tipe_izin: 'SAKIT',
    tanggal_mulai: getTenantToday(),
    tanggal_selesai: tomorrow,
  })
  // The stored address begins with a storage path that is swapped for /uploads before the
  // download.
  expect(await (await downloadFileBlob(attachment_url!.replace('/kelvora-storage', '/uploads'))).text()).toBe(
    '%PDF-1.4 surat dokter',
  )
})

test('a month that was not read gives no level, and can be read again', async () => {
  await signIn('siswa@sekolah.test')
  // Only one read is refused, so the retry further down gets through.
  answerOnce('get', '/attendance/me/stats', { status: 403 })
  visit('/my-attendance')
  await screen.findByText('Presensi gagal dimuat')
  expect(screen.queryByText(/hari beruntun/)).toBeNull()
  await press('Coba lagi')
  await screen.findByText('Kalender Visual Presensi')
  await press('Riwayat Poin')
  await screen.findByText('2 Pelanggaran')
  await user.keyboard('{Escape}')

  // The timeline beside it is that of the chosen day.
  const first = `${getCurrentMonth()}-01`
  // The pattern is tied to the start of the label only, so the button's name may go on after the
  // date.
  await pressLabel(new RegExp(`^${dayHeading(first)}`))
  // The request follows the click with a delay, hence the wait; at(-1) takes the newest, as
  // earlier ones asked for another day.
  await waitFor(() => expect(requests('get', '/attendance/me').at(-1)!.query).toMatchObject({ tanggal: first }))
})

test('a month whose days cannot be read still has its counts and its level', async () => {
  await signIn('siswa@sekolah.test')
  // The streak begins with the counts. Had the calendar not been refused by then, both would share one read.
  answerOnce('get', '/attendance/me/stats', { delay: 500, body: { success: true, data: { HADIR: 17 } } })
  // One replaced answer serves one read. The calendar and the streak both read this address, so
  // each needs its own refusal, or the second would receive the month.
  for (const _ of ['calendar', 'streak'])
    answerOnce('get', '/attendance/rekap/siswa/siswa-0642/bulanan', { status: 403 })
  visit('/my-attendance')
  await screen.findByText('Kalender gagal dimuat.')
  // The selector keeps the match to the list of counts, where the 17 of HADIR belongs.
  await screen.findByText('17', { selector: 'dd' })
  await screen.findByText(/semester ini/)
  expect(screen.queryByText(/hari beruntun/)).toBeNull()
  // Both refusals are used up by now, so the calendar's days arrive.
  await press('Coba lagi')
  await screen.findAllByRole('button', { name: /: Hadir$/ })
})

test('a student looks up only himself, and a day without a status is no absence', async () => {
  await signIn('siswa@sekolah.test')
  // The day has an entry time but no status, which must show as "-" and not as an absence.
  const data = { detail: [{ tanggal: getTenantToday(), jam_masuk: '06:41' }] }
  answerOnce('get', '/attendance/rekap/siswa/siswa-0642/bulanan', { status: 200, body: { success: true, data } })
  visit('/attendance/rekap/siswa-bulanan')
  await screen.findByText('06.41')
  // The empty list shows that the page never asked for the register of students.
  expect([column('Status'), requests('get', '/academic/siswa')]).toEqual([['-'], []])
})

test('a phone that comes out of the pocket after the tap tells of it', async () => {
  await signIn('guru@sekolah.test')
  answerOnce('get', '/attendance/me', { body: { success: true, data: { rincian: [] } } })
  visit('/my-attendance')
  await screen.findByText('Belum tap gerbang hari ini')
  // TanStack Query may read again when the page becomes visible. The event bubbles so that a
  // listener on the window hears it too.
  fireEvent(document, new Event('visibilitychange', { bubbles: true }))
  expect(await screen.findByText(/^Masuk: /)).toBeTruthy()
})

test('whoever looked just before the tap finds it on the next page', async () => {
  await signIn('guru@sekolah.test')
  answerOnce('get', '/attendance/me', { body: { success: true, data: { rincian: [] } } })
  visit('/my-attendance')
  await screen.findByText('Belum tap gerbang hari ini')
  visit('/profile')
  // Waits until the first page is gone; otherwise the next visit could be judged by what was still
  // on the screen.
  await waitFor(() => expect(screen.queryByText('Belum tap gerbang hari ini')).toBeNull())
  visit('/my-attendance')
  expect(await screen.findByText(/^Masuk: /)).toBeTruthy()
})
