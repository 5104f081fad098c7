/*
 * Checks the dashboard calls against canned answers: which query and header they send, how they
 * read their figures, and which day counts as the last school day. Each test signs in first, then
 * queues the answers, then makes the call.
 */
import { answerOnce, requests, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'
import { getEwsPerKelasList, getPermohonanIzinList, getWaliKelasStrukturList } from '@/dashboards/homeroom/api'

import { dashboardApi } from './api'
import { lastSchoolDayQuery } from './queries'

const homeroom = '/kurikulum/wali-kelas'

// Each row holds the path, the call, the query expected and whether the header that skips the 403
// redirect is sent. Values such as '', 'ALL' and false must be missing from the query. The two
// calls to `/dashboard/tu/stats` differ in that header alone.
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

// Here `total` stands beside `success` and not inside `data`, and must still be found.
test.each<[string, () => Promise<object>]>([
  ['hubin', dashboardApi.getHubinStats],
  ['tu', dashboardApi.getTUStats],
  ['bkk', dashboardApi.getBkkStats],
])('the figures of %s are read also where no `data` is around them', async (division, ask) => {
  await signIn()
  answerOnce('get', `/dashboard/${division}/stats`, { body: { success: true, total: 7 } })
  expect(await ask()).toMatchObject({ total: 7 })
})

test('a Saturday with nobody but a club, however complete, is no school day to compare with', async () => {
  await signIn()
  // Answers are used up in order. Both claim 95 percent, so that figure cannot decide: 30 of 1289
  // students is about 2 percent and is passed over, 1240 is about 96 percent and is taken.
  for (const siswa_hadir of [30, 1240]) {
    const data = { total_siswa: 1289, siswa_hadir, persentase_siswa: 95 }
    answerOnce('get', '/dashboard/overview', { body: { success: true, data } })
  }
  expect(await cache.fetchQuery(lastSchoolDayQuery())).toMatchObject({ figures: { siswa_hadir: 1240 } })
})
