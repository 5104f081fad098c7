/*
 * Checks that an unanswered attempt keeps its name across a reload, imitated by importing the
 * module afresh over the same session storage.
 */
import { expect, test, vi } from 'vitest'

/**
 * The PIN is there to be searched for in the storage, where it must not turn up.
 */
const post = { path: '/koperasi/simpanan', data: { amount: 20_000, pin: '907152' } }

test('an attempt without an answer outlives a reload, which leaves its user free to mean another one', async () => {
  const before = await import('./attempts')
  const lost = before.nameAttempt(post)
  before.nameAttempt({ ...post, data: { ...post.data, amount: 5 } }).end()
  expect(before.nameAttempt(post)).toMatchObject({ name: lost.name, mayBeAnother: false })
  expect(JSON.stringify(sessionStorage)).not.toContain('907152')

  vi.resetModules()
  const after = await import('./attempts')
  expect(after.nameAttempt(post)).toMatchObject({ name: lost.name, mayBeAnother: true })
  expect(after.nameAttempt({ ...post, data: { ...post.data, amount: 5 } }).mayBeAnother).toBe(false)
})
