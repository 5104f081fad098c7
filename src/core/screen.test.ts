import { expect, test } from 'vitest'

import { joinRoutes, type ScreenRoute } from './screen'

const route = (path: string, more?: Partial<ScreenRoute>) => ({
  path,
  screen: async () => ({ default: () => null }),
  ...more,
})

test('a real route takes over from a placeholder, whichever is read first', () => {
  const [real, coming] = [route('/rapor/*'), route('/rapor/*', { placeholder: true })]
  expect(joinRoutes({ a: [real], b: [coming] })).toEqual([real])
  expect(joinRoutes({ a: [coming], b: [real] })).toEqual([real])
})

test.each([
  ['stands in a and b', route('/surat/:token')],
  ['checks no right', route('/rapat', { open: true, roles: ['ADMIN'] })],
])('a route is refused that %s', (words, second) => {
  expect(() => joinRoutes({ a: [route('/surat/:id')], b: [second] })).toThrow(words)
})
