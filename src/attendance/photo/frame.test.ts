/*
 * Pins the geometry of a photo: which part is kept, how it is turned and scaled, and which way the
 * phone is held.
 */
import { expect, test } from 'vitest'

import { frameOf, heldAngle, shrink } from './frame'

const size = (width: number, height: number) => ({ width, height })

test.each([
  ['as it is seen', size(1280, 720), size(640, 360), 0, { turn: 0, output: size(960, 540) }],
  ['held across, screen upright', size(720, 1280), size(360, 640), 90, { turn: 90, output: size(960, 540) }],
  ['upside down', size(1280, 720), size(640, 360), 180, { turn: 180, output: size(960, 540) }],
  ['only the middle is seen', size(1280, 720), size(300, 300), 0, { crop: { ...size(720, 720), x: 280, y: 0 } }],
])('a photo %s', (_, source, shown, angle, expected) => {
  // In the last case a square view of 1280 × 720 keeps 720 × 720, starting at (1280 - 720) / 2 =
  // 280.
  expect(frameOf(source, shown, angle)).toMatchObject(expected)
})

test('a picture of the phone’s own camera is made smaller, a small one stays', () => {
  expect(shrink(size(4000, 3000))).toEqual(size(960, 720))
  expect(shrink(size(400, 300))).toEqual(size(400, 300))
})

test.each([
  ['upright', 80, 3, 0],
  ['upright, the hand a little to the right', 86, 60, 0],
  ['upright, leaning towards its user', 95, -70, 0],
  ['across', 5, 80, 90],
  ['across, its screen a little down', 176, -85, 90],
  ['across the other way', 10, -60, 270],
  ['upside down', -80, 10, 180],
  ['flat on a table', 4, 2, undefined],
])('a phone %s', (_, beta, gamma, expected) => {
  // With beta 176 and gamma -85 both sines are negative, so their product is positive and the
  // answer stays 90.
  expect(heldAngle(beta, gamma)).toBe(expected)
})
