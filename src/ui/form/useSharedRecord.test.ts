/*
 * Merges the same typed fields twice over a record that a colleague has changed since it was read,
 * and expects each result to hold both changes.
 */
import { renderHook } from '@testing-library/react'
import { expect, test } from 'vitest'

import { cache } from '@/core/cache'

import { useSharedRecord } from './useSharedRecord'

test('a save that is repeated after a failure still keeps what a colleague has changed', async () => {
  let stored = { id: '1', visi: 'lama', misi: 'lama' }
  const record = await cache.fetchQuery({ queryKey: ['sekolah'], queryFn: () => Promise.resolve(stored) })
  const { merge } = renderHook(() => useSharedRecord(record, (now) => now)).result.current
  // A new object, so that `record` keeps the old `misi`.
  stored = { ...stored, misi: 'rekan' }
  const typed = { ...record, visi: 'saya' }
  for (const attempt of [await merge(typed), await merge(typed)]) {
    expect(attempt).toEqual({ id: '1', visi: 'saya', misi: 'rekan' })
  }
})
