/*
 * A 20 ms read that no screen observes must outlive `readAgain` for its key and still give its
 * answer.
 */
import { expect, test } from 'vitest'

import { cache } from './cache'
import { readAgain } from './events'

test('an event does not hold up a page that reads what no screen shows', async () => {
  const queryKey = ['siswa', 'unseen'] as const
  const read = cache.fetchQuery({ queryKey, queryFn: () => new Promise((done) => setTimeout(done, 20, 'read')) })
  await readAgain(queryKey)
  expect(await read).toBe('read')
})
