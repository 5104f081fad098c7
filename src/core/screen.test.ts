/*
 * Gives `joinRoutes` two groups, a and b, and expects an error containing the row's words. Paths
 * that differ only in a parameter's name clash, too.
 */
import { expect, test } from 'vitest'

import { joinRoutes, type ScreenRoute } from './screen'

const route = (path: string, more?: Partial<ScreenRoute>) => ({
  path,
  screen: async () => ({ default: () => null }),
  ...more,
})

test.each([
  ['stands in a and b', route('/surat/:token')],
  ['checks no right', route('/rapat', { open: true, roles: ['ADMIN'] })],
])('a route is refused that %s', (words, second) => {
  expect(() => joinRoutes({ a: [route('/surat/:id')], b: [second] })).toThrow(words)
})
