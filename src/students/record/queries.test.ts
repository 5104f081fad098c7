/*
 * Checks that a failed class list surfaces as an error, and that the next read fetches real
 * classes.
 */
import { answerOnce, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'

import { classChoicesQuery } from './queries'

test('a failed read of the classes is not remembered as a school without any', async () => {
  await signIn()
  // No retry, or a second attempt would hide the single failure.
  const read = () => cache.fetchQuery({ ...classChoicesQuery(), retry: false })
  answerOnce('get', '/academic/kelas', { status: 500 })
  await expect(read()).rejects.toBeInstanceOf(Error)
  expect(await read()).not.toEqual([])
})
