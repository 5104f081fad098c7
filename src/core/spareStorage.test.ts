/*
 * Puts a localStorage in place that throws when it is touched or when it is written to, and checks
 * that values can still be kept, read and removed.
 */
import { expect, onTestFinished, test } from 'vitest'

import { provideStorage } from './spareStorage'

const refuse = (message: string) => () => {
  throw new Error(message)
}
/**
 * Reading and removing work, so only the trial write fails and `old` stays readable.
 */
const full = (values: Record<string, string>) => ({
  getItem: (key: string) => values[key] ?? null,
  setItem: refuse('full'),
  removeItem: (key: string) => {
    delete values[key]
  },
})

test.each([
  ['a blocked storage', { get: refuse('blocked') }, null],
  ['a full one, still read', { value: full({ old: 'kept' }) }, 'kept'],
])('the application remembers in place of %s', (_, storage, old) => {
  const own = Object.getOwnPropertyDescriptor(globalThis, 'localStorage')!
  onTestFinished(() => void Object.defineProperty(globalThis, 'localStorage', own))
  Object.defineProperty(globalThis, 'localStorage', { ...storage, configurable: true })
  // Importing the module has already run this against the original storage. It has to run again to
  // meet the replaced one.
  provideStorage()
  localStorage.setItem('token', '1')
  expect([localStorage.getItem('token'), localStorage.getItem('old')]).toEqual(['1', old])
  localStorage.removeItem('token')
  localStorage.removeItem('old')
  expect([localStorage.getItem('token'), localStorage.getItem('old')]).toEqual([null, null])
})
