import { fireEvent, screen } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { column, fillIn, press } from '@tests/screen'
import { expect, test } from 'vitest'

import { getTenantToday } from '@/core/time'

const type = (label: string, value: string) => fireEvent.change(screen.getByLabelText(label), { target: { value } })

test('a leave that ends before it starts is refused in the form, and the mended one is sent', async () => {
  await openApp('/my-attendance', 'siswa@sekolah.test')
  await press('Ajukan Izin / Sakit')
  await fillIn('Alasan atau keterangan lengkap izin', 'Demam')
  type('Tanggal selesai izin', '2020-01-01')
  await press('Kirim Pengajuan')
  await screen.findByText('Tanggal selesai tidak boleh sebelum tanggal mulai.')
  type('Tanggal selesai izin', getTenantToday())
  await press('Kirim Pengajuan')
  expect(await screen.findByText('Pengajuan izin/sakit berhasil dikirim ke Wali Kelas!')).toBeTruthy()
})

test('a month that was not read gives no level, and can be read again', async () => {
  await signIn('siswa@sekolah.test')
  answerOnce('get', '/attendance/me/stats', { status: 403 })
  visit('/my-attendance')
  await screen.findByText('Presensi gagal dimuat')
  expect(screen.queryByText(/hari beruntun/)).toBeNull()
  await press('Coba lagi')
  await screen.findByText('Kalender Visual Presensi')
})

test('a student looks up only himself, and a day without a status is no absence', async () => {
  await signIn('siswa@sekolah.test')
  const data = { detail: [{ tanggal: getTenantToday(), jam_masuk: '06:41' }] }
  answerOnce('get', '/attendance/rekap/siswa/siswa-0642/bulanan', { status: 200, body: { success: true, data } })
  visit('/attendance/rekap/siswa-bulanan')
  await screen.findByText('06:41')
  expect([column('Status'), requests('get', '/academic/siswa')]).toEqual([['-'], []])
})
