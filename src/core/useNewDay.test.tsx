import { fireEvent, screen, waitFor } from '@testing-library/react'
import { openApp, openNewSchool, requests, visit } from '@tests/app'
import { admitParent } from '@tests/parent'
import { press } from '@tests/screen'
import { expect, onTestFinished, test, vi } from 'vitest'

import { parentCache, useParentAuthStore } from '@/portal/parents/state'

import { getTenantToday } from './time'

/** The device wakes up a day later. */
function sleepOvernight() {
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  vi.setSystemTime(Date.now() + 86_400_000)
  fireEvent(document, new Event('visibilitychange'))
}

test('books that stood open overnight end with the new day', async () => {
  await openApp('/cooperative/accounting', 'koperasi@sekolah.test')
  const ends = () =>
    requests('get', '/cooperative/reports/journals').map(({ query }) => String(query.endDate).slice(0, 10))
  await waitFor(() => expect(ends()).toContain(getTenantToday()))
  sleepOvernight()
  await waitFor(() => expect(ends()).toContain(getTenantToday()))
})

test('a parent whose phone slept is not told of yesterday’s arrival', async () => {
  onTestFinished(() => useParentAuthStore.getState().logout())
  visit(`/parent-app?token=${admitParent(openNewSchool())}`)
  await press('Buka Dashboard')
  await screen.findByText('Aktivitas Hari Ini')
  await waitFor(() => expect(parentCache.isFetching()).toBe(0))
  const reads = () => requests('get', '/parent-app/me').length
  const before = reads()
  sleepOvernight()
  await waitFor(() => expect(reads()).toBe(before + 1))
})
