import { screen, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, fillIn, gone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { expect, onTestFinished, test } from 'vitest'

import { getGerbangPendingSiswa } from '@/attendance/gate/api'
import { getTenantToday } from '@/core/time'
import { useGateExitStore } from '@/student-affairs/duty-desk/state'

import { createGateGuestLog } from './api'

const officer = 'gerbang@sekolah.test'
const log = '/attendance/gerbang/log'
const post = (section: string) => `/dashboard?tab=satpam&subtab=${section}`
const visitor = { tipe_orang: 'TAMU', arah: 'MASUK', nama_tamu: 'Pak Darma', keperluan_tamu: 'Servis AC' } as const

test('the post takes taps while its figures cannot be read, and says so', async () => {
  await signIn(officer)
  const [student] = await getGerbangPendingSiswa({})
  answerOnce('get', '/dashboard/gerbang/stats', { status: 403 })
  visit(post('scan'))
  await screen.findByText('Statistik gerbang gagal dimuat.')
  await user.type(await screen.findByPlaceholderText('Scan Kartu RFID / QR...'), `${student!.id}{Enter}`)
  await row(student!.nama_siswa)
  expect(requests('post', '/attendance/gerbang/tap')).toMatchObject([{ body: { device_id: 'POS_GERBANG_1' } }])
})

test('a visitor behind a hundred later records is listed, and stays checked out', async () => {
  await signIn(officer)
  await createGateGuestLog(visitor)
  for (let n = 0; n < 101; n++) await createGateGuestLog({ ...visitor, nama_tamu: 'Rombongan' })
  visit(post('buku_tamu'))
  await user.click((await row('Pak Darma')).getByText('Checkout Keluar'))
  await screen.findByText(/^Tamu Pak Darma berhasil checkout/)
  visit(post('buku_tamu'))
  const guest = await row('Pak Darma')
  await guest.findByText(/^Keluar: \d/)
  guest.getByText(/^Masuk: \d/)
  expect(guest.queryByText('Checkout Keluar')).toBeNull()
})

test('a verified exit outlasts the next read, and a waiting permit lets nobody out', async () => {
  onTestFinished(() => useGateExitStore.setState({ exitTimes: {} }))
  await openApp(post('izin_keluar'), officer)
  const waiting = await row('Menuju Meja Piket')
  expect(waiting.queryByText(/^Keluar:|Verifikasi Keluar/)).toBeNull()
  // The tile, the menu and the list count the same permits.
  const outside = screen.getAllByText('Di Luar Sekolah', { selector: 'li *' }).length
  await screen.findByText(`${outside} Siswa di Luar / Izin`)
  await screen.findByText(`${outside} Izin`)

  const li = screen.getAllByText('Konfirmasi Kembali').at(-1)!.closest('li')!
  await user.click(within(li).getByText('Verifikasi Keluar'))
  const toast = await screen.findByText(/terverifikasi keluar gerbang/)
  const [, name = ''] = /^Siswa (.*) terverifikasi/.exec(toast.textContent)!
  visit(post('izin_keluar'))
  const permit = await row(name)
  await user.click(permit.getByText('Konfirmasi Kembali'))
  await screen.findByText(/telah kembali ke area sekolah/)
  await expect.poll(async () => (await row(name)).queryByText('Konfirmasi Kembali')).toBeNull()
  ;(await row(name)).getByText(/^Keluar: \d/)
  expect(requests('patch')).toHaveLength(1)
})

test('a violation needs a student, and without a kind costs five points', async () => {
  await openApp(post('pelanggaran'), officer)
  await press('Simpan Pelanggaran')
  await screen.findByText('Harap pilih siswa yang melakukan pelanggaran.')
  await user.type(screen.getByPlaceholderText('Ketik nama atau NIS siswa...'), 'siswa-0001{Enter}')
  await screen.findByLabelText(/^Ganti /, { selector: 'form button' })
  await fillIn('Tindakan', 'Teguran')
  await press('Simpan Pelanggaran')
  await row('+5 Poin')
  expect(requests('post', '/kesiswaan/pelanggaran').map(({ body }) => body)).toEqual([
    {
      siswa_id: 'siswa-0001',
      jenis_pelanggaran: 'Pelanggaran Pos Gerbang',
      poin: 5,
      keterangan: 'Teguran',
      tanggal: getTenantToday(),
      status: 'DITINDAK',
    },
  ])
})

test('the office empties a field of a visit, and deletes the visit', async () => {
  await signIn('tu@sekolah.test')
  await createGateGuestLog({ ...visitor, instansi_tamu: 'CV Sejuk' })
  visit('/attendance/buku-tamu')
  await rowAction('Pak Darma', 'Ubah')
  await fillIn('Instansi / Asal', '')
  await press('Simpan Perubahan')
  await gone('CV Sejuk')
  await gone('Simpan Perubahan')
  await rowAction('Pak Darma', 'Hapus')
  await answer('Ya, Hapus')
  await gone('Pak Darma')
  expect(requests('post', log)).toHaveLength(1)
})

test('a terminal needs an id and a name, and keeps its id when it is changed', async () => {
  await openApp('/attendance/devices')
  await pressLabel('Tambah Perangkat')
  await press('Daftarkan Alat')
  await screen.findByText('Device ID / MAC Hardware wajib diisi')
  await press('Batal')
  await rowAction('Kamera Lobi', 'Ubah')
  await fillIn('Nama Terminal Perangkat', 'Kamera Aula')
  await press('Simpan Perubahan')
  await row('Kamera Aula')
  expect(requests('put')).toMatchObject([{ body: { device_id: 'CAM-LOBI-01', name: 'Kamera Aula', kelas_id: '' } }])
  expect(requests('post', '/attendance/devices')).toEqual([])
})

test('a face template is deleted only after the question', async () => {
  await openApp('/attendance/face-templates', officer)
  const [button] = await screen.findAllByLabelText(/^Hapus Template /)
  await user.click(button!)
  await answer('Batal')
  expect(requests('delete')).toEqual([])
  await user.click(button!)
  await answer('Ya, Hapus')
  await screen.findByText('Template berhasil dihapus')
})
