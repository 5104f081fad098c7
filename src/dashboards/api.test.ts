import { answerOnce, requests, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { getEwsPerKelasList, getPermohonanIzinList, getWaliKelasStrukturList } from '@/dashboards/homeroom/api'

import { dashboardApi } from './api'

const homeroom = '/kurikulum/wali-kelas'

test.each<[string, () => Promise<unknown>, object, boolean]>([
  ['/dashboard/overview', () => dashboardApi.getDashboardOverview(), {}, true],
  [
    '/dashboard/recent-tenant-registrations',
    () => dashboardApi.getRecentTenantRegistrations(),
    { limit: '10', days: '30' },
    false,
  ],
  ['/dashboard/tu/stats', () => dashboardApi.getTUStats(), {}, false],
  ['/dashboard/tu/stats', () => dashboardApi.getTuStats({}), {}, true],
  [
    `${homeroom}/struktur`,
    () => getWaliKelasStrukturList(1, 10, '', { include_inactive: false }),
    { page: '1', limit: '10' },
    true,
  ],
  [`${homeroom}/permohonan-izin`, () => getPermohonanIzinList('ALL', 'k'), { limit: '100', kelas_id: 'k' }, false],
  [`${homeroom}/ews`, () => getEwsPerKelasList(), { limit: '100' }, false],
])('%s is sent no empty filter', async (path, ask, query, isQuiet) => {
  await signIn()
  answerOnce('get', path, { body: { success: true, data: { items: [] } } })
  await ask()
  const [sent] = requests('get', path)
  expect([sent!.query, sent!.headers.has('X-Skip-403-Redirect')]).toEqual([query, isQuiet])
})

test.each<[string, () => Promise<object>]>([
  ['hubin', dashboardApi.getHubinStats],
  ['tu', dashboardApi.getTUStats],
  ['bkk', dashboardApi.getBkkStats],
])('the figures of %s are read also where no `data` is around them', async (division, ask) => {
  await signIn()
  answerOnce('get', `/dashboard/${division}/stats`, { body: { success: true, total: '7' } })
  expect(await ask()).toMatchObject({ total: 7 })
})
