import { afterEach, expect, test, vi } from 'vitest'

import { signedIn } from './access.ts'
import { clockHere, momentOf, today, zoneLabel } from './clock.ts'
import { openTrial } from './trial.ts'

afterEach(() => void vi.useRealTimers())

test.each([
  ['admin@sekolah2.test', '2027-01-04T15:30Z', ['2027-01-05T00:30', '2027-01-05T07:00:00+09:00', 'WIT']],
  ['admin@sekolah2.test', '2027-01-04T14:30Z', ['2027-01-04T23:30', '2027-01-04T07:00:00+09:00', 'WIT']],
  ['admin', '2027-01-04T15:30Z', ['2027-01-04T22:30', '2027-01-04T07:00:00+07:00', 'WIB']],
])("%s is answered by the own school's clock at %s", async (who, now, expected) => {
  vi.setSystemTime(now)
  const run = () => ({ data: [clockHere(), momentOf(today(), '07:00'), zoneLabel()] })
  const { ask } = openTrial({ also: { actions: [{ method: 'get', path: 'clock', who: signedIn, run }] } })
  expect((await ask(who, 'GET', 'clock')).data).toEqual(expected)
})
