/*
 * Opens screens on a device without a remembered period and checks that each asks for its list
 * with one query only.
 */
import { waitFor } from '@testing-library/react'
import { answerOnce, requests, signIn, visit } from '@tests/app'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'

test.each([
  ['/cbt/jadwal', '/cbt/jadwal'],
  ['/dashboard?tab=kurikulum&subtab=perangkat', '/kurikulum/perangkat'],
  ['/dashboard?tab=kaprog', '/dashboard/kaprog/stats'],
  ['/kurikulum/wali-kelas', '/kurikulum/wali-kelas/struktur'],
])('a device that knows no period yet waits for it before it reads the list of %s', async (address, list) => {
  await signIn()
  localStorage.removeItem('kelvora_cached_tp')
  localStorage.removeItem('kelvora_cached_sem')
  // The semester comes later than the year, which leaves a gap where a list could be read with
  // half a period.
  answerOnce('get', '/academic/tahun-pelajaran', { delay: 900 })
  answerOnce('get', '/academic/semester', { delay: 1500 })
  visit(address)
  await waitFor(() => expect(requests('get', list)).not.toEqual([]))
  await waitFor(() => expect(cache.isFetching()).toBe(0))
  // Repeating the same query is fine; a differing one makes the set larger.
  expect(new Set(requests('get', list).map(({ query }) => JSON.stringify(query))).size).toBe(1)
})
