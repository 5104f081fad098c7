/*
 * Works the duty desk and the gate through the running app: a test signs in, opens a page and uses
 * it by its visible Indonesian labels. The outcome is checked against permits read through
 * `piketApi`, and at some steps against the requests that were sent. `answerOnce` has to come
 * before the action that fetches the reply, since it stands in for a single answer. Gate times
 * live in a store that outlasts a test, hence the reset after each one.
 */
import { act, screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { withoutPictures } from '@tests/files'
import { answer, choose, column, fillIn, gone, press, pressLabel, row, user } from '@tests/screen'
import { afterEach, expect, test, vi } from 'vitest'

import { dataChanged } from '@/core/cache'
import { addDays } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { kesiswaanApi } from '@/student-affairs/api'
import { LATE_ARRIVAL, LATE_FOR_LESSON } from '@/student-affairs/rules'
import { siswaApi } from '@/students/api'

import { piketApi } from './api'
import { useGateExitStore } from './state'

/**
 * Reads the list anew on each call, so it shows what the server holds after the last action.
 */
const permit = async (id: string) => (await piketApi.getDailyPermits()).find((one) => one.id === id)!
/**
 * Queries stay inside the result panel, because the lists around it can show the same names and
 * buttons.
 */
const verdict = async () => within(await screen.findByLabelText('Hasil verifikasi'))

afterEach(() => useGateExitStore.setState({ exitTimes: {} }))

test('a permit is issued and printed, passes the gate, and is spent once the student is back', async () => {
  withoutPictures()
  const print = vi.spyOn(window, 'print').mockImplementation(() => {})
  await openApp('/dashboard?tab=kelola', 'piket@sekolah.test')
  await press('Terbitkan Izin')
  await fillIn('Siswa', 'siswa-0300{Enter}')
  await choose('Alasan Cepat', 'Keperluan Dinas / Tugas Luar Kesiswaan')
  await press('Simpan & Cetak Slip')
  // The server chooses the id, so the test takes it from the printed slip: what follows "Kode QR "
  // is the permit's id.
  const code = (await screen.findByText(/^Kode QR /)).textContent.replace('Kode QR ', '')
  await waitFor(() => expect(print).toHaveBeenCalledOnce())
  const { siswa_akademik_id } = await permit(code)
  expect(siswa_akademik_id).toMatch('siswa-0300-')
  // `toMatchObject` also compares the length of an array, so a second post would fail here. The
  // body carries the enrolment id, not the plain student id.
  expect(requests('post', '/kesiswaan/piket')).toMatchObject([{ body: { siswa_akademik_id } }])
  expect(await permit(code)).toMatchObject({ status: 'DISETUJUI', SiswaAkademik: { siswa: { id: 'siswa-0300' } } })

  await press('Pos Keamanan')
  // Who is outside is not let out once more.
  expect(within(await screen.findByRole('list', { name: 'Sedang di Luar' })).queryByText('Izinkan Keluar')).toBeNull()
  // Typed in capitals to show that case does not matter: `permitByCode` lowers both sides unless
  // it is told to be exact.
  await fillIn('Cari izin', `${code.toUpperCase()}{Enter}`)
  await user.click((await verdict()).getByText('Izinkan Keluar'))
  // Only this one has been through the gate here.
  const [mark] = await screen.findAllByLabelText(/^Batalkan tanda keluar /)
  await user.click(within(mark!.closest('li')!).getByText('Kembali'))
  await waitFor(() => expect(screen.queryByLabelText(/^Batalkan tanda keluar /)).toBeNull())
  await press('Menuju Meja Piket')
  // No field is clicked first. `user.keyboard` types at whatever has the focus, so the code must
  // arrive even after another button was pressed.
  await user.keyboard(`${code}{Enter}`) // the next slip at the reader
  await screen.findByText(/^IZIN SUDAH EXPIRED/)

  await press('Riwayat')
  const reprint = (await screen.findAllByLabelText(/^Cetak ulang slip /)).at(-1)!
  await user.click(reprint)
  // The name comes from the button's own label. The `dd` selector then finds it on the slip and
  // not in the history list.
  const name = reprint.getAttribute('aria-label')!.replace('Cetak ulang slip ', '')
  await screen.findByText(name, { selector: 'dd' })
})

test('a slip names the student who was picked', async () => {
  withoutPictures()
  vi.spyOn(window, 'print').mockImplementation(() => {})
  await openApp('/kesiswaan/piket', 'piket@sekolah.test')
  // The reply is the permit of izin-4 without its student, so the name and class on the slip can
  // only come from the student picked in the form.
  const { SiswaAkademik: _, ...saved } = await permit('izin-4')
  answerOnce('post', '/kesiswaan/piket', { body: { success: true, data: saved } })
  await press('Terbitkan Izin')
  await fillIn('Siswa', 'siswa-0300{Enter}')
  await choose('Alasan Cepat', 'Keperluan Dinas / Tugas Luar Kesiswaan')
  await press('Simpan & Cetak Slip')
  const { nama_siswa, Kelas } = await siswaApi.detail('siswa-0300')
  await screen.findByText(nama_siswa, { selector: 'dd' })
  expect(screen.getByText(Kelas!.nama_kelas, { selector: 'dd' })).toBeTruthy()
})

test('a workshop names its department before it refers a student, and then can follow him', async () => {
  await openApp('/kesiswaan/piket', 'toolman@sekolah.test')
  await screen.findByLabelText('Pos piket')
  // The first press is refused because no department is chosen yet; the same button works after
  // the choice below.
  await press('Buat Rujukan Izin')
  await screen.findByText('Pilih jurusan dahulu')
  await choose('Pos piket', 'Piket Jurusan TKRO')
  await press('Buat Rujukan Izin')
  await fillIn('Siswa', 'siswa-0301{Enter}')
  await choose('Tipe Izin', 'PULANG AWAL')
  await choose('Alasan Cepat', 'Sakit / Kondisi Fisik Kurang Fit')
  await press('Simpan Izin')
  expect(await screen.findByText(/• "Sakit \/ Kondisi Fisik Kurang Fit"/)).toBeTruthy()
  // A referral need not name its department.
  const referral = { ...(await permit('izin-6')), nama_jurusan: null }
  answerOnce('get', '/kesiswaan/piket', { body: { success: true, data: [referral] } })
  await pressLabel('Refresh Pantauan Jurusan')
  await screen.findByText(referral.SiswaAkademik.siswa.nama_siswa)
  // Whatever the page stored in the browser would otherwise still be there for the next test in
  // this file.
  localStorage.clear()
})

test('the gate takes the open permit over this morning’s, and never the result of an earlier text', async () => {
  await signIn('piket@sekolah.test')
  const { id: siswa_id = '', nis } = (await permit('izin-4')).SiswaAkademik.siswa
  await piketApi.createPermit({ siswa_id, tipe_izin: 'IZIN_KELUAR', alasan: 'Ke bank' })
  // The inner read finishes before `answerOnce` is set, so it does not use up the reply itself.
  // Reversing the list shows that order does not decide: the student has two permits under one
  // `nis`, and the open one must win.
  answerOnce('get', '/kesiswaan/piket', { body: { success: true, data: (await piketApi.getDailyPermits()).reverse() } })
  visit('/kesiswaan/pos-keamanan')
  await fillIn('Cari izin', `${nis}{Enter}`)
  expect((await verdict()).getByText(/Ke bank/)).toBeTruthy()
  // Closed behind the page's back. `dataChanged` makes the page read again, and a verdict on a
  // permit that is now closed has to go.
  await piketApi.markReturned((await piketApi.getDailyPermits()).find(({ alasan }) => alasan === 'Ke bank')!.id)
  await act(() => dataChanged('piket'))
  await waitFor(() => expect(screen.queryByLabelText('Hasil verifikasi')).toBeNull())

  await fillIn('Cari izin', 'izin-6')
  await screen.findByLabelText('Hasil pencarian')
  // The results for "izin-6" are on screen when "99" and Enter follow. The gate must judge the
  // whole text, "izin-699", and not take the match found for the shorter one.
  await user.keyboard('99{Enter}')
  await screen.findByText('TIDAK ADA IZIN AKTIF HARI INI untuk NIS / Kartu / QR: "izin-699"')
})

test('the gate judges nothing before a first answer, and keeps its list when a poll fails', async () => {
  await signIn('gerbang@sekolah.test')
  answerOnce('get', '/kesiswaan/piket', { status: 403 })
  visit('/kesiswaan/pos-keamanan')
  await screen.findByText('Daftar izin gagal dimuat')
  expect(screen.queryByLabelText('Cari izin')).toBeNull()
  // The 403 was for one request only, so the retry gets the real list.
  await press('Coba lagi')
  await screen.findByLabelText('Cari izin')
  answerOnce('get', '/kesiswaan/piket', { status: 403 })
  await act(() => dataChanged('piket'))
  await screen.findByText(/Daftar terakhir tetap dipakai/)
  // The second 403 came after a good answer, so izin-6 is still found in the list that was kept.
  await fillIn('Cari izin', 'izin-6{Enter}')
  expect((await verdict()).getByText('Belum diverifikasi Meja Piket')).toBeTruthy()
})

test('an overstay becomes a case only when the server has it; a referral is taken over; a permit is cancelled', async () => {
  await openApp('/kesiswaan/piket', 'piket@sekolah.test')
  const late = await row(/\(OVERSTAY\)/)
  const chat = vi.spyOn(window, 'open').mockReturnValue(null)
  await user.click(late.getByText('WA Ortu'))
  // The message is percent-encoded in the address and has to be decoded before its words can be
  // compared.
  expect(decodeURIComponent(String(chat.mock.calls[0]![0]))).toContain('Yth. Bapak/Ibu Wali dari')
  answerOnce('post', '/bpbk/cases', { status: 500 })
  await user.click(late.getByText('BK'))
  await screen.findByText(/Gagal mencatat eskalasi|server/i)
  // A failed save must not announce a case. The second press below sends a new request, which gets
  // the real reply.
  expect(screen.queryByText(/^Eskalasi kasus overstay/)).toBeNull()
  await user.click(late.getByText('BK'))
  await screen.findByText(/^Eskalasi kasus overstay/)
  expect(requests('post', '/bpbk/cases').at(-1)).toMatchObject({ body: { visibility: 'LIMITED' } })

  await press('Verifikasi')
  await pressLabel('🖨️ Cetak Slip Fisik Otomatis')
  await press('Simpan Izin')
  await gone('Rujukan Jurusan Menunggu Verifikasi')
  // Taking the referral over changes its status but keeps the department that raised it.
  expect(await permit('izin-6')).toMatchObject({ status: 'DISETUJUI', nama_jurusan: 'PPLG' })

  await user.click(late.getByTitle('Batalkan Izin Ini'))
  await answer('Batalkan Izin')
  await gone(/\(OVERSTAY\)/)
})

test('the late list is today’s, and tells who still has to be spoken with', async () => {
  await signIn('piket@sekolah.test')
  const today = getTenantToday()
  // Each change is spread last over a late arrival of today: siswa-0300 is late for a lesson,
  // siswa-0301 is already dealt with, and siswa-0302 was late yesterday and must not be listed.
  const days = [LATE_FOR_LESSON, { status: 'SELESAI' }, { tanggal: addDays(today, -1) }]
  for (const [n, change] of days.entries())
    await kesiswaanApi.createPelanggaran({
      ...LATE_ARRIVAL,
      tanggal: today,
      siswa_id: `siswa-030${n}`,
      ...change,
    } as never)
  const names = await Promise.all([0, 1, 2].map(async (n) => (await siswaApi.detail(`siswa-030${n}`)).nama_siswa))
  visit('/kesiswaan/piket')
  await press('Terlambat')
  await screen.findAllByText('Perlu dibina')
  const stateOf = async (name: string) => {
    await fillIn('Pencarian', name)
    // `lateQuery` leaves the previous rows standing while a new search is read, so the column is
    // trusted only once every row bears the name.
    await waitFor(() => expect(column('Nama Siswa').every((one) => one === name)).toBe(true))
    return column('Pembinaan')
  }
  expect(await stateOf(names[0]!)).toContain('Perlu dibina')
  expect(await stateOf(names[1]!)).toContain('Sudah dibina')
  await fillIn('Pencarian', names[2]!)
  await screen.findByText('Tidak ada siswa terlambat hari ini')

  await press('Riwayat')
  const [permit] = await piketApi.getDailyPermits()
  await fillIn('Cari riwayat siswa', permit!.SiswaAkademik.siswa.nama_siswa)
  await waitFor(() =>
    expect(screen.getByLabelText('Cari riwayat siswa').closest('.card')!.querySelectorAll('li')).toHaveLength(1),
  )
  await press('Rekap')
  await press('Kemarin')
  await waitFor(() =>
    expect(requests('get', '/kesiswaan/piket').at(-1)!.query).toMatchObject({ date: addDays(today, -1) }),
  )
  // "TKRO" becomes the area "Jurusan TKRO" in `getPiketPersonaConfig`, whose subtitle ends with
  // it.
  await choose('Pos piket', 'Piket Jurusan TKRO')
  await screen.findByText(/di area Jurusan TKRO/)
})
