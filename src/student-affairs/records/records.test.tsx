/*
 * Checks the point and level rules as plain functions, then drives the screens for late arrivals,
 * the catalogue, achievements and the case roster as a signed-in user would. The screen tests
 * judge by what appears and, in several cases, by the requests the app sent, so a change in the
 * wording of a message or in a request body breaks them.
 */
import { screen, waitFor, within } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { choose, fillIn, gone, press, pressLabel, row, rowAction, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { kesiswaanApi } from '@/student-affairs/discipline/api'
import { LATE_ARRIVAL } from '@/student-affairs/discipline/rules'

import { levelOf, netPointsOf } from './rules'

// A stored level wins over the title: the first row says "Nasional" but stays PROVINSI. With null
// the title's wording is used, and the third title names no level at all.
test.each([
  ['PROVINSI', 'Juara Nasional', 'PROVINSI'],
  [null, 'Olimpiade Internasional', 'INTERNASIONAL'],
  [null, 'Juara 2 Futsal', 'KOTA'],
])('the level of %s, "%s"', (tingkat_prestasi, nama_prestasi, level) => {
  expect(levelOf({ tingkat_prestasi, nama_prestasi, keterangan: 'Dispora Kab. Bandung' })).toBe(level)
})

test('net points turn amber above 30 and red above 75', () => {
  // Ten achievement points are taken off each figure, giving 30, 31, 75 and 76. That tests both
  // limits from either side: 30 is still green and 75 still amber.
  const variants = [40, 41, 85, 86].map(
    (poin_pelanggaran) => netPointsOf({ poin_pelanggaran, poin_prestasi: 10 }).variant,
  )
  expect(variants).toEqual(['success', 'warning', 'warning', 'error'])
})

test('after a partly failed mass follow-up only the failed record is sent again', async () => {
  await signIn('piket@sekolah.test')
  const { rows } = await kesiswaanApi.getPelanggaran({ status: 'PERLU_PEMBINAAN', limit: 200 })
  visit('/attendance/terlambat')
  const dialog = within(await screen.findByRole('dialog'))
  await dialog.findAllByText(rows[0]!.Siswa!.nama_siswa)
  // Nothing is ticked yet, so this press must end in the message below and send nothing; the count
  // of PUTs at the end relies on that.
  await press('Konfirmasi Pembinaan')
  await screen.findByText('Pilih minimal 1 siswa terlambat')
  await user.click(dialog.getAllByRole('checkbox')[0]!)
  await fillIn('Tindakan Pembinaan', 'Apel')
  // One record is refused on the first attempt, which leaves it alone for the second press.
  answerOnce('put', `/kesiswaan/pelanggaran/${rows[0]!.id}`, { status: 500 })
  await press('Konfirmasi Pembinaan')
  await screen.findByText(/^1 dari \d+ catatan belum tersimpan/)
  await press('Konfirmasi Pembinaan')
  await screen.findByText('⚡ Berhasil mengonfirmasi pembinaan masal untuk 1 siswa terlambat!')
  // The first press sends one PUT for every row and the second only the failed one: three rows
  // would make four.
  expect(requests('put')).toHaveLength(rows.length + 1)
  expect(requests('put').at(-1)?.body).toEqual({
    status: 'SELESAI',
    keterangan: `${LATE_ARRIVAL.keterangan} | [TINDAKAN]: Apel`,
  })
})

test('a catalogue entry needs a point, and an edit changes it', async () => {
  await openApp('/kesiswaan/jenis-pelanggaran', 'kesiswaan@sekolah.test')
  await press('Jenis Prestasi')
  await rowAction('Juara Lomba Debat', 'Ubah')
  await fillIn('Poin', '0')
  await press('Simpan Perubahan')
  await screen.findByText('Poin prestasi minimal 1')
  await fillIn('Poin', '35')
  await press('Simpan Perubahan')
  await (await row('Juara Lomba Debat')).findByText('35')
  // An edit must not create a second entry, so no POST may have been sent.
  expect(requests('post')).toEqual([])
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
  // The points were never typed in; 25 comes with the chosen type.
  expect(requests('post')[0]?.body).toMatchObject({
    siswa_id: 'siswa-0300',
    poin: 25,
    tingkat_prestasi: 'INTERNASIONAL',
  })
})

test('the principal reads achievements and is offered no change', async () => {
  await openApp('/kesiswaan/prestasi', 'kepsek@sekolah.test')
  await screen.findAllByTitle('Lihat Detail Prestasi')
  // Waiting for the rows first matters: on a screen still loading, the buttons would be missing
  // for anybody.
  expect(screen.queryByLabelText(/^(Tambah|Edit|Hapus) Prestasi/)).toBeNull()
})

test('another class of the case roster begins at its first page', async () => {
  await openApp('/bpbk/siswa', 'bpbk@sekolah.test')
  // Leaving page one first is what gives the later check of `page: '1'` its meaning.
  await pressLabel('Halaman Berikutnya')
  await choose('Pilih Kelas', /^XI TKRO 1/)
  await waitFor(() =>
    expect(requests('get', '/academic/siswa').at(-1)?.query).toMatchObject({ page: '1', kelas_id: 'xi-tkro-1' }),
  )
})
