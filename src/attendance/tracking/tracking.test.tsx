/*
 * Opens the tracking page in the test app and checks that pressing a day requests that day, and
 * that gaps in a month's answer are filled.
 */
import { screen, waitFor } from '@testing-library/react'
import { answerOnce, openApp, requests, signIn, visit } from '@tests/app'
import { pressLabel } from '@tests/screen'
import { expect, test } from 'vitest'

import { getCurrentMonth } from '@/core/time'

test('a day of the month shows what this student did on it', async () => {
  await openApp('/attendance/tracking-siswa?siswa_id=siswa-0002')
  const tanggal = `${getCurrentMonth()}-02`
  await pressLabel(`Tanggal ${tanggal}`)
  await waitFor(() =>
    expect(requests('get', '/attendance/rekap/siswa/siswa-0002/harian').at(-1)?.query).toMatchObject({ tanggal }),
  )
})

test('a month that lacks its student and the arrivals takes them from the register and the details', async () => {
  await signIn()
  const tanggal = `${getCurrentMonth()}-02`
  // The record has only a departure and the detail only an arrival, so a displayed 06.41 proves
  // the merge.
  const data = {
    matrix: { records: [{ date: tanggal, gerbang: { pulang_waktu: '15:10' } }], mapel_list: [] },
    details: [{ id: '1', tanggal, channels: { gerbang: { waktu_masuk: '06:41' } } }],
  }
  // Has to be queued before the visit, as the page asks for its month on opening.
  answerOnce('get', '/attendance/rekap/siswa/siswa-0002/tracking', { body: { success: true, data } })
  visit('/attendance/tracking-siswa?siswa_id=siswa-0002')
  expect((await screen.findByText(/ · NIS \d+/)).textContent).toMatch(/^\S.* · X AKL 1$/)
  screen.getByText('06.41')
})
