/*
 * Leaves the accounting page open across midnight and expects its journals to be asked for again,
 * up to the new date.
 */
import { fireEvent, waitFor } from '@testing-library/react'
import { openApp, requests } from '@tests/app'
import { expect, onTestFinished, test, vi } from 'vitest'

import { getTenantToday } from './time'

/** The device wakes up a day later. */
function sleepOvernight() {
  // Only `Date` is faked, so the timers that `waitFor` and the page use run on.
  vi.useFakeTimers({ toFake: ['Date'], shouldAdvanceTime: true })
  onTestFinished(() => void vi.useRealTimers())
  vi.setSystemTime(Date.now() + 86_400_000)
  // This makes `useToday` look at the date at once instead of at its next 15-second check.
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
