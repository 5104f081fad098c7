/*
 * Checks the level rule on its own, and the achievements screen through the running app. The
 * screen tests sign in as a user, act through visible labels, and then look at the rows, the
 * request bodies or the records the API returns. Where a test needs known rows, it creates them
 * through the API before visiting the page.
 */
import { screen } from '@testing-library/react'
import { openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, column, fillIn, gone, press, pressLabel, row, rowAction } from '@tests/screen'
import { expect, test } from 'vitest'

import { getTenantToday } from '@/core/time'
import { kesiswaanApi } from '@/student-affairs/api'

import { levelOf } from './rules'

// The note says "Kab." in every case, so the cases prove the order: a stored level beats the
// title, the title beats the note, and only a title without a level lets the note decide.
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
  // The offer to change the student shows that the pick has been taken, so the next step does not
  // run ahead of it.
  await screen.findByText('Ganti Siswa')
  // Neither name nor points are typed in this test: the row's title and the 25 points expected
  // below must come from this type.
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

test('of three achievements one is changed, another deleted, and a field shows its own', async () => {
  await signIn('kesiswaan@sekolah.test')
  const titles = ['Uji satu', 'Uji dua', 'Uji tiga']
  // The 7 points mark this test's records, which are picked out by that number further down.
  const record = { keterangan: 'Dispora', poin: 7, tanggal: getTenantToday(), tingkat_prestasi: 'KOTA' }
  // Gives the titles to siswa-0300, siswa-0301 and siswa-0302 in turn, so each remaining record
  // can be told by its student.
  for (const [n, nama_prestasi] of titles.entries())
    await kesiswaanApi.createPrestasiSiswa({ ...record, nama_prestasi, siswa_id: `siswa-030${n}` })
  visit('/kesiswaan/prestasi')
  await rowAction('Uji dua', 'Edit Prestasi')
  await fillIn('Nama Prestasi & Penghargaan', 'Uji empat')
  await press('Simpan Perubahan')
  await row('Uji empat')
  // The type may be kept without being told.
  expect(requests('put')[0]?.body).not.toHaveProperty('jenis_prestasi_id')
  await rowAction('Uji tiga', 'Hapus Prestasi')
  await answer('Hapus Prestasi')
  await gone('Uji tiga')
  const left = (await kesiswaanApi.getPrestasiSiswa({ limit: 200 })).rows.filter((one) => one.poin === 7)
  expect(Object.fromEntries(left.map((one) => [one.siswa_id, one.nama_prestasi]))).toEqual({
    'siswa-0300': 'Uji satu',
    'siswa-0301': 'Uji empat',
  })
  // `record` holds no title, so this checks that note, points, date and level are as they were
  // created.
  expect(left[0]).toMatchObject(record)

  await pressLabel('Saringan')
  await choose('Bidang', 'Keorganisasian')
  // The test's own records were created without a type and so have no field; any chosen field must
  // drop them.
  await gone('Uji satu')
  await press('Tampilkan Semua Kolom')
  for (const text of column('Bidang')) expect(text).toBe('ORGANISASI')
})

test('the principal reads achievements and is offered no change', async () => {
  await openApp('/kesiswaan/prestasi', 'kepsek@sekolah.test')
  await screen.findAllByLabelText(/^Lihat Detail Prestasi /)
  // Absence is checked only after rows have appeared, since a page still loading would show no
  // such buttons either.
  expect(screen.queryByLabelText(/^(Tambah|Edit|Hapus) Prestasi/)).toBeNull()
})

test('a class of an earlier year is that of its time', async () => {
  await signIn('kesiswaan@sekolah.test')
  // Borrows a student from a violation listed under class xi-tkro-1, so that the present class is
  // known.
  const { rows } = await kesiswaanApi.getPelanggaran({ kelas_id: 'xi-tkro-1', limit: 1 })
  const record = { nama_prestasi: 'Uji lama', tanggal: '2026-03-02', keterangan: '', poin: 7 }
  await kesiswaanApi.createPrestasiSiswa({ ...record, siswa_id: rows[0]!.siswa_id })
  visit('/kesiswaan/prestasi')
  await pressLabel('Saringan')
  await choose('Tahun pelajaran', '2025/2026')
  await choose('Kelas', /^X TKRO 1/)
  expect((await row('Uji lama')).getByText('X TKRO 1')).toBeTruthy()
  // The student's present class must not find the record, because in the chosen year the student
  // was still in X TKRO 1.
  await choose('Kelas', /^XI TKRO 1/)
  await gone('Uji lama')
})
