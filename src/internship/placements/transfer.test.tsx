import { screen } from '@testing-library/react'
import { signIn } from '@tests/app'
import { showDialog } from '@tests/dialog'
import { expect, test } from 'vitest'

import { addDays } from '@/core/days'
import { dayOf } from '@/core/records'
import { getTenantToday } from '@/core/time'
import { hubinApi } from '@/internship/api'

import HubinPklMutasiModal from './HubinPklMutasiModal'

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
