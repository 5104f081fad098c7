import { screen, within } from '@testing-library/react'
import { answerOnce, openApp, openNewSchool, requests, signIn, visit } from '@tests/app'
import { fillIn, gone, press, user } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { noteCardLogin } from '@/core/examMode'
import { useAuthStore } from '@/core/session'
import { getTenantToday } from '@/core/time'

const student = 'siswa@sekolah.test'

test('a student is called to an open exam once, and finds the standings', async () => {
  await openApp('/dashboard', student)
  await press('Buka Menu CBT')
  await screen.findByText('HARI INI')
  await press('Ringkasan')
  await screen.findByText(/^#\d+$/, { selector: 'p' })
  expect(screen.queryByText('Nanti Saja')).toBeNull()
  await press('Peringkat Kehadiran')
  await screen.findByText('Tutup Klasemen')
  expect(screen.getAllByText('Anda').length).toBeGreaterThan(0)
  await press('Tutup Klasemen')

  const [good, bad] = [/^Pengurus Organisasi/, /^Terlambat Masuk/]
  await press('Poin Prestasi')
  const book = within(await screen.findByRole('dialog'))
  expect([book.queryAllByText(good).length, book.queryAllByText(bad).length]).toEqual([1, 0])
  await press('Tutup Buku Prestasi')
  await press('Skor Disiplin')
  await user.click(await screen.findByRole('tab', { name: 'Pelanggaran' }))
  // The overview, out of sight, still has one and two.
  expect([screen.queryAllByText(good).length, screen.queryAllByText(bad).length]).toEqual([1, 4])
})

test('an intern whose phone stayed open overnight has not checked in yet', async () => {
  vi.useFakeTimers({ toFake: ['Date', 'setInterval', 'clearInterval'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  const records = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction('petugas@sekolah.test', 'rahasia')
  const { siswa_id } = records.get('hubin/penempatan', 'pkl-1')!
  const day = { siswa_pkl_id: 'pkl-1', siswa_id, tanggal: getTenantToday(), jam_masuk: '07:02:00' }
  records.put('hubin/absensi', { id: 'today', ...day, status: 'HADIR', is_verified: false })
  visit('/dashboard')
  await screen.findByText('Masuk 07:02 WIB')
  vi.setSystemTime(Date.now() + 86_400_000)
  vi.advanceTimersByTime(15_000)
  expect(await screen.findByText('Belum check-in hari ini')).toBeTruthy()
})

test('an online lesson leads students to its room and to what is pinned', async () => {
  const records = openNewSchool().store.of('cakrawala')
  await useAuthStore.getState().loginAction(student, 'rahasia')
  const kelas_id = useAuthStore.getState().user?.siswa_profile?.kelas_id
  const tanggal = getTenantToday()
  records.put('attendance/sesi-absensi', {
    id: 'daring',
    kelas_id: String(kelas_id),
    tanggal,
    mapel_id: 'MTK',
    guru_id: 'guru-guru',
    waktu_mulai: `${tanggal}T00:00:00+07:00`,
    waktu_selesai: `${tanggal}T23:59:00+07:00`,
    status: 'BERLANGSUNG',
    ProgresMateri: {
      judul_materi: 'Eksponen',
      mode_pelaksanaan: 'DARING_LIVE',
      instruksi_tugas: 'Kerjakan halaman 12.',
      perangkat_ajar_id: 'perangkat-1',
      referensi_json: ['https://contoh.id/eksponen'],
    },
  })
  visit('/dashboard')
  await press('Belajar Daring')
  await screen.findByText('Kerjakan halaman 12.')
  for (const text of ['https://contoh.id/eksponen', 'Masuk Ruang Daring']) expect(screen.getByText(text)).toBeTruthy()
  await press('Baca Modul')
  await screen.findByText('1. Mengenal Eksponen dan Logaritma')
})

test('the month’s share comes from its counts, the streak from the days of the recap', async () => {
  await signIn('siswa@sekolah.test')
  answerOnce('get', '/attendance/me/stats', { body: { success: true, data: { HADIR: 12, ALPA: 8 } } })
  const data = ['ALPA', 'HADIR', 'TERLAMBAT'].map((status, n) => ({ status, tanggal: `2026-12-0${n + 1}` }))
  answerOnce('get', '/attendance/rekap/siswa/siswa-0642/bulanan', { body: { success: true, data } })
  visit('/dashboard')
  await screen.findByText('60%')
  expect(await screen.findByText(/Prajurit/)).toBeTruthy()
  expect(await screen.findByText('2 Hari Streak')).toBeTruthy()
})

test('a student finds his own clubs alone', async () => {
  await signIn(student)
  const data = [
    { id: '1', siswa_id: useAuthStore.getState().user?.siswa_id, eskul_nama: 'Futsal' },
    { id: '2', siswa_id: 'siswa-0001', eskul_nama: 'Karate' },
  ]
  answerOnce('get', '/attendance/anggota-kegiatan-eskul/ALL', { body: { success: true, data } })
  visit('/dashboard?tab=ekskul')
  await screen.findByText('Futsal')
  expect(screen.queryByText('Karate')).toBeNull()
})

test('after a sign-in with an exam card there are only the exams, until the session ends', async () => {
  await signIn(student)
  noteCardLogin(useAuthStore.getState().user?.id)
  visit('/dashboard?tab=profil')
  await screen.findByText('Kerjakan Ujian')
  expect([screen.queryByText('Profil'), requests('get', '/kesiswaan/pelanggaran')]).toEqual([null, []])
})

test('a post without a year is of the active one, and a refused password stays typed', async () => {
  await signIn(student)
  answerOnce('get', '/cbt/engine/my-exams', { body: { success: true, data: [] } })
  const data = {
    id: 'siswa-1',
    nama_siswa: 'Ani',
    assignments: [{ id: '1', custom_title: 'Wakil KM', kelas_nama: 'X' }],
  }
  answerOnce('get', '/academic/siswa/me', { body: { success: true, data } })
  visit('/dashboard?tab=profil')
  await screen.findByText(/^Rombel: X • TP: 20\d\d\/20\d\d$/)

  await press('Ganti Password')
  await fillIn('Password Baru', 'Sandi-baru-2026')
  await press('Simpan Password')
  await screen.findByText('Password lama dan password baru harus diisi')
  await fillIn('Password Lama', 'salah')
  answerOnce('post', '/auth/change-password', { status: 422, body: { message: 'Password lama salah.' } })
  await press('Simpan Password')
  await screen.findByText('Password lama salah.')
  expect(screen.getByLabelText<HTMLInputElement>('Password Baru').value).toBe('Sandi-baru-2026')

  answerOnce('post', '/auth/change-password', { body: { success: true } })
  await press('Simpan Password')
  await gone('Simpan Password')
})
