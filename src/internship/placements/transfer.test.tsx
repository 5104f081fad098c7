/*
 * Opens three placement dialogs as a signed-in user and checks the dates and the school year they
 * offer. Each test signs in first, shows one dialog and finds its fields by their Indonesian
 * labels. The transfer test counts its days from the tenant's today, so it holds on whatever day
 * it runs.
 */
import { screen, waitFor } from '@testing-library/react'
import { signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { fillIn } from '@tests/screen'
import { expect, test } from 'vitest'

import { tahunPelajaranQueries } from '@/academic/periods/queries'
import { cache } from '@/core/cache'
import { addDays } from '@/core/days'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { hubinApi } from '@/internship/api'

import HubinPklBulkPlottingModal from './HubinPklBulkPlottingModal'
import HubinPklMutasiModal from './HubinPklMutasiModal'
import HubinPklPlottingModal from './HubinPklPlottingModal'

// A placement that ended five days ago keeps that last day and suggests no new end. One with
// thirty days to go closes today, and the next takes over its end.
test.each([
  [-5, -5, undefined],
  [30, 0, 30],
])('a placement that ends in %i days closes on day %i, and the next one ends on day %s', async (end, last, next) => {
  await signIn('hubin@sekolah.test')
  const day = (days: number) => addDays(getTenantToday(), days)
  const [row] = await hubinApi.getPenempatan({})
  showDialog(<HubinPklMutasiModal row={{ ...row!, tanggal_selesai: `${day(end)}T00:00:00.000Z` }} onClose={() => {}} />)
  const valueOf = async (label: RegExp) => dayOf((await screen.findByLabelText<HTMLInputElement>(label)).value)
  expect(await valueOf(/^Hari Terakhir di Mitra Lama/)).toBe(day(last))
  expect(await valueOf(/Selesai/)).toBe(next ? day(next) : '')
})

// 28 June 2027 still lies in 2026/2027, so no notice appears; 19 July lies in 2027/2028 and brings
// it.
test('who places interns in June for July is told of the year to which they belong', async () => {
  await signIn('hubin@sekolah.test')
  showDialog(<HubinPklBulkPlottingModal scope={{}} onClose={() => {}} />)
  await fillIn('Tanggal Mulai', '2027-06-28')
  expect(screen.queryByText(/termasuk tahun pelajaran/)).toBeNull()
  await fillIn('Tanggal Mulai', '2027-07-19')
  await screen.findByText(/termasuk tahun pelajaran 2027\/2028, bukan 2026\/2027/)
})

// The years are in the cache before the dialog opens with an empty year.
test('who is placed from the list of all years gets the active one', async () => {
  await signIn('hubin@sekolah.test')
  await cache.fetchQuery(tahunPelajaranQueries.whole())
  showDialog(<HubinPklPlottingModal scope={{ tahun_pelajaran_id: '' }} onClose={() => {}} />)
  const year = await screen.findByLabelText<HTMLInputElement>('Tahun Pelajaran')
  await waitFor(() => expect(year.value).toContain('2026/2027'))
})
