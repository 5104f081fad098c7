/*
 * Presses the same delivery three times. The first is sent but not noted, the second only notes
 * it, and the third is sent anew, since a successful note forgets the key.
 */
import { expect, test, vi } from 'vitest'

import { deliver } from './deliveries'

test('a message is not sent again while only noting it fails, and is once that is done', async () => {
  const send = vi.fn<() => Promise<string>>(async () => 'sampai')
  const note = vi.fn<() => Promise<void>>(async () => {})
  const press = () => deliver({ of: ['ibu', 'datanglah'], send, note, failed: 'Belum dicatat.' })
  note.mockRejectedValueOnce(new Error('500'))
  await expect(press()).rejects.toThrow('Belum dicatat.')
  await press()
  expect(send).toHaveBeenCalledTimes(1)
  expect(await press()).toBe('sampai')
  expect(send).toHaveBeenCalledTimes(2)
})
