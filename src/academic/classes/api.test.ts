/*
 * Checks that a class whose `tingkat` arrives as the text '10' still passes the `isOffered` filter
 * for the numeric grades 10, 11 and 12.
 */
import { answerOnce, signIn } from '@tests/app'
import { expect, test } from 'vitest'

import { kelasApi } from './api'
import { isOffered } from './rules'

test('a class whose grade is sent as a text is offered all the same', async () => {
  await signIn()
  const data = [{ id: 'x', nama_kelas: 'X AKL 1', tingkat: '10' }]
  answerOnce('get', '/academic/kelas', { body: { success: true, data } })
  expect((await kelasApi.getAll({})).filter(isOffered({ grades: [10, 11, 12] }))).toHaveLength(1)
})
