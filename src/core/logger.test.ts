/*
 * Logs an object with secrets at the top, in a nested object and inside a list, then checks that
 * they come back replaced while the email stays readable.
 */
import { expect, test, vi } from 'vitest'

import { logger } from './logger'

test('the log never holds a secret, however deep or otherwise written', () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const form = { email: 'guru@sekolah.test', New_Password: 'a', tokens: 'b' }
  logger.error('Gagal', { form, list: [{ accessToken: 'c' }], server_key: 'd' })
  const hidden = '[REDACTED]'
  expect(logger.getRecentLogs(1)[0]!.data).toEqual({
    form: { email: 'guru@sekolah.test', New_Password: hidden, tokens: hidden },
    list: [{ accessToken: hidden }],
    server_key: hidden,
  })
})
