/*
 * Drives the page of school years through the whole app, as a user would, and checks both the
 * screen and the requests that were sent. Each test starts on a freshly opened page. The
 * expectations rest on the years the test server begins with: one is active, and those present at
 * the start all have semesters. Counting requests shows what the screen can't, such as a year
 * being created twice.
 */
import { screen, waitFor } from '@testing-library/react'
import { openApp, requests } from '@tests/app'
import { catchDownloads } from '@tests/files'
import { answer, choose, press, pressLabel, row, rowAction, rowActions, user } from '@tests/screen'
import { beforeEach, expect, test, vi } from 'vitest'

import { readSheet } from '@/core/sheets'

const path = '/academic/tahun-pelajaran'

beforeEach(() => openApp(path))

test('a year is written as YYYY/YYYY, without anything around it', async () => {
  await user.click(await screen.findByLabelText('Tambah Tahun'))
  await press('Buat Periode Baru')
  await screen.findByText('Tahun pelajaran wajib diisi')
  const field = screen.getByLabelText('Tahun Pelajaran')
  // The first case has the right form but skips a year, the second has the wrong separator, and
  // the third ends in a space, which the pattern refuses because it is anchored at both ends.
  for (const [tahun, problem] of [
    ['2030/2032', 'Tahun akhir harus tepat satu tahun setelah tahun awal'],
    ['2030-2031', 'Format tahun harus YYYY/YYYY (contoh: 2023/2024)'],
    ['2030/2031 ', 'Format tahun harus YYYY/YYYY (contoh: 2023/2024)'],
  ] as const) {
    // Typing adds to what is in the field, so the former case has to be removed first.
    await user.clear(field)
    await user.type(field, tahun)
    await screen.findByText(problem)
  }
  expect(requests('post')).toEqual([])
})

test('a year whose activation failed is not created twice', async () => {
  const now = (await screen.findByText('Sistem Berjalan', { selector: 'span.text-xs' })).closest('tr')!
  // The second cell holds the year; the cell before it belongs to the selection of rows.
  const active = now.querySelectorAll('td')[1]!.textContent!
  await user.click(await screen.findByLabelText('Tambah Tahun'))
  await user.type(await screen.findByLabelText('Tahun Pelajaran'), '2050/2051')
  await user.click(screen.getByLabelText('Aktifkan Sekarang'))
  await screen.findByText(`Periode berjalan: ${active}.`)
  await press('Buat Periode Baru')
  await press('Batal')
  // Declining the question must stop the creation as well, not just the activation.
  expect(requests('post')).toEqual([])

  // The network fails in the middle of the work.
  await press('Buat Periode Baru')
  // The real function is taken before the spy replaces it. Calling globalThis.fetch inside the
  // mock would call the mock again without end.
  const { fetch } = globalThis
  const network = vi.spyOn(globalThis, 'fetch').mockImplementation((input, init) => {
    // Just the activation is lost, while the creation before it reaches the server. A rejected
    // TypeError is how fetch reports a broken connection.
    const isLost = (input as URL).pathname.endsWith('/activate')
    return isLost ? Promise.reject(new TypeError('Failed to fetch')) : fetch(input, init)
  })
  await press('Ya, Aktifkan')
  await screen.findByText(/^Jawaban server tidak diterima/)
  network.mockRestore()
  // The year is in the list although its activation failed, so the next press meets a year that
  // exists already.
  await row('2050/2051')

  await press('Buat Periode Baru')
  await press('Ya, Aktifkan')
  await screen.findByText('Tahun pelajaran berhasil dibuat')
  // Both attempts together made one POST: the second went on with the activation instead of
  // creating 2050/2051 again.
  expect(requests('post')).toHaveLength(1)
  await waitFor(async () => (await row('2050/2051')).getByText('Sistem Berjalan'))
})

test('the active year stays until another one takes its place', async () => {
  const [, before] = await screen.findAllByText('Nonaktif', { selector: 'td span' })
  const year = before!.closest('tr')!.querySelectorAll('td')[1]!.textContent!
  // Makes sure that the notice found later is a result of the activation and wasn't there from the
  // start.
  expect(screen.queryByText(/belum memiliki semester aktif/)).toBeNull()
  await rowAction(year, 'Aktifkan')
  await press('Aktifkan')
  await waitFor(async () => (await row(year)).getByText('Sistem Berjalan'))
  await screen.findByText(new RegExp(`^Tahun pelajaran ${year} belum memiliki semester aktif`))
  expect(await rowActions(year)).not.toContain('Aktifkan')
  // One PUT is enough to swap the years; the page sends no second one to switch off the former.
  expect(requests('put')).toHaveLength(1)
})

test('of several years only the empty ones are deleted, and the server says why', async () => {
  // Adds a year without semesters, the one among the four that can be deleted. Selecting all then
  // gives 1 success and 3 refusals, and the refusals share a single message with their number and
  // reason.
  await user.click(await screen.findByLabelText('Tambah Tahun'))
  await user.type(await screen.findByLabelText('Tahun Pelajaran'), '2050/2051')
  await press('Buat Periode Baru')
  await row('2050/2051')
  await user.click(screen.getByLabelText('Pilih semua'))
  await press('Hapus')
  await answer('Hapus')
  await screen.findByText('Berhasil: 1, Gagal: 3')
  await screen.findByText('3 tahun pelajaran tidak terhapus: Tahun pelajaran masih memiliki semester.')
  await waitFor(() => expect(screen.queryByText('2050/2051')).toBeNull())
})

test('the export holds the years that the list is narrowed to', async () => {
  const downloads = catchDownloads()
  await choose('Status', 'Aktif')
  await pressLabel('Ekspor ke Excel')
  await screen.findByText('Data berhasil diekspor')
  const { rows } = await readSheet(downloads[0]!.file)
  // The first three rows of the sheet come before the records. One row is left after them, and its
  // last cell is the status, so an export that ignored the filter would give more than one entry
  // here.
  expect(rows.slice(3).map((cells) => cells.at(-1))).toEqual(['Aktif'])
})
