/*
 * Walks through the regions page as a super admin: down from a province to a village, adding a
 * district and a village on the way, then back up and through the search. The steps build on each
 * other, since later ones need the regions added before.
 */
import { screen, waitFor, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { openApp, requests } from '@tests/app'
import { expect, test } from 'vitest'

const user = userEvent.setup()
/**
 * Waits for the region's row, then goes one level down with its button.
 */
const enter = async (region: string) => user.click(await screen.findByTitle(`Telusuri sub-wilayah di dalam ${region}`))

test('regions are kept level by level, down to the village', async () => {
  await openApp('/superadmin/wilayah', 'superadmin@kelvora.test')
  await enter('DI Yogyakarta')
  const city = within((await screen.findByText('Kota Yogyakarta')).closest('tr')!)
  city.getByText('34 DI Yogyakarta')
  city.getByText('0 Sub')
  await user.click(city.getByTitle('Tambah Kecamatan di bawah Kota Yogyakarta'))
  await user.type(await screen.findByLabelText('Nama'), 'Danurejan')
  await user.click(screen.getByText('Tambah Wilayah'))
  // The code still holds only the parent's "34.71.", which the form refuses.
  await screen.findByText(/^Kode terdiri atas angka/)
  // Typed after that beginning, this makes "34.71.01".
  await user.type(screen.getByLabelText('Kode'), '01')
  await user.click(screen.getByText('Tambah Wilayah'))
  // The count in the row follows the new district without a reload.
  await city.findByText('1 Sub')

  await user.click(city.getByLabelText('Hapus Wilayah Kota Yogyakarta'))
  await user.click(await screen.findByText('Mengerti'))
  // The city now has a sub-region, so the dialog could only be acknowledged and no request went
  // out.
  expect(requests('delete')).toEqual([])

  await enter('Kota Yogyakarta')
  await enter('Danurejan')
  await user.click(await screen.findByLabelText('Tambah Desa / Kelurahan'))
  await user.type(await screen.findByLabelText('Kode'), '1001')
  await user.type(screen.getByLabelText('Nama'), 'Bausasran')
  await user.click(screen.getByText('Tambah Wilayah'))
  const village = within((await screen.findByText('Bausasran')).closest('tr')!)
  village.getByText('Tingkat Akhir')
  // A village is the last level, so its row offers no way to add below it.
  expect(village.queryByText('+ Sub')).toBeNull()

  // From inside Danurejan, back leads to the list of the city, where Danurejan is a row.
  history.back()
  await screen.findByText('Danurejan')
  await user.click(screen.getByText('Indonesia'))
  await user.type(await screen.findByPlaceholderText('Cari di seluruh Indonesia...'), 'Bausasran')
  // The search from the top finds the village, and its row names the district it lies in.
  await waitFor(() => screen.getByText('34.71.01 Danurejan'))
})
