/*
 * Saves an exam mode twice, first with working storage and then with a full one, and expects a
 * single event, carrying the first config.
 */
import { expect, test, vi } from 'vitest'

import { cbtModeStorageKey, defaultCbtModeConfig, saveCbtModeConfig } from './examMode'

test('a changed exam mode is announced only once it is stored', () => {
  const heard = vi.fn<(event: Event) => void>()
  addEventListener('cbt-mode-changed', heard)
  const config = { ...defaultCbtModeConfig(), mode: 'MANDIRI' as const }
  saveCbtModeConfig(config)
  expect(JSON.parse(localStorage.getItem(cbtModeStorageKey())!)).toEqual(config)
  // The throwing `setItem` is caught inside the save before the event is dispatched, so nothing is
  // heard of the second config.
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('full', 'QuotaExceededError')
  })
  saveCbtModeConfig(defaultCbtModeConfig())
  expect(heard.mock.calls).toEqual([[expect.objectContaining({ detail: config })]])
  removeEventListener('cbt-mode-changed', heard)
})
