/*
 * Runs both desks through the whole app, signed in as a user, with answers from the test server.
 * The first test forces failures to see which figures the tool keeper's desk works out for itself;
 * the second changes repairs on screen and checks both the display and the stored state.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { answer, choose, column, fillIn, press, row, user } from '@tests/screen'
import { expect, test } from 'vitest'

import { sarprasApi } from '@/facilities/api'

/**
 * The total is given apart from the list, so a test can claim more rows than it sends.
 */
const listed = (list: object[], total: number) => ({ body: { success: true, data: { list, pagination: { total } } } })

test("without the server's figures the tool keeper's are those of the whole lists, and a failed read is no zero", async () => {
  await signIn('toolman@sekolah.test')
  for (const path of ['/dashboard/toolman/stats', '/sarpras/repairs']) answerOnce('get', path, { status: 403 })
  // The two loan answers carry one row each but totals of 2 and 7, so "9 Unit" shows that the
  // totals are added and not the rows. With 4 assets, 4 - 9 is held at 0, hence "0 Unit".
  answerOnce('get', '/sarpras/loans', listed([{ id: '1', status: 'OVERDUE' }], 2))
  answerOnce('get', '/sarpras/loans', listed([{ id: '2', status: 'ACTIVE' }], 7))
  answerOnce('get', '/sarpras/assets', listed([], 4))
  visit('/dashboard?tab=toolman')
  for (const text of ['9 Unit', '0 Unit', '4 Item', 'Coba lagi']) await screen.findByText(text)
  expect(screen.queryByText(/Semua Berfungsi Baik|Siap Operasional/)).toBeNull()
})

test('a repair is reported, another finished and a third withdrawn, and the figures follow', async () => {
  // Reads past the screen, through the API. The map is keyed by asset name, so of two repairs for
  // one asset the later row wins.
  const repairs = async () =>
    new Map((await sarprasApi.getRepairs({ limit: 50 })).rows.map(({ Asset, status }) => [Asset?.nama, status]))
  await openApp('/dashboard?tab=sarpras', 'sarpras@sekolah.test')
  await press('5 Unit')
  await press('Lapor Perbaikan')
  await choose('Aset', 'Bor Tangan Listrik (ALT-011) - [Stok: 1]')
  await fillIn('Biaya Perbaikan', '150000')
  await fillIn('Keluhan / Kerusakan', 'Sakelar macet')
  await press('Simpan')
  await screen.findByText('Data perbaikan berhasil dibuat')
  // The cost typed as text must go out as a number, and the untouched technician as an empty
  // string.
  expect(requests('post', '/sarpras/repairs')[0]?.body).toEqual({
    asset_id: 'aset-bor',
    teknisi: '',
    biaya: 150_000,
    deskripsi: 'Sakelar macet',
  })

  await user.click((await row('Bengkel Sumber Teknik')).getByText('Selesai'))
  await answer('Ya, Selesai')
  expect(await screen.findByText('4 Unit')).toBeTruthy()
  await user.click((await row(/^Motor panas/)).getByText('Batal'))
  await answer('Ya, Batal')
  await waitFor(async () => expect((await repairs()).get('Mixer Adonan 10 Liter')).toBe('BATAL'))
  expect((await repairs()).get('Kompresor Udara')).toBe('SELESAI')

  // The set accepts several rows with the same status, but an empty column would fail.
  await choose('Status', 'Dibatalkan')
  await waitFor(() => expect(new Set(column('Status'))).toEqual(new Set(['Dibatalkan'])))
})
