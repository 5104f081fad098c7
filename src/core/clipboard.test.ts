/*
 * Checks `copyText` where `navigator.clipboard` is undefined, so that the copy goes through a
 * selected field and `execCommand`. The stub records what the focused field holds, and afterwards
 * the button must have the focus again.
 */
import { expect, onTestFinished, test } from 'vitest'

import { copyText } from './clipboard'

test('without https a text is still copied, and a refusal is no success', async () => {
  const button = document.body.appendChild(document.createElement('button'))
  button.focus()
  const copied: string[] = []
  Object.defineProperty(navigator, 'clipboard', { value: undefined, configurable: true })
  // `push` returns the new length, so the first copy answers true and the second false.
  document.execCommand = () => copied.push((document.activeElement as HTMLTextAreaElement).value) === 1
  onTestFinished(() => {
    Reflect.deleteProperty(navigator, 'clipboard')
    Reflect.deleteProperty(document, 'execCommand')
    button.remove()
  })

  await copyText('PIN 1234')
  expect([copied, document.activeElement]).toEqual([['PIN 1234'], button])
  await expect(copyText('lagi')).rejects.toThrow('tidak dapat disalin')
})
