/*
 * Runs an edit in the catalogue of achievements through the screen: 0 points is refused, 35 is
 * saved and shown.
 */
import { screen } from '@testing-library/react'
import { openApp, requests } from '@tests/app'
import { fillIn, press, row, rowAction } from '@tests/screen'
import { expect, test } from 'vitest'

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
  // Any POST here would mean that the edit had created an entry instead of updating one.
  expect(requests('post')).toEqual([])
})
