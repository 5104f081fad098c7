/*
 * Checks the meetings from three sides: plain rules called with fixed clocks and made-up people,
 * one hook run on fake timers, and whole pages used through their visible text. The page tests
 * open a page, press and fill in, wait for the answer on screen and then look at what was posted.
 * An answer set with answerOnce has to be in place before the page or call that uses it.
 */
import { renderHook, screen } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, requests, signIn, visit } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { fillIn, gone, press, pressLabel, row } from '@tests/screen'
import { expect, test, vi } from 'vitest'

import { sosialisasiApi } from './api'
import {
  attendanceTime,
  attendeesNamedBy,
  cleanAttendee,
  countAttendance,
  getSosialisasiSessionStatus,
  isSosialisasiBannerActive,
  paperFileName,
  tokenIn,
} from './rules'
import { useOncePerCode } from './useOncePerCode'

// The meeting states no hours here, and the rows pin the span that then holds: 07:30 up to and
// including 12:00. The day is counted in Jakarta: 00:10 on 5 March is still 17:10 on 4 March in
// UTC, yet it belongs to the day of the meeting. A DRAF at 09:00 waits although the hour would
// fit.
test.each([
  ['AKTIF', '2026-03-05T07:29', 'Menunggu Waktu Mulai'],
  ['AKTIF', '2026-03-05T07:30', 'Sedang Berlangsung (Live)'],
  ['AKTIF', '2026-03-05T12:00', 'Sedang Berlangsung (Live)'],
  ['AKTIF', '2026-03-05T12:01', 'Jadwal Telah Lewat'],
  ['AKTIF', '2026-03-05T00:10', 'Menunggu Waktu Mulai'],
  ['AKTIF', '2026-03-04T23:50', 'Dijadwalkan (Akan Datang)'],
  ['AKTIF', '2026-03-06T09:00', 'Jadwal Telah Lewat'],
  ['SELESAI', '2026-03-05T09:00', 'Selesai / Ditutup'],
  ['DRAF', '2026-03-05T09:00', 'Menunggu Waktu Mulai'],
])('a meeting that is %s, at %s in Jakarta', (status, clock, label) => {
  // Half a minute is added, so the row for 12:00 is really 12:00:30 and shows that the closing
  // minute counts to its end.
  expect(getSosialisasiSessionStatus({ status, tanggal: '2026-03-05' }, new Date(`${clock}:30+07:00`)).label).toBe(
    label,
  )
})

// The offset is how far the device runs ahead, in milliseconds. It believes it is 09:00 on 6
// March; less 24 hours, that is 09:00 on 5 March, the day of the meeting.
test('a phone that is a day fast shows the meeting of today', () => {
  const page = globalThis as { __SERVER_TIME_OFFSET__?: number }
  page.__SERVER_TIME_OFFSET__ = 24 * 3_600_000
  const isShown = isSosialisasiBannerActive(
    { status: 'AKTIF', tanggal: '2026-03-05' },
    new Date('2026-03-06T09:00+07:00'),
  )
  // Removed before the check, since a failing expect throws and would leave the offset to the
  // tests that follow.
  delete page.__SERVER_TIME_OFFSET__
  expect(isShown).toBe(true)
})

test('those who have not come are counted apart', () => {
  const attendees = [true, false, false].map((is_hadir, n) => ({ guru_id: `g${n}`, nama_guru: '', is_hadir }))
  expect(countAttendance(attendees)).toEqual({ totalGuru: 3, hadirCount: 1, belumHadirCount: 2, persentaseHadir: 33 })
})

// 17:00 UTC is midnight in Jakarta, so the last two rows fall on 6 March, the day after the
// meeting. A manual entry then shows a dash, while a teacher's own scan keeps its time.
test.each([
  ['MANUAL', '2026-03-05T16:59:00Z', '23.59 WIB'],
  ['MANUAL', '2026-03-05T17:00:00Z', '-'],
  ['QR_MANDIRI', '2026-03-05T17:00:00Z', '00.00 WIB'],
])('who is entered by %s at %s came at %s', (metode_scan, waktu_hadir, time) => {
  const attendee = { guru_id: 'g', nama_guru: '', is_hadir: true, metode_scan, waktu_hadir }
  expect(attendanceTime(cleanAttendee(attendee, { tanggal: '2026-03-05' }))).toBe(time)
})

test('a file is named after the event, sign for sign', () => {
  const name = paperFileName('QR_Presensi', '', { nama_acara: 'Sosialisasi Tahap 2: Guru' })
  expect(name).toBe('QR_Presensi_Sosialisasi_Tahap_2__Guru_2026.pdf')
})

// A token counts in a link to the attendance page, but not under /login or bare. A person is found
// by the whole nip or guru_id: 198 does not find 1987, and a nip of '-' matches nobody.
test('a scanned code names a token or a participant only where it is one', () => {
  const links = ['https://a.test/portal/sosialisasi-presensi?token=T1', 'https://a.test/login?token=T1', 'T1']
  expect(links.map(tokenIn)).toEqual(['T1', undefined, undefined])
  const people = ['1987', '-'].map((nip, n) => ({ guru_id: `g${n}`, nama_guru: '', nip, is_hadir: false }))
  expect(['1987', 'g1', '-', '198'].map((code) => attendeesNamedBy(code, people).length)).toEqual([1, 1, 0, 0])
})

// Sixty frames, 150 ms apart, span nine seconds. The first call fails and frees the code after
// three; the next one succeeds and the code stays locked for the rest, which makes two calls.
test('a code that is seen in every frame is worked on once, and again only after a failure and a pause', async () => {
  const once = renderHook(useOncePerCode).result.current
  const work = vi.fn<() => Promise<boolean>>().mockResolvedValueOnce(false).mockResolvedValue(true)
  vi.useFakeTimers()
  for (let frame = 0; frame < 60; frame++) {
    void once('1987', work)
    await vi.advanceTimersByTimeAsync(150)
  }
  vi.useRealTimers()
  expect(work).toHaveBeenCalledTimes(2)
})

test('the committee marks by hand, closes the meeting and begins a new one', async () => {
  withoutPictures()
  await openApp('/dashboard?tab=sosialisasi_view', 'kurikulum@sekolah.test')
  await pressLabel('Hadirkan Agus Firmansyah, S.T.')
  await (await row('Agus Firmansyah, S.T.')).findByText('Manual')
  const entry = { sessionId: 'sosialisasi-1', guruId: 'guru-kaprog', isHadir: true, metodeScan: 'MANUAL' }
  // toMatchObject also compares the length of a list, so this proves that one press sent exactly
  // one request.
  expect(requests('post', '/academic/sosialisasi/attend')).toMatchObject([{ body: entry }])
  await pressLabel('Batalkan Agus Firmansyah, S.T.')
  await (await row('Agus Firmansyah, S.T.')).findByText('Belum')

  const { pimpinan_rapat } = (await sosialisasiApi.getActiveSession())!
  await press('Ubah Sesi')
  await fillIn('Notulis', 'Rina Marlina')
  await press('Simpan Perubahan')
  await gone('Ubah Sesi Rapat')
  const { peserta, ...session } = (await sosialisasiApi.getActiveSession())!
  expect(session).toMatchObject({ pimpinan_rapat, notulis: 'Rina Marlina' })
  await press('Cetak Berita Acara & Notulen')
  await screen.findByText(`${peserta.filter(({ is_hadir }) => is_hadir).length} orang hadir`)
  await pressLabel('Tutup dialog')
  await press('Tutup Sesi Rapat')
  await screen.findByText('SELESAI / DITUTUP')
  await press('Sesi Baru')
  await fillIn('Nama Acara', 'Tahap 2{Enter}')
  await screen.findByText('(0%)')
  await gone('TOKEN: LATIHAN2026')
})

test("a teacher's home offers the live meeting until the right token is given", async () => {
  await openApp('/dashboard?tab=ringkasan', 'guru@sekolah.test')
  await press('Scan Presensi Rapat')
  await fillIn('Atau ketik token sesi', 'SALAH{Enter}')
  await screen.findByText('Token presensi tidak valid atau sudah tidak berlaku.')
  await fillIn('Atau ketik token sesi', 'LATIHAN2026{Enter}')
  await screen.findByText('Kehadiran Budi Santoso, S.Pd. berhasil dicatat.')
  await gone('Scan Presensi Rapat')
  expect(requests('post', '/public/sosialisasi/self-attend').at(-1)?.body).toMatchObject({ guruIdOrNip: 'guru-guru' })
})

// The single post found at the end also proves that the first press, with no name picked, sent
// nothing.
test('the public page confirms only a name that was picked', async () => {
  openNewSchool()
  visit('/portal/sosialisasi-presensi?tenantId=cakrawala&token=LATIHAN2026')
  await press('Konfirmasi Kehadiran')
  await screen.findByText('Silakan cari dan pilih nama Anda terlebih dahulu')
  await fillIn('Cari nama Anda', 'budi sant')
  await press('Budi Santoso, S.Pd.')
  await press('Konfirmasi Kehadiran')
  await screen.findByText('Kehadiran tercatat')
  expect(requests('post')).toMatchObject([
    { body: { tenantId: 'cakrawala', qrToken: 'LATIHAN2026', guruIdOrNip: 'guru-guru' } },
  ])
})

// Neither the answer to the save nor the later reads carry notulen, so the text must come from
// what was kept on the client. It is bound to the event name as well: the same id under Tahap 2
// gets none.
test('minutes that are not in the record are still there to be printed', async () => {
  await signIn('kurikulum@sekolah.test')
  const meeting = { id: 's1', nama_acara: 'Tahap 1' }
  const readAs = async (nama_acara: string) => {
    answerOnce('get', '/academic/sosialisasi/session', { body: { success: true, data: { ...meeting, nama_acara } } })
    return (await sosialisasiApi.getActiveSession())?.notulen
  }
  answerOnce('post', '/academic/sosialisasi/session', { body: { success: true, data: meeting } })
  await sosialisasiApi.updateSession({ ...meeting, notulen: 'Semua guru memakai jurnal.' })
  expect([await readAs('Tahap 1'), await readAs('Tahap 2')]).toEqual(['Semua guru memakai jurnal.', undefined])
})

// The session comes without peserta, so a number is asked for instead of a name. The space typed
// in it is dropped before it is sent.
test('where nobody is listed, a teacher types his number', async () => {
  openNewSchool()
  const session = { id: 's', status: 'AKTIF', tanggal: '2026-12-27' }
  answerOnce('get', '/public/sosialisasi/verify-session', { body: { success: true, data: session } })
  visit('/portal/sosialisasi-presensi?tenantId=cakrawala&token=LATIHAN2026')
  await fillIn(/^Ketik NIP/, '19870324 201009')
  await press('Konfirmasi Kehadiran')
  await screen.findByText('Guru tidak ditemukan dalam daftar peserta.')
  expect(requests('post')).toMatchObject([{ body: { guruIdOrNip: '19870324201009' } }])
})

// A rapatId in the link leads to the /public/rapat addresses, where the number travels as
// nomorIdentitas. The 404 on reading the meeting does not block the form, and a success that names
// nobody is enough here.
test('who is there can be recorded also where nothing is told of the meeting', async () => {
  openNewSchool()
  answerOnce('get', '/public/rapat/verify-session', { status: 404 })
  answerOnce('post', '/public/rapat/self-attend', { body: { success: true } })
  visit('/portal/sosialisasi-presensi?tenantId=cakrawala&token=LATIHANRAPAT1&rapatId=rapat-1')
  await fillIn(/^Ketik NIP/, '19870324 201009')
  await press('Konfirmasi Kehadiran')
  await screen.findByText('Kehadiran tercatat')
  expect(requests('post')).toMatchObject([{ body: { nomorIdentitas: '19870324201009' } }])
})
