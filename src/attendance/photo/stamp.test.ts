/*
 * Checks the height of the stamp's band and how text is fitted, without a real canvas.
 */
import { expect, test } from 'vitest'

import { fitText, stampSizes } from './stamp'

test.each([
  [{ width: 600, height: 1000 }, 160],
  [{ width: 960, height: 540 }, 97],
  [{ width: 320, height: 180 }, 68],
])('the stamp on a picture of %o', (picture, band) => {
  expect(stampSizes(picture).band).toBe(band)
})

test('a long class and subject shrink before they are cut', () => {
  const pen = {
    font: '',
    fillText: () => {},
    // Each letter is as wide as the font's pixels: 12 letters need 240 at 20px and 192 at 16px.
    measureText: (text: string) => ({ width: text.length * parseInt(pen.font.split(' ')[1]!) }) as TextMetrics,
  }
  const line = { weight: 'bold', size: 20, colour: '' }
  expect(fitText(pen, { ...line, text: 'X RPL 1' }, 200)).toBe('X RPL 1')
  expect(pen.font).toContain('20px')
  expect(fitText(pen, { ...line, text: 'Pemeliharaan' }, 200)).toBe('Pemeliharaan')
  expect(pen.font).toContain('16px')
  // At 14px, the smallest size, 200 holds 14 characters: 11 letters and three dots.
  expect(fitText(pen, { ...line, text: 'Pemeliharaan Mesin' }, 200)).toBe('Pemeliharaa...')
})
