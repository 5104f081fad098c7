/*
 * Walks through the Dapodik page in the running app: it updates two students in two columns,
 * records one departure, and imports one newcomer. The staged rows read at the start supply both
 * the students to tick and the values expected afterwards. The steps share one session, so their
 * order matters.
 */
import { fireEvent, screen, waitFor, within } from '@testing-library/react'
import { openApp, requests } from '@tests/app'
import { choose, fillIn, gone, press, pressLabel, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { addDays } from '@/core/days'
import { getTenantToday } from '@/core/time'
import { siswaApi } from '@/students/api'

import { getStagedComparisonRows } from './api'

test('the ticked students follow Dapodik in the chosen columns, one leaves, and one newcomer is admitted', async () => {
  await openApp('/academic/dapodik', 'tu@sekolah.test')
  const rows = await getStagedComparisonRows()
  const differing = (wanted: string) => rows.filter(({ diffs }) => diffs?.some(({ field }) => field === wanted))
  // `renamed` and `other` both differ in name, but `other` is left unticked to show that an update
  // keeps to the selection.
  const [[renamed, other], [born]] = [differing('nama'), differing('tempat_lahir')]
  // Taken before the update, as the comparison further down needs the untouched record.
  const before = await siswaApi.detail(other!.id!)
  for (const { nama } of [renamed!, born!]) await pressLabel(`Pilih ${nama}`)
  await press('Perbarui dari Dapodik')
  const title = await screen.findByText('Pilih Kolom yang Diperbarui')
  const columns = within(title.closest<HTMLElement>('[role=dialog]')!)
  for (const column of ['Nama Lengkap Siswa', 'Tempat Lahir']) await user.click(columns.getByText(column))
  await press('Perbarui Data')
  await gone('Pilih Kolom yang Diperbarui')
  // The dialog can close before the server has answered, so the new name is awaited.
  await waitFor(async () =>
    expect((await siswaApi.detail(renamed!.id!)).nama_siswa).toBe(
      renamed!.diffs!.find(({ field }) => field === 'nama')!.dapodik,
    ),
  )
  const place = born!.diffs!.find(({ field }) => field === 'tempat_lahir')!.dapodik
  expect(await siswaApi.detail(born!.id!)).toMatchObject({ tempat_lahir: place })
  expect(await siswaApi.detail(other!.id!)).toEqual(before)

  await pressLabel(`Pilih ${other!.nama}`)
  await press('Mutasi / Keluar')
  await choose('Status Baru', 'Keluar')
  // A day other than today shows that the date sent is the one entered, not a default.
  const tanggal = addDays(getTenantToday(), -2)
  fireEvent.change(screen.getByLabelText('Tanggal Efektif'), { target: { value: tanggal } })
  await fillIn('Alasan', 'Bekerja')
  await press('Proses Mutasi')
  await gone('Proses Mutasi')
  expect(requests('post', '/academic/siswa/bulk-status').map(({ body }) => body)).toMatchObject([
    { ids: [other!.id], status: 'KELUAR', tanggal: expect.stringContaining(tanggal), keterangan: 'Bekerja' },
  ])

  await choose('Kategori selisih', 'Hanya di Dapodik')
  const newcomers = rows.filter(({ status }) => status === 'DAPODIK_ONLY')
  await pressLabel(`Pilih ${newcomers[1]!.nama}`)
  await press('Impor 1 Siswa')
  // The import waits until the class choice for the newcomer's group is on screen.
  await screen.findByLabelText(/^Kelas untuk /)
  await press('Impor Sekarang')
  await gone('Impor Sekarang')
  // Looks up every newcomer, not just the imported one, to show that the others stayed out of the
  // register.
  const admitted = await Promise.all(newcomers.map(({ nisn }) => siswaApi.list({ search: nisn! })))
  expect(admitted.map(({ rows: [siswa] }) => siswa?.Kelas?.nama_kelas)).toEqual(
    newcomers.map((_, place) => (place === 1 ? 'XII TJKT 1' : undefined)), // Dapodik's "12 TKJ 1"
  )
})
