import { screen } from '@testing-library/react'
import { openApp, requests } from '@tests/app'
import { choose, fillIn, gone, press, pressLabel, row } from '@tests/screen'
import { expect, test } from 'vitest'

import { levelOf } from './rules'

test.each([
  ['PROVINSI', 'Juara Nasional', 'PROVINSI'],
  [null, 'Olimpiade Internasional', 'INTERNASIONAL'],
  [null, 'Juara 2 Futsal', 'KOTA'],
])('the level of %s, "%s"', (tingkat_prestasi, nama_prestasi, level) => {
  expect(levelOf({ tingkat_prestasi, nama_prestasi, keterangan: 'Dispora Kab. Bandung' })).toBe(level)
})

test('an achievement takes its type’s points and keeps its level', async () => {
  await openApp('/kesiswaan/prestasi', 'kesiswaan@sekolah.test')
  await pressLabel('Tambah Prestasi')
  await fillIn('Siswa', 'siswa-0300{Enter}')
  await screen.findByText('Ganti Siswa')
  await choose('Jenis Prestasi', /^Juara Lomba Debat/)
  await choose('Tingkat', 'Internasional')
  await press('Simpan')
  await gone('Catat Prestasi Siswa')
  expect((await row('Juara Lomba Debat')).getByText('Internasional')).toBeTruthy()
  expect(requests('post')[0]?.body).toMatchObject({
    siswa_id: 'siswa-0300',
    poin: 25,
    tingkat_prestasi: 'INTERNASIONAL',
  })
})

test('the principal reads achievements and is offered no change', async () => {
  await openApp('/kesiswaan/prestasi', 'kepsek@sekolah.test')
  await screen.findAllByLabelText(/^Lihat Detail Prestasi /)
  expect(screen.queryByLabelText(/^(Tambah|Edit|Hapus) Prestasi/)).toBeNull()
})
