/*
 * Checks what form choices become when the server fails: religions fall back to the built-in list,
 * classes to an empty one with a logged error.
 */
import { answerOnce, signIn } from '@tests/app'
import { expect, test, vi } from 'vitest'

import { getAgamaOptions, getKelasForDropdown } from './api'
import { AGAMA_OPTIONS } from './rules'

test('without an answer, fixed choices stay, but no classes are invented', async () => {
  await signIn()
  answerOnce('get', '/reference/agama', { status: 500 })
  expect(await getAgamaOptions()).toEqual(AGAMA_OPTIONS)

  const log = vi.spyOn(console, 'error').mockReturnValue()
  answerOnce('get', '/academic/kelas', { status: 500 })
  expect(await getKelasForDropdown()).toEqual([])
  expect(log).toHaveBeenCalledWith('Error fetching kelas for dropdown:', expect.anything())
  // The failure was set for one answer, so the next call finds classes again.
  expect(await getKelasForDropdown()).not.toEqual([])
})
